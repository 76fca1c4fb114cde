import { createSSRApp } from 'vue'
// Hears of the way back before the router does only if it listens first.
import './host/backAction'
import './host/address'
import './host/firstPage'
import './host/hiddenScroll'
import App from './App.vue'
import 'virtual:uno.css'

// In these words: the plug-in that draws App.ku.vue around every page looks for them.
export function createApp() {
  const app = createSSRApp(App)
  return { app }
}
