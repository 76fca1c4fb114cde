import { computed } from 'vue'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'

/** Provides the site's logo and name, updated when the branding request returns. */
export function useBranding() {
  return {
    logoImage: computed(() => siteInfo.logoImage),
    enterpriseName: computed(() => siteInfo.name),
    isBrand: computed(() => Boolean(globalData.isBrand)),
  }
}
