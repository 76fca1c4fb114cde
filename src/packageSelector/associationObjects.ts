import type { Row } from '@/components/selector/selectorTypes'

const codeAndName = ['code', 'name']

/** Fields that are shown as the name of a record, by module. "customer.name" is the name of the record's customer. */
const displayFields: Record<string, string[]> = {
  customer: codeAndName,
  supplier: codeAndName,
  customer_contract: ['code', 'customer.name'],
  inside_produce_bill: ['code', 'goods.name'],
  waste_item: codeAndName,
  pub_craft: codeAndName,
  craft_line: codeAndName,
  goods: codeAndName,
  single: ['code', 'goods.name'],
  device: codeAndName,
  user: ['real_name', 'mobile'],
}

/** Returns the ID and the name fields of a record. `labelName` joins the names in the order of the response. */
export function toNamedRecord(module: string, record: Row): Row {
  const fields = displayFields[module] ?? []
  const nameFields = Object.keys(record).flatMap((key) => {
    if (fields.includes(key))
      return record[key] ? [[key, record[key]]] : []
    const nested = fields.find(field => field.startsWith(`${key}.`))
    return nested ? [[key, record[key]?.[nested.slice(key.length + 1)] ?? '']] : []
  })
  return { ...Object.fromEntries(nameFields), id: record.id, labelName: nameFields.map(([, text]) => text).join(' | ') }
}
