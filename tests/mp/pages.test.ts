import { expect, it, vi } from 'vitest'
import { openPage, routes } from './simulate'

it.each(routes())('%s renders without errors or warnings', async (route) => {
  const consoleSpies = [vi.spyOn(console, 'error'), vi.spyOn(console, 'warn')]
  const page = openPage(route)
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(consoleSpies.flatMap(({ mock }) => mock.calls)).toEqual([])
  expect(page.instance.$vm, 'The page has no Vue instance, so its script hasn\'t run').toBeTruthy()
})
