import { target } from './system'
import { downloadFile } from './transfer'

/** WeChat has a share menu of its own, which takes the page's card; on phones the page offers the system's. */
export const offersSharing = () => target === 'app'

/** Ends when the system's sheet opens, which does not always tell when it has closed. */
export async function share(summary: string, picture: string) {
  const imageUrl = await downloadFile(picture)
  uni.shareWithSystem({ type: 'image', summary, imageUrl, fail: ({ errMsg }) => console.log('未能分享', errMsg) })
}
