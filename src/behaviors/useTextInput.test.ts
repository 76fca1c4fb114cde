import { expect, it } from 'vitest'
import { useTextInput } from './useTextInput'

it('reports the complete text once, and doesn\'t restore it after the page has changed it', () => {
  let shown = ''
  const reported: string[] = []
  const handlers = useTextInput(() => shown, text => reported.push(shown = text))
  const sendEvents = (...list: ['onFocus' | 'onInput' | 'onComplete', string][]) => {
    reported.length = 0
    for (const [event, value] of list)
      handlers[event]({ detail: { value } })
    return reported
  }

  // The delayed input event for "500" arrives after the blur event.
  expect(sendEvents(['onFocus', ''], ['onInput', '5'], ['onComplete', '500'], ['onInput', '500'])).toEqual(['5', '500'])
  // The confirm event and the blur event contain the same text.
  shown = ''
  expect(sendEvents(['onFocus', ''], ['onInput', '500'], ['onComplete', '500'], ['onComplete', '500'])).toEqual(['500'])
  // A clear button has emptied the field before the blur event arrives.
  handlers.onFocus()
  shown = ''
  expect(sendEvents(['onComplete', '500'])).toEqual([])
  // Focus and blur without typing.
  expect(sendEvents(['onFocus', ''], ['onComplete', ''])).toEqual([])
})
