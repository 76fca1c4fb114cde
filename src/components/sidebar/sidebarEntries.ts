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

/** An entry's place among those of the side navigation around it. */
export function useSidebarEntry() {
  const sidebar = inject(sidebarKey)!
  const self = {}
  sidebar.entries.push(self)
  onUnmounted(() => sidebar.entries.splice(sidebar.entries.indexOf(self), 1))
  const position = computed(() => sidebar.entries.indexOf(self))
  return { position, isActive: computed(() => position.value === sidebar.active.value), choose: sidebar.choose }
}
