import { onUnload } from '@dcloudio/uni-app'
import { watch } from 'vue'
import { drafts } from '@/app/drafts'
import type { SheetMarks } from '@/app/drafts'
import { provideLocalFileListener } from '@/behaviors/localFileListener'
import { removeStoredFile } from '@/host/fileStore'
import { read } from '@/host/storage'
import { keptPaths, ownPaths, withShot } from './sheet'
import type { SheetDraft } from './sheet'

/** The draft of the sheet on a page, and the files that lie on the phone for it. */
export function useSheetDraft(key: Parameters<typeof drafts>[0], sheet: () => SheetMarks) {
  const store = drafts<SheetDraft>(key)
  const userId = read('user')?.id
  /** Somebody else may be signed in when the sheet's answer comes. */
  const marks = () => ({ ...sheet(), userId })
  const files = new Set<string>()
  let isClosed = false

  function find() {
    const draft = store.find(marks())
    if (draft)
      ownPaths(draft).forEach(path => files.add(path))
    return draft
  }

  /** Drops the files that no draft names, whoever is signed in by now. The form must not need them any more. */
  function tidy() {
    const named = store.all().flatMap(({ fieldValue }) => keptPaths(fieldValue))
    for (const path of [...files].filter(path => !named.includes(path))) {
      files.delete(path)
      removeStoredFile(path).catch(reason => console.log('Failed to delete local files', reason))
    }
  }

  /** Keeps what takes the place of the draft, if anything, and answers whether there was room for it. */
  function put(draft?: SheetDraft) {
    if (draft)
      return store.keep(marks(), draft)
    store.drop(marks())
    tidy()
  }

  provideLocalFileListener((path, shot) => {
    files.add(path)
    if (isClosed)
      tidy()
    // In a hall a phone takes a while to know where it is.
    watch(() => shot?.position, () => {
      const draft = find()
      if (draft)
        put(withShot(draft, path, shot))
    })
  })

  onUnload(() => {
    isClosed = true
    tidy()
  })

  return { find, put }
}
