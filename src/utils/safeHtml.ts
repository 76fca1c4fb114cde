import { FilterXSS, getDefaultWhiteList } from 'xss'

const text = ['style']
const cell = ['style', 'colspan', 'rowspan']

const styles = ['color', 'background-color', 'font-size', 'font-weight', 'font-style', 'text-align', 'text-decoration', 'text-indent', 'line-height']

/**
 * Keeps the formatting of rich-text editors. Removes scripts, links, and styles that could move an element over the
 * page.
 */
const filter = new FilterXSS({
  whiteList: {
    ...Object.fromEntries(['p', 'div', 'span', 'b', 'strong', 'i', 'em', 'u', 's', 'del', 'sub', 'sup', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'ul', 'ol', 'li', 'blockquote', 'pre', 'code', 'table', 'thead', 'tbody', 'tr', 'a'].map(tag => [tag, text])),
    td: cell,
    th: cell,
    br: [],
    hr: [],
    img: ['src', 'alt'],
  },
  css: { whiteList: Object.fromEntries(styles.map(style => [style, true])) },
  stripIgnoreTag: true,
  // For each space between attributes, the filter searches the whole tag. A tag with thousands of spaces would block
  // the page for minutes.
  onTag: (_, tag) => tag.replace(/=(?:"[^"]*"|'[^']*')/g, '').split(/\s/).length > 200 ? '' : undefined,
  stripIgnoreTagBody: ['script', 'style', 'iframe', 'object', 'svg', 'math'],
})

/** HTML elements, allowed or not. A "<" before any other name was typed as text, for example "I<Imax 且 U>Umin". */
const known = new Set([...Object.keys(getDefaultWhiteList()), 'html', 'head', 'body', 'title', 'meta', 'link', 'style', 'script', 'noscript', 'iframe', 'embed', 'object', 'svg', 'math', 'form', 'input', 'button', 'o:p'])

/**
 * Matches "<", and the name behind it if it is a tag. In a tag, the name is followed by the end or by an attribute with
 * a value, so "a<b 且 c>d" isn't one.
 */
const opening = /<(?:!--|\/?([a-z][\w:]*)(?=\s*\/?>|\s+[\w:-]+\s*=))?/gi

function keepTyped(source: string) {
  return source.replace(opening, (found, name = '') => found === '<!--' || known.has(name.toLowerCase()) ? found : found.replace('<', '&lt;'))
}

const block = String.raw`<\/?(?:p|div|h\d|ul|ol|li|blockquote|pre|table|thead|tbody|tr|td|th|br|hr)\b[^<>]*>`
const besideBlock = new RegExp(String.raw`(${block})[ \t]*\n|\n[ \t]*(?=${block})`, 'gi')

/** Replaces line breaks with `<br>`, except next to block elements, which start a new line anyway. */
function keepLines(source: string) {
  return source.replace(/\r/g, '').replace(besideBlock, '$1').replace(/<[^<>]*>|\n/g, found => found === '\n' ? '<br>' : found)
}

/** Sanitizes HTML from the backend. Adds the class "rich-img" to images, and keeps the line breaks of plain text. */
export function safeHtml(markup?: string | null) {
  return filter.process(keepLines(keepTyped(markup ?? ''))).replace(/<img\b([^<>]*)>/gi, (_, rest: string) => rest.includes('src="') ? `<img class="rich-img" style="display:block;width:100%;height:auto"${rest}>` : '')
}
