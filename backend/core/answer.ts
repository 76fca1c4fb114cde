import type { ResponseEnvelope } from '../../src/types/common'
import type { Context } from './context'
import { refuse } from './refusal'

/** Hands back what the envelope holds besides `success`, usually `{ data }` or `{ data, count }`. */
export type Answer = (context: Context) => Partial<ResponseEnvelope> | Promise<Partial<ResponseEnvelope>>

/** Answers by path, such as '/customer/list'. */
export type Answers = Record<string, Answer>

/** One file of `answers/`: what signed-in staff may ask, and what anybody may. */
export interface Domain {
  answers?: Answers
  openAnswers?: Answers
}

/** An answer for those whose rights hold a function such as "customer.add". */
export const guarded = (right: string, answer: Answer): Answer => context => context.may(right) ? answer(context) : refuse('您没有此操作的权限')

/** The same for several answers. */
export const guardAll = (right: string, answers: Answers): Answers => Object.fromEntries(Object.entries(answers).map(([path, answer]) => [path, guarded(right, answer)]))
