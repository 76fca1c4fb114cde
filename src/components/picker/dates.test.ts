import dayjs from 'dayjs'
import { describe, expect, it } from 'vitest'
import { defaultMaxDate, defaultMinDate, getDateColumns, getDateParts, getMinTime, getSelectedTime, parseDate } from './dates'
import type { DateConfig } from './dates'

const toTime = (text: string) => dayjs(text).valueOf()

function createConfig(from: string, to = '2051-01-01', mode: DateConfig['mode'] = 'datetime'): DateConfig {
  return { min: toTime(from), max: toTime(to), mode }
}

function getSelectedText({ columns, selectedRows }: ReturnType<typeof getDateColumns>) {
  return columns.map((rows, i) => rows[selectedRows[i]]).join('')
}

describe('earliest time that can be selected', () => {
  it.each([
    ['10M', '2024-05-06 10:03:25', '2024-05-06 10:10:25'],
    ['10M', '2024-05-06 10:20:07', '2024-05-06 10:20:07'],
    ['10M', '2024-12-31 23:55:30', '2025-01-01 00:00:30'],
    ['now', '2024-05-06 10:03:25', '2024-05-06 10:03:25'],
    ['now+1h', '2024-05-06 23:03:25', '2024-05-07 00:03:25'],
    [defaultMinDate, '2024-05-06 10:03:25', '1980-01-01 00:00:00'],
  ])('%s at %s is %s', (minDate, now, expected) => {
    expect(dayjs(getMinTime(minDate, toTime(now))).format('YYYY-MM-DD HH:mm:ss')).toBe(expected)
  })
})

describe('picker columns of a date', () => {
  it.each([
    ['selects the date', '2024-05-06 07:08', createConfig('1980-01-01'), '2024年5月6日07时08分'],
    ['selects the earliest time if the date is before it', '2024-05-06 03:53', createConfig('2024-05-06 04:00'), '2024年5月6日04时00分'],
    ['selects the latest time if the date is after it', '2060-05-06 07:08', createConfig('1980-01-01', '2050-03-04 05:06'), '2050年3月4日05时06分'],
    ['has no columns for the time in date mode', '2024-02-29 07:08', createConfig('1980-01-01', '2051-01-01', 'date'), '2024年2月29日'],
    ['only offers the rows that the filter returns', '2024-05-06 07:08', { ...createConfig('1980-01-01'), filter: (unit, rows) => unit === 'minute' ? rows.filter(row => Number(row) % 30 === 0) : rows }, '2024年5月6日07时30分'],
  ] satisfies [string, string, DateConfig, string][])('%s', (_, date, config, text) => {
    expect(getSelectedText(getDateColumns(getDateParts(toTime(date)), config))).toBe(text)
  })

  it('keeps a changed date within its month, and between `min` and `max`', () => {
    const defaultConfig = createConfig('1980-01-01')
    const january = getDateColumns(getDateParts(toTime('2023-01-31 10:00')), defaultConfig)
    const february = january.getDate(january.selectedRows.with(1, 1))
    expect(getSelectedText(getDateColumns(february, defaultConfig))).toBe('2023年2月28日10时00分')

    const afternoonConfig = createConfig('2024-05-06 14:40')
    const tomorrow = getDateColumns([2024, 5, 7, 9, 10], afternoonConfig)
    expect(getSelectedText(getDateColumns(tomorrow.getDate(tomorrow.selectedRows.with(2, 0)), afternoonConfig)))
      .toBe('2024年5月6日14时40分')
  })
})

it('keeps the seconds if the date was not changed, and limits the time to `min` and `max`', () => {
  const defaultConfig = { min: defaultMinDate, max: defaultMaxDate, mode: 'datetime' } as const
  const previousTime = toTime('2024-05-06 07:08:09')
  expect(getSelectedTime([2024, 5, 6, 7, 8], previousTime, defaultConfig)).toBe(previousTime)
  expect(getSelectedTime([2024, 5, 6, 7, 9], previousTime, defaultConfig)).toBe(toTime('2024-05-06 07:09:00'))
  expect(getSelectedTime([2024, 5, 6], previousTime, { ...defaultConfig, min: toTime('2024-05-06 12:00') }))
    .toBe(toTime('2024-05-06 12:00'))
})

it.each([
  ['2024-03-05', '2024-03-05 00:00:00'],
  [toTime('2024-03-05 06:07:08'), '2024-03-05 06:07:08'],
  ['', 'no date'],
  [null, 'no date'],
  [0, 'no date'],
  [[], 'no date'],
  ['soon', 'no date'],
])('parses %j as %s', (value, text) => {
  const date = parseDate(value)
  expect(date ? date.format('YYYY-MM-DD HH:mm:ss') : 'no date').toBe(text)
})
