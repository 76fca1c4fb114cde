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

/** The framework's wheels in the browser keep their former row when the finger stops exactly on another one, or roll out a hair before it. */
export function exactWheels(): Plugin {
  return {
    name: 'exact-wheels',
    enforce: 'pre',
    transform(code, id) {
      if (/uni-h5\.es\.js$/.test(id.split('?')[0])) {
        return {
          code: code
            .replace('this.scrollTo(-i);', '$& } {')
            .replaceAll('Math.floor(Math.abs(this._position) / this._itemSize)', 'Math.round(Math.abs(this._position) / this._itemSize)'),
          map: null,
        }
      }
    },
  }
}

/** The phone app's pages have the same wheels, in a finished script of the framework. */
export function exactPhoneWheels(): Plugin {
  const fileName = 'uni-app-view.umd.js'
  const row = 'Math.floor(Math.abs(this._position)/this._itemSize)'
  return {
    name: 'exact-phone-wheels',
    enforce: 'post',
    generateBundle(_, bundle) {
      if (!bundle['manifest.json'])
        return
      const script = readFileSync(`node_modules/@dcloudio/uni-app-plus/dist/${fileName}`, 'utf8')
      const stop = /(this\.scrollTo\(-\w+\))(,\w+\(this\._options\.onSnap\)&&this\._options\.onSnap\(Math\.floor\(Math\.abs\(this\._position\)\/this\._itemSize\)\))\)/
      if (!stop.test(script))
        this.error(`${fileName} does not have the wheels that are mended here`)
      this.emitFile({ type: 'asset', fileName, source: script.replace(stop, '$1)$2').replaceAll(row, row.replace('floor', 'round')) })
    },
  }
}
