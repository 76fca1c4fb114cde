import { readFileSync } from 'node:fs'
import { normalizePath, transformWithEsbuild } from 'vite'
import type { Plugin } from 'vite'

/** Replaces a part of a package's code. `$` in `to` works as in `replaceAll`. */
export type Patch = [from: string | RegExp, to: string]

/** Patches for the browser runtime, uni-h5.es.js. */
const browserPatches: Patch[] = [
  // picker-view-column: reports the new row also if scrolling stops exactly on it, or slightly before it. The braces end
  // the `if` before the call that reports it.
  ['this.scrollTo(-i);', 'this.scrollTo(-i); } {'],
  ['Math.floor(Math.abs(this._position) / this._itemSize)', 'Math.round(Math.abs(this._position) / this._itemSize)'],
  // Back navigation: the framework counts the pages to close from the last loaded one. If the user leaves a page that
  // is still loading, it would also close the page below, or throw an error and keep showing the old page.
  ['const end = start - delta;', 'const end = Math.max(start - delta, -1);'],
  ['removePage(normalizeRouteKey(page.path, page.id), false);', 'if (page.id === getStateId())\n      return;\n    removePage(normalizeRouteKey(page.path, page.id), false);'],
  // Tabs: a tab that finishes loading after the user has left it would count as the current page.
  ['pageVm.$.__isActive = true;', 'pageVm.$.__isActive = page.id === getStateId();'],
  // picker-view and swiper: all instances share the variables with their document listeners. Only the listeners of
  // the last instance would be removed, and the others would keep their pages in memory.
  ['let __mouseMoveEventListener;\nlet __mouseUpEventListener;\nfunction useTouchtrack(element, method, useCancel) {', 'function useTouchtrack(element, method, useCancel) {\n  let __mouseMoveEventListener;\n  let __mouseUpEventListener;'],
  // Selector queries: removes the option to query for canvas, map, video and editor contexts. The app doesn't use it,
  // and it would add their code to every page that measures an element.
  ['canvas: CanvasContext,\n  map: MapContext,\n  video: VideoContext,\n  editor: EditorContext', ''],
  // Removes the polyfill for IntersectionObserver. Only iOS 12.0 and 12.1 need it, and there `observeVisibility`
  // doesn't observe anything.
  ['  initIntersectionObserverPolyfill();\n', ''],
  // Title bar: makes the back button work on pages that are still loading. The framework doesn't count them, so it
  // would open the home page if there is only one page below.
  ['function onPageHeadBackButton() {\n  if', 'function onPageHeadBackButton() {\n  if (getCurrentPages().every(({ $page }) => $page.id !== getStateId()))\n    history.back();\n  else if'],
  // Images: if an image fails to load, loads it again after 3 seconds, because phones that switch to another network
  // cancel all requests. If it fails again, reports the error and waits until the network returns. WebKit only loads an
  // image again if its URL changes. `img` is null if the image has been removed in the meantime.
  ['img.onerror = (evt) => {\n      setState();\n      resetImage();', 'img.onerror = (evt) => {\n      setState();\n      if (!img.src.endsWith("#"))\n        return setTimeout(() => img && (img.src += "#"), 3000);\n      addEventListener("online", () => img && (img.src += "#"), { once: true });'],
  // scroll-view: a swipe also scrolls if it starts slightly sideways. Sheets, and pages with `disableScroll`, would
  // cancel its first event, and iPhones then ignore the whole swipe. At the top, a swipe down could reload the page.
  ['needStop = false;\n        }\n      } else {', 'needStop = realScrollY.value && (_main.scrollTop > 0 || y <= touchStart.y);\n        }\n      } else {'],
  // Text: shows backslashes as they are. The framework would replace "\n" with a line break, also in "D:\nc".
  ['isEscape = true;', 'result += char;'],
  // Input: supports the content type of new passwords.
  ['const AUTOCOMPLETES = ["off", ', 'const AUTOCOMPLETES = ["off", "new-password", '],
]

