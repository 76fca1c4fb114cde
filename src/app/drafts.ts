import { findUnusedFiles, removeStoredFile } from '@/host/fileStore'
import { parseJson } from '@/utils/json'
import { invalidateShared, read, write } from '@/host/storage'

/** Identifies a check sheet that hasn't been submitted. */
export interface SheetMarks {
  moduleName: string
  /** 1: device, 2: product */
  type: number
  objectId: number
  contentId?: number
  taskId?: number
  /** Owner of the draft. Default: the signed-in user. */
  userId?: number
}

/** Drafts of older versions only have a `moduleName`. Devices without a code have the same one. */
type Draft<T> = Partial<SheetMarks> & { formInfo: T }

type DraftsKey = 'temporaryStorage' | 'temporaryStoragePoint'

/**
 * Drafts of check sheets on this phone: maintenance is stored under "temporaryStorage", spot checks under
 * "temporaryStoragePoint". Drafts survive signing out, and other users can't see them.
 */
export function drafts<T>(key: DraftsKey) {
  const all = () => parseJson<Draft<T>[]>(read<string>(key), [])
  const marked = (sheet: SheetMarks) => ({ userId: read('user')?.id, ...sheet })
  /** Drafts with an `objectId` ignore `moduleName`, because it contains the device's code, which can change. */
  const isOf = (sheet: SheetMarks) => (draft: Draft<T>) => Object.entries(marked(sheet)).every(([mark, value]) => {
    const held = draft[mark as keyof SheetMarks]
    return draft.objectId ? mark === 'moduleName' || held === value : [undefined, value].includes(held)
  })
  function others(sheet: SheetMarks) {
    // Another window may have stored a draft in the meantime.
    invalidateShared()
    return all().filter(draft => !isOf(sheet)(draft))
  }

  return {
    /** Returns the drafts of all users. */
    all: () => all().map(({ formInfo }) => formInfo),
    /** Returns the latest draft, because phones may still have an older one from before the device's code changed. */
    find: (sheet: SheetMarks) => all().reverse().find(isOf(sheet))?.formInfo,
    /** Replaces the previous draft of the sheet. Returns whether the new one fitted into the storage. */
    keep: (sheet: SheetMarks, formInfo: T) => write(key, JSON.stringify([...others(sheet), { ...marked(sheet), formInfo }])),
    drop: (sheet: SheetMarks) => write(key, JSON.stringify(others(sheet))),
  }
}

/**
 * Deletes the files that forms have stored on this phone, except those in a draft. Only call it when the app starts,
 * otherwise open forms would lose their files.
 */
export async function dropForgottenFiles() {
  const paths = await findUnusedFiles()
  const keys: DraftsKey[] = ['temporaryStorage', 'temporaryStoragePoint']
  const texts = JSON.stringify(keys.map(key => read(key)))
  for (const path of paths) {
    // Only the start of the file name, because the JSON text of a draft may escape the characters after it.
    const [name] = /^[\w.-]*/.exec(path.split('/').pop()!)!
    if (!texts.includes(name))
      await removeStoredFile(path)
  }
}
