import dayjs from 'dayjs'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'

/** What makes sense only together: whoever has changed one of these has meant them all. */
const bound = [
  ['customer_id', 'linkman_id', 'customer_contract_id'],
  ['customer_address_id', 'province_code', 'city_code', 'area_code', 'region_address', 'address', 'full_address', 'is_accurate', 'location'],
  ['linkman', 'phone'],
  ['role_id', 'data_fun', 'reportable_craft_ids'],
  ['team_id', 'resp_user_id'],
  ['big_category_id', 'small_category_id'],
  ['item_list', 'money', 'sale_total', 'sale_total_num'],
]

const isEmpty = (value: unknown) => Array.isArray(value) && !value.length

/** Amounts, moments and files are written otherwise by forms than by records, and by records otherwise than forms take them in. */
export function plain(value: unknown): string {
  return JSON.stringify(value ?? '', (_, written) => {
    const part = typeof written === 'string' && written.startsWith('[') ? parseJson<any>(written, written) : written
    if (typeof part === 'object')
      return isEmpty(part) ? '' : part?.url ?? part ?? ''
    return String(part)
      .replace(/^\d{13}$/, time => dayjs(Number(time)).format('YYYY-MM-DD HH:mm:ss.SSS').replace('.000', ''))
      .replace(/^(-?\d+)(?:\.0+|(\.\d*[1-9])0+)$/, '$1$2')
      .replace(/^([\d-]{10})(?: 00:00|( \d\d:\d\d))(?::00)?$/, '$1$2')
  })
}

export const isSame = (one: unknown, other: unknown) => plain(one) === plain(other)

/** Files, photos, tags or teams, also as JSON text. Other lists, such as goods lines, are one choice. */
function entriesOf(value: unknown) {
  const list = parseJson<any>(value, undefined)
  return Array.isArray(list) && list.every(entry => typeof (entry?.url ?? entry) !== 'object') ? list : undefined
}

const holds = (list: unknown[] = [], entry: unknown) => list.some(other => isSame(other, entry))

/** Whoever adds to such a list, or takes something out of it, leaves alone what colleagues have done to it. `known` is how it was opened and sent before. */
function joined(sent: unknown, now: unknown, known: unknown[]) {
  const own = entriesOf(sent)
  const [theirs, ...before] = [now, ...known].map(value => entriesOf(value || []))
  // Forms write no numbers as JSON text: somebody has typed "[1.0]".
  const isTyped = typeof sent === 'string' && own?.some(entry => typeof entry === 'number')
  if (!own || !theirs || isTyped)
    return sent
  const list = [
    ...own.filter(entry => holds(theirs, entry) || !before.every(list => holds(list, entry))),
    ...theirs.filter(entry => ![own, ...before].some(list => holds(list, entry))),
  ]
  return typeof sent === 'string' ? JSON.stringify(list) : list
}

/**
 * What a form sends, where everything that nobody has touched in it goes back as colleagues have left it meanwhile.
 * `opened` and `now` are what it would send of the record then and by now. Whoever got no answer to an earlier attempt may
 * have typed an old value again: that was touched, too.
 */
export function asByNow(sent: Values, opened: Values, now: Values, earlier: Values[] = []): Values {
  const isNews = (key: string) => !isSame(now[key], opened[key])
  const isTouched = (key: string) => [sent, ...earlier].some(attempt => key in attempt && !isSame(attempt[key], opened[key]))
  const single = Object.keys(sent).filter(key => !bound.flat().includes(key))
  const units = [...bound, ...single.map(key => [key])]
  const untouched = units.filter(keys => keys.some(key => key in sent) && !keys.some(isTouched))
  const news = untouched.flat().filter(isNews)
  return {
    ...sent,
    ...Object.fromEntries(single.filter(key => isTouched(key) && isNews(key)).map(key => [key, joined(sent[key], now[key], [opened, ...earlier].map(values => values[key]))])),
    ...Object.fromEntries(news.map(key => [key, now[key] ?? (Array.isArray(sent[key]) ? [] : '')])),
  }
}
