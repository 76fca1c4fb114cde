/** Whether a record is disabled: `is_enable` is 2 or, in some records, false. Records without it are enabled. */
export const isDisabled = ({ is_enable }: { is_enable?: unknown }) => is_enable !== undefined && (!is_enable || is_enable === 2)

/**
 * Keys of numeric IDs. Excludes QR codes and WeCom users, because their IDs are strings, even if they only consist of
 * digits.
 */
const numericIdKey = /^(?!qr_|suite_user_)(?:\w+_)?id$/

/**
 * Prepares a response for the pages. Changes the response itself.
 * - Removes all keys with the value `null`, so that default values apply. In arrays, `null` becomes "", so that the
 *   positions stay the same.
 * - Converts IDs that are sent as strings to numbers, so that pages can compare the IDs of different responses. IDs with
 *   more than 15 digits stay strings, because numbers can't store them exactly.
 *
 * `key` is the key of the value, such as "user_id".
 */
export function normalizeResponse(value: any, key = ''): any {
  if (!value || typeof value !== 'object')
    return numericIdKey.test(key) && /^(?:0|[1-9]\d{0,14})$/.test(value) ? Number(value) : value
  const isList = Array.isArray(value)
  for (const name of Object.keys(value)) {
    if (value[name] === null && !isList)
      delete value[name]
    else
      value[name] = normalizeResponse(value[name] ?? '', isList ? key.replace(/s$/, '') : name)
  }
  return value
}
