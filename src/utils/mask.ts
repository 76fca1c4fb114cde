const secret = /^(?:token|wechat_token|sign|pwd|password|password_confirmation|now_pass|new_pass|confirm_pass|sms|code|sms_code|captcha|permanent_code)$/
const place = /(?:^|_)(?:location|latitude|longitude)$/

/** Cache by field name, because responses repeat the same few names hundreds of times. */
const hidden = new Map<string, boolean>()

function isHidden(name: string) {
  if (!hidden.has(name))
    hidden.set(name, secret.test(name) || place.test(name))
  return hidden.get(name)
}

/**
 * Returns the value for the log, with passwords, tokens and positions replaced by "***". Only copies objects that
 * contain them.
 */
export function maskSecrets<Value>(value: Value): Value {
  if (!value || typeof value !== 'object')
    return value
  let masked = value
  for (const name in value) {
    const part = value[name]
    const shown = isHidden(name) && typeof part !== 'object' ? '***' : maskSecrets(part)
    if (shown !== part) {
      if (masked === value)
        masked = (Array.isArray(value) ? [...value] : { ...value }) as typeof value
      Object.assign(masked, { [name]: shown })
    }
  }
  return masked
}
