import { siteInfo } from '@/siteInfo'

const getHost = (url = '') => /^https?:\/\/([^/?#\\]+)(?:[/?#]|$)/i.exec(url)?.[1].toLowerCase()

/**
 * Whether the URL belongs to this deployment. Links to the page `Helper` can contain any URL, and the app must not show
 * other websites.
 */
export function isOwnPage(url: string) {
  const { host, h5UrlHost, privateHost, documentHost } = siteInfo
  const urlHost = getHost(url)
  return Boolean(urlHost) && [host, h5UrlHost, privateHost, documentHost].some(ownUrl => getHost(ownUrl) === urlHost)
}

/**
 * Encodes the Chinese characters that `decodeOption` has decoded, because some servers return an empty page if a URL
 * contains them unencoded.
 */
export const encodeChinese = (url: string) => url.replace(/[^\x20-\x7E]+/g, encodeURIComponent)
