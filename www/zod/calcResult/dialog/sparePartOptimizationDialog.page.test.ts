/*
 * Plays the whole way through the part dialogs, from the choice of a profile to the stored
 * selection, with a server that answers by action. Some tests enter at the profile, others open
 * the table of parts directly with ready data. The three sums serve as the measure of which parts
 * are chosen.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { alternatives, element, textAt } from '../../testing/partsOrders.ts'
import { sparePartOptimizationDialog as dialog } from './sparePartOptimizationDialog.ts'

/**
 * A decimal comma becomes a point, so the expected sums hold for either way of writing.
 */
const sums = () => ['#partsSummary', '#amSummary', '#amSavings'].map((id) => textAt(id)?.replace(',', '.'))

test('from the profile to the stored choice, which outlasts a search, a refusal and a failure', async () => {
  // One answer for each press of OK: a refusal, a failure, then success.
  const saved = [{ error: '<b>Locked</b>', title: 'No' }, outOfOrder(), {}]
  const answers: Record<string, () => unknown> = {
    // Keys that look like whole numbers are listed in ascending order, however they are written
    // here. So 3 comes first, and it is the profile sent below.
    listSpoProfiles: () => ({ 7: 'Seven', 3: 'Three' }),
    getDatabases: () => [],
    findAlternatives: alternatives,
    saveSpoSelection: () => saved.shift(),
  }
  const requests = answeringPage(({ action }) => answers[action!]!())
  const callback = vi.fn()
  await dialog.showProfileSelection(1, 'D', null, callback)
  // No price dates were given, so there is no field for one. The missing registration date brings
  // the warning.
  expect([element('#priceDate'), textAt('.spoWarning')]).toEqual([null, expect.stringContaining('first registration')])
  element('#dlgBtnOk')!.click()
  await expect.poll(sums).toEqual(['305.00', '245.00', '60.00'])
  expect(requests.at(-1)).toMatchObject({ baseCalcType: '1', profileId: '3', priceDate: '' })
  // Markup in the data must appear as plain text.
  expect(textAt('.spoPartRow')).toContain('<i>Dealer</i>')

  // Taking the dearer part raises the sum from 245 to 335, which is 30 more than the original 305,
  // so the saving turns negative.
  element('.noSavings.suppressed.PRICE_TRESHOLD_MAX .spoPartNo')!.click()
  expect(sums()).toEqual(['305.00', '335.00', '-30.00'])
  await page.getByRole('searchbox').fill('Clip')
  await expect.poll(() => element('.spoPartRow')).toBeNull()
  const ok = element('#spoDlgBtnOk')!
  ok.click()
  await expect.poll(() => textAt('.calcResultMsgDlg')).toBe('<b>Locked</b>')
  element('#btnExtSelOK')!.click()
  await expect.poll(() => ok.disabled).toBe(false)
  ok.click()
  await expect.poll(() => ok.disabled).toBe(false)
  // After a refusal and a failure the dialog is still there, and nobody has been told of a stored
  // choice.
  expect([ok.isConnected, callback.mock.calls]).toEqual([true, []])
  ok.click()
  await expect.poll(() => ok.isConnected).toBe(false)
  // The part chosen before the search is sent, although the search had hidden its row.
  expect(requests.at(-1)).toMatchObject({ spoFile: '{"OE-1":"dear"}', spoProfileId: '3' })
  expect(callback.mock.calls).toEqual([[{ forceRecalculate: true, variantSpo: 1 }, 'calculation']])
})

// A known profile is chosen again; an unknown one, such as 9, gives way to the first in the list.
test.each([
  ['7', '7'],
  ['9', '3'],
])('who has chosen parts by the profile %s begins with %s', async (last, first) => {
  answeringPage(({ action }) => (action === 'getDatabases' ? [] : { 7: 'Seven', 3: 'Three' }))
  await dialog.showProfileSelection(1, 'D', 0, null, last)
  expect(element<HTMLSelectElement>('#selectedProfile')!.value).toBe(first)
  element('#dlgBtnCancel')!.click()
})

test('a part that the user has kept before stays in spite of a proposed alternative', () => {
  answeringPage(() => ({}))
  const found = alternatives()
  // Marked before the dialog opens, as the first sums already depend on it: the part stays at 305
  // and nothing is saved.
  found.parts![0]!.isUsersChoice = true
  dialog.showSPODialog(found, '1')
  expect(sums()).toEqual(['305.00', '305.00', '0.00'])
})

test('a country without a profile is told', async () => {
  answeringPage(({ action }) => (action === 'getDatabases' ? [] : {}))
  await dialog.showProfileSelection(1, 'PL', 0)
  expect([element('#profileSelection'), textAt('.calcResultMsgDlg')]).toEqual([
    null,
    expect.stringContaining('no profile'),
  ])
})

test('the information says why a part is suppressed, loads no strange picture, and closes alone', async () => {
  answeringPage(() => ({}))
  dialog.showSPODialog(alternatives(), '1')
  element('.suppressed .spoInfo')!.focus()
  await userEvent.keyboard('{Enter}')
  // The popover opens by keyboard alone. The Escape that follows may close only the popover, not
  // the dialog beneath it.
  expect(textAt('.spoPartInfo:popover-open')).toMatch(/^Too expensive\n.*No picture/)
  await userEvent.keyboard('{Escape}')
  expect([element('.spoPartInfo:popover-open'), element('#spoDialog')?.isConnected]).toEqual([null, true])
})
