import { computed, watch } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'
import { thisPage } from '@/state/navigation'
import type { LogEntry } from '@/types/common'

/**
 * Shows `message` when data that the user is reading changes, then runs `then`. Returns a function to call before
 * sending: it reloads the data and resolves with whether it is unchanged.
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
    // In WeChat the user can close the page at any time.
    if (isUnchanged && !isOnTop())
      showFormError('页面已关闭，内容未提交')
    return hasLoaded && isUnchanged
  }
}

/**
 * Like `useStaleCheck`, for records that staff decide on. Compares the log, because not every page shows the record's
 * status but every change adds a log entry. Opens the log when it has changed.
 */
export function useLogStaleCheck(record: { data?: { log_list?: LogEntry[] }, load: () => Promise<unknown> }, openLog: () => void) {
  return useStaleCheck(() => record.data && (record.data.log_list ?? []).map(({ created_at }) => created_at), () => record.load(), '内容已更新，请核对后再提交', openLog)
}
