import type { ChargedLine } from '@/types/portal'
import { subtract, sumOf } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'

export function chargesOf(parts: ChargedLine[], services: ChargedLine[], discount: Numeric) {
  const [partsMoney, servicesMoney] = [parts, services].map(lines => sumOf(lines, 'total_money'))
  return { partsMoney, servicesMoney, total: subtract(sumOf([{ money: partsMoney }, { money: servicesMoney }], 'money'), discount) }
}
