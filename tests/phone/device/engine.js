/** The native script engine that runs the app, and the tab bar that it renders. */

import { answers, callLater, globalEvent, log, tabs, warnUnknownCalls } from './common.js'
import { request } from './transfers.js'
import { updateTopWindow, windows } from './windows.js'

export let onTabTap
const tabView = {
  onMaskClick() {},
  onMidButtonClick() {},
  onClick: (callback) => { onTabTap = callback },
  append({ id }, done) {
    const page = windows.get(String(id))
    page.isTab = true
    page.fit()
    updateTopWindow()
    callLater(done, { code: 0 })
  },
  switchSelect: ({ index }) => [...tabs.children].forEach((tab, tabIndex) => { tab.style.color = tabIndex === index ? '#00a578' : '' }),
  hideTabBar() {},
  showTabBar() {},
  setTabBarBadge() {},
  hideTabBarRedDot() {},
  removeTabBarBadge() {},
  setMask() {},
}

/** Returns the engine's global object `weex`, with its native modules. */
export function createEngine(system) {
  const info = {
    osName: system.toLowerCase(),
    osVersion: '12',
    osLanguage: 'zh-CN',
    deviceType: 'phone',
    deviceId: 'phone',
    deviceBrand: 'phone',
    deviceModel: 'phone',
    appId: 'phone',
    appVersion: '1.0.5.0',
    appVersionCode: '1050',
    uniPlatform: 'app',
  }
  const modules = {
    globalEvent,
    'clipboard': { setString: text => log('copied', text) },
    'uni-tabview': warnUnknownCalls('uni-tabview', tabView),
    'plus': warnUnknownCalls('engine', {
      getLanguage: () => 'zh-Hans',
      getAppState: () => 1,
      getRedirectInfo: () => ({}),
      getSystemInfoSync: () => JSON.stringify(info),
      getSystemSetting: () =>
        JSON.stringify({ locationEnabled: true, wifiEnabled: true, bluetoothEnabled: false, deviceOrientation: 'portrait' }),
      getAppAuthorizeSetting: () => JSON.stringify({
        locationAuthorized: 'authorized',
        ...answers.denied && { cameraAuthorized: 'denied', albumAuthorized: 'denied' },
      }),
      openAppAuthorizeSetting: done => callLater(done, { type: 'success' }),
    }),
    'stream': {
      // Unlike in the framework's API, `sslVerify` turns the check of certificates off.
      fetch({ url, method, headers, body, sslVerify, timeout }, done) {
        if (sslVerify || timeout > 60_000)
          console.error('Request without check of certificates, or with a long timeout', url)
        request(url, { method, headers, body })
          .then(async response => done({ ok: response.ok, status: response.status, data: await response.text(), headers: {} }))
          .catch(({ message }) => done({ ok: false, status: 0, errorMsg: message }))
      },
    },
  }
  return {
    config: { env: { platform: system, scale: 2, deviceWidth: innerWidth * 2, deviceHeight: innerHeight * 2 } },
    requireModule: name => modules[name] ?? warnUnknownCalls(name, {}),
    supports: () => true,
  }
}
