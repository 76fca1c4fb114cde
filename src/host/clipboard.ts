import { showMessage } from './message'

/**
 * Copies a text and returns whether it was copied. The platform then shows a message. If copying fails, `advice` tells
 * the user what to do instead.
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
