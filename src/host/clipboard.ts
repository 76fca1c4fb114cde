import { showMessage } from './message'

/**
 * Copies a text and returns whether it was copied. The platform shows a message if it was. Otherwise, the user sees an
 * error with `advice` on what to do instead.
 */
export async function copyText(data: string, advice = '请长按文字手动复制') {
  try {
    await uni.setClipboardData({ data })
    return true
  }
  catch (reason) {
    console.log('Failed to copy', reason)
    showMessage(`复制失败，${advice}`, 'none')
    return false
  }
}
