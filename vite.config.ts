import process from 'node:process'
import type { NodeTransform } from '@vue/compiler-core'
import uniPlugin from '@dcloudio/vite-plugin-uni'
import Optimization from '@uni-ku/bundle-optimizer'
import UniKuRoot from '@uni-ku/root'
import UnoCSS from 'unocss/vite'
import { defineConfig, loadEnv } from 'vite'
import { frameworkParts } from './tools/frameworkParts'
import { everyBranchIsRoot, mendedComponents, slotsWithoutBox, testsAsAnswers, textsAsWritten, withoutMemo } from './tools/miniProgramComponents'
import { mendedFramework, mendedPhonePages, noForeignShadows } from './tools/mendedPackages'
import { plainViews } from './tools/plainViews'
import { checkSettings } from './tools/settings'
import { sharedFiles } from './tools/sharedFiles'
import { phoneIds, wecomName, weixinIds } from './tools/siteIds'
import { wholePages } from './tools/wholePages'
import { compiledAhead, distinctNames, routeTable, shortFileNames } from './tools/vitePlugins'

// The plugin is published as CommonJS: under an ES module configuration its function is one level down.
const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

const isMiniProgram = process.env.UNI_PLATFORM === 'mp-weixin'
const templateChanges: Record<string, NodeTransform[]> = {
  'h5': [plainViews],
  'mp-weixin': [withoutMemo, everyBranchIsRoot, slotsWithoutBox, testsAsAnswers, textsAsWritten],
}
const backendPort = process.env.BACKEND_PORT || '8790'

export default defineConfig(({ mode }) => {
  const settings = { ...loadEnv(mode, process.cwd(), 'VITE_'), ...process.env }
  checkSettings(mode, settings, process.env.UNI_PLATFORM)
  const backend = { target: `http://127.0.0.1:${backendPort}` }
  return {
    plugins: [
      distinctNames(),
      routeTable(),
      noForeignShadows(),
      mendedFramework(),
      UniKuRoot(),
      uni({ vueOptions: { template: { compilerOptions: { nodeTransforms: templateChanges[process.env.UNI_PLATFORM ?? ''], isCustomElement: tag => tag === wecomName } } } }),
      UnoCSS(),
      ...(process.env.UNI_PLATFORM === 'h5' ? [frameworkParts(), sharedFiles(), shortFileNames(), compiledAhead(), wholePages()] : []),
      ...(process.env.UNI_PLATFORM === 'app' ? [phoneIds(settings), mendedPhonePages()] : []),
      ...(isMiniProgram ? [mendedComponents(), weixinIds(settings), Optimization({ enable: { 'optimization': true, 'async-import': false, 'async-component': false } })] : []),
    ],
    // The framework's own floor for phones: iOS 12. Newer signs would leave the screen white there.
    build: {
      target: 'es2018',
      // The font of the icons has 4 KB: within the styles no bad line can lose it, as browsers ask for a font only once.
      assetsInlineLimit: 5000,
    },
    optimizeDeps: {
      // Pages are loaded when they open: a package that the server meets only then would make it load the whole app anew.
      entries: ['src/**/*.vue'],
    },
    server: {
      port: Number(process.env.PORT) || 5173,
      strictPort: true,
      // The framework would serve any file of this machine.
      fs: { strict: true },
      proxy: Object.fromEntries(['/api', '/weapp', '/img', '/files', '/serviceTerms', '/privacyPolicy', '/help', '/v3'].map(path => [path, backend])),
    },
  }
})
