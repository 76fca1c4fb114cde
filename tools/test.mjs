// npm test: runs the type check, the linter, the unit tests and the three builds, then the tests that need the
// builds.
import { spawn } from 'node:child_process'
import { availableParallelism, totalmem } from 'node:os'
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
  console.log(`Running: ${name}`)
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, FORCE_COLOR: '0' } })
    let output = ''
    for (const stream of [child.stdout, child.stderr])
      stream.on('data', (data) => { output += data })
    // If the system has ended the command, for example because there is not enough memory, there is a signal but no code.
    child.on('exit', (code, signal) => {
      const result = code === 0 ? 'ok' : `FAILED (${signal ?? code})`
      console.log(`\n== ${name}: ${result} (${Math.round((Date.now() - start) / 1000)} s)\n${output.trimEnd()}`)
      resolve(code === 0)
    })
  })
}

/** Memory of this machine, or of the container that limits it. */
const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
/** Each step needs up to 2 GB. */
const maxParallelSteps = Math.max(1, Math.min(availableParallelism(), Math.floor(memory / 2 ** 31)))

async function runSteps(list) {
  const steps = list.values()
  const results = []
  async function runNext() {
    for (const step of steps)
      results.push(await runStep(...step))
  }
  await Promise.all(Array.from({ length: maxParallelSteps }, runNext))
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
// WeChat's compiler is an x64 program. macOS and Windows can emulate it.
const hasWeChatCompiler = process.arch === 'x64' || process.platform !== 'linux'
if (!hasWeChatCompiler)
  console.log('\nSkipping the tests of the mini program: WeChat\'s compiler needs an x64 processor.')

await runSteps([
  ['sizes', 'tsx tools/size.ts'],
  ...hasWeChatCompiler ? [['mini program', 'vitest run --config vitest.mp.config.ts']] : [],
  ['end-to-end tests', 'playwright test'],
])
