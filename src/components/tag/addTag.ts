/**
 * Adds a tag, unless it is empty or already in the list. Removes the first comma, because tags are joined with commas
 * elsewhere.
 */
export function addTag(tags: string[], typed: string) {
  const tag = typed.replace(',', '')
  return tag && !tags.includes(tag) ? [...tags, tag] : tags
}
