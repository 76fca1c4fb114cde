import { post } from '@/api/endpoint'
import { addOrEditForPage, getDetail } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import type { FieldDefinition } from '@/types/common'

type GalleryModule = 'gallery' | 'gallery_sheet'

/** Returns the API operations of a module that only the gallery uses. */
export function operations(module: GalleryModule) {
  const [add, edit, detail] = ['add', 'edit', 'detail'].map(operation => post<BaseRecord>(`/${module}/${operation}`))
  return { add, edit, detail }
}

/** Saves a record and returns it as the backend has stored it. */
export async function save(module: GalleryModule, record: BaseRecord) {
  const { add, edit, detail } = operations(module)
  const saved = await addOrEditForPage(record, { kind: 'gallery', add, edit, backCount: 0 })
  return saved && getDetail({ id: saved.data.id }, detail)
}

/** Repeats the fields until there are `count`. The default is the size of the longest forms in use. */
export function manyOf(fields: FieldDefinition[], count = 100): FieldDefinition[] {
  return Array.from({ length: fields.length && count }, (_, at) => {
    const field = fields[at % fields.length]
    return { ...field, id: at + 1, name: `e___many${at}`, label: `${at + 1} ${field.label}` }
  })
}
