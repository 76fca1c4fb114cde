import { computed, inject, onUnmounted, shallowReactive } from 'vue'
import type { InjectionKey, Ref } from 'vue'

interface Sidebar {
  entries: object[]
  active: Ref<number>
  choose: (position: number) => void
}

export const sidebarKey: InjectionKey<Sidebar> = Symbol('sidebar')

export function createSidebar(active: Ref<number>, choose: (position: number) => void): Sidebar {
  return { entries: shallowReactive([]), active, choose }
}

/** Registers an item with the surrounding `Sidebar`. Returns its position and whether it is active. */
export function useSidebarEntry() {
  const sidebar = inject(sidebarKey)!
  const self = {}
  sidebar.entries.push(self)
  onUnmounted(() => sidebar.entries.splice(sidebar.entries.indexOf(self), 1))
  const position = computed(() => sidebar.entries.indexOf(self))
  return { position, isActive: computed(() => position.value === sidebar.active.value), choose: sidebar.choose }
}
