import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import type { Ref } from 'vue'
import type { ListHandle } from '@/components/pages/listTypes'
import { label, term } from '@/state/terms'
import type { MaintenanceType } from '@/types/inspection'
import { read, remove, write } from '@/host/storage'

/** What a person has chosen to see, kept from one visit of a page to the next. */
export function useLastChoice<T>(key: string, first: T) {
  const choice = ref(read<T>(key) ?? first) as Ref<T>
  remove(key)
  onUnload(() => write(key, choice.value))
  return choice
}

/** The machines of one kind: the enterprise's own, or products of its customers. */
export const thingName = (kind?: MaintenanceType) => term(kind === 1 ? 'device.name' : 'single.name')

/** What is done on the machines of one kind, in the enterprise's own words; `work` is the term for it. */
export const kindName = (kind: MaintenanceType, work = 'inspection.name') => label(`${kind === 1 ? 'device.name' : 'customer.name&&single.name'}&&${work}`)

/**
 * A list shows the work on the enterprise's own machines or that on products of its customers. Who turns to the other
 * kind starts without search, filter and sort.
 */
export function useKindSwitch(kind: Ref<MaintenanceType>, work?: string) {
  const list = ref<ListHandle>()

  return {
    list,
    thing: computed(() => thingName(kind.value)),
    kinds: ([1, 2] as const).map(value => ({ text: kindName(value, work), value })),
    choose(chosen: MaintenanceType) {
      if (chosen === kind.value)
        return
      kind.value = chosen
      list.value?.clear()
    },
  }
}
