/** What a JSON text says, or `fallback` when it says nothing readable. A value that is parsed already stays as it is. */
export function parseJson<T>(text: unknown, fallback: T): T {
  try {
    return (typeof text === 'string' ? JSON.parse(text) : text) ?? fallback
  }
  catch {
    return fallback
  }
}

/** Saved layouts are JSON texts that the backend answers as JSON once more. */
export const parseTwice = <T>(text: unknown) => parseJson<T | undefined>(parseJson(text, undefined), undefined)

export function isJSON(value: unknown) {
  if (typeof value !== 'string')
    console.log('It is not a string!')
  return typeof value === 'string' && typeof parseJson(value, undefined) === 'object'
}
