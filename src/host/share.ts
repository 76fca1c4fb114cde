import { downloadFile } from './transfer'

/** WeChat has a share menu of its own, which takes the page's card; on phones the page offers the system's. */
export function offersSharing() {
  let offered = false
  // #ifdef APP-PLUS
  offered = true
  // #endif
  return offered
}

export async function share(summary: string, picture: string) {
  await uni.shareWithSystem({ type: 'image', summary, imageUrl: await downloadFile(picture) })
}
