import { post } from '@/api/endpoint'
import { addOrEditForPage, getDetail } from '@/app/recordFlows'
import type { BaseRecord } from '@/app/recordFlows'
import type { FieldDefinition } from '@/types/common'

/** Saves a record of a module that only the gallery has, and answers what the backend then gives back. */
export async function save(module: 'gallery' | 'gallery_sheet', record: BaseRecord) {
  const [add, edit, detail] = ['add', 'edit', 'detail'].map(operation => post<BaseRecord>(`/${module}/${operation}`))
  const saved = await addOrEditForPage(record, { kind: 'gallery', add, edit, backCount: 0 })
  return saved && getDetail({ id: saved.data.id }, detail)
}

/** As many fields as the busiest enterprise has, of all types in turn. */
export function manyOf(fields: FieldDefinition[], count = 100): FieldDefinition[] {
  return Array.from({ length: fields.length && count }, (_, at) => {
    const field = fields[at % fields.length]
    return { ...field, id: at + 1, name: `e___many${at}`, label: `${at + 1} ${field.label}` }
  })
}
