import { nextTick, onMounted, ref, watch } from 'vue'

/** The `scroll-into-view` of a scrolling area, and the way to send it to one of its places. */
export function useAnchor(start = '') {
  const anchor = ref(start)

  async function jumpTo(place: string) {
    // The same place twice is no change, but the area has been scrolled meanwhile.
    anchor.value = ''
    await nextTick()
    anchor.value = place
  }

  return { anchor, jumpTo }
}

/** The `scroll-into-view` that keeps a place in sight. Phones and WeChat find only what already stands, and never look again. */
export function useInSight(place: () => string) {
  const { anchor, jumpTo } = useAnchor()
  onMounted(() => watch(place, jumpTo, { immediate: true }))
  return anchor
}
