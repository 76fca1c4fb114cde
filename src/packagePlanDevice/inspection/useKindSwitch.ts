import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import type { Ref } from 'vue'
import type { ListHandle } from '@/components/pages/listTypes'
import { Enums } from '@/enums'
import { label, term } from '@/state/terms'
import type { MaintenanceType } from '@/types/inspection'
import { read, remove, write } from '@/host/storage'

const { MAINTENANCE, SINGLE } = Enums.MAINTENANCE_TYPE

/** Provides the user's choice on a page. It is stored when the page closes, and restored when the page opens again. */
export function useRestoredChoice<T>(key: string, defaultChoice: T) {
  const choice = ref(read<T>(key) ?? defaultChoice) as Ref<T>
  remove(key)
  onUnload(() => write(key, choice.value))
  return choice
}

/** Returns the term for devices or for products. */
export const getTargetTerm = (kind?: MaintenanceType) => term(kind === MAINTENANCE.v ? 'device.name' : 'single.name')

/** Returns the name of work on devices or products, such as "设备维保". */
export function getWorkName(kind: MaintenanceType, workTerm = 'inspection.name') {
  return label(`${kind === MAINTENANCE.v ? 'device.name' : 'customer.name&&single.name'}&&${workTerm}`)
}

/**
 * For lists that show the work either on devices or on products. Clears the search, the filter and the sort order when
 * the user switches.
 */
export function useKindSwitch(kind: Ref<MaintenanceType>, workTerm?: string) {
  const list = ref<ListHandle>()

  return {
    list,
    targetTerm: computed(() => getTargetTerm(kind.value)),
    kindOptions: [MAINTENANCE.v, SINGLE.v].map(value => ({ text: getWorkName(value, workTerm), value })),
    selectKind(selected: MaintenanceType) {
      if (selected === kind.value)
        return
      kind.value = selected
      list.value?.clear()
    },
  }
}
