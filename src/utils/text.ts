/** The raw value of a query key; the last one counts when the key is repeated. */
export function queryString(url: string, key: string) {
  const pairs = (url.split('?')[1] ?? '').split('&').map(pair => pair.split('='))
  return pairs.reverse().find(([name]) => name === key)?.[1] ?? false
}

/** A query of a record; a list gives one pair per element. */
export function urlEncode(record: Record<string, unknown>) {
  return Object.entries(record)
    .flatMap(([key, value]) => [value].flat().map(item => `${encodeURIComponent(key)}=${encodeURIComponent(String(item ?? ''))}`))
    .join('&')
}

/** -1 when version `a` is older than `b`, 1 when it is newer. */
export function compareVersion(a: string | number, b: string | number) {
  const [left, right] = [a, b].map(version => String(version).split('.').map(Number))
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] || 0) - (right[i] || 0)
    if (difference)
      return Math.sign(difference)
  }
  return 0
}

/** "主轴皮带[SP0031]", or the name alone. */
export const withCode = (name = '', code = '') => name + (code && `[${code}]`)

/** Names of devices arrive parted by a backslash and the letter n. */
export const oneToALine = (names?: string) => names?.replace(/\\n/g, '\n')

/** An address as it is drawn: the number of a house stays on one line with its street. */
export const addressText = (address?: string | null) => (address ?? '').replace(/ (?=\d)/g, '\u00A0').replace(/(\d) /g, '$1\u00A0')
