import { format_date } from '@/utils/util'
import { formatRow, getDaysInMonth, padToTwoDigits, range } from './dates'
import type { DateUnit } from './dates'

/** Picker columns for each value of `column` in `TimeConfig`. */
const columnSets = {
  day: ['year', 'month', 'day'],
  hour: ['year', 'month', 'day', 'hour'],
  minute: ['year', 'month', 'day', 'hour', 'minute'],
  second: ['year', 'month', 'day', 'hour', 'minute', 'second'],
  hourMin: ['hour', 'minute'],
} satisfies Record<string, DateUnit[]>

export type ColumnSet = keyof typeof columnSets
export type Time = Record<DateUnit, number>
export type Years = readonly [first: number, last: number]

/**
 * Returns the parts of a time. Default: the current time. If `text` is invalid, the parts are NaN, and `toValidTime`
 * replaces them.
 */
export function parseTime(text?: string): Partial<Time> {
  const date = text ? new Date(format_date(text)) : new Date()
  return {
    year: date.getFullYear(),
    month: date.getMonth() + 1,
    day: date.getDate(),
    hour: date.getHours(),
    minute: date.getMinutes(),
    second: date.getSeconds(),
  }
}

function getColumnValues(unit: DateUnit, { year, month }: Pick<Time, 'year' | 'month'>, years: Years) {
  switch (unit) {
    case 'year': return range(...years)
    case 'month': return range(1, 12)
    case 'day': return range(1, getDaysInMonth(year, month))
    case 'hour': return range(0, 23)
    default: return range(0, 59)
  }
}

/**
 * Replaces each value that its picker column doesn't contain with the first value of the column. For example, the 31st
 * becomes the 1st in a shorter month.
 */
export function toValidTime(parts: Partial<Time>, years: Years): Time {
  const time = {} as Time
  for (const unit of columnSets.second) {
    const values = getColumnValues(unit, time, years)
    time[unit] = values.includes(parts[unit]!) ? parts[unit]! : values[0]
  }
  return time
}

/** Returns the picker columns for a time. */
export function getTimeColumns(time: Time, columnSet: ColumnSet, years: Years) {
  const units: DateUnit[] = columnSets[columnSet]
  const values = units.map(unit => getColumnValues(unit, time, years))
  return {
    columns: values.map((column, i) => column.map(value => formatRow(units[i], value))),
    selectedRows: values.map((column, i) => column.indexOf(time[units[i]])),
    getTime: (selectedRows: number[]) =>
      toValidTime({ ...time, ...Object.fromEntries(units.map((unit, i) => [unit, values[i][selectedRows[i]]])) }, years),
  }
}

/** Formats a time as "YYYY-MM-DD HH:mm:ss". Hours, minutes and seconds without a picker column are "00". */
export function formatTime(time: Time, columnSet: ColumnSet) {
  const units: DateUnit[] = columnSets[columnSet]
  const clock = (['hour', 'minute', 'second'] as const).map(unit => padToTwoDigits(units.includes(unit) ? time[unit] : 0))
  return `${time.year}-${padToTwoDigits(time.month)}-${padToTwoDigits(time.day)} ${clock.join(':')}`
}
