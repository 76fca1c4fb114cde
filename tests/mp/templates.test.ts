import { expect, it } from 'vitest'
import { openPage, views } from './simulate'

const globals = globalThis as any

it('components have no wrapper element, so the classes of their tag apply to their root element', () => {
  const { dom } = openPage('packageSetting/EditMobile')
  const codeInput = dom.querySelectorAll('wx-input')[1].parentElement
  expect(codeInput.className).toMatch(/w-full.*flex-1.*min-w-0/)
  expect(codeInput.parentElement.className).toContain('row')
})

it('the wrapper element of slot content has a style or class, otherwise it would break heights and rows', () => {
  const wrapper = /<view(?![^>]* (?:class|style)=)[^>]* slot=/
  expect(views().filter(([, text]) => wrapper.test(text)).map(([file]) => file)).toEqual([])
})

it('elements with a `hidden` attribute have no class that sets `display`, which would show them', () => {
  const visibleElement = /<view(?=[^>]* hidden="\{\{!)[^>]* class=[^>]*[" '](?:flex|grid|row|row-between|inline-flex|inline-block|block|btn|btn-main|btn-quiet)[" ']/
  expect(views().filter(([, text]) => visibleElement.test(text)).map(([file]) => file)).toEqual([])
})

it('pages provide the height of the status bar and the width of the menu button as CSS variables', () => {
  const { statusBarHeight, windowWidth } = globals.wx.getSystemInfoSync()
  const { left } = globals.wx.getMenuButtonBoundingClientRect()
  expect(openPage('pages/My').dom.innerHTML)
    .toContain(`--status-bar-height:${statusBarHeight}px;--menu-button-width:${windowWidth - left}px`)
})

it('rows in a slot keep their data if the page renders again', async () => {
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
