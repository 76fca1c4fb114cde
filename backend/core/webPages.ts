/** Web pages to which the app links: terms, privacy policy and help. */
const pages: Record<string, [title: string, ...paragraphs: string[]]> = {
  '/serviceTerms': ['用户服务条款', '这是本地后端的示例条款。正式环境在这里展示用户服务条款全文。'],
  '/privacyPolicy': ['隐私政策', '这是本地后端的示例政策。正式环境在这里展示隐私政策全文。'],
  '/help': [
    '使用帮助',
    '首页按业务列出您有权限使用的功能。点击“编辑常用”，把每天要用的放到最前面。',
    '列表下拉可以刷新，右上角可以排序和筛选。',
    '设备坏了？在首页点击“维保/点检”，扫描设备上的二维码即可找到它的任务。',
  ],
  '/help/视频教程.html': ['视频教程', '正式环境在这里播放教学视频。演示环境没有视频，请先看“使用帮助”。'],
  '/help/登录电脑管理后台.html': [
    '登录电脑管理后台',
    '在电脑浏览器中打开企业的管理后台，用与本应用相同的手机号和密码登录。',
    '演示环境只有移动端，没有管理后台。',
  ],
  '/help/category/xitongshengji': ['更新日志', '正式环境在这里列出每个版本的更新内容。'],
}

/**
 * The first string becomes both the title and the heading, each further one a paragraph. The texts
 * go into the markup unchanged, so they are read as HTML.
 */
function renderPage([title, ...paragraphs]: string[]) {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title><body style="margin:24px;font:16px/1.8 sans-serif;color:#323233"><h1 style="font-size:22px">${title}</h1>${paragraphs.map(text => `<p>${text}</p>`).join('')}</body></html>`
}

export function getWebPage(path: string) {
  // Drops one trailing slash, so `/privacyPolicy/` works too. An unknown path below `/help/` shows
  // the general help page; other unknown paths give undefined.
  const page = pages[path.replace(/\/$/, '')] ?? (path.startsWith('/help/') ? pages['/help'] : undefined)
  return page && renderPage(page)
}