/**
 * Patches for Vue in the browser. If the browser translates a page, it replaces the text nodes, and Vue would update the
 * old ones, which aren't shown any more. So each text gets its own element, except for blanks between elements, for
 * example in tables.
 */
const vuePatches: Patch[] = [
  [/createVNode\(Text, null, (text|String\(child\))/g, 'createVNode(/\\S/.test($1) ? "span" : Text, null, $1'],
  // A text that has become blank must not take over the removed element.
  ['if (c2.type === Text) {', 'if (c2.type === Text && c1.type === Text) {'],
]

/**
 * Patches for uni-app-view.umd.js, which runs the pages of the phone app. It is minified, so the patches keep the names
 * of variables that they find.
 */
const phonePatches: Patch[] = [
  // picker-view-column: like in the browser.
  [/(this\.scrollTo\(-\w+\))(,\w+\(this\._options\.onSnap\)&&this\._options\.onSnap\(Math\.floor\(Math\.abs\(this\._position\)\/this\._itemSize\)\))\)/g, '$1)$2'],
  ['Math.floor(Math.abs(this._position)/this._itemSize)', 'Math.round(Math.abs(this._position)/this._itemSize)'],
  // Canvas: it may have been removed before its image has loaded.
  [/else\{(?=var \w+=(\w+\.value),\w+=\w+\.getContext\()/g, 'else if($1){'],
  // scroll-view: like in the browser.
  [/else (\w+)=!1;(?=else if\((\w+\.value)\)if\(0===\w+\.scrollTop)/g, 'else $1=$2;'],
  // Text: like in the browser.
  [/"\\\\"===(\w+)\?\w+=!0:(?=\w+\+=\1)/g, ''],
  // Images: like in the browser.
  [/(\w+)(\.onerror=\w+=>\{\w+\(\)),\w+\(\)(?=,\w+\("error",\w+,\{errMsg:"GET ")/g, '$1$2;if(!$1.src.endsWith("#"))return setTimeout(()=>$1&&($1.src+="#"),3000);addEventListener("online",()=>$1&&($1.src+="#"),{once:true})'],
]

/** Applies the patches. Throws if one doesn't match, for example after an update of the package. */
export function applyPatches(fileName: string, code: string, patches: Patch[]) {
  return patches.reduce((code, [from, to]) => {
    const patched = code.replaceAll(from, to)
    if (patched === code)
      throw new Error(`The patch doesn't match ${fileName} any more: ${from}`)
    return patched
  }, code)
}

export const patchFramework = (code: string) => applyPatches('uni-h5.es.js', code, browserPatches)

/** Patches Vue and the browser runtime, except for the modules of `frameworkChunks`, which are patched already. */
export function frameworkPatches(): Plugin {
  return {
    name: 'framework-patches',
    enforce: 'pre',
    transform(code, id) {
      if (/uni-h5\.es\.js(?!\?part=)/.test(id))
        return { code: patchFramework(code), map: null }
      if (normalizePath(id).includes('uni-h5-vue/dist/vue.runtime.esm.js'))
        return { code: applyPatches('vue.runtime.esm.js', code, vuePatches), map: null }
    },
  }
}

/** Patches the pages of the phone app, and adds the scripts that change how they handle touches. */
export function phonePagePatches(): Plugin {
  const fileName = 'uni-app-view.umd.js'
  const scriptNames = ['src/host/doubleTaps.ts', 'src/host/restingThumb.ts']
  return {
    name: 'phone-page-patches',
    enforce: 'post',
    async generateBundle(_, bundle) {
      if (bundle['manifest.json']) {
        const framework = readFileSync(`node_modules/@dcloudio/uni-app-plus/dist/${fileName}`, 'utf8')
        const scripts = scriptNames.map(name => readFileSync(name, 'utf8')).join('')
        const { code } = await transformWithEsbuild(scripts, 'touches.ts', { format: 'iife', target: 'es2015' })
        this.emitFile({ type: 'asset', fileName, source: applyPatches(fileName, framework, phonePatches) + code })
      }
    },
  }
}
