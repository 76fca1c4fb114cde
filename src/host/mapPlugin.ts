import { siteInfo } from '@/siteInfo'
import type { Position } from './position'

/** Returns the URL of WeChat's location picker, or "" if this plug-in isn't available. */
export function getMapPluginPage() {
  let page = ''
  // #ifdef MP-WEIXIN
  // The plug-in requires the app's name, which the backend sends when the app starts.
  if (siteInfo.hasMapPlugin && siteInfo.name)
    page = `plugin://chooseLocation/index?key=${siteInfo.qqMapKey}&referer=${siteInfo.name}`
  // #endif
  return page
}

/** Returns the location that the user has chosen since the last call. */
export function takePluginPlace(): Position & { name?: string } | undefined {
  let place
  // #ifdef MP-WEIXIN
  try {
    const plugin = siteInfo.hasMapPlugin && requirePlugin('chooseLocation')
    place = plugin && plugin.getLocation()
    plugin && plugin.setLocation(null)
  }
  catch (reason) {
    console.log('The map plug-in is not available', reason)
  }
  // #endif
  return place || undefined
}
