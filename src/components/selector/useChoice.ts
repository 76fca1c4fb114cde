import { ref } from 'vue'
import type { Choice, Key, Row, Start, Text } from './selectorTypes'

/** Keys come as texts, too, and long ones must not lose digits. */
export const toKey = (value: unknown): Key => /^\d{1,15}$/.test(String(value)) ? Number(value) : value as Key

const toList = (value: unknown) => Array.isArray(value) ? value : value ? [value] : []

const toTexts = (texts: Start['valueStr']) => Array.isArray(texts) ? texts : texts ? texts.split(',') : []

/** Several chosen rows, held over all searches with their texts and records. */
export function useChoice<R extends Row>(keyOf: (row: R) => Key, textOf: (row: R) => Text) {
  const result = ref<Key[]>([])
  let pairs: Choice<R>['pairs'] = []
  /** By key; the first record of a key stays. */
  const held = new Map<Key, R>()
  const listed = new Map<Key, R>()

  const hold = (row: R) => held.has(keyOf(row)) || held.set(keyOf(row), row)
  const recordsOf = (...maps: Map<Key, R>[]) => result.value.flatMap(key => maps.find(map => map.has(key))?.get(key) ?? [])

  return {
    result,
    /** What the opener has chosen already. */
    begin({ value, valueStr, resultItems }: Start) {
      result.value = toList(value).map(toKey)
      pairs = toTexts(valueStr).slice(0, result.value.length).map((valueStr, at) => ({ key: result.value[at], valueStr }))
      toList(resultItems).forEach(hold)
    },
    toggle(row: R, dropOnUntick = false) {
      const key = keyOf(row)
      pairs.push({ key, valueStr: textOf(row) })
      if (!result.value.includes(key)) {
        result.value = [...result.value, key]
        hold(row)
        return
      }
      result.value = result.value.filter(chosen => chosen !== key)
      if (dropOnUntick) {
        held.delete(key)
        pairs = pairs.filter(pair => pair.key !== key)
      }
    },
    /** Takes all these rows in, beside what is chosen already. */
    add(rows: R[]) {
      // Openers may have given keys alone.
      const named = new Set(pairs.map(({ key }) => key))
      pairs.push(...rows.filter(row => !named.has(keyOf(row))).map(row => ({ key: keyOf(row), valueStr: textOf(row) })))
      rows.forEach(hold)
      result.value = [...new Set([...result.value, ...rows.map(keyOf)])]
    },
    clear() {
      result.value = []
      pairs = []
      held.clear()
    },
    /** Rows that have come into the list. */
    see(rows: R[]) {
      rows.forEach(row => listed.set(keyOf(row), row))
    },
    choice: (): Choice<R> => ({
      value: [...result.value],
      // The opener's own text comes first and so stays.
      valueStr: result.value.map(key => pairs.find(pair => pair.key === key)?.valueStr),
      rows: recordsOf(held),
      seen: recordsOf(held, listed),
      pairs: [...pairs],
    }),
  }
}
