import { ref } from 'vue'
import type { Choice, Key, Row, Start, Text } from './selectorTypes'

/** Converts numeric strings to numbers, except long ones, which would lose digits. */
export const toKey = (value: unknown): Key => /^\d{1,15}$/.test(String(value)) ? Number(value) : value as Key

const toList = (value: unknown) => Array.isArray(value) ? value : value ? [value] : []

const toTexts = (texts: Start['valueStr']) => Array.isArray(texts) ? texts : texts ? texts.split(',') : []

/** State of a multi-select. Keeps the texts and records of selected rows while the user searches for others. */
export function useChoice<R extends Row>(keyOf: (row: R) => Key, textOf: (row: R) => Text) {
  const result = ref<Key[]>([])
  let pairs: Choice<R>['pairs'] = []
  /** Records from the opener and of tapped rows, by key. If a key has several, the first one is kept. */
  const held = new Map<Key, R>()
  const listed = new Map<Key, R>()

  const hold = (row: R) => held.has(keyOf(row)) || held.set(keyOf(row), row)
  const recordsOf = (...maps: Map<Key, R>[]) => result.value.flatMap(key => maps.find(map => map.has(key))?.get(key) ?? [])

  return {
    result,
    /** Sets the initial selection from the opener. */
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
    /** Adds the rows to the selection. */
    add(rows: R[]) {
      // Only add missing texts. The opener may have passed keys without texts.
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
    /** Stores rows that the list has loaded, for `seen`. */
    see(rows: R[]) {
      rows.forEach(row => listed.set(keyOf(row), row))
    },
    choice: (): Choice<R> => ({
      value: [...result.value],
      // A key can have several texts. The opener's text comes first and is used.
      valueStr: result.value.map(key => pairs.find(pair => pair.key === key)?.valueStr),
      rows: recordsOf(held),
      seen: recordsOf(held, listed),
      pairs: [...pairs],
    }),
  }
}
