import { inject, provide } from 'vue'
import type { InjectionKey } from 'vue'

const keptFilesKey: InjectionKey<(path: string) => void> = Symbol('kept files')

/** The page's side: hears of every file that a field below it keeps on the device, and drops it when it has served. */
export const provideKeptFiles = (hear: (path: string) => void) => provide(keptFilesKey, hear)

/** The field's side. */
export const useKeptFiles = () => inject(keptFilesKey, () => {})
