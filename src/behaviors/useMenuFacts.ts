import { computed } from 'vue'
import type { MenuFacts } from '@/app/menu'
import { terms } from '@/state/terms'
import { read } from '@/host/storage'

/** What the stored session says about the user's menu. */
export function useMenuFacts() {
  return computed<MenuFacts>(() => ({
    role: read('role'),
    terms: terms(),
    enable_new_work_order: read('enterprise')?.enable_new_work_order,
    produce: read('produce_config'),
  }))
}
