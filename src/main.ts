import { createSSRApp } from 'vue'
// Hears of the way back before the router does only if it listens first.
import './host/browserHistory'
import './host/historyFixes'
import './host/firstPage'
import './host/interruptedScroll'
import './host/mouse'
import App from './App.vue'
// #ifdef H5
import LatePage from './components/frame/LatePage.vue'
// #endif
import 'virtual:uno.css'

// In these words: the plug-in that draws App.ku.vue around every page looks for them.
export function createApp() {
  const app = createSSRApp(App)
  // #ifdef H5
  // The framework looks for it under this name, and has its own only where there is none: a tap on that would load the whole app anew.
  app.component('AsyncError', LatePage)
  // #endif
  return { app }
}
