const secret = /^(?:token|wechat_token|sign|pwd|password|password_confirmation|now_pass|new_pass|confirm_pass|sms|code|sms_code|captcha|permanent_code)$/

const place = /(?:^|_)(?:location|latitude|longitude)$/

/** A copy for the log in which nothing can be read that signs somebody in or tells where somebody is. */
export function maskSecrets(value: unknown): unknown {
  if (Array.isArray(value))
    return value.map(maskSecrets)
  if (!value || typeof value !== 'object')
    return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) =>
    [key, (secret.test(key) || place.test(key)) && typeof part !== 'object' ? '***' : maskSecrets(part)]))
}
