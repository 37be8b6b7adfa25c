/*
 * Runs the order dialog in a real browser against a page that answers its requests and records
 * them. The tests follow an order from reading the dossier to the message about the receipt, and
 * check that neither a double click, a blocked dossier nor a held key sends an order too many.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { answeringPage } from '../../testing/answeringPage.ts'
import { element, idsAt, textAt } from '../../testing/partsOrders.ts'
import { sparePartOrderDialog as dialog } from './sparePartOrderDialog.ts'

const dossier = {
  error: '',
  revudadePartners: [{ partnerName: 'A' }, { partnerName: 'B' }],
  sparePartsData: [{ cakpBenn: 'Door' }],
}

test.each([
  [{ responseStatus: 200 }, 'The order was sent. Answer of the partner: 200'],
  [{ responseStatus: 200, partnerName: 'B', orderNumber: '7-1' }, 'Order 7-1 was sent to B.'],
  [{ responseStatus: 503 }, 'The partner has not taken the order. (503)'],
  [{ error: '<b>Closed</b>', title: 'No' }, '<b>Closed</b>'],
])('one order goes to the chosen partner, %j is told, and a refusal leaves the choice open', async (receipt, text) => {
  // Reading gets the dossier; sending gets the receipt of the case at hand.
  const requests = answeringPage(({ mode }) => (mode === 'read' ? dossier : receipt))
  await dialog.showSparePartOrderDialog()
  // The second dialog must take the place of the first, so just one OK button is left.
  await dialog.showSparePartOrderDialog()
  expect(idsAt('#dlgBtnOk')).toHaveLength(1)
  await page.getByRole('combobox').selectOptions('B')
  await userEvent.type(page.getByRole('searchbox'), 'Do{Enter}')
  element('#dlgBtnOk')!.click()
  // The first click has disabled the button, so this one must do nothing.
  element('#dlgBtnOk')!.click()
  await expect.poll(() => textAt('.calcResultMsgDlg')).toBe(text)
  // The first two requests are the readings. Partner B is sent as "1", its index in the list.
  expect(requests.slice(2)).toMatchObject([{ mode: 'send', partner: '1' }])
  // After a success the dialog is gone and with it the select; after a refusal B is still chosen.
  await expect.poll(() => element('select')?.value).toBe(text.includes('was sent') ? undefined : '1')
})

test('an answer without the empty error blocks the order, also for Return; a note replaces the choice', async () => {
  const requests = answeringPage(() => ({}))
  // The error is undefined, not empty, which is enough to block. The note looks like markup but
  // must appear as plain text.
  dialog.createDialog({ ...dossier, error: undefined, extCustNoFromUrl: '<img src=x>' })
  element('#sparePartOrderDialog')!.focus()
  await userEvent.keyboard('{Enter}')
  expect([requests, element('#dlgBtnOk')!.disabled, element('select')]).toEqual([[], true, null])
  expect([textAt('.calcResultWarning'), textAt('.calcResultNote')]).toEqual([
    expect.stringContaining('Nothing can'),
    '<img src=x>',
  ])
})

test('a Return that is still held from the opening orders nothing', async () => {
  const requests = answeringPage(() => ({}))
  const opener = document.body.appendChild(document.createElement('button'))
  opener.addEventListener('click', () => dialog.createDialog(dossier))
  opener.focus()
  // Three keydowns without a release: the first opens the dialog, the others are repeats that
  // reach it.
  await userEvent.keyboard('{Enter>3/}')
  expect(requests).toEqual([])
  // A fresh press does order.
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => requests).toMatchObject([{ mode: 'send' }])
})
