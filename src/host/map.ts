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

/** The middle of a map on the page; the browser's own map tells it by itself. */
export function centreOfMap(id: string, owner: unknown) {
  return new Promise<Position | undefined>((resolve) => {
    uni.createMapContext(id, owner as any).getCenterLocation({
      success: answer => resolve(answer as unknown as Position),
      fail: () => resolve(undefined),
    })
  })
}
