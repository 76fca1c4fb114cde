// npm test: runs the type check, the linter, the unit tests and the three builds, then the tests that need the
// builds.
import { spawn } from 'node:child_process'
import process from 'node:process'
import { installBrowsers } from './browsers.mjs'
import { installPackages } from './install.mjs'

// CI servers often set NODE_ENV to "production", which the tests don't support.
delete process.env.NODE_ENV

installPackages()
installBrowsers()

/** Runs a command and prints its output at the end, so that the output of parallel steps isn't mixed. */
function runStep(name, command) {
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

async function runSteps(list) {
  const results = await Promise.all(list.map(([name, command]) => runStep(name, command)))
  if (results.includes(false))
    process.exit(1)
}

const build = platform => [`build ${platform}`, `node tools/uni.mjs build -p ${platform} --mode test`]

await runSteps([
  ['types', 'vue-tsc --noEmit'],
  ['style', 'eslint . --max-warnings 0'],
  ['unit tests', 'vitest run'],
  build('h5'),
  build('mp-weixin'),
  build('app'),
])
await runSteps([
  ['sizes', 'tsx tools/size.ts'],
  ['mini program', 'vitest run --config vitest.mp.config.ts'],
  ['end-to-end tests', 'playwright test'],
])
