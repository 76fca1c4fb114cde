const secretNames = /^(?:token|wechat_token|sign|pwd|password|password_confirmation|now_pass|new_pass|confirm_pass|sms|code|sms_code|captcha|permanent_code)$/
const positionNames = /(?:^|_)(?:location|latitude|longitude)$/

/** Cache by field name, because responses repeat the same few names hundreds of times. */
const isHiddenByName = new Map<string, boolean>()

function isHidden(name: string) {
  if (!isHiddenByName.has(name))
    isHiddenByName.set(name, secretNames.test(name) || positionNames.test(name))
  return isHiddenByName.get(name)
}

/**
 * Returns the value for the log, with passwords, tokens, codes and positions replaced by "***". Only copies objects
 * that contain them.
 */
export function maskSecrets<Value>(value: Value): Value {
  if (!value || typeof value !== 'object')
    return value
  let masked = value
  for (const name in value) {
    const field = value[name]
    const maskedPart = isHidden(name) && typeof field !== 'object' ? '***' : maskSecrets(field)
    if (maskedPart !== field) {
      if (masked === value)
        masked = (Array.isArray(value) ? [...value] : { ...value }) as typeof value
      Object.assign(masked, { [name]: maskedPart })
    }
  }
  return masked
}
