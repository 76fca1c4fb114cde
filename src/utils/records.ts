/** Some records say so with a boolean, others with 1 and 2; those that say nothing are in use. */
export const isDisabled = ({ is_enable }: { is_enable?: unknown }) => is_enable !== undefined && (!is_enable || is_enable === 2)

/**
 * Takes the keys with `null` out of a record and all that it holds, so that they are as absent as those never sent. In a
 * list, whose length and places may count, an empty text stands for what is gone: whoever reads it as a record finds nothing.
 */
export function withoutNulls<T>(value: T): T {
  if (!value || typeof value !== 'object')
    return value
  const record = value as Record<string, unknown>
  for (const key of Object.keys(record)) {
    if (record[key] !== null)
      withoutNulls(record[key])
    else if (Array.isArray(value))
      record[key] = ''
    else
      delete record[key]
  }
  return value
}
