import { nextTick, ref } from 'vue'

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
