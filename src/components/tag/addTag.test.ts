import { expect, it } from 'vitest'
import { addTag } from './addTag'

it.each([
  ['异响', ['主轴', '异响']],
  ['异,响', ['主轴', '异响']],
  ['异,响,大', ['主轴', '异响,大']],
  ['主轴', ['主轴']],
  ['主轴 ', ['主轴']],
  [',', ['主轴']],
  ['', ['主轴']],
])('adds %j without its first comma, unless it is empty or a duplicate', (typed, tags) => {
  expect(addTag(['主轴'], typed)).toEqual(tags)
})
