import { ref, watch } from 'vue'

/** For a sheet with wheels: whoever confirms while one still rolls gets the row on which it stops. */
export function useStandingWheels(isShown: () => unknown, confirm: () => void) {
  const moving = ref([false])
  const isConfirmed = ref(false)
  watch(isShown, () => {
    moving.value = [false]
    isConfirmed.value = false
  })
  watch(() => isConfirmed.value && !moving.value.includes(true), isReady => isReady && confirm())
  return { moving, isConfirmed }
}
