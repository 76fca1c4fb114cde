import { getCleanupCandidates, removeStoredFile } from '@/host/fileStore'
import { parseJson } from '@/utils/json'
import { invalidateShared, read, write } from '@/host/storage'

/** Identifies the draft of a check sheet. */
export interface SheetKey {
  /** Module of the check sheet, task ID, and code of the device or product, joined. The only key in older versions. */
  moduleName: string
  /** 1: device, 2: product */
  type: number
  /** ID of the device or product. */
  objectId: number
  /** ID of the check sheet. */
  contentId?: number
  taskId?: number
  /** Owner of the draft. Default: the signed-in user. */
  userId?: number
}

/** Drafts of older versions only have a `moduleName`, which is the same for all devices without a code. */
type Draft<T> = Partial<SheetKey> & { formInfo: T }

export type DraftsKey = 'temporaryStorage' | 'temporaryStoragePoint'

/**
 * Drafts of check sheets on this phone: maintenance is stored under "temporaryStorage", spot checks under
 * "temporaryStoragePoint". Drafts survive signing out, and other users can't see them.
 */
export function createDraftStore<T>(key: DraftsKey) {
  const readDrafts = () => parseJson<Draft<T>[]>(read<string>(key), [])
  const withOwner = (sheet: SheetKey) => ({ userId: read('user')?.id, ...sheet })
  /**
   * Drafts with an `objectId` ignore `moduleName`, because it contains the device's code, which can change. Drafts of older
   * versions can contain IDs as strings.
   */
  const matchesSheet = (sheet: SheetKey) => (draft: Draft<T>) => Object.entries(withOwner(sheet)).every(([field, value]) => {
    const stored = draft[field as keyof SheetKey]
    return (draft.objectId ? field === 'moduleName' : stored === undefined) || String(stored) === String(value)
  })
  function getOtherDrafts(sheet: SheetKey) {
    // Another window may have stored a draft in the meantime.
    invalidateShared()
    return readDrafts().filter(draft => !matchesSheet(sheet)(draft))
  }

  return {
    /** Returns the drafts of all users. */
    getAll: () => readDrafts().map(({ formInfo }) => formInfo),
    /** Returns the latest draft, because phones may still have an older one from before the device's code changed. */
    find: (sheet: SheetKey) => readDrafts().reverse().find(matchesSheet(sheet))?.formInfo,
    /** Replaces the previous draft of the sheet. Returns whether the new one fitted into the storage. */
    save: (sheet: SheetKey, formInfo: T) => write(key, JSON.stringify([...getOtherDrafts(sheet), { ...withOwner(sheet), formInfo }])),
    remove: (sheet: SheetKey) => write(key, JSON.stringify(getOtherDrafts(sheet))),
  }
}

/**
 * Deletes the files that forms have stored on this phone, except those in a draft. Only call it when the app starts,
 * otherwise open forms would lose their files.
 */
export async function deleteUnusedFiles() {
  const paths = await getCleanupCandidates()
  const keys: DraftsKey[] = ['temporaryStorage', 'temporaryStoragePoint']
  const texts = JSON.stringify(keys.map(key => read(key)))
  for (const path of paths) {
    // Only search for the start of the file name, because the JSON text of a draft may escape the characters after it.
    const [name] = /^[\w.-]*/.exec(path.split('/').pop()!)!
    if (!texts.includes(name))
      await removeStoredFile(path)
  }
}
