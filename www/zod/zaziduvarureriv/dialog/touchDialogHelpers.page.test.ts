/*
 * Opens real page dialogs with the options that the builders return, and checks the frame, the
 * controls and the callbacks. Each dialog starts from the same options in `open`: a width of 300,
 * one button and a `closed` spy, which the builder under test then changes. The touch layout is a
 * flag in the shared `layoutData`, so it is set back after each test, together with the document's
 * content.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { openPageDialog, type PageDialogOptions } from '../../global/pageDialogs.ts'
import { layoutData } from '../model/layoutData.ts'
import { touchDialogHelpers } from './touchDialogHelpers.ts'

/**
 * The result can still be null despite the type; some tests expect just that.
 */
const element = (selector: string) => document.querySelector<HTMLElement>(selector)!

function open(build: (content: HTMLElement, options: PageDialogOptions) => PageDialogOptions, html = '') {
  const content = Object.assign(document.createElement('div'), { innerHTML: html })
  const closed = vi.fn()
  const dialog = openPageDialog(content, build(content, { width: 300, buttons: { Own: { id: 'own' } }, closed }))
  return { dialog, closed }
}

afterEach(() => {
  layoutData.isMobile = false
  document.body.replaceChildren()
})

test('on a desktop a dialog only gets the class', () => {
  const { dialog } = open((content, options) =>
    touchDialogHelpers.getDialogBoxOptionsDefault(content, options, { withLeftRightTabs: true }),
  )
  expect(dialog.frame.matches('.ui-dialog--touch:has(#own):not(:has(.link-button, .touch-tab-panel))')).toBe(true)
  expect(dialog.frame.offsetWidth).toBe(300)
})

test('in the touch layout links take the place of the buttons, and tabs move the halves', () => {
  layoutData.isMobile = true
  const done = vi.fn()
  const { dialog, closed } = open(
    (content, options) =>
      touchDialogHelpers.getDialogBoxOptionsDefault(content, options, {
        withLeftRightTabs: true,
        closeCallback: done,
        self: 'owner',
      }),
    '<div id="maindiv"></div>',
  )
  // The button given by `open` is gone, and the width of 300 has given way to 90% of the window's.
  expect([element('#own'), dialog.frame.offsetWidth]).toEqual([null, Math.round(0.9 * innerWidth)])
  element('.touch-tab-panel > :last-child').click()
  expect([element('#maindiv').style.left, element('.selected').textContent]).toEqual(['-100%', 'Right'])
  element('.btn-done a').click()
  // The link passes `self` to the callback and leaves the dialog open; closing is up to the owner.
  expect([done.mock.calls, dialog.isOpen]).toEqual([[['owner']], true])
  element('.btn-cancel a').click()
  expect(closed).toHaveBeenCalledOnce()
})

test('a page with one half only gets no tabs', () => {
  layoutData.isMobile = true
  open(
    (content, options) => touchDialogHelpers.getDialogBoxOptionsDefault(content, options, { withLeftRightTabs: true }),
    '<div class="rightdivOnly"></div>',
  )
  expect(element('.touch-tab-panel')).toBeNull()
})

test('OK of the action box presses the control of its id; Cancel removes the box unheard', () => {
  const { dialog, closed } = open(
    (_, options) => touchDialogHelpers.getActionBoxOptionsDefault(options, 'confirm', true),
    '<input type="checkbox" id="confirm">',
  )
  element('.btn-confirm').click()
  // The checkbox and the OK button share the id "confirm". The press is passed on to the checkbox,
  // and `dontClose` keeps the box open.
  expect([element('input').matches(':checked'), dialog.isOpen]).toEqual([true, true])
  element('#btn-cancel').click()
  expect([dialog.isOpen, closed.mock.calls]).toEqual([false, []])
})
