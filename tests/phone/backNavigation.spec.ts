import { testBackNavigation } from '../backNavigation'
import { test } from './fixtures'

for (const [system, control] of [['Android', 'key'], ['iOS', 'swipe']] as const) {
  test.describe(system, () => {
    test.use({ system })
    test(`the phone's back ${control} closes the top layer or the page`, ({ phone, backend, page }) => testBackNavigation({
      backend,
      clock: page.clock,
      top: phone.top,
      open: phone.open,
      getPageCount: async () => (await phone.routes()).length,
    }, control, phone.back))
  })
}
