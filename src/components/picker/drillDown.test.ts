import { expect, it } from 'vitest'
import { findPath, getNextNodes, getText, getValues, goBackTo, selectNode, toCrumbs, unselected } from './drillDown'
import type { Crumb } from './drillDown'

const names = { label: 'name', value: 'id', children: 'children' }
const night = { id: 121, name: '夜班' }
const repair = { id: 12, name: '维修', children: [night, { id: 122, name: '白班' }] }
const service = { id: 1, name: '服务', children: [{ id: 11, name: '安装', children: [] }, repair] }
const finance = { id: 3, name: '财务' }
const tree = [service, finance]

const getTrail = (crumbs: Crumb[]) => crumbs.map(({ label }) => label).join('>')
const getLevel = (crumbs: Crumb[]) => getNextNodes(tree, crumbs, names).map(({ name }) => name).join()

it('selects nodes level by level, and goes back to an earlier level', () => {
  let crumbs = selectNode([unselected], service, names)
  expect([getTrail(crumbs), getLevel(crumbs), getValues(crumbs)]).toEqual(['服务>请选择', '安装,维修', [1]])
  crumbs = selectNode(selectNode(crumbs, repair, names), night, names)
  expect([getTrail(crumbs), getLevel(crumbs), getText(crumbs)]).toEqual(['服务>维修>夜班', '夜班,白班', '服务/维修/夜班'])
  crumbs = selectNode(crumbs, repair.children[1], names)
  expect(getValues(crumbs)).toEqual([1, 12, 122])
  expect([getTrail(goBackTo(crumbs, 1)), getLevel(goBackTo(crumbs, 1))]).toEqual(['服务>请选择', '安装,维修'])
  expect([getValues(goBackTo(crumbs, 0)), getLevel(goBackTo(crumbs, 0))]).toEqual([[], '服务,财务'])
  expect(getTrail(selectNode([unselected], finance, names))).toBe('财务')
})

it.each([
  ['offers the next level after a node with children', [1, 12], '服务>维修>请选择', '夜班,白班', [1, 12]],
  ['ends the path at a node without children', [1, 12, 121], '服务>维修>夜班', '夜班,白班', [1, 12, 121]],
  ['leaves a level unselected if its value does not exist, and continues with the next value', [1, 99, 12], '服务>请选择>维修>请选择', '夜班,白班', [1, 12]],
  ['finds a number if the path contains it as a string', ['1', '12'], '服务>维修>请选择', '夜班,白班', [1, 12]],
])('%s', (_, path, trail, nodes, values) => {
  const crumbs = toCrumbs(tree, path, names)
  expect([getTrail(crumbs), getLevel(crumbs), getValues(crumbs)]).toEqual([trail, nodes, values])
})

it('selects nothing while the tree is empty', () => {
  expect(toCrumbs([], [1, 12], names)).toEqual([unselected])
})

it('finds the path of a single node', () => {
  expect([121, 3, 99].map(id => findPath(tree, id, names))).toEqual([[1, 12, 121], [3], []])
})
