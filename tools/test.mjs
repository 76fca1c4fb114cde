// npm test: types, style, tests, the three builds with their size budgets, and the journeys through the running app.
import { spawn } from 'node:child_process'
import process from 'node:process'
import { installBrowsers } from './browsers.mjs'
import { installPackages } from './install.mjs'

// Servers say "production" here, of which tests know nothing.
delete process.env.NODE_ENV

installPackages()
installBrowsers()

/** Runs one step and shows its output when it has ended, so that steps side by side stay readable. */
function step(name, command) {
  const start = Date.now()
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, FORCE_COLOR: '0' } })
    let output = ''
    for (const stream of [child.stdout, child.stderr])
      stream.on('data', (data) => { output += data })
    child.on('exit', (code) => {
      console.log(`\n== ${name}: ${code ? 'FAILED' : 'ok'} (${Math.round((Date.now() - start) / 1000)} s)\n${output.trimEnd()}`)
      resolve(!code)
    })
  })
}

async function steps(list) {
  const results = await Promise.all(list.map(([name, command]) => step(name, command)))
  if (results.includes(false))
    process.exit(1)
}

const build = platform => [`build ${platform}`, `node tools/uni.mjs build -p ${platform} --mode test`]

await steps([
  ['types', 'vue-tsc --noEmit'],
  ['style', 'eslint . --max-warnings 0'],
  ['unit tests', 'vitest run'],
  build('h5'),
  build('mp-weixin'),
  build('app'),
])
await steps([
  ['sizes', 'tsx tools/size.ts'],
  ['mini program', 'vitest run --config vitest.mp.config.ts'],
  ['journeys', 'playwright test'],
])
