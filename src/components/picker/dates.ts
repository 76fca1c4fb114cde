import dayjs from 'dayjs'

export type DateUnit = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second'
/** Filters the rows of a picker column. Rows are strings with two digits, except for years. */
export type DateFilter = (unit: DateUnit, rows: string[]) => string[]
export type DateMode = 'datetime' | 'date' | 'year-month'

const units: DateUnit[] = ['year', 'month', 'day', 'hour', 'minute']
const suffixes: Record<DateUnit, string> = { year: '年', month: '月', day: '日', hour: '时', minute: '分', second: '秒' }
const columnCounts: Record<DateMode, number> = { 'datetime': 5, 'date': 3, 'year-month': 2 }

export const range = (from: number, to: number) => Array.from({ length: Math.max(to - from + 1, 0) }, (_, i) => from + i)
export const padToTwoDigits = (value: unknown) => String(value).padStart(2, '0')
export const getDaysInMonth = (year: number, month: number) => new Date(year, month, 0).getDate()

/** Returns the text of a row, for example "2024年", "3月" or "08时". */
export function formatRow(unit: DateUnit, value: number) {
  return (['year', 'month', 'day'].includes(unit) ? value : padToTwoDigits(value)) + suffixes[unit]
}

export const defaultMinDate = new Date(1980, 0, 1).getTime()
export const defaultMaxDate = new Date(2051, 0, 1).getTime()

/**
 * Returns the earliest time that can be selected, in ms. "10M" rounds up to the next ten minutes, but keeps the
 * seconds.
 */
export function getMinTime(minDate: number | string, now = Date.now()) {
  switch (minDate) {
    case 'now': return now
    case 'now+1h': return now + 3_600_000
    case '10M': return now + (10 - new Date(now).getMinutes() % 10) % 10 * 60_000
    default: return Number(minDate)
  }
}

/** Parses a date in any format that Day.js supports. Returns undefined if it is empty or invalid. */
export function parseDate(value: unknown) {
  const moment = value && !Array.isArray(value) ? dayjs(value as string | number) : undefined
  return moment?.isValid() ? moment : undefined
}

export interface DateConfig {
  min: number
  max: number
  mode: DateMode
  filter?: DateFilter | null
}

/** Returns the year, month, day, hour and minute. */
export function getDateParts(time: number) {
  const date = new Date(time)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes()]
}

/** Whether `a` is earlier than `b`. Both are lists of parts, as from `getDateParts`. */
const isBefore = (a: number[], b: number[]) => a.some((part, i) => part < b[i] && a.slice(0, i).join() === b.slice(0, i).join())

/**
 * Returns the picker columns for a date. They only contain values from `min` to `max`, so the values of a column depend
 * on the selection in the columns before it. If a column doesn't contain the value of the date, the next higher value
 * is selected, or the last one if there is none.
 */
export function getDateColumns(date: number[], { min, max, mode, filter }: DateConfig) {
  const low = getDateParts(min)
  const high = getDateParts(max)
  const limitedDate = isBefore(date, low) ? low : isBefore(high, date) ? high : date
  const validDate: number[] = []
  const columns = units.slice(0, columnCounts[mode]).map((unit, i) => {
    const isAtBound = (bound: number[]) => validDate.every((value, j) => value === bound[j])
    const [first, last] = [[0, 9999], [1, 12], [1, getDaysInMonth(validDate[0], validDate[1])], [0, 23], [0, 59]][i]
    const values = range(isAtBound(low) ? low[i] : first, isAtBound(high) ? high[i] : last)
    const rows = filter ? filter(unit, values.map(padToTwoDigits)).map(Number) : values
    validDate.push(rows.find(value => value >= limitedDate[i]) ?? rows.slice(-1)[0] ?? values[0])
    return rows
  })
  return {
    columns: columns.map((rows, i) => rows.map(value => formatRow(units[i], value))),
    selectedRows: columns.map((rows, i) => rows.indexOf(validDate[i])),
    validDate,
    /** Returns the date if these rows are selected. */
    getDate: (selectedRows: number[]) => columns.map((rows, i) => rows[selectedRows[i]] ?? validDate[i]),
  }
}

/**
 * Returns the selected time in ms, limited to `min` and `max`. If the user hasn't changed the date, keeps the parts of
 * `previousTime` that have no picker column, such as the seconds.
 */
export function getSelectedTime(date: number[], previousTime: number, { min, max }: DateConfig) {
  const [year, month, day = 1, hour = 0, minute = 0] = date
  const isUnchanged = getDateParts(previousTime).slice(0, date.length).join() === date.join()
  return Math.min(Math.max(isUnchanged ? previousTime : new Date(year, month - 1, day, hour, minute).getTime(), min), max)
}
