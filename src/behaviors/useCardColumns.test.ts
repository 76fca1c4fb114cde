import { beforeEach, expect, it, vi } from 'vitest'
import { loadExtensionFields } from '@/api/common'
import { cardConfig } from '@/api/commonConfig'
import type { CardColumn } from '@/types/card'
import { useCardColumns } from './useCardColumns'

vi.mock('@/api/common')
vi.mock('@/api/commonConfig')

const columns: CardColumn[] = [{ title: '编号', cardIndex: 'code', dataIndex: 'code', type: 'txt', default: true }]
/** JSON text. The backend encodes it as JSON a second time. */
const savedLayout = JSON.stringify([
  { dataIndex: 'e___2', selected: true, isExtField: true },
  { cardIndex: 'code', dataIndex: 'code', selected: false },
])
const createLayoutResponse = (json_data: string) => Promise.resolve({ data: [{ json_data }] })
const getLabels = (cards: { label?: string }[][]) => cards.map(lines => lines.map(({ label }) => label))

beforeEach(() => {
  vi.mocked(loadExtensionFields).mockImplementation(module => Promise.resolve({
    data: [{
      name: 'e___2',
      label: `${module}字段`,
      type: 'association_attr',
      data: JSON.stringify({ top_fields: '1', has_fields: 'name', me_type: 'text_ipt' }),
    }] as any,
  }))
})

it.each([
  ['fails to load', () => Promise.reject(new Error('offline'))],
  ['is empty', () => Promise.resolve({ data: [] })],
  ['is invalid JSON', () => createLayoutResponse('{"half')],
  ['isn\'t a list', () => createLayoutResponse('"1"')],
])('shows the default lines when the layout %s', async (_, respond) => {
  vi.mocked(cardConfig).mockImplementation(respond)
  const { getColumns } = useCardColumns({ cardModuleName: 'customer' })
  expect(getLabels(await getColumns([{}, {}], columns))).toEqual([['编号'], ['编号']])
})

it('shows the fields of the current module, with values from a linked record', async () => {
  vi.mocked(cardConfig).mockImplementation(() => createLayoutResponse(JSON.stringify(savedLayout)))
  let moduleName = 'device'
  const { getColumns, loadFieldsData } = useCardColumns({ moduleName: () => moduleName, cardModuleName: 'plan' })
  loadFieldsData()
  moduleName = 'single'
  loadFieldsData()

  const row = { fieldValueList: [{ field_name: 'e___1', association_data: { name: '远东模具' } }] }
  expect(await getColumns([row], columns)).toEqual([[{ label: 'single字段', type: 'txt', value: '远东模具' }]])
  expect(row).not.toHaveProperty('e___2')
})
