import { inject, provide } from 'vue'
import type { InjectionKey } from 'vue'
import type { PhotoOrigin } from '@/types/common'

/** `shot` learns its place as soon as the phone knows it. */
type Hear = (path: string, shot?: PhotoOrigin) => void

const keptFilesKey: InjectionKey<Hear> = Symbol('kept files')

/** The page's side: hears of every file that a field below it keeps on the device, and drops it when it has served. */
export const provideKeptFiles = (hear: Hear) => provide(keptFilesKey, hear)

/** The field's side. */
export const useKeptFiles = () => inject(keptFilesKey, () => {})
