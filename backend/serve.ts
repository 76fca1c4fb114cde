import { randomBytes } from 'node:crypto'
import process from 'node:process'
import { loadEnv } from 'vite'
import { createBackend } from '.'
import { createToken } from './operations/account'

const salt = process.env.VITE_REQUEST_SALT || loadEnv('development', process.cwd(), 'VITE_').VITE_REQUEST_SALT
if (!salt)
  throw new Error('VITE_REQUEST_SALT is missing: set it in the environment or in .env.development')

const backend = createBackend({
  salt,
  password: process.env.DEMO_PASSWORD || randomBytes(4).toString('hex'),
  print: line => console.log(`[backend] ${line}`),
})
// `npm start` sets DEMO_TOKEN_PREFIX, so that users stay signed in when a code change restarts the backend.
if (process.env.DEMO_TOKEN_PREFIX)
  backend.store.session.push(...backend.store.user.map(({ id }) => ({ token: createToken(id), user_id: id })))
const url = await backend.listen(Number(process.env.BACKEND_PORT) || 8790, process.env.BACKEND_HOST)

console.log(`Local backend: ${url}`)
console.log(`Demo account: ${backend.account.mobile}  Password: ${backend.account.password}  (administrator)`)
console.log(`Technician with few permissions: ${backend.accountOf('罗永强').mobile}  Same password`)
console.log(`User of an enterprise with other settings and fields: ${backend.accountOf('梁启明').mobile}  Same password`)
