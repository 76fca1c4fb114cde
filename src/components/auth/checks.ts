/** Allows any number of digits up to 20, because accounts can have phone numbers of other countries. */
export const isAccountMobile = (text: string) => /^\d{1,20}$/.test(text)
export const hasBlank = (text: string) => /\s/.test(text)

/** Returns an error message if a password contains white space, because users couldn't sign in with it. */
export const blankFault = (...passwords: string[]) => passwords.some(hasBlank) ? '密码不能有空格' : ''

export function mobileFault(mobile: string) {
  if (!mobile)
    return '请输入手机号'
  return isAccountMobile(mobile) ? '' : '手机号码有误，请重填'
}

/** Required values in the order of the form: the key, and the error message if the value is empty. */
type Wanted = readonly (readonly [key: string, missing: string])[]

/** Returns the first validation error, or "". */
export function firstFault(form: Record<string, string>, wanted: Wanted) {
  for (const [key, missing] of wanted) {
    const fault = key === 'mobile' ? mobileFault(form.mobile) : form[key] ? '' : missing
    if (fault)
      return fault
  }
  return ''
}
