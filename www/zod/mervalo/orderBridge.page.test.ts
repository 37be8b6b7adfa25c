/*
 * Tests the parts basket through its buttons, against queued server replies. The helper open
 * starts the basket in a mode and returns the requests made; the tests then click and wait for
 * what the dialog or the page shows. One reply is used up by each request, so their order in a
 * call must match the order of the steps, beginning with the basket itself.
 */
import { expect, test, vi } from 'vitest'
import { provide } from '../modules.ts'
import { answeringPage } from '../testing/answeringPage.ts'
import { element, idsAt, textAt } from '../testing/partsOrders.ts'
import { orderBridge } from './orderBridge.ts'

const partners = [{ shopName: 'A', url: 'https://a.example' }]
/**
 * Buttons are locked while a request runs, so waiting for this list also waits for the end of the
 * request.
 */
const buttons = () => idsAt('dialog footer button:enabled').map((id) => id.replace('orderBrigeBtn', ''))

async function open(mode: number, ...replies: object[]) {
  const requests = answeringPage(() => replies.shift(), { data: {} })
  await orderBridge.create(document.body, { mode })
  return requests
}

test('one opening leads from Send over a second try to fetch to the calculation', async () => {
  const recalculate = vi.fn()
  provide('vehicleRepair.calcResultMain', { recalculate })
  const fetched = { mode: 2, completedOrder: { partsItems: [{ description: 'Door', isSelected: true }] } }
  const sent = { error: {}, accessToken: 't', mode: 1 }
  const requests = await open(0, { partners }, sent, { error: 'Not yet', mode: 1 }, fetched, { canCalculate: true })
  element('#orderBrigeBtnSend')!.click()
  await expect.poll(buttons).toEqual(['Cancel', 'Fetch'])
  const isOut = () => Boolean(element('.orderIsOut'))
  element('#orderBrigeBtnFetch')!.click()
  await expect.poll(() => textAt('#progressbar')).toBe('Not yet')
  expect(isOut()).toBe(true)
  element('#orderBrigeBtnFetch')!.click()
  await expect.poll(buttons).toEqual(['Cancel', 'Calculate'])
  expect(isOut()).toBe(false)
  // The first click changes the tick and brings the warning up; the second restores the tick and
  // hides it again.
  const isWarningAfterClick = () => {
    element('#tblThirdPartner input')!.click()
    return !element('#orderBridgeWarning')!.hidden
  }
  expect([isWarningAfterClick(), isWarningAfterClick()]).toEqual([true, false])
  element('#orderBrigeBtnCalculate')!.click()
  await expect.poll(() => recalculate.mock.calls).toEqual([[]])
  // Sending and fetching name no mode on this page. The 2 at the end is the mode that the
  // successful fetch returned.
  expect(requests.map(({ mode }) => mode)).toEqual(['0', undefined, undefined, undefined, '2'])
  expect([requests[4]!.linkParts, zavInstance.data, element('dialog')]).toEqual([
    'Door# # # # # #0',
    { partLinkMode: 0 },
    null,
  ])
})

// An error or an empty partner list leaves only Cancel, and so does mode 3, for which the page has
// no buttons. The tags in the first error must appear as plain text.
test.each([
  [0, { error: '<b>No</b>' }, '<b>No</b>'],
  [0, { partners: [] }, 'No partner'],
  [3, { partners }, 'a.example'],
])('mode %d with %j can only be closed', async (mode, basket, text) => {
  await open(mode, basket)
  expect([buttons(), textAt('#orderBridgePartsKorb')]).toEqual([['Cancel'], expect.stringContaining(text)])
})

test("the server's step counts before the page's, and a double tap takes only one step", async () => {
  // The page asks with mode 0, but the basket answers with 1, so Fetch is offered at once.
  const requests = await open(0, { partners, mode: 1 }, { mode: 2, completedOrder: { partsItems: [] } })
  element('#orderBrigeBtnFetch')!.click()
  await expect.poll(buttons).toEqual(['Cancel', 'Calculate'])
  // A detail of 2 marks the second tap. The count stays at two requests: opening and fetching.
  element('#orderBrigeBtnCalculate')!.dispatchEvent(new MouseEvent('click', { detail: 2 }))
  expect([buttons(), requests.length]).toEqual([['Cancel', 'Calculate'], 2])
})

test.each([
  [{ error: 'The partner is closed' }, 'The partner is closed'],
  [{ accessToken: 't', mode: 1 }, 'The order was sent'],
])('%j is told also when the basket was closed before it came', async (reply, text) => {
  await open(0, { partners }, reply)
  element('#orderBrigeBtnSend')!.click()
  // Cancel comes while the sending is still under way, so its outcome has to appear on the page.
  element('#orderBrigeBtnCancel')!.click()
  await expect.poll(() => textAt('#summaryValidation')).toContain(text)
})

test('a case for customer service takes the place of the basket', async () => {
  await open(2, { partners }, { error: 'vehicleRepair.message.error.cutomerService' })
  element('#orderBrigeBtnCalculate')!.click()
  await expect.poll(() => textAt('#orderBridgePartsKorb')).toMatch(/^The parts could not.*service\.$/)
})
