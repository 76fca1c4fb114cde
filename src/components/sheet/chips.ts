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

/** Creates a chip for each option. If `chosen` is empty, all chips are selected, or none with `newFilter`. */
export function makeChips(tabs: ChipTab[], chosen: (string | number)[], newFilter: boolean): Chip[] {
  const isChosen = (key: string | number) => newFilter
    ? chosen.some(value => String(value) === String(key))
    : !chosen.length || chosen.includes(key)
  return tabs.map(({ name, key, disable }) => ({ label: name, value: key, disabled: Boolean(disable), selected: isChosen(key) }))
}

export function tapChip(chips: Chip[], at: number, isMultiple: boolean): Chip[] {
  return chips.map((chip, i) => {
    if (i === at)
      return { ...chip, selected: !chip.selected }
    return isMultiple ? chip : { ...chip, selected: false }
  })
}

export const chosenKeys = (chips: Chip[]) => chips.filter(chip => chip.selected).map(chip => chip.value)
