import { post } from '@/api/endpoint'
import { addOrEditForPage, getDetail } from '@/behaviors/recordFlows'
import type { BaseRecord } from '@/behaviors/recordFlows'
import type { FieldDefinition } from '@/types/common'

type GalleryModule = 'gallery' | 'gallery_sheet'

/** Returns the API operations of a module that only the gallery uses. */
export function getOperations(module: GalleryModule) {
  const [add, edit, detail] = ['add', 'edit', 'detail'].map(operation => post<BaseRecord>(`/${module}/${operation}`))
  return { add, edit, detail }
}

/** Saves a record and returns it as the backend has stored it. */
export async function saveAndLoad(module: GalleryModule, record: BaseRecord) {
  const { add, edit, detail } = getOperations(module)
  const response = await addOrEditForPage(record, { kind: 'gallery', add, edit, backCount: 0 })
  return response && getDetail({ id: response.data.id }, detail)
}

/** Repeats the fields until there are `count`. The default is the size of the longest forms in use. */
export function repeatFields(fields: FieldDefinition[], count = 100): FieldDefinition[] {
  return Array.from({ length: fields.length && count }, (_, index) => {
    const field = fields[index % fields.length]
    return { ...field, id: index + 1, name: `e___many${index}`, label: `${index + 1} ${field.label}` }
  })
}
