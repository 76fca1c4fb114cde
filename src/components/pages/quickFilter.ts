export interface QuickFilterOption {
  /** -1: not an option, but the title of the sheet, and of the button if nothing is selected. 0: all records. */
  value: number
  text: string
  /** Text that includes the number of matching records. */
  countText?: string
  /** Text of the button while this option is selected. Default: `countText` or `text`. */
  titleText?: string
  /** Other properties are passed back with `change`. */
  [key: string]: unknown
}

export const getOptionText = ({ countText, text }: QuickFilterOption) => countText ?? text

/** Returns the text of the button, the title of the sheet and its options. */
export function readQuickFilter(options: QuickFilterOption[], value: unknown) {
  const selectedOption = options.find(option => option.value === value)
  return {
    label: selectedOption ? selectedOption.titleText ?? getOptionText(selectedOption) : '',
    title: options.find(({ value }) => value === -1)?.text ?? '',
    options: options.filter(({ value }) => value !== -1),
  }
}
