import { parseJson } from '@/utils/json'
import { read, write } from '@/utils/storage'

interface Draft<T> {
  /** Names the sheet. */
  moduleName: string
  formInfo: T
  /** Whose it is. Older drafts do not say. */
  userId?: number
}

/**
 * Unsent work of one kind on this phone. It outlives a sign-out, and whoever else signs in here does not see it.
 * Maintenance sheets lie under "temporaryStorage", spot checks under "temporaryStoragePoint".
 */
export function drafts<T>(key: 'temporaryStorage' | 'temporaryStoragePoint') {
  const all = () => parseJson<Draft<T>[]>(read<string>(key), [])
  const isOwn = ({ userId }: Draft<T>) => userId === undefined || userId === read('user')?.id
  const others = (moduleName: string) => all().filter(draft => draft.moduleName !== moduleName || !isOwn(draft))

  return {
    find: (moduleName: string) => all().find(draft => draft.moduleName === moduleName && isOwn(draft))?.formInfo,
    /** Takes the place of what was kept under the same name. */
    keep: (moduleName: string, formInfo: T) =>
      write(key, JSON.stringify([...others(moduleName), { moduleName, formInfo, userId: read('user')?.id }])),
    drop: (moduleName: string) => write(key, JSON.stringify(others(moduleName))),
  }
}
