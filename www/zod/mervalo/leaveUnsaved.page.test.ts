/*
 * Checks that the button added by `addWayOut` can be reached although 30 errors fill the summary,
 * and that showing the errors again removes it.
 */
import { afterEach, expect, test } from 'vitest'
import { addWayOut } from './leaveUnsaved.ts'

afterEach(() => document.body.replaceChildren())

test('the way out of a page with many errors is in reach without scrolling', async () => {
  const errors = Array.from({ length: 30 }, (_, place) => `Field ${place}: is missing`)
  zavInstance.showValidationErrors({}, errors)
  addWayOut('page.leaveUnsaved')
  const button = document.querySelector<HTMLElement>('#summaryValidation .webButton')!
  // Gives the topmost element at the button's centre. Outside the viewport this is null, and under
  // a covering element it is that element, so only a visible, uncovered button passes.
  const touched = () => {
    const { left, top, width, height } = button.getBoundingClientRect()
    return document.elementFromPoint(left + width / 2, top + height / 2)
  }
  // Polled, since the layout may need a moment to settle.
  await expect.poll(touched).toBe(button)

  zavInstance.showValidationErrors({}, errors)
  expect(button.isConnected).toBe(false)
})
