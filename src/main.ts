import { createSSRApp } from 'vue'
import color from 'uview-plus/libs/config/color'
import config from 'uview-plus/libs/config/config'
// Hears of the way back before the router does only if it listens first.
import './host/backAction'
import './host/address'
import './host/firstPage'
import './host/hiddenScroll'
import App from './App.vue'
import iconFont from 'uview-plus/components/u-icon/upicon.ttf?url'
import 'virtual:uno.css'

export function createApp() {
  const app = createSSRApp(App)
  // What the control kit's few controls need of its entry, which would bring all the others and a request library.
  Object.assign(uni, { $u: { color, config } })
  // The kit's icons lie in the build, so that nothing is asked of a foreign host.
  config.iconUrl = iconFont
  return { app }
}
