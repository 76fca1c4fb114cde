/** The native script engine that runs the app, and the tab bar that it renders. */

import { globalEvent, later, open, tabs, tell } from './common.js'
import { reach } from './transfers.js'
import { showTop, windows } from './windows.js'

export let tapTab
const tabView = {
  onMaskClick() {},
  onMidButtonClick() {},
  onClick: (callback) => { tapTab = callback },
  append({ id }, done) {
    const page = windows.get(String(id))
    page.isTab = true
    page.fit()
    showTop()
    later(done, { code: 0 })
  },
  switchSelect: ({ index }) => [...tabs.children].forEach((tab, place) => { tab.style.color = place === index ? '#00a578' : '' }),
  hideTabBar() {},
  showTabBar() {},
  setTabBarBadge() {},
  hideTabBarRedDot() {},
  removeTabBarBadge() {},
  setMask() {},
}

/** Returns the engine's global object `weex`, with its native modules. */
export function createEngine(system) {
  const info = { osName: system.toLowerCase(), osVersion: '12', osLanguage: 'zh-CN', deviceType: 'phone', deviceId: 'phone', deviceBrand: 'phone', deviceModel: 'phone', appId: 'phone', appVersion: '1.0.5.0', appVersionCode: '1050', uniPlatform: 'app' }
  const modules = {
    globalEvent,
    'clipboard': { setString: text => tell('copied', text) },
    'uni-tabview': open('uni-tabview', tabView),
    'plus': open('engine', {
      getLanguage: () => 'zh-Hans',
      getAppState: () => 1,
      getRedirectInfo: () => ({}),
      getSystemInfoSync: () => JSON.stringify(info),
      getSystemSetting: () => JSON.stringify({ locationEnabled: true, wifiEnabled: true, bluetoothEnabled: false, deviceOrientation: 'portrait' }),
      openAppAuthorizeSetting: done => later(done, { type: 'success' }),
    }),
    'stream': {
      fetch({ url, method, headers, body }, done) {
        reach(url, { method, headers, body })
          .then(async answer => done({ ok: answer.ok, status: answer.status, data: await answer.text(), headers: {} }))
          .catch(({ message }) => done({ ok: false, status: 0, errorMsg: message }))
      },
    },
  }
  return {
    config: { env: { platform: system, scale: 2, deviceWidth: innerWidth * 2, deviceHeight: innerHeight * 2 } },
    requireModule: name => modules[name] ?? open(name, {}),
    supports: () => true,
  }
}
