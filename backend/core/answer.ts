import type { ResponseEnvelope } from '../../src/types/common'
import type { Context } from './context'

export type Params = Record<string, any>

/** Hands back what the envelope holds besides `success`, usually `{ data }` or `{ data, count }`. */
export type Answer = (context: Context) => Partial<ResponseEnvelope> | Promise<Partial<ResponseEnvelope>>

/** Answers by path, such as '/customer/list'. */
export type Answers = Record<string, Answer>

/** One file of `answers/`: what signed-in staff may ask, and what anybody may. */
export interface Domain {
  answers?: Answers
  openAnswers?: Answers
}

export class Refusal extends Error {
  constructor(readonly msg: string, readonly errorCode?: string) {
    super(msg)
  }
}

/** Ends an answer with `success` false. Codes: "001" sign in again, "003" the same after a message, "005" no such record. */
export function refuse(msg: string, errorCode?: string): never {
  throw new Refusal(msg, errorCode)
}

/** An answer for those whose rights hold a function such as "customer.add". */
export const guarded = (right: string, answer: Answer): Answer => context => context.may(right) ? answer(context) : refuse('您没有此操作的权限')
