import { characterEntitiesHtml4 } from 'character-entities-html4'
import { isPlainText } from '@/utils/richText'

const entity = /&(#?\w+);/g

/** HTML that the web editor creates from plain text: only paragraphs and line breaks. */
const plainParagraphs = /^\s*(?:<p>(?:[^<]|<br\s*\/?>)*<\/p>\s*)+$/i

/**
 * Converts the content of an article to plain text. Returns undefined if that would remove something, such as
 * images, tables or formatting.
 */
export function htmlToText(content: string) {
  if (isPlainText(content))
    return content
  if (!plainParagraphs.test(content) || (content.match(entity) ?? []).some(match => !(match.slice(1, -1) in characterEntitiesHtml4)))
    return
  return (content.match(/<p>.*?<\/p>/gis) ?? [])
    .map(paragraph => paragraph.replace(/<p>|<br\s*\/?>(?=<\/p>)|<\/p>/gi, '').replace(/[ \t\r\n]+/g, ' ').replace(/<br\s*\/?>/gi, '\n'))
    .join('\n')
    .replace(entity, (_, name) => name === 'nbsp' ? ' ' : characterEntitiesHtml4[name])
}

/**
 * Converts edited text back to the format of the stored content. Unedited content is returned exactly as it was
 * stored.
 */
export function textToHtml(text: string | undefined, storedContent: string) {
  if (text === undefined || text === htmlToText(storedContent))
    return storedContent
  if (!text.trim() || !/<p>/i.test(storedContent))
    return text
  // Browsers only show leading and repeated spaces if they are `&nbsp;`.
  const escaped = text.replace(/[<>&]/g, character => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[character]!)
    .replace(/^ | (?= )/gm, '&nbsp;')
  return escaped.split('\n').map(line => `<p>${line || '<br>'}</p>`).join('')
}
