import { FilterXSS, getDefaultWhiteList } from 'xss'

const text = ['style']
const cell = ['style', 'colspan', 'rowspan']

const styles = ['color', 'background-color', 'font-size', 'font-weight', 'font-style', 'text-align', 'text-decoration', 'text-indent', 'line-height']

/** What an editor of texts produces, and nothing that runs, leads away or leaves its place on the page. */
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
  // For each blank among the attributes of a tag the filter goes through the whole tag: thousands would hold the page up for minutes.
  onTag: (_, tag) => tag.replace(/=(?:"[^"]*"|'[^']*')/g, '').split(/\s/).length > 200 ? '' : undefined,
  stripIgnoreTagBody: ['script', 'style', 'iframe', 'object', 'svg', 'math'],
})

/** Elements that texts may bring along, shown or not. Whatever else stands behind a "<" was typed: "I<Imax 且 U>Umin". */
const known = new Set([...Object.keys(getDefaultWhiteList()), 'html', 'head', 'body', 'title', 'meta', 'link', 'style', 'script', 'noscript', 'iframe', 'embed', 'object', 'svg', 'math', 'form', 'input', 'button', 'o:p'])

/** A "<" with what makes it a tag as editors write them: a name, then the end or an attribute with a value. "a<b 且 c>d" is none. */
const opening = /<(?:!--|\/?([a-z][\w:]*)(?=\s*\/?>|\s+[\w:-]+\s*=))?/gi

function keepTyped(source: string) {
  return source.replace(opening, (found, name = '') => found === '<!--' || known.has(name.toLowerCase()) ? found : found.replace('<', '&lt;'))
}

const block = String.raw`<\/?(?:p|div|h\d|ul|ol|li|blockquote|pre|table|thead|tbody|tr|td|th|br|hr)\b[^<>]*>`
const besideBlock = new RegExp(String.raw`(${block})[ \t]*\n|\n[ \t]*(?=${block})`, 'gi')

/** Lines that were typed stay lines, also in a text with tags. Beside a block the break is there already. */
function keepLines(source: string) {
  return source.replace(/\r/g, '').replace(besideBlock, '$1').replace(/<[^<>]*>|\n/g, found => found === '\n' ? '<br>' : found)
}

/** Markup of the backend, made safe. Its pictures take the class "rich-img"; typed lines stay lines. */
export function safeHtml(markup?: string | null) {
  return filter.process(keepLines(keepTyped(markup ?? ''))).replace(/<img\b([^<>]*)>/gi, (_, rest: string) => rest.includes('src="') ? `<img class="rich-img" style="display:block;width:100%;height:auto"${rest}>` : '')
}
