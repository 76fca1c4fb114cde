import { expect, it } from 'vitest'
import type { RichTextNode } from './richText'
import { toRichText } from './richText'

/** Shows nodes as HTML. Omits styles, except for `color`. */
function show(nodes: RichTextNode[]): string {
  return nodes.map((node) => {
    if ('text' in node)
      return node.text
    const attributes = Object.entries(node.attrs).map(([name, value]) => name === 'style' ? value.match(/\bcolor:[^;]*/)?.[0] : `${name}=${value}`)
    return `<${[node.name, ...attributes].filter(Boolean).join(' ')}>${show(node.children)}</>`
  }).join('')
}

it.each([
  ['keeps colors and images', '<p style="color:red">早会</p><IMG src="https://a.b/c.png?a=1&amp;b=2" width="90">', '<p color:red>早会</><img src=https://a.b/c.png?a=1&b=2 width=90></>'],
  ['decodes entities, but leaves those of ASCII characters to the component', '<p>25&deg;C &ge; &#8805; &#x4e2d;&#20013; &lt;b&gt; &amp;deg; &x;</p>', '<p>25°C ≥ ≥ 中中 &lt;b&gt; &amp;deg; &x;</>'],
  ['converts attributes with formatting to styles', '<p title="1 > 2"><font face=宋体 color=\'red\'>热</font></p>', '<p><span color:red>热</></>'],
  ['removes tags of Word', '<p>检查<o:p></o:p><st1:chmetcnv w:st="on">25℃</st1:chmetcnv></p><!--[if gte mso 9]><xml></xml><![endif]-->', '<p>检查<span></><span>25℃</></>'],
  ['replaces elements that the component would omit, and lets users scroll wide tables', '<figure>旧</figure><table><td nowrap colspan="2">型号</td></table>', '<span>旧</><div><table><td colspan=2>型号</></></>'],
  ['removes scripts, frames and style sheets with their content', '<script>alert(1)</script><style>*{display:none}</style><iframe src="https://evil"></iframe><svg onload="alert(1)"><circle/></svg><p>尾</p>', '<p>尾</>'],
  ['removes event handlers', '<p><img src="/a.png" onerror="alert(1)"><b onclick="alert(1)">点</b></p>', '<p><img src=/a.png></><b>点</></>'],
  ['removes URLs with scripts', '<p>图<img src="javascript:alert(1)"><a href="javascript:alert(1)">看</a></p>', '<p>图<span>看</></>'],
  ['keeps plain text as it was typed', '按<Video>键\n若 a<b 且 c>d，停机', '<div>按&lt;Video>键\n若 a&lt;b 且 c>d，停机</>'],
  ['keeps comparisons in HTML', '<p>I<Imax 且 U>Umin</p>', '<p>I<Imax 且 U>Umin</>'],
  ['keeps typed line breaks if there are only inline elements', '<b>第一步</b>\n第二步', '<div><b>第一步</>\n第二步</>'],
  ['ignores closing tags without an opening one, except for line breaks', '</div><p><b>一</p>二</b></br>三', '<p><b>一</></>二<br></>三'],
])('%s', (_, content, shown) => {
  expect(show(toRichText(content))).toBe(shown)
})

it.each([
  'position:fixed;top:0;z-index:9',
  'background:"(";position:fixed;x:")"',
  'min-width:900px;height:9px;margin:0 -50px;text-wrap:nowrap',
])('removes styles that could move an element over the page or hide its text: %s', (style) => {
  const [element] = toRichText(`<p style='${style};color:blue'>盖</p>`)
  expect(element).toMatchObject({ attrs: { style: 'max-width:100%;box-sizing:border-box;margin:0 0 .5em;color:blue' } })
})

it('is not slowed down by tags with thousands of spaces', () => {
  expect(show(toRichText(`<p a=${' '.repeat(20_000)}"x">快</p>${'<p a='.repeat(20_000)}`))).toMatch(/^<p>快/)
}, 2000)
