/** Parses a JSON text. Returns `fallback` if it is invalid or null. Objects and arrays are returned unchanged. */
export function parseJson<T>(text: unknown, fallback: T): T {
  try {
    return (typeof text === 'string' ? JSON.parse(text) : text) ?? fallback
  }
  catch {
    return fallback
  }
}

/** Parses a saved configuration, such as a card layout. The backend returns it as JSON within JSON. */
export const parseNestedJson = <T>(text: unknown) => parseJson<T | undefined>(parseJson(text, undefined), undefined)

/** Whether a value is the JSON text of an object or array. */
export function isJSON(value: unknown) {
  if (typeof value !== 'string')
    console.log('It is not a string!')
  return typeof value === 'string' && typeof parseJson(value, undefined) === 'object'
}
