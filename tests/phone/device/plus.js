/** The simulated `plus` API, which gives the app access to the phone. */

import { answers, globalEvent, later, open, silent, status, tell, told } from './common.js'
import { Bitmap, io, storage } from './files.js'
import { createDownload, createUpload } from './transfers.js'
import { insets, keys, openWindow, statusBar, windows } from './windows.js'

function dialog(name) {
  return (...details) => {
    const answer = details.find(detail => typeof detail === 'function')
    tell(name, ...details.filter(detail => typeof detail !== 'function'))
    later(answer, { index: answers.menu })
  }
}

/** Shows a system message above all pages. Without a text, it hides the message. */
function say(text = '') {
  told.textContent = text
  if (text)
    tell('says', text)
}

/** Creates the API for the app's script or, with the ID of its window, for the script of a page. */
export function createPlus(system, bottom, currentWindow) {
  const isAndroid = system === 'Android'
  const plus = {
    globalEvent,
    io,
    os: { name: system, version: isAndroid ? '12' : '15.0', language: 'zh_CN', vendor: isAndroid ? 'Google' : 'Apple' },
    key: { ...keys, showSoftKeybord() {}, hideSoftKeybord() {} },
    screen: { scale: 2, resolutionWidth: innerWidth, resolutionHeight: innerHeight, getCurrentSize: () => ({ resolutionWidth: innerWidth, resolutionHeight: innerHeight }) },
    navigator: {
      isImmersedStatusbar: () => true,
      getStatusbarHeight: () => statusBar,
      getSafeAreaInsets: () => insets(bottom),
      getUIStyle: () => 'light',
      getOrientation: () => 0,
      getUserAgent: () => navigator.userAgent,
      getStatusBarStyle: () => status.dataset.style ?? 'dark',
      setStatusBarStyle: (style) => {
        status.dataset.style = style
        status.style.color = style === 'light' ? '#fff' : '#000'
      },
      closeSplashscreen() {},
    },
    webview: {
      create: (address, id, style, extras) => openWindow(address, id, style, extras, bottom),
      currentWebview: () => windows.get(currentWindow) ?? { id: currentWindow },
      getWebviewById: id => windows.get(String(id)) ?? null,
      getLaunchWebview: () => windows.get('1'),
      all: () => [...windows.values()],
      postMessageToUniNView: message => later(globalEvent.fire, 'plusMessage', { data: JSON.parse(JSON.stringify(message)) }),
    },
    nativeObj: { Bitmap, View: class { constructor() { return silent() } } },
    nativeUI: {
      toast: (text) => {
        say(text)
        setTimeout(say, 2000)
      },
      actionSheet: dialog('menu'),
      confirm: dialog('confirmation'),
      previewImage: (pictures, { current }) => tell('previews images', pictures, current),
      // The framework also shows its toasts with this function.
      showWaiting: (text) => {
        say(text)
        return { close: say, setTitle: say }
      },
      closeWaiting: () => say(),
      closeToast() {},
      setUIStyle() {},
    },
    storage: {
      getItem: name => storage.get(name) ?? null,
      setItem: (name, value) => {
        if (answers.full)
          throw new Error('database or disk is full')
        storage.set(name, String(value))
      },
      removeItem: (name) => { storage.delete(name) },
      clear: () => storage.clear(),
      getLength: () => storage.size,
      key: index => [...storage.keys()][index],
      getItemAsync: (name, done, fail) => storage.has(name) ? later(done, { data: storage.get(name) }) : later(fail, { code: -100002 }),
      setItemAsync: (name, value, done) => {
        storage.set(name, String(value))
        later(done)
      },
      removeItemAsync: (name, done) => {
        storage.delete(name)
        later(done)
      },
    },
    runtime: {
      appid: 'phone',
      arguments: '',
      channel: '',
      innerVersion: '1',
      launcher: 'default',
      version: '1.0.5.0',
      getProperty: (id, done) => later(done, { appid: id, version: '1.0.5.0', versionCode: '1050' }),
      openURL: address => tell('opens', address),
      openDocument: (path, options, done) => {
        tell('opens', path)
        later(done)
      },
      quit: () => tell('closes the app', ''),
    },
    networkinfo: { CONNECTION_WIFI: 3, getCurrentType: () => answers.offline ? 1 : 3 },
    geolocation: {
      // Without the SDK of a map service, the phone only supports satellite coordinates.
      getCurrentPosition(done, fail, { coordsType }) {
        if (coordsType !== 'wgs84')
          later(fail, { code: 17, message: '不支持此坐标系' })
        else if (answers.position)
          later(done, { coordsType, coords: { ...answers.position, altitude: 0 } })
      },
    },
    camera: { getCamera: () => ({ captureImage: (done, fail) => answers.photos.length ? later(done, answers.photos[0]) : later(fail, { code: 11, message: 'cancel' }) }) },
    gallery: {
      pick: (done, fail) => answers.photos.length ? later(done, { files: answers.photos }) : later(fail, { code: isAndroid ? 12 : -2, message: 'cancel' }),
      save: (path, done) => {
        tell('saves to the album', path)
        later(done, {})
      },
    },
    device: { dial: number => tell('dials', number), vibrate() {} },
    uploader: { createUpload },
    downloader: { createDownload },
    share: {
      sendWithSystem: (message, done) => {
        tell('shares', message)
        later(done)
      },
    },
    push: { getClientInfo: () => ({}), addEventListener() {} },
    // Without the app's secret, WeChat can't sign in the user, but only returns a code.
    oauth: {
      getServices: done => later(done, [{
        id: 'weixin',
        logout: done => later(done),
        login: (done, fail) => later(fail, { code: -4, message: 'secret' }),
        authorize(done, fail) {
          tell('opens', 'WeChat')
          if (answers.wechat !== null)
            answers.wechat ? later(done, { code: answers.wechat }) : later(fail, { code: -2, message: 'cancel' })
        },
      }]),
    },
    android: isAndroid ? { requestPermissions: (granted, done) => later(done, { granted, deniedPresent: [], deniedAlways: [] }) } : undefined,
    maps: { create: silent, ...Object.fromEntries(['Point', 'Marker', 'Polyline', 'Polygon', 'Circle', 'Bubble'].map(name => [name, function () { return silent() }])) },
  }
  for (const [name, part] of Object.entries(plus)) {
    if (part)
      plus[name] = open(`plus.${name}`, part)
  }
  return open('plus', plus)
}
