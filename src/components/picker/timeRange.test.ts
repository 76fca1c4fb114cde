import { expect, it } from 'vitest'
import { formatTime, getTimeColumns, parseTime, toValidTime } from './timeRange'
import type { ColumnSet, Years } from './timeRange'

const years: Years = [2000, 2100]
const toTime = (text: string) => toValidTime(parseTime(text), years)

it.each([
  ['2024-02-10 08:30:15', 'day', '2024-02-10 00:00:00'],
  ['2024-02-10 08:30:15', 'hour', '2024-02-10 08:00:00'],
  ['2024-02-10 08:30:15', 'minute', '2024-02-10 08:30:00'],
  ['2024-02-10 08:30:15', 'second', '2024-02-10 08:30:15'],
  ['2024-02-10 08:30:15', 'hourMin', '2024-02-10 08:30:00'],
  ['1999-03-04 05:06:07', 'second', '2000-03-04 05:06:07'],
] satisfies [string, ColumnSet, string][])('%s with the "%s" columns is formatted as %s', (text, columnSet, formatted) => {
  expect(formatTime(toTime(text), columnSet)).toBe(formatted)
})

it('selects the first rows for a time without a date', () => {
  expect(formatTime(toTime('14:35'), 'hourMin')).toMatch(/ 00:00:00$/)
})

it.each([['2024-02-01', 29], ['2100-02-01', 28], ['2000-02-01', 29], ['2024-04-01', 30]])('the month of %s has %i days', (text, days) => {
  expect(getTimeColumns(toTime(text), 'day', years).columns[2]).toHaveLength(days)
})

it('changes the 31st to the 1st in a shorter month', () => {
  const { selectedRows, getTime } = getTimeColumns(toTime('2024-03-31 10:20:30'), 'day', years)
  expect(formatTime(getTime(selectedRows.with(1, 3)), 'second')).toBe('2024-04-01 10:20:30')
})

it('only has columns for hour and minute with "hourMin"', () => {
  const { columns, getTime } = getTimeColumns(toTime('2024-02-10 08:30:00'), 'hourMin', years)
  expect(columns.map(rows => rows[5])).toEqual(['05时', '05分'])
  expect(formatTime(getTime([14, 35]), 'hourMin')).toBe('2024-02-10 14:35:00')
})
