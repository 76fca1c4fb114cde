import { computed, watch } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'
import { thisPage } from '@/state/navigation'
import type { LogEntry } from '@/types/common'

/**
 * Shows `message` when data that the user is reading changes, then runs `then`. Returns a function to call before
 * sending: it reloads the data and resolves with false if it has changed or couldn't be loaded.
 */
export function useStaleCheck(getData: () => unknown, load: () => Promise<unknown>, message: string, then?: () => void) {
  const snapshot = computed(() => JSON.stringify(getData()))
  watch(snapshot, (current, previous) => current && previous && showFormError(message, then))

  const reload = loadOnce(load)
  return async () => {
    const { isOnTop } = thisPage()
    const previous = snapshot.value
    const hasLoaded = Boolean(await reload())
    const isUnchanged = snapshot.value === previous
    // WeChat doesn't let the app block back navigation, so the user may have closed the page in the meantime.
    if (isUnchanged && !isOnTop())
      showFormError('页面已关闭，内容未提交')
    return hasLoaded && isUnchanged
  }
}

/**
 * Like `useStaleCheck`, for records that staff approve or reject. Compares the log of the record, because every change
 * adds an entry to it. Runs `openLog` if there are new entries.
 */
export function useLogStaleCheck(record: { data?: { log_list?: LogEntry[] }, load: () => Promise<unknown> }, openLog: () => void) {
  return useStaleCheck(
    () => record.data && (record.data.log_list ?? []).map(({ created_at }) => created_at),
    () => record.load(),
    '内容已更新，请核对后再提交',
    openLog,
  )
}
