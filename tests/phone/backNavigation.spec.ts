import { testBackNavigation } from '../backNavigation'
import { test } from './fixtures'

for (const [system, way] of [['Android', 'key'], ['iOS', 'swipe']] as const) {
  test.describe(system, () => {
    test.use({ system })
    test(`the phone's back ${way} closes the top layer or the page`, ({ phone, backend }) => testBackNavigation({
      backend,
      top: phone.top,
      open: phone.open,
      depth: async () => (await phone.routes()).length,
    }, way, phone.back))
  })
}
