import { test as base, expect } from '../fixtures'
import { bundleFramework, startPhone } from './phone'
import type { Phone, System } from './phone'

export { expect }

/**
 * Tests the phone app on a simulated phone. `phone` is signed in and shows the home page. `test.use({ system: 'iOS' })`
 * simulates an iPhone instead of an Android phone.
 */
export const test = base.extend<{ system: System, phone: Phone }, { framework: string }>({
  system: ['Android', { option: true }],
  framework: [async ({}, use) => use(await bundleFramework()), { scope: 'worker' }],
  phone: async ({ page, address, backend, framework, system }, use) => {
    const phone = await startPhone(page, address, framework, system)
    try {
      await phone.signIn(backend.account)
      await use(phone)
    }
    finally {
      expect.soft(phone.faults).toEqual([])
    }
  },
})
