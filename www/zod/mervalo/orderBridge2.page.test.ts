/*
 * Runs the order dialog in a real browser against canned server replies. Each test queues the
 * replies in the order in which the page will ask for them, then clicks through the views by
 * element id and checks both what is shown and what was sent. Replies arrive asynchronously, so
 * texts that depend on one are polled, while what follows from a click alone is checked at once.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { provide } from '../modules.ts'
import { answeringPage, outOfOrder } from '../testing/answeringPage.ts'
import { element, idsAt, textAt } from '../testing/partsOrders.ts'
import { orderBridge2 } from './orderBridge2.ts'
import type { ZavOrderData } from './orderBridge2/orderFormula.ts'

/**
 * The two differ in what they set off: the first asks for consent before sending, the second turns
 * sending into an export and fetching into the import of a file.
 */
const [online, byFile] = [
  { value: 1, desc: 'Online', consentRequired: true },
  { value: 2, desc: 'By file', useFile: true },
]
/**
 * An order as the server gives it back. The description stays "Open" whatever the status number,
 * so a test that looks for another text has to replace the status.
 */
const stored = (id: number, mode: number, status: number, partner: ZavOrderData['partner']): ZavOrderData => ({
  id,
  orderNumber: `N${id}`,
  mode: { value: mode },
  status: { value: status, desc: 'Open' },
  partner,
  orderItems: [{ partNumber: 'P' }],
})

/** The replies are those after the list. */
async function open(orders: ZavOrderData[], replies: object[] = [], container?: HTMLElement) {
  // The list is the first request of every start, so its reply leads the queue; each further
  // request takes the next one.
  const answers = [{ orders, partners: [online, byFile] }, ...replies]
  const requests = answeringPage(() => answers.shift())
  await orderBridge2.create(document.createElement('div'), { id: '7', container })
  // A function, since requests go on being added after the start. Those without an order, such as
  // the reading of the list, are left out; the mode is kept as sentAs, beside the order's own
  // mode.
  return () => requests.flatMap(({ orderData, mode }) => (orderData ? { ...JSON.parse(orderData), sentAs: mode } : []))
}

/**
 * Ticking an order replaces the buttons, so the open button may be looked up only after the tick.
 * An order that is already ticked would lose its tick here.
 */
function openOrder(id: number): void {
  element(`[orderId="${id}"]`)!.click()
  element('#obOpenBtn')!.click()
}

/**
 * Waits for the text first, as the message may depend on a reply. The click then lets the code
 * that awaits the message go on.
 */
async function closeMessage(text: string): Promise<void> {
  await expect.poll(() => textAt('#obMessageText')).toContain(text)
  await userEvent.click(element('#obMessageOkBtn')!)
}

// The list is empty, so the start goes straight to a new order. The first send is refused and
// leaves the order view in place; the second is confirmed, adds N5 to the list and brings the text
// about N4.
test('a new order is sent with consent, with the ticked one of two equal parts, and can be changed after a refusal', async () => {
  const orderItems = [{ partNumber: 'P', isSelected: true }, { partNumber: 'P' }]
  const fresh = { id: 5, mode: { value: 0 }, partner: null, vin: '', orderItems }
  const sent = await open(
    [],
    [fresh, { error: 'Closed' }, { zavOrderData: stored(5, 1, 0, online), origin: 'Return N4' }],
  )
  element('#obSendBtn')!.click()
  await closeMessage('Choose a partner')
  await page.getByRole('combobox').selectOptions('By file')
  expect(textAt('#obSendBtn')).toBe('Export')
  await page.getByRole('combobox').selectOptions('Online')
  await page.getByRole('textbox').fill('WNVAL15C0N2090101')
  // At first only the first part is ticked. Ticking all and then unticking the first leaves just
  // the second, which the equal part numbers could not tell apart; the request has to show it by
  // position.
  element('#obPartsSelectAll')!.click()
  element('.obPartsCheck')!.click()
  expect(element<HTMLInputElement>('#obPartsSelectAll')!.checked).toBe(false)
  for (const answer of ['Closed', 'Order sent']) {
    expect(idsAt('#obOrderDiv [disabled]')).toEqual([])
    element('#obSendBtn')!.click()
    // The first click is still waiting for the consent, so this one must do nothing: one question
    // is open, not two. Its OK button stays disabled until the box is ticked.
    element('#obSendBtn')!.click()
    expect(idsAt('#obMessageOkBtn:disabled')).toHaveLength(1)
    element('#obMessageCheck')!.click()
    element('#obMessageOkBtn')!.click()
    await closeMessage(answer)
  }
  const order = {
    sentAs: '0',
    partner: online,
    vin: 'WNVAL15C0N2090101',
    orderItems: [{ isSelected: false }, { isSelected: true }],
  }
  // Both attempts carry the same order, so the refusal has lost nothing of what was entered.
  expect(sent()).toMatchObject([order, order])
  expect(textAt('#obOrderListTable tbody')).toContain('N5')
  expect(textAt('#onOrderListDiv')).toContain('Return N4')
})

