import { onHide, onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import { changes } from '@/state/changes'
import type { Change } from '@/state/changes'
import { getContext } from '@/state/pageStack'
import { isSending } from '@/state/running'

/**
 * Runs each time that the page shows, and when something changes while it does: whoever has left a form while it was
 * sent sees here what came of it. `look` gets what has changed since it ran last.
 */
export function onNews(look: (news: Change[]) => void, isNews: (change: Change) => boolean = () => true) {
  let isShown = false
  const seen = ref(changes.length)
  function lookNow() {
    const news = changes.slice(seen.value)
    seen.value = changes.length
    look(news)
  }
  onShow(() => {
    isShown = true
    lookNow()
  })
  onHide(() => { isShown = false })
  // What is asked for while something is being sent would count as a part of it.
  watch(() => !isSending(getContext()) && changes.slice(seen.value).some(isNews), hasNews => hasNews && isShown && lookNow())
}

/** For the record of a page, which is new at every show: the page knows what it does to it, unless the answer is lost. */
export const onRecordNews = (load: () => void) => onNews(load, ({ kind }) => !kind)

/** For what a form asks: it may have been refused for a field that the enterprise has added meanwhile. */
export const onRefusal = (load: () => void) => onNews(news => news.some(({ isRefusal }) => isRefusal) && load())
