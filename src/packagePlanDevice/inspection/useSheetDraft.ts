import { onUnload } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { createDraftStore } from '@/app/drafts'
import type { SheetKey } from '@/app/drafts'
import { provideLocalFileListener } from '@/behaviors/localFileListener'
import { removeStoredFile } from '@/host/fileStore'
import { read } from '@/host/storage'
import { getAddedPaths, getLocalPaths, updatePhotoOrigin } from './sheet'
import type { SheetDraft } from './sheet'

/** Stores the draft of a check sheet, and deletes its local files when no draft needs them. */
export function useSheetDraft(key: Parameters<typeof createDraftStore>[0], getSheet: () => SheetKey) {
  const store = createDraftStore<SheetDraft>(key)
  const userId = read('user')?.id
  /** Uses the user who opened the page, because another one may be signed in when the response arrives. */
  const getSheetKey = () => ({ ...getSheet(), userId })
  const files = new Set<string>()
  let isClosed = false

  function find() {
    const draft = store.find(getSheetKey())
    if (draft)
      getAddedPaths(draft).forEach(path => files.add(path))
    return draft
  }

  /**
   * Deletes local files of this page that no draft of any user contains. Call it only when the form no longer needs
   * them.
   */
  function deleteUnusedFiles() {
    const neededPaths = store.getAll().flatMap(({ fieldValue }) => getLocalPaths(fieldValue))
    for (const path of [...files].filter(path => !neededPaths.includes(path))) {
      files.delete(path)
      removeStoredFile(path).catch(reason => console.log('Failed to delete local files', reason))
    }
  }

  /** Replaces the stored draft. Returns whether the new one fitted into the storage. */
  const replace = (draft: SheetDraft) => store.save(getSheetKey(), draft)

  function remove() {
    store.remove(getSheetKey())
    deleteUnusedFiles()
  }

  provideLocalFileListener((path, shot) => {
    files.add(path)
    if (isClosed)
      deleteUnusedFiles()
    // The phone may determine its location after the draft was stored.
    watch(() => shot?.position, () => {
      const draft = find()
      if (draft)
        replace(updatePhotoOrigin(draft, path, shot))
    })
  })

  onUnload(() => {
    isClosed = true
    deleteUnusedFiles()
  })

  return { find, replace, remove }
}
