import { computed } from 'vue'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'

/** Whose app this is, as soon as the branding answer has come. */
export function useBranding() {
  return {
    logoImage: computed(() => siteInfo.logoImage),
    enterpriseName: computed(() => siteInfo.name),
    isBrand: computed(() => Boolean(globalData.isBrand)),
  }
}
