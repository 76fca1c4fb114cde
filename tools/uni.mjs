// Runs the framework's command line: node tools/uni.mjs [build] -p PLATFORM [--mode MODE]
import { existsSync } from 'node:fs'
import process from 'node:process'
import { installPackages } from './install.mjs'

// Whoever has installed them in another way may be without a network.
if (existsSync('node_modules/.installed-lock') || !existsSync('node_modules/@dcloudio'))
  installPackages()

// Whatever is not a release has the gallery of components.
const isRelease = process.argv[2] === 'build' && !process.argv.includes('--mode')

// Without CI the command line reports to its maker's host.
Object.assign(process.env, { CI: '1', UNI_CUSTOM_CONTEXT: isRelease ? '' : '{"GALLERY":true}' })

await import('@dcloudio/vite-plugin-uni/bin/uni.js')
