import { createSSRApp } from 'vue'
import { mount$u, setConfig } from 'uview-plus'
import { mixin } from 'uview-plus/libs/mixin/mixin.js'
import App from './App.vue'
import iconFont from 'uview-plus/components/u-icon/upicon.ttf?url'
import 'virtual:uno.css'

export function createApp() {
  const app = createSSRApp(App)
  // The kit's icons lie in the build, so that nothing is asked of a foreign host.
  setConfig({ config: { iconUrl: iconFont } })
  mount$u()
  app.mixin(mixin)
  return { app }
}
