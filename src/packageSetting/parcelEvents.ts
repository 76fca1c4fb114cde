/** Event that the courier has reported. The backend returns the oldest first. */
interface CourierEvent { time: string, desc?: string }

interface TextPart { type: 'phone' | 'text', val: string }

export interface ParcelEvent { time: string, operation: TextPart[] }

/** Mobile, landline and service numbers. */
const phonePattern = /(1[3-9]\d{9}|0\d{2,3}-\d{7,8}|400-?\d{3}-?\d{4})/

/** Splits a text into phone numbers and the text between them. */
export function splitByPhone(text: string): TextPart[] {
  return text.split(phonePattern).map((val, index): TextPart => ({ type: index % 2 ? 'phone' : 'text', val })).filter(({ val }) => val)
}

/** Converts the events of a parcel for `ExpressProgress`, latest first. */
export function toParcelEvents(traces: CourierEvent[]): ParcelEvent[] {
  return traces.map(({ time, desc = '' }) => ({ time, operation: splitByPhone(desc) })).reverse()
}
