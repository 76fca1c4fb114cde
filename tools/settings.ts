/** The site settings that every build needs. A release build takes each from its environment and has no defaults. */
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

/** What a release for one platform needs besides. */
const requiredOn: Record<string, string[] | undefined> = {
  'mp-weixin': ['VITE_WEIXIN_APP_ID'],
  'app': ['VITE_PHONE_APP_ID', 'VITE_PHONE_MAP_KEY_ANDROID', 'VITE_PHONE_MAP_KEY_IOS', 'VITE_PHONE_WEIXIN_APP_ID', 'VITE_PHONE_WEIXIN_LINK'],
}

/** Passwords, sign-ins, the links of customers and their addresses go there: nobody on the way may read them. */
const confidential = ['VITE_HOST', 'VITE_H5_URL_HOST', 'VITE_GD_MAP_HOST', 'VITE_PHONE_WEIXIN_LINK']

/** What pages and files are added to. */
const hosts = ['VITE_HOST', 'VITE_H5_URL_HOST', 'VITE_PRIVATE_HOST', 'VITE_DOCUMENT_HOST', 'VITE_GD_MAP_HOST']
const isHost = (value: string) => /^https?:\/\/\S*[^\s/]$/i.test(value)

export function checkSettings(mode: string, env: Record<string, string | undefined>, platform = '') {
  if (mode !== 'production')
    return
  const needed = [...required, ...requiredOn[platform] ?? []]
  const missing = needed.filter(name => !env[name])
  if (missing.length)
    throw new Error(`This release build lacks the settings ${missing.join(', ')}. Set them in its environment; .env.development shows their form.`)
  if (env.VITE_SITE_SOURCE === 'development')
    throw new Error('VITE_SITE_SOURCE=development is for work on this machine: leave it out of a release.')
  const blank = needed.filter(name => /\s/.test(env[name]!))
  if (blank.length)
    throw new Error(`There are blanks in the settings ${blank.join(', ')}.`)
  const malformed = hosts.filter(name => env[name] && !isHost(env[name]))
  if (malformed.length)
    throw new Error(`The settings ${malformed.join(', ')} have to begin with "https://" and to end without a slash.`)
  const readable = env.VITE_PRIVATE_NETWORK === '1' ? [] : confidential.filter(name => /^http:/i.test(env[name] ?? ''))
  if (readable.length)
    throw new Error(`This release build would send secrets in the clear to ${readable.join(', ')}. Give https addresses there, or set VITE_PRIVATE_NETWORK=1 if it only runs in a private network.`)
}
