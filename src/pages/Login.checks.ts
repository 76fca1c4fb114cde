import { getMobileError, hasWhitespace } from '@/components/auth/checks'

interface LoginForm {
  mobile: string
  pwd: string
  sms: string
  isAgree: boolean
}

/** Whether the form is complete, so that its button can be enabled. `isBinding` is the same as in `getFormError`. */
export function isComplete({ mobile, pwd, sms, isAgree }: LoginForm, isBinding: boolean) {
  return Boolean(mobile && (pwd || sms) && isAgree) && ![mobile, isBinding ? sms : pwd].some(hasWhitespace)
}

/**
 * Returns the first validation error, or "". `isBinding` means that the user links a WeChat account, which requires an
 * SMS code instead of the password.
 */
export function getFormError({ mobile, pwd, sms, isAgree }: LoginForm, isBinding: boolean) {
  if (!isAgree)
    return '请先阅读并同意用户服务条款和隐私政策'
  return getMobileError(mobile) || (isBinding ? !sms && '请输入验证码' : !pwd && '请输入密码') || ''
}
