const secret = /^(?:token|wechat_token|sign|pwd|password|password_confirmation|now_pass|new_pass|confirm_pass|sms|code|sms_code|captcha|permanent_code)$/

/** A copy for the log in which nothing can be read that signs somebody in. */
export function maskSecrets(value: unknown): unknown {
  if (Array.isArray(value))
    return value.map(maskSecrets)
  if (!value || typeof value !== 'object')
    return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) =>
    [key, secret.test(key) && typeof part !== 'object' ? '***' : maskSecrets(part)]))
}
