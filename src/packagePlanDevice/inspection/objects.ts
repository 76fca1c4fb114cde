import type { CheckedObject } from '@/types/inspection'

/** What is maintained: a machine of the enterprise, or a product that a customer has. */
interface Checked {
  device?: CheckedObject | null
  single?: CheckedObject | null
}

const withCode = (name?: string, code?: string) => (name ?? '') + (code ? `[${code}]` : '')

export function nameWithCode({ device, single }: Checked) {
  return device ? withCode(device.name, device.code) : withCode(single?.goods?.name, single?.code)
}
