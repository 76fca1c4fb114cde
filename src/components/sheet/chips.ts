export interface ChipTab {
  name: string
  key: string | number
  disable?: boolean
  isCustom?: boolean | number
}

export interface Chip {
  label: string
  value: string | number
  disabled: boolean
  selected: boolean
}

/** Creates a chip for each option. If `selectedKeys` is empty, all chips are selected, or none with `newFilter`. */
export function createChips(tabs: ChipTab[], selectedKeys: (string | number)[], newFilter: boolean): Chip[] {
  const isSelected = (key: string | number) => newFilter
    ? selectedKeys.some(value => String(value) === String(key))
    : !selectedKeys.length || selectedKeys.includes(key)
  return tabs.map(({ name, key, disable }) => ({ label: name, value: key, disabled: Boolean(disable), selected: isSelected(key) }))
}

export function toggleChip(chips: Chip[], index: number, isMultiple: boolean): Chip[] {
  return chips.map((chip, i) => {
    if (i === index)
      return { ...chip, selected: !chip.selected }
    return isMultiple ? chip : { ...chip, selected: false }
  })
}

export const getSelectedKeys = (chips: Chip[]) => chips.filter(chip => chip.selected).map(chip => chip.value)
