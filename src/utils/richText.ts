import { characterEntitiesHtml4 } from 'character-entities-html4'

/** Node of the component `rich-text`. */
export type RichTextNode = { type: 'text', text: string } | { name: string, attrs: Record<string, string>, children: RichTextNode[] }

const toSet = (names: string) => new Set(names.split(' '))

/** Elements that the component supports. All others become a `span`, because it would omit them or freeze the page. */
const supportedTags = toSet('address article aside b big blockquote br caption center code col colgroup dd del div dl dt em footer h1 h2 h3 h4 h5 h6 header hr i img ins li mark nav ol p pre s section small strong sub sup table tbody td tfoot th thead tr u ul')
const hiddenTags = toSet('head title style script noscript iframe object svg math audio video')
const emptyTags = toSet('br col hr img input link meta source wbr')

const cellStyle = 'min-width:3em;padding:4px 8px;border:1px solid #ccc;word-break:normal'
/** Styles that browsers or editors add to an element, and that fit its content to the screen. */
const defaultStyles = new Map([
  ['p', 'margin:0 0 .5em'],
  ['blockquote', 'margin:.5em 0;padding-left:12px;border-left:4px solid #ccc'],
  ['figure', 'display:block'],
  ['figcaption', 'display:block'],
  ['strike', 'text-decoration:line-through'],
  ['pre', 'white-space:pre-wrap'],
  ['table', 'border-collapse:collapse'],
  ['td', cellStyle],
  ['th', cellStyle],
])

/** Styles that can't move an element over the page or hide text on a phone. */
const safeStyle = /^\s*(?:(?:background|border|color|font-(?:size|style|weight)|letter-spacing|line-height|list-style|padding|text-(?!wrap)|width)[\w-]*\s*:[\w\s#%.,()!-]+|margin[\w-]*\s*:[\w\s%.!]+|display\s*:\s*(?:inline-)?block\s*)$/i

const fontSizes: Record<string, string> = { 1: 'x-small', 2: 'small', 3: 'medium', 4: 'large', 5: 'x-large', 6: 'xx-large', 7: 'xx-large', tiny: 'x-small', big: 'x-large', huge: 'xx-large' }
/** Converts an attribute with formatting to styles, because the mini program only supports `style`. */
function toStyles(tag: string, attribute: string, value: string) {
  switch (attribute) {
    case 'style': return value
    // For tables, it's the position of the table.
    case 'align': return tag === 'table' ? '' : `text-align:${value}`
    case 'bgcolor': return `background:${value}`
    case 'color': return `color:${value}`
    case 'size': return `font-size:${fontSizes[value]}`
    // Classes of the editors Quill and CKEditor 5.
    case 'class': return value
      .replace(/ql-align-(\w+)/g, ';text-align:$1;')
      .replace(/ql-indent-(\d)/g, ';padding-left:$1em;')
      .replace(/(?:ql-size|text)-(\w+)/g, (_, size) => `;font-size:${fontSizes[size] ?? size};`)
  }
  return ''
}

const keptAttributes = toSet('alt colspan rowspan start width')
const imageUrl = /^(?:https?:\/|data:image)?\//i

/** Creates an element without scripts, URLs of links, and unsafe styles. */
function createElement(tag: string, attributes: string) {
  const attrs: Record<string, string> = {}
  const styles = ['max-width:100%;box-sizing:border-box', defaultStyles.get(tag)]
  attributes.replace(/([\w:-]+)(?:\s*=\s*("[^"]*"|'[^']*'|[^\s"']+))?/g, (_, attribute: string, quotedValue = '') => {
    const key = attribute.toLowerCase()
    const value: string = quotedValue.replace(/^["']|["']$/g, '')
    styles.push(...toStyles(tag, key, value).split(';').filter(style => safeStyle.test(style)))
    if (keptAttributes.has(key))
      attrs[key] = value
    else if (key === 'src' && imageUrl.test(value))
      attrs.src = value.replace(/&amp;/g, '&').replace(/^\/\//, 'https://')
    return ''
  })
  attrs.style = styles.filter(Boolean).join(';')
  return { name: supportedTags.has(tag) ? tag : 'span', attrs, children: [] as RichTextNode[] }
}

/**
 * Decodes entities such as "&deg;", because the component only knows a few. Leaves those of ASCII characters, such as
 * "&lt;", to the component, because it would decode the result again.
 */
function decodeEntities(text: string) {
  return text.replace(/&(?:#(\d{1,6}|x[\da-f]{1,5})|(\w+));/gi, (code, number, name) => {
    const character = name ? characterEntitiesHtml4[name] : String.fromCodePoint(Number(`0${number}`))
    return character > '\x7F' ? character : code
  })
}

/** Whether the text was typed, and doesn't come from an editor. It can contain "<", as in "I<Imax" or "按<Enter>键". */
export const isPlainText = (content: string) => !/<\/[a-z]|<(?:br|img)\b/i.test(content)

/**
 * Matches a comment, a tag with its name and attributes, or a text. A comparison such as "I<Imax 且 U>Umin" is a text,
 * because the names of attributes only contain ASCII characters.
 */
const htmlPart = /<!--.*?-->|<[!?][^>]*>|<(\/?)([a-z][\w:-]*)((?:[\s/][\w\s:/-]*(?:=(?:[^"'<>]|"[^"]*"|'[^']*')*)?)?)>|([^<]+|<)/gis

/** Converts HTML or plain text from the backend to nodes for the component `rich-text`. */
export function toRichText(content: string): RichTextNode[] {
  const html = isPlainText(content) ? content.replace(/</g, '&lt;') : content
  const root: RichTextNode[] = []
  /** The elements that are still open, from the outermost to the innermost. */
  const open = [{ tag: '', children: root }]
  const append = (node: RichTextNode) => { open[open.length - 1].children.push(node) }

  function openElement(tag: string, attributes: string) {
    const element = createElement(tag, attributes)
    if (tag === 'table') {
      // Safari ignores the maximum width of tables. If the content is still too wide, the user can scroll.
      element.attrs.style += ';width:100%;margin:0'
      append({ name: 'div', attrs: { style: 'margin:.5em 0;overflow-x:auto' }, children: [element] })
    }
    else if (!hiddenTags.has(tag) && (tag !== 'img' || element.attrs.src)) {
      append(element)
    }
    if (!emptyTags.has(tag))
      open.push({ tag, children: element.children })
  }

  function closeElement(tag: string) {
    const index = open.map(element => element.tag).lastIndexOf(tag)
    if (index > 0)
      open.splice(index)
  }

  // Chrome 64 doesn't support `matchAll`.
  html.replace(htmlPart, (_, slash = '', name = '', attributes = '', text = '') => {
    const tag = name.toLowerCase()
    if (text)
      append({ type: 'text', text: decodeEntities(text) })
    // Browsers show "</br>" like "<br>".
    else if (slash && tag !== 'br')
      closeElement(tag)
    else if (tag)
      openElement(tag, attributes)
    return ''
  })

  // Line breaks only count if they were typed. Those of editors are between the paragraphs.
  const hasTypedLines = !/<(?:br|div|h\d|li|p|section|table)\b/i.test(html)
  return hasTypedLines ? [{ name: 'div', attrs: { style: 'white-space:pre-wrap' }, children: root }] : root
}
