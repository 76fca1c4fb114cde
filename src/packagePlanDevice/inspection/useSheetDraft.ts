import { onUnload } from '@dcloudio/uni-app'
import { drafts } from '@/app/drafts'
import type { SheetMarks } from '@/app/drafts'
import { provideKeptFiles } from '@/behaviors/keptFiles'
import { removeStored } from '@/host/fileStore'
import { keptPaths } from './sheet'
import type { SheetDraft } from './sheet'

/** The draft of the sheet on a page, and the files that lie on the phone for it. `sent` ends when nothing is being sent any more. */
export function useSheetDraft(key: Parameters<typeof drafts>[0], sheet: () => SheetMarks, sent: () => Promise<unknown>) {
  const store = drafts<SheetDraft>(key)
  const files = new Set<string>()
  let isClosed = false

  function find() {
    const draft = store.find(sheet())
    keptPaths(draft?.fieldValue).forEach(path => files.add(path))
    return draft
  }

  /** Drops the files that no draft names, whoever is signed in by now. The form must not need them any more. */
  function tidy() {
    const named = store.all().flatMap(({ fieldValue }) => keptPaths(fieldValue))
    for (const path of [...files].filter(path => !named.includes(path))) {
      files.delete(path)
      removeStored(path).catch(reason => console.log('未能删除本机文件', reason))
    }
  }

  provideKeptFiles((path) => {
    files.add(path)
    if (isClosed)
      tidy()
  })

  onUnload(async () => {
    await sent()
    isClosed = true
    tidy()
  })

  return {
    find,
    keep: (draft: SheetDraft) => store.keep(sheet(), draft),
    change(changes: (draft: SheetDraft) => SheetDraft) {
      const draft = find()
      if (draft)
        store.keep(sheet(), changes(draft))
    },
    drop() {
      store.drop(sheet())
      tidy()
    },
  }
}
