import { expect, it } from 'vitest'
import { useTyping } from './typing'

it('takes what is typed once, in full and never again after the page has changed it', () => {
  let shown = ''
  const taken: string[] = []
  const typing = useTyping(() => shown, text => taken.push(shown = text))
  const events = (...list: ['start' | 'hear' | 'finish', string][]) => {
    taken.length = 0
    for (const [event, value] of list)
      typing[event]({ detail: { value } })
    return taken
  }

  // The late report of "500" follows the blur.
  expect(events(['start', ''], ['hear', '5'], ['finish', '500'], ['hear', '500'])).toEqual(['5', '500'])
  shown = ''
  expect(events(['start', ''], ['hear', '500'], ['finish', '500'], ['finish', '500'])).toEqual(['500'])
  // A button beside the field has cleared it before the blur arrived.
  typing.start()
  shown = ''
  expect(events(['finish', '500'])).toEqual([])
  // Nobody has typed.
  expect(events(['start', ''], ['finish', ''])).toEqual([])
})
