import type { Group } from './types'

/**
 * WeCom suites from which users open the app. `v` is stored as "suiteValue" and `id` as "suiteId". They aren't in
 * `general`, because the local backend imports that file and has no build settings.
 */
export const suites = {
  WORK_SUITE_ID: {
    WORK_ORDER: { v: 1, name: 'Orvanta', id: import.meta.env.VITE_SUITE_ID_WORK_ORDER },
    AFTER_SALE: { v: 2, name: 'Belmora', id: import.meta.env.VITE_SUITE_ID_AFTER_SALE },
    PRODUCE: { v: 3, name: 'Tessiva', id: import.meta.env.VITE_SUITE_ID_PRODUCE },
    MAINTENANCE: { v: 4, name: 'Quindel', id: import.meta.env.VITE_SUITE_ID_MAINTENANCE },
    TEST: { v: 5, name: 'Varnic', id: import.meta.env.VITE_SUITE_ID_TEST },
  },
} as const satisfies Record<string, Group>
