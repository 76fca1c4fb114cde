import { computed } from 'vue'
import type { MenuContext } from '@/app/menu'
import { terms } from '@/state/terms'
import { read } from '@/host/storage'

/** Provides the stored session data that the home menu depends on. */
export function useMenuContext() {
  return computed<MenuContext>(() => ({
    role: read('role'),
    terms: terms(),
    enable_new_work_order: read('enterprise')?.enable_new_work_order,
    produce: read('produce_config'),
  }))
}
