/*
 * Checks the fields for the bidding time on a hand-made tab: which hours the buttons ask for, and
 * in which order saves leave the page. The stubs record their calls, and the tests compare those
 * records with what a user clicked or typed.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { leave, showPage, type } from '../../testing/showPage.ts'
import { SALVAGE_VALID_UNTIL_OPTIONS } from '../tab/salvageRecord.ts'
import ValidityFields from './ValidityFields.vue'

test('each button of the bidding time asks for its own hours', async () => {
  const calculateDateTimeForRequest = vi.fn(async (_offset: { code: number }) => {})
  const tab = {
    calculateDateTimeForRequest,
    salvageData: {},
    salvageValidUntilOptionType: ref(SALVAGE_VALID_UNTIL_OPTIONS.CONCRETE_DATE.code),
    expireWarning: ref(false),
    markOf: () => ({}),
    resetUnselectedValidUntilOption: async () => {},
  }
  const page = await showPage(ValidityFields, { props: { tab, readOnly: false } })
  onTestFinished(page.close)
  const buttons = [...page.root.querySelectorAll<HTMLElement>('.salvage-actions button')]
  for (const button of buttons) button.click()
  const asked = calculateDateTimeForRequest.mock.calls.map(([{ code }]) => String(code))
  // Takes the digits out of each label, so a button that reads "48 h" must have asked for 48.
  expect(asked).toEqual(buttons.map(({ innerText }) => innerText.replaceAll(/\D/g, '')))
  // Without this, a page that shows no buttons would pass with two empty lists.
  expect(asked).toHaveLength(3)
})

test('hours that were corrected reach the server before the choice of a date, which removes them', async () => {
  // Stays open until the date has been chosen, so the click falls while a save is still
  // unanswered.
  const answer = Promise.withResolvers<void>()
  const sent: unknown[] = []
  const tab = {
    salvageData: reactive({}),
    salvageValidUntilOptionType: ref(SALVAGE_VALID_UNTIL_OPTIONS.TIME_SPAN.code),
    expireWarning: ref(false),
    markOf: () => ({}),
    async patch(_name: string, hours: number) {
      sent.push(hours)
      await answer.promise
    },
    resetUnselectedValidUntilOption: async (code: string) => void sent.push(code),
  }
  const page = await showPage(ValidityFields, { props: { tab, readOnly: false } })
  onTestFinished(page.close)
  for (const hours of ['12', '24']) {
    await type(page.root.querySelector('#valid_for_hours')!, hours)
    await leave(page.root.querySelector('#valid_for_hours')!)
  }
  page.root.querySelector<HTMLElement>('input[type="radio"]:not(:checked)')!.click()
  answer.resolve()
  // Had the choice not waited, its code would stand before the 24.
  await expect.poll(() => sent).toEqual([12, 24, SALVAGE_VALID_UNTIL_OPTIONS.CONCRETE_DATE.code])
})
