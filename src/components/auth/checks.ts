/** Whether the text is a number of 1 to 20 digits. The length varies, because phone numbers can be from any country. */
export const isAccountMobile = (text: string) => /^\d{1,20}$/.test(text)
export const hasWhitespace = (text: string) => /\s/.test(text)

/** Returns an error message if a password contains white space, because users couldn't sign in with it. */
export const getWhitespaceError = (...passwords: string[]) => passwords.some(hasWhitespace) ? '密码不能有空格' : ''

export function getMobileError(mobile: string) {
  if (!mobile)
    return '请输入手机号'
  return isAccountMobile(mobile) ? '' : '手机号码有误，请重填'
}

/**
 * Required values in the order of the form: the key, and the error message if the value is empty. For "mobile",
 * `getMobileError` returns the message.
 */
type RequiredValues = readonly (readonly [key: string, missingError: string])[]

/** Returns the first validation error, or "". */
export function getFirstError(form: Record<string, string>, requiredValues: RequiredValues) {
  for (const [key, missingError] of requiredValues) {
    const error = key === 'mobile' ? getMobileError(form.mobile) : form[key] ? '' : missingError
    if (error)
      return error
  }
  return ''
}
