import type { ResponseEnvelope } from '../../src/types/common'
import type { Context } from './context'
import { refuse } from './refusal'

/** An API operation. Returns the response without `success`, usually `{ data }` or `{ data, count }`. */
export type Answer = (context: Context) => Partial<ResponseEnvelope> | Promise<Partial<ResponseEnvelope>>

/** Operations by path, such as '/customer/list'. */
export type Answers = Record<string, Answer>

/** The exports of a file in `answers/`. `answers` require a signed-in user, `openAnswers` don't. */
export interface Domain {
  answers?: Answers
  openAnswers?: Answers
}

/** Wraps an operation so that it rejects users without a permission, such as "customer.add". */
export const guarded = (right: string, answer: Answer): Answer => context => context.may(right) ? answer(context) : refuse('您没有此操作的权限')

/** Applies `guarded` to several operations. */
export const guardAll = (right: string, answers: Answers): Answers => Object.fromEntries(Object.entries(answers).map(([path, answer]) => [path, guarded(right, answer)]))
