/** Whether a record is disabled. `is_enable` is a boolean in some records, 1 or 2 in others, and enabled by default. */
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
