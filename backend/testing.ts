import { createHash } from 'node:crypto'
import type { ResponseEnvelope } from '../src/types/common'
import { Context } from './core/context'
import { respond } from './core/protocol'
import { seed } from './records'

const salt = 'test-salt'

/** Creates the demo records, and a function that executes operations without a server, by default as user 1. */
export function freshRecords() {
  const store = seed('')
  store.session = store.user.map(({ id }) => ({ token: `user ${id}`, user_id: id }))

  async function ask(path: string, params: object = {}, userId = 1): Promise<ResponseEnvelope<any>> {
    const timestamp = Math.floor(Date.now() / 1000)
    const sign = createHash('md5').update(timestamp + salt).digest('hex')
    return respond(new Context(store, path, { token: `user ${userId}`, enterprise_id: 1, timestamp, sign, ...params }), salt)
  }
  return { store, ask }
}
