import { expect, it } from 'vitest'
import { getFinishCells } from './extensionFields'

it('shows the extension fields that have a value, with the type of the value', () => {
  const rows = Object.entries({
    e___1: '[待件] 更换密封圈',
    e___2: '[{"url":"report.pdf"}]',
    e___3: '["https://lz.test/spindle.png"]',
    e___4: '{"address":"星湖街 218 号","location":{"latitude":31.3,"longitude":120.6}}',
    e___5: '',
    e___6: '表单中没有的内容',
  }).map(([field_name, the_value]) => ({ field_name, the_value }))
  const items = ['finish_content', 'e___1', 'e___2', 'e___3', 'e___4', 'e___5']
    .map(name => ({ name, label: name, is_enable: 1, must_fill: 2 } as const))
  expect(getFinishCells(items, rows).map(({ field: { name, type } }) => [name, type])).toEqual([
    ['e___1', 'text_ipt'],
    ['e___2', 'file'],
    ['e___3', 'banner'],
    ['e___4', 'location'],
  ])
})
