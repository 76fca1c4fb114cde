import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import process from 'node:process'
import type { GetModuleInfo } from 'rollup'
import type { Plugin } from 'vite'

/**
 * `virtual:routes` gives the code the list of routes that this build really has,
 * taken from pages.json, so that there is no second table to keep alike.
 */
export function routeTable(): Plugin {
  const id = 'virtual:routes'
  return {
    name: 'route-table',
    enforce: 'pre',
    resolveId: source => source === id ? `\0${id}` : undefined,
    load(source) {
      if (source !== `\0${id}`)
        return
      this.addWatchFile(resolve('src/pages.json'))
      return `export const routes = ${JSON.stringify(readRoutes())}`
    },
  }
}

/** The gallery of components is in no release build; tools/uni.mjs says which builds have it. */
const hasGallery = () => process.env.UNI_CUSTOM_CONTEXT?.includes('GALLERY') ?? false

export function readRoutes(): string[] {
  const text = readFileSync('src/pages.json', 'utf8')
  const ofThisBuild = hasGallery() ? text : text.replace(/\/\/ #ifdef GALLERY.*?\/\/ #endif/gs, '')
  const table = JSON.parse(ofThisBuild.replace(/^\s*\/\/.*$/gm, ''))
  const inPackages = (table.subPackages ?? []).flatMap((pack: { root: string, pages: { path: string }[] }) =>
    pack.pages.map(page => `${pack.root}/${page.path}`))
  return [...table.pages.map((page: { path: string }) => page.path), ...inPackages]
}

/** The control kit's settings bring a request library along, which nothing uses, and its icons the address of a foreign font. */
export function slimControlKit(): Plugin {
  return {
    name: 'slim-control-kit',
    enforce: 'pre',
    load: id => /uview-plus\/libs\/function\/http\.js/.test(id) ? 'export default {}' : undefined,
    transform: (code, id) => /u-icon\.vue$/.test(id) ? { code: code.replace(/@font-face \{.*?\}/s, ''), map: null } : undefined,
  }
}

/** WeChat loads no fonts from the build, only over https or as data. */
export function fontsAsData(): Plugin {
  return {
    name: 'fonts-as-data',
    enforce: 'pre',
    load: id => /\.ttf\?/.test(id) ? `export default 'data:font/ttf;base64,${readFileSync(id.split('?')[0], 'base64')}'` : undefined,
  }
}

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
        this.error(`${fileName} has other wheels than before`)
      this.emitFile({ type: 'asset', fileName, source: script.replace(stop, '$1)$2').replaceAll(row, row.replace('floor', 'round')) })
    },
  }
}

/**
 * A phone on a weak line pays for each file that a page loads. What at least every fourth page needs comes in one,
 * which all pages after the first one find on the phone.
 */
export function sharedFile(): Plugin {
  let fileOf: Map<string, string>

  function findFiles(getModuleInfo: GetModuleInfo, ids: Iterable<string>) {
    const everything = [...ids].map(id => getModuleInfo(id)!)
    const reach = (from: string, seen = new Set<string>()) => {
      if (!seen.has(from)) {
        seen.add(from)
        getModuleInfo(from)!.importedIds.forEach(id => reach(id, seen))
      }
      return seen
    }
    const atStart = new Set(everything.filter(({ id, isEntry }) => isEntry || /pages\/Login\.vue/.test(id)).flatMap(({ id }) => [...reach(id)]))
    const pages = everything.filter(({ dynamicImporters }) => dynamicImporters.length)
    const uses = new Map<string, number>()
    pages.forEach(({ id }) => reach(id).forEach(used => uses.set(used, (uses.get(used) ?? 0) + 1)))
    const shared = [...uses].filter(([id, count]) => count >= pages.length / 4 && !atStart.has(id))
    // What a file needs comes with it unless it has been given another one.
    return new Map([...[...atStart].map(id => [id, 'start'] as const), ...shared.map(([id]) => [id, 'shared'] as const)])
  }

  return {
    name: 'shared-file',
    outputOptions: options => ({
      ...options,
      manualChunks(id, { getModuleIds, getModuleInfo }) {
        fileOf ??= findFiles(getModuleInfo, getModuleIds())
        return fileOf.get(id)
      },
    }),
  }
}

