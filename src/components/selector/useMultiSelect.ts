import { ref } from 'vue'
import type { InitialState, Key, Row, RowText, SelectedRows } from './selectorTypes'

/** Converts numeric strings to numbers, except long ones, which would lose digits. */
export const toKey = (value: unknown): Key => /^\d{1,15}$/.test(String(value)) ? Number(value) : value as Key

const toList = (value: unknown) => Array.isArray(value) ? value : value ? [value] : []

const toTexts = (texts: InitialState['valueStr']) => Array.isArray(texts) ? texts : texts ? texts.split(',') : []

/** State of a multi-select. Keeps the texts and records of selected rows while the user searches for others. */
export function useMultiSelect<R extends Row>(keyOf: (row: R) => Key, textOf: (row: R) => RowText) {
  const selectedKeys = ref<Key[]>([])
  let keyTexts: SelectedRows<R>['keyTexts'] = []
  /** Records from the opener, and of rows that the user has selected, by key. The first record of a key is kept. */
  const storedRecords = new Map<Key, R>()
  /** Records that the list has loaded, by key. */
  const listedRecords = new Map<Key, R>()

  const storeRecord = (row: R) => storedRecords.has(keyOf(row)) || storedRecords.set(keyOf(row), row)
  const getRecords = (...maps: Map<Key, R>[]) => selectedKeys.value.flatMap(key => maps.find(map => map.has(key))?.get(key) ?? [])

  return {
    selectedKeys,
    /** Sets the initial selection from the opener. */
    setInitialSelection({ value, valueStr, resultItems }: InitialState) {
      selectedKeys.value = toList(value).map(toKey)
      keyTexts = toTexts(valueStr)
        .slice(0, selectedKeys.value.length)
        .map((valueStr, index) => ({ key: selectedKeys.value[index], valueStr }))
      toList(resultItems).forEach(storeRecord)
    },
    /** Selects or deselects a row. Keeps the text and record of a deselected row, unless `discardOnDeselect` is set. */
    toggle(row: R, discardOnDeselect = false) {
      const key = keyOf(row)
      keyTexts.push({ key, valueStr: textOf(row) })
      if (!selectedKeys.value.includes(key)) {
        selectedKeys.value = [...selectedKeys.value, key]
        storeRecord(row)
        return
      }
      selectedKeys.value = selectedKeys.value.filter(selectedKey => selectedKey !== key)
      if (discardOnDeselect) {
        storedRecords.delete(key)
        keyTexts = keyTexts.filter(keyText => keyText.key !== key)
      }
    },
    add(rows: R[]) {
      // Only add missing texts. Selected rows can lack one, too, if the opener has passed only their keys.
      const keysWithText = new Set(keyTexts.map(({ key }) => key))
      keyTexts.push(...rows.filter(row => !keysWithText.has(keyOf(row))).map(row => ({ key: keyOf(row), valueStr: textOf(row) })))
      rows.forEach(storeRecord)
      selectedKeys.value = [...new Set([...selectedKeys.value, ...rows.map(keyOf)])]
    },
    clear() {
      selectedKeys.value = []
      keyTexts = []
      storedRecords.clear()
    },
    /** Stores the rows that the list has loaded, because the opener may have passed keys without records. */
    addListedRows(rows: R[]) {
      rows.forEach(row => listedRecords.set(keyOf(row), row))
    },
    getSelection: (): SelectedRows<R> => ({
      value: [...selectedKeys.value],
      // A key can have several texts. The opener's text comes first and is used.
      valueStr: selectedKeys.value.map(key => keyTexts.find(keyText => keyText.key === key)?.valueStr),
      rows: getRecords(storedRecords),
      foundRows: getRecords(storedRecords, listedRecords),
      keyTexts: [...keyTexts],
    }),
  }
}
