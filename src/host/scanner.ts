/**
 * Scans a code with the camera and returns its text, or undefined if the user cancels. In the browser, the user types
 * the text.
 */
export async function scanCode(options: UniApp.ScanCodeOptions = {}): Promise<string | undefined> {
  // #ifdef H5
  // eslint-disable-next-line no-alert
  return prompt('请输入码的内容') ?? undefined
  // #endif
  // #ifndef H5
  try {
    return (await uni.scanCode(options)).result
  }
  catch (reason: any) {
    if (/cancel/i.test(reason?.errMsg))
      return
    throw reason
  }
  // #endif
}
