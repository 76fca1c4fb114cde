import { expect, it } from 'vitest'
import { withTag } from './withTag'

it.each([
  ['异响', ['主轴', '异响']],
  ['异,响', ['主轴', '异响']],
  ['异,响,大', ['主轴', '异响,大']],
  ['主轴', ['主轴']],
  [',', ['主轴']],
  ['', ['主轴']],
])('adds the typed tag %j', (typed, tags) => {
  expect(withTag(['主轴'], typed)).toEqual(tags)
})
