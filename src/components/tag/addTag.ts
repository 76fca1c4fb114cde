/**
 * Adds a tag, unless the list already contains it. Removes the first comma, because tags are joined with commas
 * elsewhere.
 */
export function addTag(tags: string[], typed: string) {
  const tag = typed.replace(',', '')
  return tag && !tags.includes(tag) ? [...tags, tag] : tags
}
