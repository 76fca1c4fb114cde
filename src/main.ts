import { createSSRApp } from 'vue'
// The first three files have to run before the framework creates the router, because they handle back navigation and
// change the first page.
import './host/browserHistory'
import './host/historyFixes'
import './host/firstPage'
import './host/doubleTaps'
import './host/inputMethod'
import './host/interruptedScroll'
import './host/mouse'
import './host/restingThumb'
import App from './App.vue'
// #ifdef H5
import FailedPage from './components/frame/FailedPage.vue'
// #endif
import 'virtual:uno.css'

// Don't rename `createApp` or `app`: the plug-in that wraps all pages in App.ku.vue searches for them.
export function createApp() {
  const app = createSSRApp(App)
  // #ifdef H5
  // Replaces the framework's component for pages that fail to load. That component reloads the whole app after a tap.
  app.component('AsyncError', FailedPage)
  // #endif
  return { app }
}
