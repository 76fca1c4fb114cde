/**
 * Returns a query parameter without decoding it, or false if it is missing. If the URL contains it several times, the
 * last one counts.
 */
export function queryString(url: string, key: string) {
  const pairs = (url.split('?')[1] ?? '').split('&').map(pair => pair.split('='))
  return pairs.reverse().find(([name]) => name === key)?.[1] ?? false
}

/** Creates a query string. Arrays become one parameter per element. */
export function urlEncode(record: Record<string, unknown>) {
  return Object.entries(record)
    .flatMap(([key, value]) => [value].flat().map(item => `${encodeURIComponent(key)}=${encodeURIComponent(String(item ?? ''))}`))
    .join('&')
}

/** Returns -1 if version `a` is older than `b`, 1 if it is newer, and 0 if they are equal. */
export function compareVersion(a: string | number, b: string | number) {
  const [left, right] = [a, b].map(version => String(version).split('.').map(Number))
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] || 0) - (right[i] || 0)
    if (difference)
      return Math.sign(difference)
  }
  return 0
}

/** Returns the beginning of a text. Removes an emoji at the end if only half of it fits. */
export const cutText = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '')

/** Returns the name with its code, such as "主轴皮带[SP0031]". */
export const formatNameWithCode = (name = '', code = '') => name + (code && `[${code}]`)

/** Puts each name on its own line. The backend separates them with a backslash and the letter n. */
export const splitNamesIntoLines = (names?: string) => names?.replace(/\\n/g, '\n')

/** Replaces spaces next to digits with non-breaking ones, so that house numbers stay on the same line as the street. */
export const formatAddress = (address?: string | null) => (address ?? '').replace(/ (?=\d)/g, '\u00A0').replace(/(\d) /g, '$1\u00A0')
