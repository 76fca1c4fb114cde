/** For each letter, the character that comes first in pinyin order. No syllable starts with i, u or v. */
const firstCharacters = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨它穵夕丫帀']
const letters = 'abcdefghjklmnopqrstwxyz'
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')

/** Returns the pinyin initials of a name, such as "zzq" for 赵志强. Users can search by them. */
export function getInitials(name: string) {
  const getInitial = (character: string) => letters[firstCharacters.findLastIndex(first => compare(first, character) <= 0)]
  return [...name].map(character => /\p{Script=Han}/u.test(character) ? getInitial(character) : character).join('')
}

/** Joins names with a backslash and the letter "n", like the production backend. The app shows one name per line. */
export const joinNames = (names: (string | undefined)[]) => names.join('\\n')

/** Returns only the name of a linked record, like the production backend for some kinds of records. */
export const nameOnly = (record?: { name: string }) => record ? { name: record.name } : null
