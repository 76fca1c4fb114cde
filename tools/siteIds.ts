import type { Plugin } from 'vite'

/**
 * WeCom's element for the names of users and departments. It needs a plug-in, which mini programs without an app ID
 * can't load.
 */
export const wecomNameTag = 'ww-open-data'

/** Writes the site's app ID and plug-ins into the mini program's configuration. */
export function weixinIds({ VITE_WEIXIN_APP_ID: appid, VITE_WEIXIN_MAP_PLUGIN_ID: provider }: Record<string, string | undefined>): Plugin {
  const plugins = {
    ...provider && { chooseLocation: { version: '1.0.12', provider } },
    ...appid && { contactPlugin: { version: '2.1.0', provider: 'wx5917c8c26f85c588' } },
  }
  return {
    name: 'weixin-ids',
    enforce: 'post',
    generateBundle(_, bundle) {
      // In watch mode, the bundle only contains the changed files.
      const add = (name: string, ids: object) => {
        const file = bundle[name]
        if (file?.type === 'asset')
          file.source = JSON.stringify({ ...JSON.parse(String(file.source)), ...ids }, null, 2)
      }
      add('app.json', { plugins })
      if (appid) {
        add('project.config.json', { appid })
        add('components/workChat/WecomName.json', { usingComponents: { [wecomNameTag]: `plugin://contactPlugin/${wecomNameTag}` } })
      }
    },
  }
}

/** Writes the site's IDs and keys into the phone app's manifest, and adds the privacy dialog for Android. */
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
      const amap = {
        name: settings.VITE_PHONE_MAP_USER,
        appkey_android: settings.VITE_PHONE_MAP_KEY_ANDROID,
        appkey_ios: settings.VITE_PHONE_MAP_KEY_IOS,
      }
      plugins.maps = { amap }
      plugins.geolocation = { amap: { __platform__: ['ios', 'android'], ...amap } }
      plugins.oauth = { weixin: { appid: settings.VITE_PHONE_WEIXIN_APP_ID, UniversalLinks: link } }
      // On iPhones, WeChat uses this universal link to return to the app.
      if (link)
        apple.capabilities = { entitlements: { 'com.apple.developer.associated-domains': [`applinks:${new URL(link).host}`] } }
      file.source = JSON.stringify(manifest, null, 2)
      this.emitFile({
        type: 'asset',
        fileName: 'androidPrivacy.json',
        source: JSON.stringify(createPrivacyDialog(settings, manifest.name), null, 2),
      })
    },
  }
}

/** Android app stores require this dialog at the first start. The packager defines its format. */
function createPrivacyDialog(settings: Record<string, string | undefined>, name: string) {
  const { VITE_PRIVATE_HOST: host = '', VITE_URL_PREFIX: prefix = '' } = settings
  const isBrand = settings.VITE_BRAND || settings.VITE_BRAND_ENTERPRISE_ID || settings.VITE_AGENT_ID
  // Like `openAgreement` in the app.
  const query = isBrand ? `?pre=${encodeURIComponent(prefix)}&amp;name=${encodeURIComponent(name)}` : ''
  const documents = `<a href="${host}/serviceTerms${query}">《用户服务条款》</a>和<a href="${host}/privacyPolicy${query}">《隐私政策》</a>`
  return {
    version: '1',
    prompt: 'template',
    title: '用户服务条款和隐私政策',
    message: `请您仔细阅读${documents}。应用会在您使用相应功能时用到相机、相册、位置和拨打电话的权限。如果您已允许使用位置，应用会在启动时上报位置；企业开启外勤轨迹后，使用期间每五分钟上报一次。<br/>如果您同意，请点击“同意并接受”开始使用。`,
    buttonAccept: '同意并接受',
    buttonRefuse: '暂不同意',
    second: {
      title: '温馨提示',
      message: `进入应用前，您需要先同意${documents}，否则将退出应用。`,
      buttonAccept: '同意并继续',
      buttonRefuse: '退出应用',
    },
  }
}
