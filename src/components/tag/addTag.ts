/** Adds a tag without spaces around it and its first comma, unless it is empty or already in the list. */
export function addTag(tags: string[], typed: string) {
  const tag = typed.replace(',', '').trim()
  return tag && !tags.includes(tag) ? [...tags, tag] : tags
}
