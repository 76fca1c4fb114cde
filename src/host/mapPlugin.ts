import { siteInfo } from '@/siteInfo'
import type { Position } from './position'

/** WeChat's own page for choosing a point on the map; only mini programs have one, and not those of every site. */
export function mapPluginPage() {
  let page = ''
  // #ifdef MP-WEIXIN
  // It wants to know whose app asks, which the backend says at the start.
  if (siteInfo.hasMapPlugin && siteInfo.name)
    page = `plugin://chooseLocation/index?key=${siteInfo.qqMapKey}&referer=${siteInfo.name}`
  // #endif
  return page
}

/** What was chosen there since the last call. */
export function takePluginPlace(): Position & { name?: string } | undefined {
  let place
  // #ifdef MP-WEIXIN
  try {
    const plugin = siteInfo.hasMapPlugin && requirePlugin('chooseLocation')
    place = plugin && plugin.getLocation()
    plugin && plugin.setLocation(null)
  }
  catch (reason) {
    console.log('地图选点插件不可用', reason)
  }
  // #endif
  return place || undefined
}
