import { siteInfo } from '@/siteInfo'

const getHost = (url = '') => /^https?:\/\/([^/?#\\]+)(?:[/?#]|$)/i.exec(url)?.[1].toLowerCase()

/**
 * Whether the URL belongs to this deployment. Links to this page can contain any URL, and the app must not show other
 * websites.
 */
export function isOwnPage(url: string) {
  const { host, h5UrlHost, privateHost, documentHost } = siteInfo
  const urlHost = getHost(url)
  return Boolean(urlHost) && [host, h5UrlHost, privateHost, documentHost].some(ownUrl => getHost(ownUrl) === urlHost)
}

/**
 * Encodes Chinese characters again that `decodeOption` has decoded. Some servers return an empty page for URLs that
 * contain them.
 */
export const encodeChinese = (url: string) => url.replace(/[^\x20-\x7E]+/g, encodeURIComponent)
