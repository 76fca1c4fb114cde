import { expect, it } from 'vitest'
import { htmlToText, textToHtml } from './articleText'

it.each<[name: string, content: string, text: string | undefined]>([
  ['plain text', '停电通知\n电流 I<Imax', '停电通知\n电流 I<Imax'],
  ['paragraphs and line breaks', '<p>各位同事：</p>\n<p>周六&nbsp;8:00 停电 &lt;全厂&gt;</p><p><br></p><p>第一行<br/>第二行</p>', '各位同事：\n周六 8:00 停电 <全厂>\n\n第一行\n第二行'],
  ['symbols and spaces', '<p>　　&ldquo;安全月&rdquo;&nbsp;&nbsp;65&deg;C</p>', '　　“安全月”  65°C'],
  ['unknown character', '<p>晴 &#9728;</p>', undefined],
  ['image', '<p>一</p><p><img src="/a.png"></p>', undefined],
  ['centered text', '<p style="text-align:center">一</p>', undefined],
  ['bold text', '<p>一 <strong>二</strong></p>', undefined],
])('converts content to text, unless that would lose characters, images or formatting: %s', (_, content, text) => {
  expect(htmlToText(content)).toBe(text)
})

it('converts edited text back to the stored format, and keeps unedited content unchanged', () => {
  const content = '<p>一&nbsp;二</p><p>三</p>'
  expect(textToHtml(htmlToText(content)!, content)).toBe(content)
  expect(textToHtml('一 < 二\n\n四', content)).toBe('<p>一 &lt; 二</p><p><br></p><p>四</p>')
  expect(textToHtml('  一  二', content)).toBe('<p>&nbsp; 一&nbsp; 二</p>')
  expect(textToHtml('一\n二', '一')).toBe('一\n二')
  expect(textToHtml('', content), 'an empty text gets no tags, otherwise the required field would count as filled in').toBe('')
})
