import { expect, it, vi } from 'vitest'
import { openPage } from '@/behaviors/pageChannel'
import { openSelector } from './selectors'
import type { FilterItem } from './types'

vi.mock('@/behaviors/pageChannel', () => ({ openPage: vi.fn() }))

it('passes the name of a selected record back to the selector, even if it contains a comma', () => {
  const item: FilterItem = { title: '设备', dataIndex: 'e___1', type: 'association-object-selector' }
  const getLastCall = () => vi.mocked(openPage).mock.lastCall! as any[]
  openSelector(item)
  getLastCall()[2].changeBack({ itemList: [{}], value: [7], valueStr: ['空压机,二号'] })
  expect(item).toMatchObject({ value: [7], options: { real_name: '空压机,二号' } })
  openSelector(item)
  expect(getLastCall()[1].channelValue).toMatchObject({ valueItem: [7], valueStr: ['空压机,二号'] })
})
