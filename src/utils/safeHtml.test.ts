import { expect, it } from 'vitest'
import { safeHtml } from './safeHtml'

it.each([
  ['<p style="color:red">早会</p><IMG src="https://a.b/c.png" width="900">', '<p style="color:red;">早会</p><img class="rich-img" src="https://a.b/c.png">'],
  ['<script>alert(1)</script>文', '文'],
  ['<img src="/a.png" onerror="alert(1)">', '<img class="rich-img" src="/a.png">'],
  ['图<img src="javascript:alert(1)">', '图'],
  ['<a href="javascript:alert(1)" onclick="alert(1)">看</a>', '<a>看</a>'],
  ['<div style="position:fixed;top:0;color:blue">盖</div>', '<div style="color:blue;">盖</div>'],
  ['<iframe src="https://evil"></iframe><style>*{display:none}</style>尾', '尾'],
  ['<svg onload="alert(1)"><circle/></svg>尾', '尾'],
  ['第一行\n1 < 2', '第一行<br>1 &lt; 2'],
  [undefined, ''],
])('%s becomes harmless', (markup, shown) => {
  expect(safeHtml(markup)).toBe(shown)
})
