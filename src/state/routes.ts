import { routes } from 'virtual:routes'
import { leadDeadLinks } from '@/host/route'
import { showFormError } from './messages'

export const homeRoute = '/pages/Index'
export const tabRoutes = [homeRoute, '/pages/MessagesCategory', '/pages/My']
export const getTabBarLinks = () => tabRoutes

export const pathOf = (url: string) => url.split('?')[0]

/** Whether an address, such as one that came with a link, leads to a page of this app. */
export const isRoute = (url: string) => /^\/[^/]/.test(url) && routes.includes(pathOf(url).slice(1))

export const notPartOfApp = `/packageSetting/404?msg=${encodeURIComponent('此功能不在本应用中，请在电脑端或其他应用中使用')}`

/** Pages that other products of the house have are named in menus and messages, but are not part of this app. */
export function explainUnknownRoutes() {
  const invoke = (options: { url?: string | unknown }) => {
    const url = String(options.url)
    if (url.startsWith('/') && !isRoute(url) && pathOf(url) !== '/')
      options.url = notPartOfApp
  }
  for (const api of ['navigateTo', 'redirectTo', 'reLaunch'])
    uni.addInterceptor(api, { invoke })
  leadDeadLinks(notPartOfApp)
}

/** WeChat opens no more than ten pages over each other, while links between records lead on and on. And it fetches most pages only when they open. */
export function explainClosedPages() {
  // An answer of `false` would keep the news from whoever has opened the page.
  function fail({ errMsg = '' }: { errMsg?: string }) {
    if (/limit exceed/i.test(errMsg))
      showFormError('打开的页面过多，请先返回')
    else if (/subpackage|timeout/i.test(errMsg))
      showFormError('未能加载页面，请检查网络后重试')
  }
  for (const api of ['navigateTo', 'redirectTo', 'reLaunch'])
    uni.addInterceptor(api, { fail })
}
