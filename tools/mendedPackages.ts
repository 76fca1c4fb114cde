import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The framework's coloured title-bar shadows, which no page uses, fetch their picture from a foreign host. */
export function noForeignShadows(): Plugin {
  return {
    name: 'no-foreign-shadows',
    enforce: 'pre',
    load: id => /framework.*shadow\.css/.test(id) ? '' : undefined,
  }
}

/** What stands in the framework's code for browsers, and what shall stand there. */
const changes: [from: string, to: string][] = [
  // Its wheels keep their former row when the finger stops exactly on another one, or roll out a hair before it.
  ['this.scrollTo(-i);', 'this.scrollTo(-i); } {'],
  ['Math.floor(Math.abs(this._position) / this._itemSize)', 'Math.round(Math.abs(this._position) / this._itemSize)'],
  // It counts the pages to close from the top, where one that is still loading does not stand yet, and closed the page to which somebody returned,
  // or broke off where there was none, and went on showing the page that they had left.
  ['const end = start - delta;', 'const end = Math.max(start - delta, -1);'],
  ['removePage(normalizeRouteKey(page.path, page.id), false);', 'if (page.id === getStateId())\n      return;\n    removePage(normalizeRouteKey(page.path, page.id), false);'],
  // A tab that was left before it had loaded would count as the page on top.
  ['pageVm.$.__isActive = true;', 'pageVm.$.__isActive = page.id === getStateId();'],
  // Its wheels and carousels share the variables by which they take their listeners off the document: all but the last one's stayed, and held their pages.
  ['let __mouseMoveEventListener;\nlet __mouseUpEventListener;\nfunction useTouchtrack(element, method, useCancel) {', 'function useTouchtrack(element, method, useCancel) {\n  let __mouseMoveEventListener;\n  let __mouseUpEventListener;'],
  // Whoever asks where something stands on a page would bring along all that draws on canvases, for a question that nobody asks.
  ['canvas: CanvasContext,\n  map: MapContext,\n  video: VideoContext,\n  editor: EditorContext', ''],
  // Only iPhones with iOS 12.0 and 12.1 cannot tell what is in sight: `followSight` knows, and lists load on without it.
  ['  initIntersectionObserverPolyfill();\n', ''],
  // Its title bar counts only pages that have loaded: on one that has not, back led home from the only form below.
  ['function onPageHeadBackButton() {\n  if', 'function onPageHeadBackButton() {\n  if (getCurrentPages().every(({ $page }) => $page.id !== getStateId()))\n    history.back();\n  else if'],
  // A picture that a broken line has kept away comes with the line: WebKit asks for it only under another address. One that has gone meanwhile has no `img`.
  ['img.onerror = (evt) => {\n      setState();\n      resetImage();', 'img.onerror = (evt) => {\n      setState();\n      addEventListener("online", () => img && (img.src += "#"), { once: true });'],
]

export function mendFramework(code: string) {
  return changes.reduce((code, [from, to]) => {
    if (!code.includes(from))
      throw new Error(`uni-h5.es.js lacks ${from}`)
    return code.replaceAll(from, to)
  }, code)
}

/** For the development server; builds mend the framework when they part it. */
export function mendedFramework(): Plugin {
  return {
    name: 'mended-framework',
    enforce: 'pre',
    apply: 'serve',
    transform: (code, id) => /uni-h5\.es\.js$/.test(id.split('?')[0]) ? { code: mendFramework(code), map: null } : undefined,
  }
}

/** The phone app's pages have the same wheels and pictures, and canvases, in a finished script of the framework. */
export function mendedPhonePages(): Plugin {
  const fileName = 'uni-app-view.umd.js'
  const row = 'Math.floor(Math.abs(this._position)/this._itemSize)'
  return {
    name: 'mended-phone-pages',
    enforce: 'post',
    generateBundle(_, bundle) {
      if (!bundle['manifest.json'])
        return
      const script = readFileSync(`node_modules/@dcloudio/uni-app-plus/dist/${fileName}`, 'utf8')
      const stop = /(this\.scrollTo\(-\w+\))(,\w+\(this\._options\.onSnap\)&&this\._options\.onSnap\(Math\.floor\(Math\.abs\(this\._position\)\/this\._itemSize\)\))\)/
      // A picture may come only when its canvas has gone.
      const paint = /else\{(?=var \w+=(\w+\.value),\w+=\w+\.getContext\()/
      const lost = /(\w+)(\.onerror=\w+=>\{\w+\(\),)\w+\(\)(?=,\w+\("error",\w+,\{errMsg:"GET ")/
      if (!stop.test(script) || !paint.test(script) || !lost.test(script))
        this.error(`${fileName} does not have the wheels, canvases or pictures that are mended here`)
      this.emitFile({ type: 'asset', fileName, source: script.replace(stop, '$1)$2').replaceAll(row, row.replace('floor', 'round')).replace(paint, 'else if($1){').replace(lost, '$1$2addEventListener("online",()=>$1&&($1.src+="#"),{once:true})') })
    },
  }
}
