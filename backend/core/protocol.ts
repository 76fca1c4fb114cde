import { createHash } from 'node:crypto'
import type { ResponseEnvelope } from '../../src/types/common'
import { answers, openAnswers } from '../answers'
import { Refusal, refuse } from './refusal'
import type { Context } from './context'
import type { Params } from './files'
import { withoutNames } from './wecom'

const tolerance = 5 * 60

/** Every request proves that it comes from a client of this system, shortly after it was signed. */
function checkSignature({ timestamp, sign }: Params, salt: string) {
  const expected = createHash('md5').update(`${timestamp}${salt}`).digest('hex')
  if (sign !== expected || !(Math.abs(Date.now() / 1000 - Number(timestamp)) <= tolerance))
    refuse('签名错误或已过期')
}

/** Failure reports are sent when something is already wrong, so they need no signature. */
const unsigned = '/exception/log'

/** The envelope for a request: what its answer hands back, or the refusal with which it ends. */
export async function answer(context: Context, salt: string): Promise<ResponseEnvelope> {
  try {
    if (context.path !== unsigned)
      checkSignature(context.params, salt)
    return withoutNames(context.store, { success: true, data: null, ...await findAnswer(context)(context) })
  }
  catch (reason) {
    if (reason instanceof Refusal)
      return { success: false, msg: reason.msg, data: null, ...(reason.errorCode && { error_code: reason.errorCode }) }
    throw reason
  }
}

function findAnswer(context: Context) {
  const { path } = context
  if (Object.hasOwn(openAnswers, path))
    return openAnswers[path]
  if (!Object.hasOwn(answers, path))
    refuse(`本地后端还没有 ${path} 的应答`)
  if (context.enterpriseId !== context.user.enterprise_id)
    refuse('您不属于该企业')
  return answers[path]
}
