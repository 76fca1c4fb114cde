import { FilterXSS, getDefaultWhiteList } from 'xss'

const textAttributes = ['style']
const cellAttributes = ['style', 'colspan', 'rowspan']

const styles = ['color', 'background-color', 'font-size', 'font-weight', 'font-style', 'text-align', 'text-decoration', 'text-indent', 'line-height']

/**
 * Keeps the formatting of rich-text editors. Removes scripts, the URLs of links, and styles that could move an element
 * over the page.
 */
const filter = new FilterXSS({
  whiteList: {
    ...Object.fromEntries(['p', 'div', 'span', 'b', 'strong', 'i', 'em', 'u', 's', 'del', 'sub', 'sup', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'ul', 'ol', 'li', 'blockquote', 'pre', 'code', 'table', 'thead', 'tbody', 'tr', 'a'].map(tag => [tag, textAttributes])),
    td: cellAttributes,
    th: cellAttributes,
    br: [],
    hr: [],
    img: ['src', 'alt'],
  },
  css: { whiteList: Object.fromEntries(styles.map(style => [style, true])) },
  stripIgnoreTag: true,
  // Removes tags with hundreds of spaces. The filter searches the whole tag for each space between attributes, which
  // could block the page for minutes.
  onTag: (_, tag) => tag.replace(/=(?:"[^"]*"|'[^']*')/g, '').split(/\s/).length > 200 ? '' : undefined,
  stripIgnoreTagBody: ['script', 'style', 'iframe', 'object', 'svg', 'math'],
})

/** HTML elements, allowed or not. A "<" before any other name was typed as text, for example "I<Imax 且 U>Umin". */
const knownTags = new Set([
  ...Object.keys(getDefaultWhiteList()),
  ...'html head body title meta link style script noscript iframe embed object svg math form input button o:p'.split(' '),
])

/**
 * Matches "<", and the name behind it if it is a tag. In a tag, the name is followed by the end or by an attribute with
 * a value, so "a<b 且 c>d" contains no tag.
 */
const tagStart = /<(?:!--|\/?([a-z][\w:]*)(?=\s*\/?>|\s+[\w:-]+\s*=))?/gi

function escapeTypedText(source: string) {
  return source.replace(tagStart, (match, name = '') =>
    match === '<!--' || knownTags.has(name.toLowerCase()) ? match : match.replace('<', '&lt;'))
}

const blockTag = String.raw`<\/?(?:p|div|h\d|ul|ol|li|blockquote|pre|table|thead|tbody|tr|td|th|br|hr)\b[^<>]*>`
const lineBreakNextToBlock = new RegExp(String.raw`(${blockTag})[ \t]*\n|\n[ \t]*(?=${blockTag})`, 'gi')

/** Replaces line breaks with `<br>`, except next to block elements, which start a new line anyway. */
function convertLineBreaks(source: string) {
  return source.replace(/\r/g, '').replace(lineBreakNextToBlock, '$1').replace(/<[^<>]*>|\n/g, match => match === '\n' ? '<br>' : match)
}

/** Sanitizes HTML from the backend. Adds the class "rich-img" to images, and keeps the line breaks of plain text. */
export function safeHtml(html?: string | null) {
  return filter.process(convertLineBreaks(escapeTypedText(html ?? ''))).replace(/<img\b([^<>]*)>/gi, (_, rest: string) =>
    rest.includes('src="') ? `<img class="rich-img" style="display:block;width:100%;height:auto"${rest}>` : '')
}
