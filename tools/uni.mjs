// Runs the framework's command line: node tools/uni.mjs [build] -p PLATFORM [--mode MODE]
import { existsSync } from 'node:fs'
import process from 'node:process'
import { installPackages } from './install.mjs'

// Installs missing or outdated packages. Packages that weren't installed by `installPackages` aren't updated, because
// there may be no network.
if (existsSync('node_modules/.installed-lock') || !existsSync('node_modules/@dcloudio'))
  installPackages()

// Release builds, which have no `--mode`, don't include the component gallery.
const isRelease = process.argv[2] === 'build' && !process.argv.includes('--mode')

// `CI` stops the command line from sending usage data to its vendor.
Object.assign(process.env, { CI: '1', UNI_CUSTOM_CONTEXT: isRelease ? '' : '{"GALLERY":true}' })

await import('@dcloudio/vite-plugin-uni/bin/uni.js')
