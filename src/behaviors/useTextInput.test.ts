import { expect, it } from 'vitest'
import { useTextInput } from './useTextInput'

it('reports typed text once and completely, and never after the page has changed it', () => {
  let shown = ''
  const taken: string[] = []
  const typing = useTextInput(() => shown, text => taken.push(shown = text))
  const events = (...list: ['onFocus' | 'onInput' | 'onComplete', string][]) => {
    taken.length = 0
    for (const [event, value] of list)
      typing[event]({ detail: { value } })
    return taken
  }

  // The delayed input event for "500" arrives after the blur event.
  expect(events(['onFocus', ''], ['onInput', '5'], ['onComplete', '500'], ['onInput', '500'])).toEqual(['5', '500'])
  shown = ''
  expect(events(['onFocus', ''], ['onInput', '500'], ['onComplete', '500'], ['onComplete', '500'])).toEqual(['500'])
  // A clear button has emptied the field before the blur event arrives.
  typing.onFocus()
  shown = ''
  expect(events(['onComplete', '500'])).toEqual([])
  // Focus and blur without typing.
  expect(events(['onFocus', ''], ['onComplete', ''])).toEqual([])
})
