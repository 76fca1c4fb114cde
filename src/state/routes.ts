import { routes } from 'virtual:routes'
import { redirectUnknownRoutes } from '@/host/route'
import { showFormError } from './messages'

export const homeRoute = '/pages/Index'
export const tabRoutes = [homeRoute, '/pages/MessagesCategory', '/pages/My']
export const getTabBarLinks = () => tabRoutes

export const getPath = (url: string) => url.split('?')[0]

/** Whether a URL, for example from a link, is a page of this app. */
export const isRoute = (url: string) => /^\/[^/]/.test(url) && routes.includes(getPath(url).slice(1))

export const unavailablePageUrl = `/packageSetting/404?msg=${encodeURIComponent('此功能不在本应用中，请在电脑端或其他应用中使用')}`

/** Redirects to an explanation when a menu or message links to a page that only another app has. */
export function interceptUnknownRoutes() {
  const invoke = (options: { url?: string | unknown }) => {
    const url = String(options.url)
    if (url.startsWith('/') && !isRoute(url) && getPath(url) !== '/')
      options.url = unavailablePageUrl
  }
  for (const api of ['navigateTo', 'redirectTo', 'reLaunch'])
    uni.addInterceptor(api, { invoke })
  redirectUnknownRoutes(unavailablePageUrl)
}

/** Shows a message if a page can't be opened. WeChat only allows ten open pages, and has to download most pages. */
export function reportNavigationErrors() {
  // Return nothing, because `false` would prevent the caller's own `fail` callback.
  function fail({ errMsg = '' }: { errMsg?: string }) {
    if (/limit exceed/i.test(errMsg))
      showFormError('打开的页面过多，请先返回')
    else if (/subpackage|timeout/i.test(errMsg))
      showFormError('未能加载页面，请检查网络后重试')
  }
  for (const api of ['navigateTo', 'redirectTo', 'reLaunch'])
    uni.addInterceptor(api, { fail })
}
