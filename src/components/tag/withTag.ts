/** The tags with one more. Texts of tags are joined by commas elsewhere: the first one typed is dropped. */
export function withTag(tags: string[], typed: string) {
  const tag = typed.replace(',', '')
  return tag && !tags.includes(tag) ? [...tags, tag] : tags
}
