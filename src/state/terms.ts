import { computed, shallowRef } from 'vue'
import { defaultTerms } from '@/enums/terms'
import { read } from '@/utils/storage'

/** The words of the enterprise for whose customer a page was opened, while it is open. */
export const customerTerms = shallowRef<Record<string, string> | null>()

/** The words in force: the defaults under the enterprise's own. */
export const locale = computed<Record<string, string>>(() => ({ ...defaultTerms, ...(customerTerms.value ?? read('locale')) }))

export const term = (key: string) => locale.value[key] ?? key

/** Reads a label such as "device.name&&类别": its parts joined, those that are terms replaced by their words. */
export const label = (text: string) => text.split('&&').map(term).join('')
