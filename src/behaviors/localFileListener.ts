import { inject, provide } from 'vue'
import type { InjectionKey } from 'vue'
import type { PhotoOrigin } from '@/types/common'

/**
 * Called with the path of the saved file. For photos, `shot.position` may be set later, when the phone has determined
 * its location.
 */
type FileListener = (path: string, shot?: PhotoOrigin) => void

const listenerKey: InjectionKey<FileListener> = Symbol('local file listener')

/**
 * For pages: calls `listener` for every file that one of the page's fields saves on the device, so that the page can
 * delete it later.
 */
export const provideLocalFileListener = (listener: FileListener) => provide(listenerKey, listener)

/** For fields: returns the page's listener, or a function that does nothing. */
export const useLocalFileListener = () => inject(listenerKey, () => {})
