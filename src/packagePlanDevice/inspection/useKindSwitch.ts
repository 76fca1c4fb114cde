import { onUnload } from '@dcloudio/uni-app'
import { ref } from 'vue'
import type { Ref } from 'vue'
import type { ListHandle } from '@/components/pages/listTypes'
import { label } from '@/state/terms'
import type { MaintenanceType } from '@/types/inspection'
import { read, remove, write } from '@/utils/storage'

/** What a person has chosen to see, kept from one visit of a page to the next. */
export function useLastChoice<T>(key: string, first: T) {
  const choice = ref(read<T>(key) ?? first) as Ref<T>
  remove(key)
  onUnload(() => write(key, choice.value))
  return choice
}

/**
 * A list shows the work on the enterprise's own machines or that on products of its customers. `work` is the term for
 * what is done there. Who turns to the other kind starts without search, filter and sort.
 */
export function useKindSwitch(kind: Ref<MaintenanceType>, work: string) {
  const list = ref<ListHandle>()

  return {
    list,
    kinds: [
      { text: label(`device.name&&${work}`), value: 1 },
      { text: label(`customer.name&&single.name&&${work}`), value: 2 },
    ],
    choose(chosen: MaintenanceType) {
      if (chosen === kind.value)
        return
      kind.value = chosen
      list.value?.clear()
    },
  }
}
