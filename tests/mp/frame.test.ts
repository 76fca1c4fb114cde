import { expect, it } from 'vitest'
import { openPage } from './simulate'

const platform = globalThis as any

it('components lay no node around their root, which takes the classes that their tag is given', () => {
  const { dom } = openPage('packageSetting/EditMobile')
  const code = dom.querySelectorAll('wx-input')[1].parentElement
  expect(code.className).toMatch(/w-full.*flex-1.*min-w-0/)
  expect(code.parentElement.className).toContain('row')
})

it('pages know the height of the status bar and the width of the menu button', () => {
  const { statusBarHeight, windowWidth } = platform.wx.getSystemInfoSync()
  const { left } = platform.wx.getMenuButtonBoundingClientRect()
  expect(openPage('pages/My').dom.innerHTML).toContain(`--status-bar-height:${statusBarHeight}px;--menu-button-width:${windowWidth - left}px`)
})
