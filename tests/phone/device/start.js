import { answers, callLater, globalEvent, tabs } from './common.js'
import { createEngine, onTabTap } from './engine.js'
import { createPhoto, files, getContent, storage } from './files.js'
import { createPlus } from './plus.js'
import { keys, openWindow, tabBarHeight, windows } from './windows.js'

/** Functions and data of the simulated phone that `phone.ts` uses. */
const device = window.device = {
  answers,
  getContent,
  start,
  goBack,
  reloadPage,
  getState: () => ({ storage: [...storage], files: [...files] }),
}

/**
 * Runs a script without the browser's globals, because the app's script has no document on a phone. It can only use
 * JavaScript's own globals, the console, timers and `globals`.
 */
function runWithoutBrowser(code, languageGlobals, globals) {
  const allowedNames = new Set([
    ...languageGlobals,
    ...Object.keys(globals),
    'console',
    'setTimeout',
    'clearTimeout',
    'setInterval',
    'clearInterval',
  ])
  const blockedNames = new Set()
  for (let prototype = window; prototype !== Object.prototype; prototype = Object.getPrototypeOf(prototype)) {
    for (const name of Object.getOwnPropertyNames(prototype)) {
      if (/^[a-z_$][\w$]*$/i.test(name) && !allowedNames.has(name))
        blockedNames.add(name)
    }
  }
  // eslint-disable-next-line no-new-func
  new Function(...Object.keys(globals), ...blockedNames, code)(...Object.values(globals))
}

let isIphone = false

/**
 * Starts the app. `savedState` contains the storage and files of an earlier run, if there was one. `languageGlobals`
 * contains the names of JavaScript's own globals.
 */
async function start({ system, languageGlobals, savedState }) {
  isIphone = system === 'iOS'
  const bottomInset = isIphone ? 34 : 0
  tabs.style.height = `${tabBarHeight + bottomInset}px`
  savedState.storage.forEach(([name, value]) => storage.set(name, value))
  savedState.files.forEach(([path, content]) => files.set(path, content))
  if (!files.has('_doc/photo.jpg'))
    files.set('_doc/photo.jpg', createPhoto())

  // Each page calls this function before its own scripts run, see `startPhone`.
  device.createPlus = id => createPlus(system, bottomInset, id)
  openWindow('/__uniappview.html', '1', {}, {}, bottomInset)

  const [frameworkCode, configCode, appCode] = await Promise.all(['framework.js', '/app-config-service.js', '/app-service.js']
    .map(async path => (await fetch(path)).text()))
  const global = { ...Object.fromEntries(languageGlobals.map(name => [name, window[name]])), location: { origin: location.origin } }
  const plus = createPlus(system, bottomInset, 'service')
  // The config script calls `service.register` to provide the app's settings and routes.
  runWithoutBrowser(`
    var Vue, __VUE__, uni, getApp, getCurrentPages, UniServiceJSBridge, __uniConfig, __uniRoutes, __definePage, __registerApp, __registerPage;
    var service = { register: (name, { create }) => ({ __uniConfig, __uniRoutes } = create('1', { weex }, {}).instance) };
    ${configCode};
    var framework = (function (exports) { ${frameworkCode}; return framework })({ platform: weex.config.env.platform });
    Vue = __VUE__ = framework.Vue;
    ({ uni, getApp, getCurrentPages, UniServiceJSBridge, __definePage, __registerApp, __registerPage } = framework.service);
    onFrameworkStart({ uni, getCurrentPages, __uniConfig, __uniRoutes });
    (function () { ${appCode} })();
  `, languageGlobals, {
    plus,
    weex: createEngine(system),
    global,
    globalThis: global,
    onFrameworkStart(app) {
      device.app = app
      tabs.replaceChildren(...app.__uniConfig.tabBar.list.map(({ text }, index) =>
        Object.assign(document.createElement('div'), { textContent: text, onclick: () => onTabTap({ index }) })))
    },
  })
  // Before this event, the framework ignores the back key.
  callLater(globalEvent.fire, 'splashclosed')
}

const getCurrentPage = () => [...windows.values()].find(({ frame }) => frame?.hasAttribute('data-top'))

/** Loads the current page again, as iPhones do if they have run out of memory. */
async function reloadPage() {
  const { frame, fire } = getCurrentPage()
  fire('recovery')
  frame.contentWindow.location.reload()
  await new Promise(done => frame.addEventListener('load', done, { once: true }))
}

/**
 * Presses Android's back key, or swipes from the edge on an iPhone. The swipe closes the page without asking the app,
 * unless the page is a tab or the app has disabled the gesture.
 */
function goBack() {
  if (!isIphone)
    return keys.fire('backbutton')
  const page = getCurrentPage()
  if (page.isTab || page.getStyle().popGesture === 'none')
    return
  page.fire('popGesture', { type: 'start' })
  page.close()
  page.fire('popGesture', { type: 'end', result: true })
}
