import { expect, it, vi } from 'vitest'
import { openPage, routes } from './simulate'

it.each(routes())('%s draws itself without a complaint', async (route) => {
  const complaints = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')]
  const page = openPage(route)
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(complaints.flatMap(({ mock }) => mock.calls)).toEqual([])
  expect(page.instance.$vm, 'the page\'s script').toBeTruthy()
})
