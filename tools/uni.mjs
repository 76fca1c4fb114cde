// Runs the framework's command line: node tools/uni.mjs [build] -p PLATFORM [--mode MODE]
import { spawnSync } from 'node:child_process'
import process from 'node:process'

// Whatever is not a release has the gallery of components.
const isRelease = process.argv[2] === 'build' && !process.argv.includes('--mode')

const { status } = spawnSync(process.execPath, ['node_modules/@dcloudio/vite-plugin-uni/bin/uni.js', ...process.argv.slice(2)], {
  stdio: 'inherit',
  // Without CI the command line reports to its maker's host.
  env: { ...process.env, CI: '1', UNI_CUSTOM_CONTEXT: isRelease ? '' : '{"GALLERY":true}' },
})
process.exit(status ?? 1)
