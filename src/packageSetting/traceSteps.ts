/** Event that the courier has reported. The backend returns the oldest first. */
interface TraceEvent { time: string, desc?: string }

interface TracePiece { type: 'phone' | 'text', val: string }

export interface TraceStep { time: string, operation: TracePiece[] }

/** Mobile, landline and service numbers. */
const phone = /(1[345789]\d{9}|0\d{2,3}-\d{7,8}|400-?\d{3}-?\d{4})/

/** Splits a text into phone numbers and the text between them. */
export function findPhones(text: string): TracePiece[] {
  return text.split(phone).map((val, at): TracePiece => ({ type: at % 2 ? 'phone' : 'text', val })).filter(({ val }) => val)
}

/** Converts the events of a parcel for `ExpressProgress`, latest first. */
export const traceSteps = (traces: TraceEvent[]): TraceStep[] => traces.map(({ time, desc = '' }) => ({ time, operation: findPhones(desc) })).reverse()
