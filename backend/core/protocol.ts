import { createHash } from 'node:crypto'
import type { ResponseEnvelope } from '../../src/types/common'
import { answers, openAnswers } from '../answers'
import { Refusal, refuse } from './refusal'
import type { Context } from './context'
import type { Params } from './files'
import { withoutNames } from './wecom'

const tolerance = 5 * 60

/** Rejects requests whose signature is wrong or older than `tolerance`. */
function checkSignature({ timestamp, sign }: Params, salt: string) {
  const expected = createHash('md5').update(`${timestamp}${salt}`).digest('hex')
  if (sign !== expected || !(Math.abs(Date.now() / 1000 - Number(timestamp)) <= tolerance))
    refuse('签名错误或已过期')
}

/** The app sends these error reports without a signature. */
const unsigned = '/exception/log'

/** Executes the operation of a request. Returns its response, or an error response if it called `refuse`. */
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
    refuse(`The local backend doesn't implement ${path}`)
  if (context.enterpriseId !== context.user.enterprise_id)
    refuse('您不属于该企业')
  return answers[path]
}
