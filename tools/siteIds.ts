import type { Plugin } from 'vite'

/** The element by which WeCom draws names. It comes with a plug-in of WeCom's own, which a visitor's mini program may not load. */
export const wecomName = 'ww-open-data'

/** Writes the site's own ids into the files that tell WeChat what the mini program is. */
export function weixinIds({ VITE_WEIXIN_APP_ID: appid, VITE_WEIXIN_MAP_PLUGIN_ID: provider }: Record<string, string | undefined>): Plugin {
  const plugins = {
    ...provider && { chooseLocation: { version: '1.0.12', provider } },
    ...appid && { contactPlugin: { version: '2.1.0', provider: 'wx5917c8c26f85c588' } },
  }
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
      add('app.json', { plugins })
      if (appid) {
        add('project.config.json', { appid })
        add('components/workChat/HostName.json', { usingComponents: { [wecomName]: `plugin://contactPlugin/${wecomName}` } })
      }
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
