import { inject, provide } from 'vue'
import type { InjectionKey } from 'vue'

interface RowPicker { open?: () => void }

const rowPickerKey: InjectionKey<RowPicker> = Symbol('row picker')

/** For form rows: returns an object whose `open` opens the picker in the row. Without a picker, `open` is undefined. */
export function provideRowPicker() {
  const picker: RowPicker = {}
  provide(rowPickerKey, picker)
  return picker
}

/** For pickers: lets the form row open the picker when the user taps the title. */
export function useRowPicker(open: () => void) {
  const picker = inject(rowPickerKey, undefined)
  if (picker)
    picker.open = open
}
