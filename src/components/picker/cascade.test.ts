import { expect, it } from 'vitest'
import { findNodes, findRows, getColumns, resetLaterColumns } from './cascade'

const names = { label: 'name', value: 'code', children: 'children' }
const tree = [
  { code: 1, name: '北京', children: [{ code: 11, name: '市辖区', children: [{ code: 111, name: '东城' }, { code: 112, name: '西城' }] }] },
  { code: 2, name: '广东', children: [{ code: 21, name: '东莞' }, { code: 22, name: '深圳', children: [{ code: 221, name: '福田' }] }] },
]
const head = [{ code: 0, name: '请选择' }]
const getColumnTexts = (columns: any[][]) => columns.map(column => column.map(({ name }) => name).join())

it('shows the children of the selected row in the next column', () => {
  expect(getColumnTexts(getColumns(tree, [0, 0, 0], names))).toEqual(['北京,广东', '市辖区', '东城,西城'])
  expect(getColumnTexts(getColumns(tree, [1, 0, 0], names))).toEqual(['北京,广东', '东莞,深圳', ''])
  expect(getColumnTexts(getColumns(tree, [0, 0, 0], names, head))).toEqual(['请选择,北京,广东', '请选择', '请选择'])
  expect(getColumnTexts(getColumns(tree, [2, 2, 0], names, head))).toEqual(['请选择,北京,广东', '请选择,东莞,深圳', '请选择,福田'])
})

it('resets the columns after the one that was changed', () => {
  expect(resetLaterColumns([1, 1, 2], [0, 1, 2])).toEqual([0, 0, 0])
  expect(resetLaterColumns([1, 1, 2], [1, 0, 2])).toEqual([1, 0, 0])
  expect(resetLaterColumns([1, 1, 2], [1, 1, 0])).toEqual([1, 1, 0])
})

it.each([
  [[2, 22, 221], ['广东', '深圳', '福田'], [1, 1, 0]],
  [[2, 11, 111], ['广东'], [1, 0, 0]],
  [['2', '22'], [], [0, 0, 0]],
  [[], [], [0, 0, 0]],
])('finds the nodes of the codes %j: %j', (codes, labels, rows) => {
  const nodes = findNodes(tree, codes, names)
  expect(nodes.map(({ name }) => name)).toEqual(labels)
  expect(findRows(tree, nodes, names)).toEqual(rows)
  expect(findRows(tree, nodes, names, 1)).toEqual(rows.map((row, i) => nodes[i] ? row + 1 : 0))
})
