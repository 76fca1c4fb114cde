const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'

/** Encodes a text as UTF-8 and Base64. Mini programs don't support `btoa`. */
export function toBase64(text: string) {
  const bytes = unescape(encodeURIComponent(text))
  let result = ''
  for (let i = 0; i < bytes.length; i += 3) {
    const [a, b = Number.NaN, c = Number.NaN] = [0, 1, 2].map(offset => bytes.charCodeAt(i + offset))
    result += digits[a >> 2] + digits[(a & 3) << 4 | b >> 4]
      + (Number.isNaN(b) ? '=' : digits[(b & 15) << 2 | c >> 6])
      + (Number.isNaN(c) ? '=' : digits[c & 63])
  }
  return result
}
