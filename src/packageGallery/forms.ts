import { post } from '@/api/endpoint'
import { addOrEditForPage, getDetail } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import type { FieldDefinition } from '@/types/common'

type GalleryModule = 'gallery' | 'gallery_sheet'

/** Modules that only the gallery has. */
export function operations(module: GalleryModule) {
  const [add, edit, detail] = ['add', 'edit', 'detail'].map(operation => post<BaseRecord>(`/${module}/${operation}`))
  return { add, edit, detail }
}

/** Saves a record and answers what the backend then gives back. */
export async function save(module: GalleryModule, record: BaseRecord) {
  const { add, edit, detail } = operations(module)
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
