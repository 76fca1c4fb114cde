import { findUnusedFiles, removeStoredFile } from '@/host/fileStore'
import { parseJson } from '@/utils/json'
import { invalidateShared, read, write } from '@/host/storage'

/** What tells an unsent sheet from all others. */
export interface SheetMarks {
  moduleName: string
  /** 1: a machine of the enterprise, 2: a product of a customer. */
  type: number
  objectId: number
  contentId?: number
  taskId?: number
  /** Whose it is, where that may not be whoever is signed in. */
  userId?: number
}

/** Older drafts have their `moduleName` alone, which machines without a code share. */
type Draft<T> = Partial<SheetMarks> & { formInfo: T }

type DraftsKey = 'temporaryStorage' | 'temporaryStoragePoint'

/**
 * Unsent work of one kind on this phone. It outlives a sign-out, and whoever else signs in here does not see it.
 * Maintenance sheets lie under "temporaryStorage", spot checks under "temporaryStoragePoint".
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
    // A window beside this one may have kept a draft since.
    invalidateShared()
    return all().filter(draft => !isOf(sheet)(draft))
  }

  return {
    /** Of every sheet and whoever it belongs to. */
    all: () => all().map(({ formInfo }) => formInfo),
    /** Returns the latest draft, because phones may still have an older one from before the device's code changed. */
    find: (sheet: SheetMarks) => all().reverse().find(isOf(sheet))?.formInfo,
    /** Takes the place of what was kept of the same sheet. Answers whether there was room for it on the phone. */
    keep: (sheet: SheetMarks, formInfo: T) => write(key, JSON.stringify([...others(sheet), { ...marked(sheet), formInfo }])),
    drop: (sheet: SheetMarks) => write(key, JSON.stringify(others(sheet))),
  }
}

/** At the start: drops the files of forms that were open when the app ended, unless a draft of anybody names them. */
export async function dropForgottenFiles() {
  const paths = await findUnusedFiles()
  const keys: DraftsKey[] = ['temporaryStorage', 'temporaryStoragePoint']
  const texts = JSON.stringify(keys.map(key => read(key)))
  for (const path of paths) {
    // Up to the first sign that the text of a draft may write in another way.
    const [name] = /^[\w.-]*/.exec(path.split('/').pop()!)!
    if (!texts.includes(name))
      await removeStoredFile(path)
  }
}
