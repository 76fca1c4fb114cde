import { walkBack } from '../wayBack'
import { test } from './fixtures'

for (const [system, way] of [['Android', 'key'], ['iOS', 'swipe']] as const) {
  test.describe(system, () => {
    test.use({ system })
    test(`the phone's ${way}`, ({ phone, backend }) => walkBack({
      backend,
      top: phone.top,
      open: phone.open,
      depth: async () => (await phone.routes()).length,
    }, way, phone.back))
  })
}
