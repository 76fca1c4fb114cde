export interface ChipOption {
  name: string
  key: string | number
  /** Taps on the option show an error instead of selecting or deselecting it. */
  disable?: boolean
  /** If true or 1 for any option, all options are shown in a single column instead of a grid. */
  isCustom?: boolean | number
}

export interface Chip {
  label: string
  value: string | number
  disabled: boolean
  selected: boolean
}

/** Creates a chip for each option. If `selectedKeys` is empty, all are selected, or none with `newFilter`. */
export function createChips(options: ChipOption[], selectedKeys: (string | number)[], newFilter: boolean): Chip[] {
  const isSelected = (key: string | number) => newFilter
    ? selectedKeys.some(value => String(value) === String(key))
    : !selectedKeys.length || selectedKeys.includes(key)
  return options.map(({ name, key, disable }) => ({ label: name, value: key, disabled: Boolean(disable), selected: isSelected(key) }))
}

export function toggleChip(chips: Chip[], index: number, isMultiple: boolean): Chip[] {
  return chips.map((chip, i) => {
    if (i === index)
      return { ...chip, selected: !chip.selected }
    return isMultiple ? chip : { ...chip, selected: false }
  })
}

export const getSelectedKeys = (chips: Chip[]) => chips.filter(chip => chip.selected).map(chip => chip.value)
