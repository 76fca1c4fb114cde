/** Puts a text on the clipboard; the host says so itself. */
export async function copyText(data: string) {
  await uni.setClipboardData({ data })
}
