import { computed, watch } from 'vue'
import { loadOnce } from '@/behaviors/sending'
import { showFormError } from '@/state/messages'
import { thisPage } from '@/state/navigation'
import type { LogEntry } from '@/types/common'

/**
 * What somebody signs for, orders or decides on may change while they read: the page says `news` as soon as it knows, and
 * goes on with `then`. Hands back the look that is due before anything is sent, which resolves with whether all still is
 * as they have read it.
 */
export function useAsRead(read: () => unknown, load: () => Promise<unknown>, news: string, then?: () => void) {
  const text = computed(() => JSON.stringify(read()))
  watch(text, (now, before) => now && before && showFormError(news, then))

  const look = loadOnce(load)
  return async () => {
    const { isOnTop } = thisPage()
    const before = text.value
    const hasLooked = Boolean(await look())
    const isSame = text.value === before
    // WeChat lets people leave at any time.
    if (isSame && !isOnTop())
      showFormError('页面已关闭，内容未提交')
    return hasLooked && isSame
  }
}

/** The same for a record on which staff decide. Not every page shows its state, but the log, which then opens, tells all that has happened to it. */
export function useLogAsRead(record: { data?: { log_list?: LogEntry[] }, load: () => Promise<unknown> }, openLog: () => void) {
  return useAsRead(() => record.data && (record.data.log_list ?? []).map(({ created_at }) => created_at), () => record.load(), '内容已更新，请核对后再提交', openLog)
}
