/** Reads a code with the camera, or what was typed in its place; undefined when the user thinks better of it. */
export async function scanCode(options: UniApp.ScanCodeOptions = {}): Promise<string | undefined> {
  // #ifdef H5
  void options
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
