const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', nbsp: ' ', amp: '&', ldquo: '“', rdquo: '”', hellip: '…', mdash: '—', middot: '·' }
const sign = /&(#?\w+);/g

/** HTML that the web editor creates from plain text: only paragraphs and line breaks. */
const paragraphs = /^\s*(?:<p>(?:[^<]|<br\s*\/?>)*<\/p>\s*)+$/i

/**
 * Converts the content of an article to lines of plain text. Returns undefined if that would remove something, such as
 * images, tables or formatting.
 */
export function toLines(content: string) {
  // Content without tags is plain text, even if it contains "<" or "&".
  if (!/<\/[a-z]|<(?:br|img)\b/i.test(content))
    return content
  if (!paragraphs.test(content) || (content.match(sign) ?? []).some(found => !(found.slice(1, -1) in signs)))
    return
  return (content.match(/<p>.*?<\/p>/gis) ?? [])
    .map(paragraph => paragraph.replace(/<p>|<br\s*\/?>(?=<\/p>)|<\/p>/gi, '').replace(/[ \t\r\n]+/g, ' ').replace(/<br\s*\/?>/gi, '\n'))
    .join('\n')
    .replace(sign, (_, name) => signs[name])
}

/**
 * Converts edited lines back to the format of the stored content `before`. Unedited content is returned exactly as it
 * was stored.
 */
export function toContent(lines: string | undefined, before: string) {
  if (lines === undefined || lines === toLines(before))
    return before
  if (!lines.trim() || !/<p>/i.test(before))
    return lines
  const safe = lines.replace(/[<>&]/g, typed => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[typed]!).replace(/^ | (?= )/gm, '&nbsp;')
  return safe.split('\n').map(line => `<p>${line || '<br>'}</p>`).join('')
}
