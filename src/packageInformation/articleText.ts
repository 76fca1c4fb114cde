const signs: Record<string, string> = { lt: '<', gt: '>', quot: '"', nbsp: ' ', amp: '&', ldquo: '“', rdquo: '”', hellip: '…', mdash: '—', middot: '·' }
const sign = /&(#?\w+);/g

/** What an editor on a computer makes of lines that were typed. */
const paragraphs = /^\s*(?:<p>(?:[^<]|<br\s*\/?>)*<\/p>\s*)+$/i

/** The text of an article as lines. Nothing where a field would destroy what stands there: pictures, tables, formatting. */
export function toLines(content: string) {
  // "I<Imax" was typed.
  if (!/<\/[a-z]|<(?:br|img)\b/i.test(content))
    return content
  if (!paragraphs.test(content) || (content.match(sign) ?? []).some(found => !(found.slice(1, -1) in signs)))
    return
  return (content.match(/<p>.*?<\/p>/gis) ?? [])
    .map(paragraph => paragraph.replace(/<p>|<br\s*\/?>(?=<\/p>)|<\/p>/gi, '').replace(/[ \t\r\n]+/g, ' ').replace(/<br\s*\/?>/gi, '\n'))
    .join('\n')
    .replace(sign, (_, name) => signs[name])
}

/** The same back, in the form that the text had `before`. What nobody has changed stays as it was, to the letter. */
export function toContent(lines: string | undefined, before: string) {
  if (lines === undefined || lines === toLines(before))
    return before
  if (!lines.trim() || !/<p>/i.test(before))
    return lines
  const safe = lines.replace(/[<>&]/g, typed => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[typed]!).replace(/^ | (?= )/gm, '&nbsp;')
  return safe.split('\n').map(line => `<p>${line || '<br>'}</p>`).join('')
}
