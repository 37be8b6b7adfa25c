/*
 * Clicks through real markup to check that one listener on the document finds the action, passes
 * its arguments and skips disabled elements.
 */
import { expect, test, vi } from 'vitest'
import { action, defineActions, listenForActions } from './actions.ts'
import { markup, setMarkup } from './markup.ts'

test('a click anywhere in the element runs its action once, and a disabled element runs nothing', () => {
  const open = vi.fn()
  defineActions({ 'test.open': open })
  listenForActions()
  // The repeated call must not add a second listener, or the action would run twice.
  listenForActions()
  setMarkup(
    document.body,
    markup`<div${action('test.open', 'a"b', 3)}><b>inner</b></div><button disabled${action('test.open')}><i>x</i></button>`,
  )
  document.querySelector('b')!.click()
  expect(open).toHaveBeenCalledTimes(1)
  // Quotes and number types survive being written into an attribute as JSON.
  expect(open.mock.calls[0]![0]).toEqual(['a"b', 3])
  document.querySelector('i')!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(open).toHaveBeenCalledTimes(1)
})
