import type { Handler, ProgressEntry } from '@/types/progress'
import type { UserReference } from '@/types/user'
import type { LogPart } from '@/utils/util'

/** Step in the progress of a request. */
export interface ProgressStep {
  /** Code of the step. 80 is a payment in orders with a workflow, and a resolved request in all others. */
  busi_type_new: number
  operation_name: string
  desc: string | LogPart[]
  /** Details, such as an address, a finding or the recipient of a parcel. */
  content?: string | LogPart[]
  time?: string
  /** Whether the step has been reached. */
  isDoing: boolean
  /** Whether this is the current step. Only valid if `isDoing` is true. */
  isLast: boolean
  handlers?: Handler[]
  operator?: UserReference | null
  address?: string
  remark?: string
  score?: number | string
  /** Tracking number of the step's parcel. */
  hasExpressNumber?: string
  /** Phone number of the customer who sends or receives the parcel. */
  mobile?: string
}

/** Creates a step that hasn't been reached yet. */
export function createStep(busi_type_new: number, operation_name: string, desc = ''): ProgressStep {
  return { busi_type_new, operation_name, desc, isDoing: false, isLast: false }
}

/**
 * Adds the data of the log to the steps. `convertEntry` returns the fields that an entry sets in its step. The step of
 * the last entry is the current one.
 */
export function addLogData<S extends ProgressStep>(steps: S[], log: ProgressEntry[], convertEntry: (entry: ProgressEntry) => Partial<S>) {
  const current = log[log.length - 1]
  return steps.map(step => log
    .filter(({ operation_type }) => operation_type === step.busi_type_new)
    .reduce((filledStep, entry) => ({ ...filledStep, isDoing: true, isLast: entry === current, ...convertEntry(entry) }), step))
}

export const hasLogEntry = (log: ProgressEntry[], ...codes: number[]) => log.some(({ operation_type }) => codes.includes(operation_type))

/** Selects the steps with these codes. A step is repeated if its code occurs several times. */
export function selectSteps(codes: number[], steps: ProgressStep[]) {
  return steps.flatMap(step => codes.filter(code => code === step.busi_type_new).map(() => step))
}
