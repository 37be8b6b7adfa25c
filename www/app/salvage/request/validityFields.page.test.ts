import { expect, onTestFinished, test, vi } from 'vitest'
import { ref } from 'vue'
import { showPage } from '../../testing/showPage.ts'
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
  expect(asked).toEqual(buttons.map(({ innerText }) => innerText.replaceAll(/\D/g, '')))
  expect(asked).toHaveLength(3)
})
