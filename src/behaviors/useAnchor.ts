import { nextTick, onMounted, ref, watch } from 'vue'

/** Provides the `scroll-into-view` value of a scroll view, and `jumpTo` to scroll to an element by its ID. */
export function useAnchor(initialId = '') {
  const anchor = ref(initialId)

  async function jumpTo(elementId: string) {
    // Reset the value first, because setting the same ID again has no effect, even if the user has scrolled away.
    anchor.value = ''
    await nextTick()
    anchor.value = elementId
  }

  return { anchor, jumpTo }
}

/**
 * Provides a `scroll-into-view` value that follows `elementId`. It stays empty until the component is mounted, because
 * the phone app and WeChat ignore the IDs of elements that don't exist yet.
 */
export function useKeepInView(elementId: () => string) {
  const { anchor, jumpTo } = useAnchor()
  onMounted(() => watch(elementId, jumpTo, { immediate: true }))
  return anchor
}
