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
  stripIgnoreTagBody: ['script', 'style', 'iframe', 'object', 'svg', 'math'],
})

/** Elements that texts may bring along, shown or not. Whatever else stands behind a "<" was typed: "I<Imax 且 U>Umin". */
const known = new Set([...Object.keys(getDefaultWhiteList()), 'html', 'head', 'body', 'title', 'meta', 'link', 'style', 'script', 'noscript', 'iframe', 'embed', 'object', 'svg', 'math', 'form', 'input', 'button', 'o:p'])

/** A "<" with what makes it a tag as editors write them: a name, then the end or an attribute with a value. "a<b 且 c>d" is none. */
const opening = /<(?:!--|\/?([a-z][\w:]*)(?=\s*\/?>|\s+[\w:-]+\s*=))?/gi

function keepTyped(source: string) {
  return source.replace(opening, (found, name = '') => found === '<!--' || known.has(name.toLowerCase()) ? found : found.replace('<', '&lt;'))
}

/** Markup of the backend, made safe. Its pictures take the class "rich-img"; a text that was typed here keeps its lines. */
export function safeHtml(markup?: string | null) {
  const source = keepTyped(markup ?? '')
  const lines = source.includes('<') ? source : source.replace(/\n/g, '<br>')
  return filter.process(lines).replace(/<img\b([^>]*)>/gi, (_, rest: string) => rest.includes('src="') ? `<img class="rich-img"${rest}>` : '')
}