/** The browser's first script lists the files of every page, whose names would be a part of the first load. */
export function shortFileNames(): Plugin {
  return {
    name: 'short-file-names',
    outputOptions: options => ({ ...options, chunkFileNames: 'assets/[hash].js', assetFileNames: 'assets/[hash][extname]' }),
  }
}

/** A mini program loses the script of `List.vue`, without a word, when a `list.ts` lies beside it. */
export function distinctNames(): Plugin {
  return {
    name: 'distinct-names',
    buildStart() {
      const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
      const components = new Map(files.filter(file => file.endsWith('.vue')).map(file => [file.slice(0, -4).toLowerCase(), file]))
      for (const file of files.filter(file => file.endsWith('.ts'))) {
        const component = components.get(file.slice(0, -3).toLowerCase())
        if (component)
          this.error(`src/${file} must not be called like src/${component}`)
      }
    },
  }
}

/** Writes the site's own ids into the files that tell WeChat what the mini program is. */
export function weixinIds({ VITE_WEIXIN_APP_ID: appid, VITE_WEIXIN_MAP_PLUGIN_ID: provider }: Record<string, string | undefined>): Plugin {
  const plugins = { chooseLocation: { version: '1.0.12', provider } }
  return {
    name: 'weixin-ids',
    enforce: 'post',
    generateBundle(_, bundle) {
      // While the server watches, only changed files come by.
      const add = (name: string, ids: object) => {
        const file = bundle[name]
        if (file?.type === 'asset')
          file.source = JSON.stringify({ ...JSON.parse(String(file.source)), ...ids }, null, 2)
      }
      if (appid)
        add('project.config.json', { appid })
      if (provider)
        add('app.json', { plugins })
    },
  }
}

/** Writes the site's own ids and keys into the manifest of the phone app, and adds the question for consent that Android's stores demand. */
export function phoneIds(settings: Record<string, string | undefined>): Plugin {
  const link = settings.VITE_PHONE_WEIXIN_LINK
  return {
    name: 'phone-ids',
    enforce: 'post',
    generateBundle(_, bundle) {
      const file = bundle['manifest.json']
      if (file?.type !== 'asset')
        return
      const manifest = JSON.parse(String(file.source))
      const { plugins, apple } = manifest.plus.distribute
      manifest.id = settings.VITE_PHONE_APP_ID ?? ''
      plugins.maps = { amap: { name: settings.VITE_PHONE_MAP_USER, appkey_android: settings.VITE_PHONE_MAP_KEY_ANDROID, appkey_ios: settings.VITE_PHONE_MAP_KEY_IOS } }
      plugins.oauth = { weixin: { appid: settings.VITE_PHONE_WEIXIN_APP_ID, UniversalLinks: link } }
      // By this link WeChat leads back into the app on iPhones.
      if (link)
        apple.capabilities = { entitlements: { 'com.apple.developer.associated-domains': [`applinks:${new URL(link).host}`] } }
      file.source = JSON.stringify(manifest, null, 2)
      this.emitFile({ type: 'asset', fileName: 'androidPrivacy.json', source: JSON.stringify(consentQuestion(settings.VITE_PRIVATE_HOST), null, 2) })
    },
  }
}

/** Android asks this before the app may do anything, in the packager's form. */
function consentQuestion(host = '') {
  const papers = `<a href="${host}/serviceTerms">《用户服务条款》</a>和<a href="${host}/privacyPolicy">《隐私政策》</a>`
  return {
    version: '1',
    prompt: 'template',
    title: '用户服务条款和隐私政策',
    message: `请您仔细阅读${papers}。应用会在您使用相应功能时用到相机、相册、位置和拨打电话的权限。<br/>如果您同意，请点击“同意并接受”开始使用。`,
    buttonAccept: '同意并接受',
    buttonRefuse: '暂不同意',
    second: {
      title: '温馨提示',
      message: `进入应用前，您需要先同意${papers}，否则将退出应用。`,
      buttonAccept: '同意并继续',
      buttonRefuse: '退出应用',
    },
  }
}
