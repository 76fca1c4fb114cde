import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import * as api from '@/api/tabConfig'
import { useTabConfig } from './tab-config-behavior'
import type { TabKey } from './tab-config-behavior'

vi.mock('@/api/tabConfig')

const detail = { key: 'detail', name: '详细信息', disable: true, isUncounted: true }
const orders = { key: 'new_work_order', name: '服务工单', tabKey: 'work_order' }
const bill = { key: 'bill', name: '报价单' }

function createResponse(...tabs: [string, boolean][]) {
  return { data: [{ json_data: JSON.stringify(JSON.stringify(tabs.map(([key, selected]) => ({ key, selected })))) }] }
}

function setup() {
  const tabs = ref<TabKey[]>([detail, orders])
  const config = useTabConfig(() => 'customer', () => tabs.value, () => ({ work_order_count: 3, bill_count: null }))
  return { tabs, ...config, shown: () => config.tabsKeyList.value.map(({ title, count }) => `${title} ${count ?? '-'}`) }
}

it('shows selected tabs, and tabs that are missing in the saved configuration', async () => {
  const { tabs, shown, loadShowTab } = setup()
  expect(shown()).toEqual(['详细信息 -', '服务工单 3'])
  vi.mocked(api.detail).mockResolvedValue(createResponse(['detail', true], ['new_work_order', false]))
  await loadShowTab()
  tabs.value = [detail, orders, bill]
  expect(shown()).toEqual(['详细信息 -', '报价单 0'])
})

it('saves selections one after the other, and loads the configuration only after that, also on the page of another record', async () => {
  const [page, nextPage] = [setup(), setup()]
  let finishSaving = () => {}
  vi.mocked(api.save).mockClear().mockReturnValue(new Promise((resolve) => { finishSaving = () => resolve({ data: {} }) }))
  vi.mocked(api.detail).mockClear().mockResolvedValue(createResponse(['new_work_order', false]))
  page.detailTabChange([])
  page.detailTabChange(['detail'])
  const loading = Promise.all([page.loadShowTab(), nextPage.loadShowTab()])
  await new Promise(resolve => setTimeout(resolve))
  expect(api.save).toHaveBeenCalledOnce()
  expect(api.detail).not.toHaveBeenCalled()
  finishSaving()
  await loading
  expect([page.shown(), nextPage.shown()]).toEqual([['详细信息 -'], ['详细信息 -']])
})

it('keeps a new selection if saving it fails, and ignores an older response that arrives later', async () => {
  const { shown, loadShowTab, detailTabChange } = setup()
  vi.mocked(api.detail).mockResolvedValue({ data: [] })
  vi.mocked(api.save).mockRejectedValue(new Error('offline'))
  const loading = loadShowTab()
  await detailTabChange(['detail'])
  await loading
  expect(shown()).toEqual(['详细信息 -'])
  expect(api.save).toHaveBeenCalledWith({
    module_name: 'customer',
    json_data: '[{"key":"detail","selected":true},{"key":"new_work_order","selected":false}]',
  })
})
