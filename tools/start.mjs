// npm start: the local backend and the app in the browser build, with an address and a sign-in to try them.
import { spawn } from 'node:child_process'
import process from 'node:process'
import { installPackages } from './install.mjs'

installPackages()

const port = process.env.PORT || '5173'
const env = { ...process.env, PORT: port, BACKEND_PORT: process.env.BACKEND_PORT || '8790', CI: '1' }
const address = `http://localhost:${port}`

const children = [
  spawn(process.execPath, ['node_modules/tsx/dist/cli.mjs', 'backend/serve.ts'], { stdio: 'inherit', env }),
  spawn(process.execPath, ['tools/uni.mjs', '-p', 'h5'], { stdio: ['ignore', 'ignore', 'inherit'], env }),
]
const stop = () => children.forEach(child => child.kill())
children.forEach(child => child.on('exit', (code) => {
  stop()
  process.exitCode = code ?? 1
}))
process.on('SIGINT', stop)
process.on('SIGTERM', stop)

const answers = () => fetch(address).then(answer => answer.ok, () => false)
while (process.exitCode === undefined && !await answers())
  await new Promise(resolve => setTimeout(resolve, 300))
if (process.exitCode === undefined)
  console.log(`\nThe app is at ${address}; sign in with the demonstration account above.\n`)
