/** Accounts carry numbers of any country. */
export const isAccountMobile = (text: string) => /^\d{1,20}$/.test(text)
export const hasBlank = (text: string) => /\s/.test(text)

/** The sign-in takes no password with a blank, so none may be set. */
export const blankFault = (...passwords: string[]) => passwords.some(hasBlank) ? '密码不能有空格' : ''

export function mobileFault(mobile: string) {
  if (!mobile)
    return '请输入手机号'
  return isAccountMobile(mobile) ? '' : '手机号码有误，请重填'
}

/** What a form asks for, in its order: the key of a value and what to say when it is missing. */
type Wanted = readonly (readonly [key: string, missing: string])[]

/** The first thing that keeps a form from being sent, "" when there is none. */
export function firstFault(form: Record<string, string>, wanted: Wanted) {
  for (const [key, missing] of wanted) {
    const fault = key === 'mobile' ? mobileFault(form.mobile) : form[key] ? '' : missing
    if (fault)
      return fault
  }
  return ''
}
