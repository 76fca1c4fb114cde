import type { Handler, ProgressEntry } from '@/types/progress'
import type { PersonName } from '@/types/user'
import type { LogPart } from '@/utils/util'

/** One step on the way of a customer's request. */
export interface ProgressStep {
  /** Selects how the step is drawn and what a tap on it does. 80 is a payment on the way through the flow engine, elsewhere a solved problem. */
  busi_type_new: number
  operation_name: string
  desc: string | LogPart[]
  /** What stands below or in place of it: an address, a finding, a receiver. */
  content?: string | LogPart[]
  time?: string
  /** The step has been reached. */
  isDoing: boolean
  /** The step is the current one. */
  isLast: boolean
  handlers?: Handler[]
  operator?: PersonName | null
  address?: string
  remark?: string
  score?: number | string
  /** The number of the step's parcel. */
  hasExpressNumber?: string
}

/** A step that nobody has come to yet. */
export const stepAhead = (busi_type_new: number, operation_name: string, desc = ''): ProgressStep => ({ busi_type_new, operation_name, desc, isDoing: false, isLast: false })

/** Adds what the log says of each step. The step of the last entry is the current one. */
export function fillFromLog<S extends ProgressStep>(steps: S[], log: ProgressEntry[], tell: (entry: ProgressEntry) => Partial<S>) {
  const current = log[log.length - 1]
  return steps.map(step => log
    .filter(({ operation_type }) => operation_type === step.busi_type_new)
    .reduce((told, entry) => ({ ...told, isDoing: true, isLast: entry === current, ...tell(entry) }), step))
}

export const isLogged = (log: ProgressEntry[], ...codes: number[]) => log.some(({ operation_type }) => codes.includes(operation_type))

/** The steps that an order goes through: each as often as its code is asked for. */
export const stepsFor = (codes: number[], steps: ProgressStep[]) => steps.flatMap(step => codes.filter(code => code === step.busi_type_new).map(() => step))
