/** Adds a tag without its first comma, unless it is empty or already in the list. Further commas are kept. */
export function addTag(tags: string[], typed: string) {
  const tag = typed.replace(',', '')
  return tag && !tags.includes(tag) ? [...tags, tag] : tags
}
