import process from 'node:process'
import type { NodeTransform } from '@vue/compiler-core'
import uniPlugin from '@dcloudio/vite-plugin-uni'
import Optimization from '@uni-ku/bundle-optimizer'
import UniKuRoot from '@uni-ku/root'
import license from 'rollup-plugin-license'
import UnoCSS from 'unocss/vite'
import { createFilter, defineConfig, loadEnv } from 'vite'
import { frameworkChunks } from './tools/frameworkChunks'
import { miniProgramPatches, removeMemo, renameRole, transformConditions, transformRootBranches, transformSlotContent } from './tools/miniProgramPatches'
import { frameworkPatches, phonePagePatches } from './tools/packagePatches'
import { transformView } from './tools/transformView'
import { checkSettings } from './tools/settings'
import { sharedChunks } from './tools/sharedChunks'
import { phoneIds, wecomNameTag, weixinIds } from './tools/siteIds'
import { pagePrefetch } from './tools/pagePrefetch'
import { eagerCompilation, shortFileNames, uniqueFileNames, virtualRoutes } from './tools/vitePlugins'
import unoConfig from './uno.config'

// The plugin is a CommonJS package, so an ES module finds its function in `default`.
const uni = (uniPlugin as unknown as { default?: typeof uniPlugin }).default ?? uniPlugin

const isMiniProgram = process.env.UNI_PLATFORM === 'mp-weixin'
const templateTransforms: Record<string, NodeTransform[]> = {
  'h5': [transformView],
  'mp-weixin': [removeMemo, renameRole, transformRootBranches, transformSlotContent, transformConditions],
}
const backendPort = process.env.BACKEND_PORT || '8790'

export default defineConfig(({ mode }) => {
  const settings = { ...loadEnv(mode, process.cwd(), 'VITE_'), ...process.env }
  checkSettings(mode, settings, process.env.UNI_PLATFORM)
  // `@uni-ku/root` uses the path as a pattern. If it doesn't match, the app has no dialogs and no messages.
  if (!createFilter(`${process.cwd()}/main.(ts|js)`)(`${process.cwd()}/main.ts`))
    throw new Error(`Rename the folder, because @uni-ku/root doesn't support parentheses in its path: ${process.cwd()}`)
  const backendProxy = { target: `http://127.0.0.1:${backendPort}` }
  return {
    plugins: [
      uniqueFileNames(),
      virtualRoutes(),
      frameworkPatches(),
      UniKuRoot(),
      uni({ vueOptions: { template: { compilerOptions: {
        nodeTransforms: templateTransforms[process.env.UNI_PLATFORM ?? ''],
        isCustomElement: tag => tag === wecomNameTag,
      } } } }),
      // Passes the configuration itself. With Node.js 22.18 or later on Windows, UnoCSS can't load the file.
      UnoCSS({ ...unoConfig, configFile: false }),
      // The licenses of most packages require that their text is published with the app. WeChat doesn't publish text
      // files. The phone app has a second build ("nvue") without packages, which would overwrite the file.
      ...(isMiniProgram || process.env.UNI_COMPILER === 'nvue'
        ? []
        : [license({ thirdParty: { output: `${process.env.UNI_OUTPUT_DIR}/licenses.txt` } })]),
      ...(process.env.UNI_PLATFORM === 'h5'
        ? [frameworkChunks(), sharedChunks(), shortFileNames(), eagerCompilation(), pagePrefetch()]
        : []),
      ...(process.env.UNI_PLATFORM === 'app' ? [phoneIds(settings), phonePagePatches()] : []),
      ...(isMiniProgram
        ? [
            miniProgramPatches(),
            weixinIds(settings),
            Optimization({ enable: { 'optimization': true, 'async-import': false, 'async-component': false } }),
          ]
        : []),
    ],
    build: {
      // Newer syntax would lead to a blank page on iOS 12, the oldest version that the framework supports. ES2018 would
      // work there, but its object spread copies reactive objects as empty ones in Chrome 71 to 73.
      target: 'es2017',
      // WeChat's compiler mixes up variables of different scopes if they have the same name, which is common with short
      // names. It shortens the names itself.
      terserOptions: { mangle: !isMiniProgram },
      // Inlines the icon font (4 KB) into the styles, because browsers don't retry a font that has failed to load.
      assetsInlineLimit: 5000,
      // Also shortens the exported names in the mini program. In the browser this is the default.
      rollupOptions: { output: { minifyInternalExports: true } },
    },
    optimizeDeps: {
      // Files in which the development server looks for packages when it starts. Otherwise it would find some packages
      // only when the user opens a page, and reload the whole app.
      entries: ['src/**/*.vue'],
    },
    server: {
      port: Number(process.env.PORT) || 5173,
      strictPort: true,
      // Otherwise the framework lets the server return any file on this machine.
      fs: { strict: true },
      proxy: Object.fromEntries(['/api', '/weapp', '/pellora_weapp', '/img', '/files', '/serviceTerms', '/privacyPolicy', '/help', '/v3']
        .map(path => [path, backendProxy])),
    },
  }
})
