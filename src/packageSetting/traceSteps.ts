/** What the courier reports, oldest first. */
interface TraceEvent { time: string, desc?: string }

interface TracePiece { type: 'phone' | 'text', val: string }

export interface TraceStep { time: string, operation: TracePiece[] }

/** A mobile number, a landline number or a service number. */
const phone = /(1[345789]\d{9}|0\d{2,3}-\d{7,8}|400-?\d{3}-?\d{4})/

/** Cuts a text around the telephone numbers in it. */
export function findPhones(text: string): TracePiece[] {
  return text.split(phone).map((val, at): TracePiece => ({ type: at % 2 ? 'phone' : 'text', val })).filter(({ val }) => val)
}

/** The steps of a timeline, newest first. */
export const traceSteps = (traces: TraceEvent[]): TraceStep[] => traces.map(({ time, desc = '' }) => ({ time, operation: findPhones(desc) })).reverse()
