import { expect, it } from 'vitest'
import { isComplete } from './Login.checks'

it('ignores spaces in the hidden field', () => {
  const check = (pwd: string, sms: string, isBinding: boolean) => isComplete({ mobile: '13800000001', pwd, sms, isAgree: true }, isBinding)
  expect([check('se cret', '1234', true), check('secret', '12 34', false)]).toEqual([true, true])
  expect([check('secret', '12 34', true), check('se cret', '1234', false)]).toEqual([false, false])
})
