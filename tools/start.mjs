// npm start: the local backend and the app in the browser build, with an address and a sign-in to try them.
import { spawn } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { createServer } from 'node:net'
import process from 'node:process'
import { installPackages } from './install.mjs'

installPackages()

const ports = { PORT: process.env.PORT || '5173', BACKEND_PORT: process.env.BACKEND_PORT || '8790' }
const env = { DEMO_TOKENS: randomBytes(8).toString('hex'), DEMO_PASSWORD: randomBytes(4).toString('hex'), ...process.env, ...ports }
const address = `http://localhost:${ports.PORT}`

/** Else the address might be that of another program. */
async function mustBeFree([name, port]) {
  const probe = createServer()
  await new Promise((resolve, reject) => probe.once('error', reject).listen(port, 'localhost', resolve)).catch(({ code }) => {
    console.error(`Port ${port} cannot be used (${code}). End what runs there, or name another one in ${name}.`)
    process.exit(1)
  })
  await new Promise(resolve => probe.close(resolve))
}
await Promise.all(Object.entries(ports).map(mustBeFree))

const children = [
  spawn(process.execPath, ['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'backend/serve.ts'], { stdio: 'inherit', env }),
  spawn(process.execPath, ['tools/uni.mjs', '-p', 'h5'], { stdio: ['ignore', 'ignore', 'inherit'], env }),
]
const stop = () => children.forEach(child => child.kill())
children.forEach(child => child.on('exit', (code) => {
  stop()
  process.exitCode = code ?? 1
}))
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
// A signal to npm ends npm alone.
const parent = process.ppid
setInterval(() => process.ppid === parent || stop(), 500).unref()

const answers = () => fetch(address).then(answer => answer.ok, () => false)
while (process.exitCode === undefined && !await answers())
  await new Promise(resolve => setTimeout(resolve, 300))
if (process.exitCode === undefined)
  console.log(`\nThe app is at ${address}; sign in with the demonstration account above.\n`)