// The lost answer puts the order book in doubt, so cancelling reads the list again. The first
// reading fails and the order stays open; the second succeeds and shows N5. The received number
// "V" would not pass as typed input, but a number that came with the order isn't checked.
test('after a send without an answer the list is read again, and never shown as it was', async () => {
  const fresh = { id: 5, mode: { value: 0 }, partner: byFile, vin: 'V', orderItems: [{ isSelected: true }] }
  const unreachable = new Response('Unreachable', { status: 502 })
  await open([], [fresh, outOfOrder(), unreachable, { orders: [stored(5, 1, 0, byFile)] }])
  await userEvent.click(element('#obSendBtn')!)
  await expect.poll(() => textAt('#summaryValidation')).toContain('Out of order')
  await userEvent.click(element('#obCancelBtn')!)
  await expect.poll(() => textAt('#summaryValidation')).toContain('Unreachable')
  await userEvent.click(element('#obCancelBtn')!)
  await expect.poll(() => textAt('#obOrderListTable tbody')).toContain('N5')
})

// The message comes in place of the order view, so the dialog is never opened.
test('without orders and parts there is only a message', async () => {
  await open([], [{ id: 1, orderItems: [] }])
  expect([element('#obDiv'), textAt('#obMessageText')]).toEqual([null, expect.stringContaining('no parts')])
})

test('the list has one chosen order at most, and none after the filter has changed', async () => {
  const sent = await open(
    [stored(1, 9999, 2, null), stored(2, 1, 0, byFile)],
    [{ zavOrderData: { ...stored(2, 1, 1, byFile), status: { value: 1, desc: 'Answered' } } }],
  )
  // Label and state together: the label follows the partner's useFile, the state follows whether
  // an order is ticked.
  const statusButton = () => [textAt('#obStatusBtn'), element('#obStatusBtn')!.disabled]
  element('[orderId="2"]')!.click()
  element('[orderId="1"]')!.click()
  // Order 1 has no partner, hence the label for checking; ticking it has unticked order 2.
  expect([idsAt('input:checked').length, statusButton()]).toEqual([1, ['Check status', false]])
  await page.getByRole('combobox').selectOptions('By file')
  expect([element('[orderId="1"]'), statusButton()]).toEqual([null, ['Change status', true]])
  element('#obOpenBtn')!.click()
  await closeMessage('Tick an order')
  openOrder(2)
  // With status 0 the order can't be fetched yet. After the status check it has status 1, and the
  // same button is enabled below.
  expect(idsAt('#obOrderDiv [disabled]')).toEqual(['obPartnersSelect', 'obFetchBtn'])
  element('#obCancelBtn')!.click()
  openOrder(1)
  expect(idsAt('.obActionButton')).toEqual(['obCancelBtn'])
  element('#obCancelBtn')!.click()
  element('[orderId="2"]')!.click()
  element('#obStatusBtn')!.click()
  await expect.poll(() => textAt('#obOrderListTable tbody')).toContain('Answered')
  // The order is still ticked. The second half of a double tap must not reach the next view.
  expect(statusButton()).toEqual(['Change status', false])
  element('#obOpenBtn')!.click()
  // A detail of 2 marks the second click of a double tap, which the button ignores although it is
  // enabled.
  element('#obFetchBtn')!.dispatchEvent(new MouseEvent('click', { detail: 2, bubbles: true }))
  expect(idsAt('#obImportFile')).toEqual([])
  expect([element('#obFetchBtn')!.disabled, sent()]).toMatchObject([false, [{ id: 2, sentAs: '4' }]])
})

// Here the text comes with the list itself, not with the reply to a sent order as in the first
// test.
test('the list says what is on order in vain, whichever order is opened next', async () => {
  answeringPage(() => ({ orders: [stored(5, 1, 0, online)], partners: [online], origin: 'Return the door' }))
  await orderBridge2.create(document.createElement('div'), { id: '7' })
  expect(textAt('#onOrderListDiv')).toContain('Return the door')
})

test('only a spreadsheet is imported; an embedded widget stays after the calculation', async () => {
  const recalculate = vi.fn()
  provide('vehicleRepair.calcResultMain', { recalculate })
  const container = document.body.appendChild(document.createElement('div'))
  // One reply for the import and one for the calculation. The refused file and the cancelled
  // question must send nothing, or they would use these up.
  const replies = [{ zavOrderData: stored(2, 2, 1, byFile) }, { canCalculate: true }]
  const sent = await open([stored(2, 1, 1, byFile)], replies, container)
  async function importFile(name: string, type: string): Promise<void> {
    await userEvent.click(element('#obFetchBtn')!)
    const transfer = new DataTransfer()
    // The bytes 0, 255 and 128 are no valid text, so they arrive as "AP+A" only if the file is
    // read byte by byte.
    transfer.items.add(new File([new Uint8Array([0, 255, 128])], name, { type }))
    element<HTMLInputElement>('#obImportFile')!.files = transfer.files
    element('#oImportOkBtn')!.click()
  }
  openOrder(2)
  await importFile('answer.txt', 'text/plain')
  await closeMessage('Please select an excel file to import')
  // As it comes from a computer without a program for it.
  await importFile('answer.XLSX', '')
  await page.getByRole('button', { name: 'Calculation' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Calculation' }).click()
  await closeMessage("partner's prices")
  // Called once and without arguments, although the calculation was asked for twice: the first
  // time was cancelled.
  await expect.poll(() => recalculate.mock.calls).toEqual([[]])
  expect(sent()).toMatchObject([{ sentAs: '1', dataFile: 'AP+A' }, { sentAs: '2' }])
  // Closing after the calculation affects only a dialog, and with a container there is none.
  expect(container.querySelector('#obOrderDiv')).not.toBeNull()
})
