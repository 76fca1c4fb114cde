// npm start: runs the local backend and the development server, and prints the URL.
import { spawn } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { createServer } from 'node:net'
import process from 'node:process'
import { installPackages } from './install.mjs'

installPackages()

const ports = { PORT: process.env.PORT || '5173', BACKEND_PORT: process.env.BACKEND_PORT || '8790' }
const env = { DEMO_TOKEN_PREFIX: randomBytes(8).toString('hex'), DEMO_PASSWORD: randomBytes(4).toString('hex'), ...process.env, ...ports }
const appUrl = `http://localhost:${ports.PORT}`

/** Exits if the port is in use. Otherwise the printed URL, or the backend, might belong to another program. */
async function checkPort(name, host) {
  const probe = createServer()
  const port = ports[name]
  await new Promise((resolve, reject) => probe.once('error', reject).listen(port, host, resolve)).catch(({ code }) => {
    console.error(`Port ${port} isn't available (${code}). Stop the program that uses it, or set ${name} to another port.`)
    process.exit(1)
  })
  await new Promise(resolve => probe.close(resolve))
}
await Promise.all([checkPort('PORT', 'localhost'), checkPort('BACKEND_PORT', '127.0.0.1')])

const children = [
  spawn(process.execPath, ['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'backend/serve.ts'], {
    stdio: 'inherit',
    env,
  }),
  spawn(process.execPath, ['tools/uni.mjs', '-p', 'h5'], { stdio: ['ignore', 'ignore', 'inherit'], env }),
]
const stop = () => children.forEach(child => child.kill())
children.forEach(child => child.on('exit', (code) => {
  stop()
  process.exitCode = code ?? 1
}))
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
// npm doesn't forward signals to this process, so it stops when npm has ended.
const parent = process.ppid
setInterval(() => process.ppid === parent || stop(), 500).unref()

const isReady = () => fetch(appUrl).then(response => response.ok, () => false)
while (process.exitCode === undefined && !await isReady())
  await new Promise(resolve => setTimeout(resolve, 300))
if (process.exitCode === undefined)
  console.log(`\nThe app runs at ${appUrl}. Sign in with the demo account that is printed here.\n`)
