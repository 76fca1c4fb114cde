import { computed } from 'vue'
import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'

/**
 * Provides the logo and name of the app, which change when the branding has loaded. `isBrand` is whether the app has
 * its own branding.
 */
export function useBranding() {
  return {
    logoImage: computed(() => siteInfo.logoImage),
    enterpriseName: computed(() => siteInfo.name),
    isBrand: computed(() => Boolean(globalData.isBrand)),
  }
}
