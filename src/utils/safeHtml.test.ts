import { expect, it } from 'vitest'
import { safeHtml } from './safeHtml'

it.each([
  ['keeps colors, and fits images to the width', '<p style="color:red">早会</p><IMG src="https://a.b/c.png" width="900">', '<p style="color:red;">早会</p><img class="rich-img" style="display:block;width:100%;height:auto" src="https://a.b/c.png">'],
  ['removes scripts', '<script>alert(1)</script>文', '文'],
  ['removes event handlers', '<img src="/a.png" onerror="alert(1)">', '<img class="rich-img" style="display:block;width:100%;height:auto" src="/a.png">'],
  ['removes images with a script as their URL', '图<img src="javascript:alert(1)">', '图'],
  ['removes the URLs of links', '<a href="javascript:alert(1)" onclick="alert(1)">看</a>', '<a>看</a>'],
  ['removes styles that could move an element over the page', '<div style="position:fixed;top:0;color:blue">盖</div>', '<div style="color:blue;">盖</div>'],
  ['removes frames and style sheets', '<iframe src="https://evil"></iframe><style>*{display:none}</style>尾', '尾'],
  ['removes SVG images', '<svg onload="alert(1)"><circle/></svg>尾', '尾'],
  ['keeps "<" and line breaks in plain text', '第一行\n1 < 2', '第一行<br>1 &lt; 2'],
  ['keeps comparisons in plain text', '电流 I<Imax 且 U>Umin\n若 a<b 且 c>d，停机', '电流 I&lt;Imax 且 U&gt;Umin<br>若 a&lt;b 且 c&gt;d，停机'],
  ['keeps comparisons in HTML, and the text of elements that are not allowed', '<p>I<Imax 且 U>Umin</p><section>尾</section>', '<p>I&lt;Imax 且 U&gt;Umin</p>尾'],
  ['shows malformed and unknown tags as text', '<IMG/src=x onerror=alert(1)><x onclick=alert(1)>点</x>', '&lt;IMG/src=x onerror=alert(1)&gt;&lt;x onclick=alert(1)&gt;点&lt;/x&gt;'],
  ['sanitizes tags after an extra "<"', '<<script>alert(1)</script><img src="/a.png" onerror="alert(1)">', '&lt;<img class="rich-img" style="display:block;width:100%;height:auto" src="/a.png">'],
  ['replaces line breaks with `<br>`, except next to block elements', '<p>旧文</p>\n<ul>\n<li>一</li>\n</ul>\n新的一行\n<b>第二行</b>\n第三行', '<p>旧文</p><ul><li>一</li></ul>新的一行<br><b>第二行</b><br>第三行'],
  ['returns an empty text for missing HTML', undefined, ''],
])('%s', (_, markup, shown) => {
  expect(safeHtml(markup)).toBe(shown)
})

it('is not slowed down by tags with thousands of spaces', () => {
  expect(safeHtml(`<p a=${' '.repeat(20_000)}"x">快${'<p a='.repeat(20_000)}`)).toMatch(/^快/)
}, 2000)
