import { onUnload } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { createDraftStore } from '@/app/drafts'
import type { DraftsKey, SheetKey } from '@/app/drafts'
import { provideLocalFileListener } from '@/behaviors/localFileListener'
import { removeStoredFile } from '@/host/fileStore'
import { read } from '@/host/storage'
import { pendingActions } from '@/state/pendingActions'
import { getAddedPaths, getLocalPaths, updatePhotoOrigin } from './sheet'
import type { SheetDraft } from './sheet'

/** Stores the draft of a check sheet, and deletes its local files when no draft needs them. */
export function useSheetDraft(draftsKey: DraftsKey, getSheet: () => SheetKey) {
  const store = createDraftStore<SheetDraft>(draftsKey)
  const userId = read('user')?.id
  /** Includes the user who opened the page, because another user may be signed in when the sheet has been submitted. */
  const getSheetKey = () => ({ ...getSheet(), userId })
  /** Paths of files that this page has to delete when no draft needs them. */
  const localPaths = new Set<string>()
  let isClosed = false

  /** Returns the stored draft, and adds its files to `localPaths`. */
  function find() {
    const draft = store.find(getSheetKey())
    if (draft)
      getAddedPaths(draft).forEach(path => localPaths.add(path))
    return draft
  }

  /** Deletes the files that no draft of any user contains. Only call it when the form no longer needs them. */
  function deleteUnusedPageFiles() {
    const neededPaths = store.getAll().flatMap(({ fieldValue }) => getLocalPaths(fieldValue))
    for (const path of [...localPaths].filter(path => !neededPaths.includes(path))) {
      localPaths.delete(path)
      removeStoredFile(path).catch(reason => console.log('Failed to delete local files', reason))
    }
  }

  /** Replaces the stored draft. Returns whether the new one fitted into the storage. */
  const save = (draft: SheetDraft) => store.save(getSheetKey(), draft)

  function remove() {
    store.remove(getSheetKey())
    deleteUnusedPageFiles()
  }

  provideLocalFileListener((path, shot) => {
    localPaths.add(path)
    if (isClosed)
      deleteUnusedPageFiles()
    // The phone may determine its location after the draft was stored.
    watch(() => shot?.position, () => {
      const draft = find()
      if (draft)
        save(updatePhotoOrigin(draft, path, shot))
    })
  })

  onUnload(() => {
    // In WeChat, the user can leave the page while its draft is being saved. The app deletes unused files at its next start.
    if (pendingActions.length)
      return
    isClosed = true
    deleteUnusedPageFiles()
  })

  return { find, save, remove }
}
