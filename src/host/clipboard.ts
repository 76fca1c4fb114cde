import { showMessage } from './message'

/** Puts a text on the clipboard, and answers whether it is there. The host says so itself; else `advice` tells of another way. */
export async function copyText(data: string, advice = '请长按文字手动复制') {
  try {
    await uni.setClipboardData({ data })
    return true
  }
  catch (reason) {
    console.log('未能复制', reason)
    showMessage(`复制失败，${advice}`, 'none')
    return false
  }
}
