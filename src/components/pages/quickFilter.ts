export interface QuickFilterOption {
  /** -1 marks the title of the sheet, 0 stands for all records. */
  value: number
  text: string
  /** With the number of matching records. */
  countText?: string
  /** Stands on the button while this option is chosen. */
  titleText?: string
  /** What else the page has written on it comes back with the choice. */
  [key: string]: unknown
}

export const optionText = ({ countText, text }: QuickFilterOption) => countText ?? text

/** What stands on the button, the sheet's title and its options. */
export function readQuickFilter(options: QuickFilterOption[], value: unknown) {
  const chosen = options.find(option => option.value === value)
  return {
    label: chosen ? chosen.titleText ?? optionText(chosen) : '',
    title: options.find(({ value }) => value === -1)?.text ?? '',
    choices: options.filter(({ value }) => value !== -1),
  }
}
