import { nextTick, onMounted, ref, watch } from 'vue'

/** Provides the `scroll-into-view` value of a scroll view, and `jumpTo` to scroll to an element by its id. */
export function useAnchor(initialId = '') {
  const anchor = ref(initialId)

  async function jumpTo(elementId: string) {
    // Reset first: setting the same id again wouldn't scroll, although the user may have scrolled away.
    anchor.value = ''
    await nextTick()
    anchor.value = elementId
  }

  return { anchor, jumpTo }
}

/**
 * Provides a `scroll-into-view` value that follows `elementId`. Set only after mounting, because the phone app and
 * WeChat ignore ids of elements that don't exist yet.
 */
export function useKeepInView(elementId: () => string) {
  const { anchor, jumpTo } = useAnchor()
  onMounted(() => watch(elementId, jumpTo, { immediate: true }))
  return anchor
}
