import type { ComponentPublicInstance } from 'vue'
import { nativeOf } from './native'
import type { Position } from './position'

/** Shows a point on the map of the phone; the browser opens a map page of its own, which needs no key. */
export function showOnMap({ latitude, longitude }: Position, name: string) {
  // #ifdef H5
  const marker = `coord:${latitude},${longitude};title:${name || '位置'};addr:${name}`
  window.open(`https://apis.map.qq.com/uri/v1/marker?marker=${encodeURIComponent(marker)}`, '_blank', 'noopener')
  // #endif
  // #ifndef H5
  uni.openLocation({ latitude, longitude, name, fail: ({ errMsg }) => console.log('未打开地图', errMsg) })
  // #endif
}

/** Moves a map on the page so that all points are in sight, with some room around them. */
export function fitMap(id: string, owner: ComponentPublicInstance | null, points: Position[]) {
  return new Promise<void>((resolve) => {
    uni.createMapContext(id, nativeOf(owner)).includePoints({ points, padding: [100, 100, 100, 100], complete: () => resolve() })
  })
}

/** The middle of a map on the page; the browser's own map tells it by itself. */
export function centreOfMap(id: string, owner: ComponentPublicInstance | null) {
  return new Promise<Position | undefined>((resolve) => {
    uni.createMapContext(id, nativeOf(owner)).getCenterLocation({
      success: answer => resolve(answer as unknown as Position),
      fail: () => resolve(undefined),
    })
  })
}
