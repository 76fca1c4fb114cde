import { computed, inject, onUnmounted, shallowReactive } from 'vue'
import type { InjectionKey, Ref } from 'vue'

interface Sidebar {
  entries: object[]
  activePosition: Ref<number>
  select: (position: number) => void
}

export const sidebarKey: InjectionKey<Sidebar> = Symbol('sidebar')

export function createSidebar(activePosition: Ref<number>, select: (position: number) => void): Sidebar {
  return { entries: shallowReactive([]), activePosition, select }
}

/** Registers an item with the surrounding `Sidebar`. Returns its position and whether it is active. */
export function useSidebarEntry() {
  const sidebar = inject(sidebarKey)!
  const entry = {}
  sidebar.entries.push(entry)
  onUnmounted(() => sidebar.entries.splice(sidebar.entries.indexOf(entry), 1))
  const position = computed(() => sidebar.entries.indexOf(entry))
  return { position, isActive: computed(() => position.value === sidebar.activePosition.value), select: sidebar.select }
}
