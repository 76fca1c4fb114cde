const secret = /^(?:token|wechat_token|sign|pwd|password|password_confirmation|now_pass|new_pass|confirm_pass|sms|code|sms_code|captcha|permanent_code)$/
const place = /(?:^|_)(?:location|latitude|longitude)$/

/** Answers have hundreds of fields, with the same few names. */
const hidden = new Map<string, boolean>()

function isHidden(name: string) {
  if (!hidden.has(name))
    hidden.set(name, secret.test(name) || place.test(name))
  return hidden.get(name)
}

/** The value for the log, in which nothing can be read that signs somebody in or tells where somebody is. Only what holds such a thing is copied. */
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
