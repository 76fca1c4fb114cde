/** The simulated `plus` API, which gives the app access to the phone. */

import { answers, callLater, createSilentObject, globalEvent, log, messageBox, status, warnUnknownCalls } from './common.js'
import { Bitmap, getContent, io, storage } from './files.js'
import { createDownload, createUpload } from './transfers.js'
import { getInsets, keys, openWindow, statusBarHeight, windows } from './windows.js'

function createDialog(name) {
  return (...details) => {
    const callback = details.find(detail => typeof detail === 'function')
    log(name, ...details.filter(detail => typeof detail !== 'function'))
    callLater(callback, { index: answers.menu })
  }
}

/** Shows a system message above all pages. Without a text, it hides the message. */
function showMessage(text = '') {
  messageBox.textContent = text
  if (text)
    log('shows', text)
}

/** Creates the API for one script. `windowId` is the ID of the page's window, or "service" for the app's script. */
export function createPlus(system, bottomInset, windowId) {
  const isAndroid = system === 'Android'
  const plus = {
    globalEvent,
    io,
    os: { name: system, version: isAndroid ? '12' : '15.0', language: 'zh_CN', vendor: isAndroid ? 'Google' : 'Apple' },
    key: { ...keys, showSoftKeybord() {}, hideSoftKeybord() {} },
    screen: { scale: 2, resolutionWidth: innerWidth, resolutionHeight: innerHeight, getCurrentSize: () => ({ resolutionWidth: innerWidth, resolutionHeight: innerHeight }) },
    navigator: {
      isImmersedStatusbar: () => true,
      getStatusbarHeight: () => statusBarHeight,
      getSafeAreaInsets: () => getInsets(bottomInset),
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
      create: (url, id, style, extras) => openWindow(url, id, style, extras, bottomInset),
      currentWebview: () => windows.get(windowId) ?? { id: windowId },
      getWebviewById: id => windows.get(String(id)) ?? null,
      getLaunchWebview: () => windows.get('1'),
      all: () => [...windows.values()],
      postMessageToUniNView: message => callLater(globalEvent.fire, 'plusMessage', { data: JSON.parse(JSON.stringify(message)) }),
    },
    nativeObj: { Bitmap, View: class { constructor() { return createSilentObject() } } },
    nativeUI: {
      toast: (text) => {
        showMessage(text)
        setTimeout(showMessage, 2000)
      },
      actionSheet: createDialog('menu'),
      confirm: createDialog('confirmation'),
      previewImage: (images, { current }) => log('previews images', images, current),
      // The framework also shows its toasts with this function.
      showWaiting: (text) => {
        showMessage(text)
        return { close: showMessage, setTitle: showMessage }
      },
      closeWaiting: () => showMessage(),
      closeToast() {},
      setUIStyle() {},
    },
    storage: {
      getItem: name => storage.get(name) ?? null,
      setItem: (name, value) => {
        if (answers.storageFull)
          throw new Error('database or disk is full')
        storage.set(name, String(value))
      },
      removeItem: (name) => { storage.delete(name) },
      clear: () => storage.clear(),
      getLength: () => storage.size,
      key: index => [...storage.keys()][index],
      getItemAsync: (name, done, fail) =>
        storage.has(name) ? callLater(done, { data: storage.get(name) }) : callLater(fail, { code: -100002 }),
      setItemAsync: (name, value, done) => {
        storage.set(name, String(value))
        callLater(done)
      },
      removeItemAsync: (name, done) => {
        storage.delete(name)
        callLater(done)
      },
    },
    runtime: {
      appid: 'phone',
      arguments: '',
      channel: '',
      innerVersion: '1',
      launcher: 'default',
      version: '1.0.5.0',
      getProperty: (id, done) => callLater(done, { appid: id, version: '1.0.5.0', versionCode: '1050' }),
      openURL: url => log('opens', url),
      openDocument: (path, options, done, fail) => {
        if (!getContent(path))
          return callLater(fail, { code: -4, message: 'file not exist' })
        log('opens', path)
        callLater(done)
      },
      quit: () => log('closes the app', ''),
    },
    networkinfo: { CONNECTION_WIFI: 3, getCurrentType: () => answers.offline ? 1 : 3 },
    geolocation: {
      // AMap only supports the coordinates of Chinese maps.
      getCurrentPosition(done, fail, { coordsType }) {
        if (coordsType !== 'gcj02')
          callLater(fail, { code: 17, message: '不支持此坐标系' })
        else if (answers.position)
          callLater(done, { coordsType, coords: { ...answers.position, altitude: 0 } })
      },
    },
    camera: {
      getCamera: () => ({
        captureImage: (done, fail) => answers.photos.length
          ? callLater(done, answers.photos[0])
          : callLater(fail, isAndroid ? { code: 11, message: 'resultCode is wrong' } : { code: -2, message: '用户取消' }),
      }),
    },
    gallery: {
      pick: (done, fail) => answers.photos.length
        ? callLater(done, { files: answers.photos })
        : callLater(fail, isAndroid ? { code: 12, message: 'cancel' } : { code: -2, message: '用户取消' }),
      save: (path, done, fail) => {
        if (answers.denied)
          return callLater(fail, { code: -1, message: '' })
        log('saves to the album', path)
        callLater(done, { path })
      },
    },
    device: { dial: number => log('dials', number), vibrate() {} },
    uploader: { createUpload },
    downloader: { createDownload },
    share: {
      sendWithSystem: (message, done) => {
        log('shares', message)
        callLater(done)
      },
    },
    push: { getClientInfo: () => ({}), addEventListener() {} },
    // Without the app's secret, WeChat can't sign in the user, but only returns a code.
    oauth: {
      getServices: done => callLater(done, [{
        id: 'weixin',
        logout: done => callLater(done),
        login: (done, fail) => callLater(fail, { code: -4, message: 'secret' }),
        authorize(done, fail) {
          log('opens', 'WeChat')
          if (answers.wechat !== null)
            answers.wechat ? callLater(done, { code: answers.wechat }) : callLater(fail, { code: -2, message: 'cancel' })
        },
      }]),
    },
    android: isAndroid
      ? { requestPermissions: (granted, done) => callLater(done, { granted, deniedPresent: [], deniedAlways: [] }) }
      : undefined,
    maps: {
      create: createSilentObject,
      ...Object.fromEntries(['Point', 'Marker', 'Polyline', 'Polygon', 'Circle', 'Bubble']
        .map(name => [name, function () { return createSilentObject() }])),
    },
  }
  for (const [name, part] of Object.entries(plus)) {
    if (part)
      plus[name] = warnUnknownCalls(`plus.${name}`, part)
  }
  return warnUnknownCalls('plus', plus)
}
