import { createHash } from 'node:crypto'
import type { ResponseEnvelope } from '../../src/types/common'
import { operations, publicOperations } from '../operations'
import { rejectRequest, RequestError } from './requestError'
import type { Context } from './context'
import type { Params } from './params'
import { replaceWecomNames } from './wecom'

/** In seconds. */
const maxAge = 5 * 60

/** Rejects requests whose signature is wrong or older than `maxAge`. */
function checkSignature({ timestamp, sign }: Params, salt: string) {
  const expected = createHash('md5').update(`${timestamp}${salt}`).digest('hex')
  if (sign !== expected || !(Math.abs(Date.now() / 1000 - Number(timestamp)) <= maxAge))
    rejectRequest('签名错误或已过期')
}

/** The app sends its error reports without a signature. */
const unsignedPath = '/exception/log'

/** Executes the operation of a request and returns the response. `rejectRequest` leads to an error response. */
export async function respond(context: Context, salt: string): Promise<ResponseEnvelope> {
  try {
    if (context.path !== unsignedPath)
      checkSignature(context.params, salt)
    return replaceWecomNames(context.store, { success: true, data: null, ...await findOperation(context)(context) })
  }
  catch (reason) {
    if (reason instanceof RequestError)
      return { success: false, msg: reason.msg, data: null, ...(reason.errorCode && { error_code: reason.errorCode }) }
    throw reason
  }
}

function findOperation(context: Context) {
  const { path } = context
  if (Object.hasOwn(publicOperations, path))
    return publicOperations[path]
  if (!Object.hasOwn(operations, path))
    rejectRequest(`The local backend doesn't implement ${path}`)
  if (context.enterpriseId !== context.user.enterprise_id)
    rejectRequest('您不属于该企业')
  return operations[path]
}
