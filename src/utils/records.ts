/** Whether a record is disabled: `is_enable` is 2 or, in some records, false. Records without it are enabled. */
export const isDisabled = ({ is_enable }: { is_enable?: unknown }) => is_enable !== undefined && (!is_enable || is_enable === 2)

/**
 * Removes all keys with the value `null` from a response, so that default values apply. In arrays, `null` becomes "",
 * so that the positions stay the same. Changes the response itself.
 */
export function removeNulls<T>(value: T): T {
  if (!value || typeof value !== 'object')
    return value
  const record = value as Record<string, unknown>
  for (const key of Object.keys(record)) {
    if (record[key] !== null)
      removeNulls(record[key])
    else if (Array.isArray(value))
      record[key] = ''
    else
      delete record[key]
  }
  return value
}
