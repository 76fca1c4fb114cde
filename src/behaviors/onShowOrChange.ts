import { onHide, onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import { changes, checkEditBack } from '@/state/changes'
import type { Change, RecordKind } from '@/state/changes'
import { getContext } from '@/state/pageStack'
import { isSending } from '@/state/pendingActions'

/**
 * Runs `callback` every time the page is shown, and when a matching change is recorded while it is visible, for example
 * because the user has left a form while it was still sending. `callback` gets the changes since its last run.
 */
export function onShowOrChange(callback: (newChanges: Change[]) => void, isRelevant: (change: Change) => boolean = () => true) {
  let isShown = false
  const readCount = ref(changes.length)
  function run() {
    const newChanges = changes.slice(readCount.value)
    readCount.value = changes.length
    callback(newChanges)
  }
  onShow(() => {
    isShown = true
    run()
  })
  onHide(() => { isShown = false })
  // Wait until nothing is being sent: requests made in the meantime would be treated as part of the submission.
  watch(() => !isSending(getContext()) && changes.slice(readCount.value).some(isRelevant), hasRelevant => hasRelevant && isShown && run())
}

/**
 * Runs `load` every time the page is shown, and when data may have changed while it is visible. Ignores changes with a
 * `kind`, because the visible page has usually made them itself. If the user has left a form while it was sending,
 * `thisPage` adds another change without `kind`.
 */
export const reloadOnShow = (load: () => void) => onShowOrChange(load, ({ kind }) => !kind)

/**
 * Runs `load` after the backend has rejected submitted data, because the fields or options of the form may have changed
 * since it was opened.
 */
export function reloadAfterRejection(load: () => void) {
  return onShowOrChange(newChanges => newChanges.some(({ isRejection }) => isRejection) && load())
}

/**
 * Returns a callback for `onShowOrChange` that runs `reload` if `checkEditBack` returns true for these kinds, and again
 * on later calls until `reload` resolves with a truthy value, because the network may be down. The callback returns
 * whether it has run `reload`.
 */
export function createReloader(reload: () => Promise<unknown>, ...kinds: RecordKind[]) {
  let isOutdated = false
  return (newChanges: Change[]) => {
    isOutdated ||= checkEditBack(newChanges, ...kinds)
    if (isOutdated)
      reload().then((isReloaded) => { isOutdated = !isReloaded })
    return isOutdated
  }
}
