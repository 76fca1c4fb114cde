import type { ComponentPublicInstance } from 'vue'
import { siteInfo } from '@/siteInfo'
import { getNativeComponent } from './nativeComponent'
import type { Position } from './position'
// #ifdef H5
import { openTab } from './system'
// #endif

/** Shows a position on the platform's map. The browser opens a web page for it, which needs no API key. */
export function showOnMap({ latitude, longitude }: Position, name: string) {
  // #ifdef H5
  const marker = `coord:${latitude},${longitude};title:${name || '位置'};addr:${name}`
  openTab(`https://apis.map.qq.com/uri/v1/marker?marker=${encodeURIComponent(marker)}&referer=${encodeURIComponent(siteInfo.name)}`)
  // #endif
  // #ifndef H5
  uni.openLocation({ latitude, longitude, name, fail: ({ errMsg }) => console.log('Failed to open the map', errMsg) })
  // #endif
}

/** Moves and zooms a map so that all points are visible. Not for the browser, see `getMapCenter`. */
export function fitMap(id: string, component: ComponentPublicInstance | null, points: Position[]) {
  return new Promise<void>((resolve) => {
    uni.createMapContext(id, getNativeComponent(component))
      .includePoints({ points, padding: [100, 100, 100, 100], complete: () => resolve() })
  })
}

/** Returns the center of a map. Not for the browser, which uses `BrowserMap` instead of the platform's map. */
export function getMapCenter(id: string, component: ComponentPublicInstance | null) {
  return new Promise<Position | undefined>((resolve) => {
    uni.createMapContext(id, getNativeComponent(component)).getCenterLocation({
      success: position => resolve(position as unknown as Position),
      fail: () => resolve(undefined),
    })
  })
}
