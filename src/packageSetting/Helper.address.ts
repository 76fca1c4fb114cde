import { siteInfo } from '@/siteInfo'

const hostOf = (url = '') => /^https?:\/\/([^/?#\\]+)(?:[/?#]|$)/i.exec(url)?.[1].toLowerCase()

/** Whether an address belongs to this deployment; an option in a link must not bring a foreign page into the app. */
export function isOwnPage(url: string) {
  const { host, h5UrlHost, privateHost, documentHost } = siteInfo
  const asked = hostOf(url)
  return Boolean(asked) && [host, h5UrlHost, privateHost, documentHost].some(own => hostOf(own) === asked)
}

/** Some hosts show an empty page for an address with Chinese in it, which decoding the option has left there. */
export const plainAddress = (url: string) => url.replace(/[^\x20-\x7E]+/g, encodeURIComponent)
