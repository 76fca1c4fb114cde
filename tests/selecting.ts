import type { Page } from '@playwright/test'
import { selectors } from '../src/packageGallery/selectorStarts'
import { expect, open, top } from './fixtures'

/** Opens a selector from the gallery with this initial state. `preset` is the title of the selector in the gallery. */
export async function choose(page: Page, preset: string, start: object) {
  await open(page, '/packageGallery/Selectors')
  await top(page).getByText(preset, { exact: true }).click()
  const state = top(page).locator('textarea')
  await expect(state).toHaveValue(JSON.stringify(selectors.find(({ title }) => title === preset)!.start, null, 2))
  await state.fill(JSON.stringify(start))
  await top(page).getByText('打开', { exact: true }).click()
  await expect(page).toHaveURL(/packageSelector/)
}

/** Search field of the selector. */
export const search = (page: Page) => top(page).locator('input')
export const row = (page: Page, name: string) => top(page).locator('uni-scroll-view').getByText(name, { exact: true })
/** Returns the selection that the gallery page has received from the selector. */
export const answer = async (page: Page) => JSON.parse((await top(page).locator('.selector-answer').textContent())!)
