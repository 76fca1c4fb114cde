import { ref } from 'vue'
import type { Choice, Key } from './selectorTypes'

/** Keys come as texts, too, and long ones must not lose digits. */
export const toKey = (value: unknown): Key => /^\d{1,15}$/.test(String(value)) ? Number(value) : value as Key

const toList = (value: unknown) => Array.isArray(value) ? value : value ? [value] : []

/** The rows of the keys, in their order; a key without a row gives none. */
export function rowsOfKeys<R extends Record<string, any>>(keys: Key[], rows: R[], keyOf: (row: R) => unknown = row => row.id) {
  return keys.flatMap(key => rows.find(row => toKey(keyOf(row)) === key) ?? [])
}

/** Several chosen rows, held over all searches with their texts and records. */
export function useChoice<R extends Record<string, any>>(keyOf: (row: R) => Key, textOf: (row: R) => string) {
  const result = ref<Key[]>([])
  let pairs: Choice<R>['pairs'] = []
  let seen: R[] = []

  return {
    result,
    /** What the opener has chosen already. */
    begin(keys: unknown, texts: string[], records: unknown) {
      result.value = toList(keys).map(toKey)
      pairs = texts.slice(0, result.value.length).map((valueStr, at) => ({ key: result.value[at], valueStr }))
      seen = Array.isArray(records) ? [...records] : []
    },
    toggle(row: R, dropOnUntick = false) {
      const key = keyOf(row)
      pairs.push({ key, valueStr: textOf(row) })
      if (!result.value.includes(key)) {
        result.value = [...result.value, key]
        seen.push(row)
        return
      }
      result.value = result.value.filter(held => held !== key)
      if (dropOnUntick)
        seen = seen.filter(known => keyOf(known) !== key)
    },
    choice: (): Choice<R> => ({
      value: [...result.value],
      // The opener's own text comes first and so stays.
      valueStr: result.value.map(key => pairs.find(pair => pair.key === key)?.valueStr),
      rows: rowsOfKeys(result.value, seen, keyOf),
      pairs: [...pairs],
      seen: [...seen],
    }),
  }
}
