/** Settings that every release build has to get from its environment. They have no defaults. */
const required = [
  'VITE_HOST',
  'VITE_H5_URL_HOST',
  'VITE_PRIVATE_HOST',
  'VITE_DOCUMENT_HOST',
  'VITE_QR_ROOT',
  'VITE_QR_HOST',
  'VITE_REQUEST_SALT',
  'VITE_QQ_MAP_KEY',
  'VITE_GD_MAP_KEY',
  'VITE_SUITE_ID_WORK_ORDER',
  'VITE_SUITE_ID_AFTER_SALE',
  'VITE_SUITE_ID_PRODUCE',
  'VITE_SUITE_ID_MAINTENANCE',
  'VITE_SUITE_ID_TEST',
]

/** Additional settings for a release of one platform. */
const requiredByPlatform: Record<string, string[] | undefined> = {
  'mp-weixin': ['VITE_WEIXIN_APP_ID'],
  'app': ['VITE_PHONE_APP_ID', 'VITE_PHONE_MAP_KEY_ANDROID', 'VITE_PHONE_MAP_KEY_IOS', 'VITE_PHONE_WEIXIN_APP_ID', 'VITE_PHONE_WEIXIN_LINK'],
}

/** URLs to which the app appends paths. */
const urls = ['VITE_HOST', 'VITE_H5_URL_HOST', 'VITE_PRIVATE_HOST', 'VITE_DOCUMENT_HOST', 'VITE_GD_MAP_HOST']
const isUrl = (value: string) => /^https?:\/\/\S*[^\s/]$/i.test(value)

/** URLs that have to use https, because they receive passwords or data, or because browsers would block them. */
const secureUrls = [...urls, 'VITE_PHONE_WEIXIN_LINK']

/** Domains in QR codes, without "https://". */
const domains = ['VITE_QR_ROOT', 'VITE_QR_HOST', 'VITE_OLD_QR_ROOT', 'VITE_PRODUCE_QR_HOST']

export function checkSettings(mode: string, env: Record<string, string | undefined>, platform = '') {
  if (mode !== 'production')
    return
  const names = [...required, ...requiredByPlatform[platform] ?? []]
  const missing = names.filter(name => !env[name])
  if (missing.length) {
    throw new Error(
      `Missing settings for a release build: ${missing.join(', ')}. Set them in the environment. .env.development has examples.`,
    )
  }
  if (env.VITE_SITE_SOURCE === 'development')
    throw new Error('VITE_SITE_SOURCE=development is only valid for local development. Remove it for a release build.')
  const withSpaces = names.filter(name => /\s/.test(env[name]!))
  if (withSpaces.length)
    throw new Error(`These settings contain spaces: ${withSpaces.join(', ')}.`)
  const malformed = urls.filter(name => env[name] && !isUrl(env[name]))
  if (malformed.length) {
    throw new Error(
      `These settings have to be complete URLs without a slash at the end, such as https://example.com: ${malformed.join(', ')}.`,
    )
  }
  const { VITE_PHONE_WEIXIN_LINK: link } = env
  if (link && !isUrl(link.replace(/\/$/, '')))
    throw new Error('VITE_PHONE_WEIXIN_LINK has to be a complete URL, such as https://example.com/app/.')
  const urlsOfDomains = domains.filter(name => env[name]?.includes('/'))
  if (urlsOfDomains.length)
    throw new Error(`These settings have to be domains without https://, such as example.com: ${urlsOfDomains.join(', ')}.`)
  const insecure = env.VITE_PRIVATE_NETWORK === '1' ? [] : secureUrls.filter(name => /^http:/i.test(env[name] ?? ''))
  if (insecure.length) {
    throw new Error(
      `These settings need https URLs: ${insecure.join(', ')}. Set VITE_PRIVATE_NETWORK=1 to allow http in a private network.`,
    )
  }
}
