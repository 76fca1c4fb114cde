/** The few web pages to which the app links: its terms and its help. */
const pages: Record<string, [title: string, text: string]> = {
  '/serviceTerms': ['用户服务条款', '这是本地后端的示例条款。正式环境在这里展示用户服务条款全文。'],
  '/privacyPolicy': ['隐私政策', '这是本地后端的示例政策。正式环境在这里展示隐私政策全文。'],
  '/help': ['使用帮助', '这是本地后端的示例帮助。正式环境在这里展示帮助文档。'],
}

export function webPage(path: string) {
  const page = pages[path.replace(/\/$/, '')] ?? (path.startsWith('/help/') ? pages['/help'] : undefined)
  return page && `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${page[0]}</title><body style="margin:24px;font:16px/1.8 sans-serif;color:#323233"><h1 style="font-size:22px">${page[0]}</h1><p>${page[1]}</p></body></html>`
}
