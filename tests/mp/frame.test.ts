import { expect, it } from 'vitest'
import { openPage, views } from './simulate'

const platform = globalThis as any

it('components lay no node around their root, which takes the classes that their tag is given', () => {
  const { dom } = openPage('packageSetting/EditMobile')
  const code = dom.querySelectorAll('wx-input')[1].parentElement
  expect(code.className).toMatch(/w-full.*flex-1.*min-w-0/)
  expect(code.parentElement.className).toContain('row')
})

it('what fills a slot stands in no plain view, which would leave heights and rows of the component unknown to it', () => {
  const plain = /<view(?![^>]* (?:class|style)=)[^>]* slot=/
  expect(views().filter(([, text]) => plain.test(text)).map(([file]) => file)).toEqual([])
})

it('what hides by an attribute has no class that would show it all the same', () => {
  const shown = /<view(?=[^>]* hidden="\{\{!)[^>]* class=[^>]*[" '](?:flex|grid|row|row-between|inline-flex|inline-block)[" ']/
  expect(views().filter(([, text]) => shown.test(text)).map(([file]) => file)).toEqual([])
})

it('pages know the height of the status bar and the width of the menu button', () => {
  const { statusBarHeight, windowWidth } = platform.wx.getSystemInfoSync()
  const { left } = platform.wx.getMenuButtonBoundingClientRect()
  expect(openPage('pages/My').dom.innerHTML).toContain(`--status-bar-height:${statusBarHeight}px;--menu-button-width:${windowWidth - left}px`)
})

it('rows in a slot keep what they were given when the page draws itself again meanwhile', async () => {
  const row = { id: 7, title: '联轴器紧固办法' }
  const categories = [{ id: 1, name: '保养', children: [] }]
  const page = openPage('packageInformation/knowledge/List', {
    request({ url, success }: any) {
      const data = url.endsWith('/knowledge/list') ? [row] : categories
      setTimeout(() => success({ statusCode: 200, data: { success: true, data, count: 1 } }), 5)
    },
  })
  page.instance.onLoad({})
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(page.dom.textContent).toContain(row.title)
})
