/** The first character of each letter in the order of sounds; no word begins with i, u or v. */
const firsts = [...'阿八嚓哒妸发旮哈讥咔垃妈拏噢妑七呥仨它穵夕丫帀']
const letters = 'abcdefghjklmnopqrstwxyz'
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')

/** The initials by which people look for a name: "zzq" for 赵志强. */
export function initialsOf(name: string) {
  return [...name].map(character => /\p{Script=Han}/u.test(character) ? letters[firsts.findLastIndex(first => compare(first, character) <= 0)] : character).join('')
}
