/*
 * Drives the part search dialog in a real browser, from the button in the grid of spare parts to
 * the recalculation that follows a change. A simulated server answers the requests and records
 * them, so the tests check both what the user sees and what was sent. Much of it concerns where a
 * price comes from: typed by hand, taken from a chosen row, or left over from another part. The
 * tests share one part and one list of hits, and a dialog still open is cancelled after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { Fields } from '../../../../testing/answeringPage.ts'
import { resultPage } from '../page.ts'
import { dataWith, find, rowTexts, showResult } from '../testing/resultPage.ts'

/**
 * `capmEtSearch` fills the search field, while `capmEt` is the old number a change is compared
 * with: 'AB 1' without its blank, so AB1.
 */
const door = { id: 'door', isInCadv: true, cakpRc: 'E', cakpDvn: 5010, capmEt: 'AB 1', capmEtSearch: ' (ABC)' }
const sparePart = { hasSparePart: true, sparePartData: [door] }
/**
 * The second hit has `prices` in place of `price`, a blank in its number that is dropped on
 * sending, and tags that must appear as text.
 */
const listed = [
  { etn: 'AB1', desc: 'Door', price: 612 },
  { etn: 'X 2', merk: 'Other', desc: '<b>Used</b>', prices: [1234.5] },
]

const input = (id: string) => find<HTMLInputElement>(`#${id}`)
const isOkEnabled = () => !input('dlgBtnOk').disabled
const clickRow = (index: number) => find(`#tblSearchParts [data-rowid="${index}"]`).click()
const notice = () => find('#summaryValidation')?.textContent

/** `answers` are those to the requests after the first search. */
async function open(...answers: unknown[]): Promise<Fields[]> {
  // The first search is told by its process number, which later searches lack. Recalculations have
  // a fixed answer; other requests take the next of `answers`, so their order matters.
  const requests = showResult({ sparePart }, ({ action, dvn }) => {
    if (action === 'recalculate') return { updData: dataWith({ sparePart }) }
    return action === 'searchPart' && dvn ? listed : answers.shift()
  })
  find('#tblSparePartMain .viewEntity').click()
  await expect.poll(() => find('#searchPartD'), { timeout: 20_000 }).not.toBeNull()
  return requests
}

// The dialog would otherwise stay open into the next test. Where it has closed already, nothing is
// clicked.
afterEach(() => find('#dlgBtnCancel')?.click())

test('opens with the row’s number and what was found, and holds the page still meanwhile', async () => {
  const requests = await open()
  expect(requests).toMatchObject([{ etn: 'ABC)', dvn: '5010' }])
  expect(rowTexts('#tblSearchParts tbody tr')).toEqual(['AB1|Door|612,00', 'X 2|<b>Used</b>|1.234,50'])
  const search = input('txtSearchText')
  // A selection start of 4 is the end of 'ABC)', so the user can type on at once. OK is off, as no
  // row and no price is given.
  expect([document.activeElement, search.value, search.selectionStart, isOkEnabled()]).toEqual([
    search,
    'ABC)',
    4,
    false,
  ])
  expect(document.documentElement.style.overflow).toBe('hidden')
  input('dlgBtnCancel').click()
  expect(document.documentElement.style.overflow).toBe('')
})

test('only a price enables OK, and what is typed stays as it is', async () => {
  await open()
  // A comma counts as decimal sign and allows two digits after it, while the dot in '1.234' groups
  // thousands. 'NaN' must be refused as text, because `changeSparePartPrice` takes it for "no
  // price". The key 0 is tried first, as JavaScript lists integer keys before others.
  const verdicts = {
    '12,345': false,
    '1234,5': true,
    '1.234': true,
    0: true,
    '-1': false,
    '1.234,55': true,
    '1000000000,01': false,
    NaN: false,
  }
  for (const [text, isPrice] of Object.entries(verdicts)) {
    await userEvent.fill(input('txtManualPrice'), text)
    expect([input('txtManualPrice').value, isOkEnabled(), find('#manualPriceError').hidden]).toEqual([
      text,
      isPrice,
      isPrice,
    ])
  }
})

test('a refused price stays in the dialog; an accepted one is calculated, and its row marked', async () => {
  const requests = await open({ error: 'Too expensive', title: 'Refused' }, { etn: 'AB1', price: 12.5 })
  await userEvent.fill(input('txtManualPrice'), '12.50')
  await userEvent.click(input('dlgBtnOk'))
  await expect.poll(notice).toMatch(/Refused\s+Too expensive/)
  // No number was chosen, so `etn` is empty, and the comparison in `changeSparePartPrice` stops
  // there with the empty text for `notSame`.
  expect(requests.slice(1)).toMatchObject([{ etn: '', etnOld: 'AB1', rc: 'E', price: '12.50', notSame: '' }])
  await userEvent.click(input('dlgBtnOk'))
  await expect.poll(() => find('#tblSparePartMain_door').className).toBe('ui-state-highlight')
  // Request 0 is the search, 1 the refused price, 2 the accepted one; the recalculation follows as
  // 3, once the dialog is gone.
  expect([find('#searchPartD'), requests[3]!.action]).toEqual([null, 'recalculate'])
})

test('a row gives its number and price, which stay when it is unselected', async () => {
  const requests = await open({ etn: 'X2', price: 1234.5 })
  clickRow(1)
  // The second click unselects the row, but its number and price stay in the fields, so OK remains
  // enabled.
  clickRow(1)
  expect([find('.selected'), input('txtSearchText').value, isOkEnabled()]).toEqual([null, 'X 2', true])
  clickRow(0)
  clickRow(1)
  input('dlgBtnOk').click()
  await expect.poll(() => requests[2]?.action).toBe('recalculate')
  // X2 and AB1 do not contain one another, hence `notSame`. The price goes out with a dot and two
  // places, however the field shows it.
  expect(requests[1]).toMatchObject({ etn: 'X2', merk: 'Other', price: '1234.50', notSame: 'true' })
})

// Z9 differs from AB1, so it is sent, with 'NaN' although the hit itself costs 5. TW-AB1 contains
// AB1 and counts as the same number; without a price there is nothing to send.
test.each([
  ['Z9', [{ etn: 'Z9', price: 'NaN', notSame: 'true' }]],
  ['TW-AB1', []],
])('the single hit %s is taken without the price of a row chosen before', async (etn, changes) => {
  // The answers in turn: a refused search, the single hit, and the reply to the change, which the
  // case TW-AB1 does not use.
  const requests = await open({ error: 'No catalogue' }, [{ etn, price: 5 }], { etn, price: 5 })
  clickRow(0)
  await userEvent.fill(input('txtSearchText'), etn)
  await userEvent.keyboard('{Enter}')
  await expect.poll(notice).toContain('No catalogue')
  // A refused search leaves the earlier hits in place.
  expect(rowTexts('#tblSearchParts tbody tr')).toHaveLength(2)
  input('btnSearchEtn').click()
  // A single hit is marked without a click.
  await expect.poll(() => rowTexts('#tblSearchParts .ui-state-highlight')).toEqual([`${etn}||5,00`])
  input('dlgBtnOk').click()
  await expect.poll(() => find('#searchPartD')).toBeNull()
  expect(requests.filter(({ action }) => action === 'changeSparePartPrice')).toMatchObject(changes)
  if (changes.length > 0) await expect.poll(() => find('#tblSparePartMain .ui-state-highlight')).not.toBeNull()
  else expect(notice()).toContain('Nothing was changed')
})

test('the price of a row goes to no other part: neither when it is unselected, nor when another number is typed', async () => {
  const requests = await open({ etn: 'X2', price: 1234.5 })
  clickRow(1)
  // Typing another number drops both the selection and the price that came with it.
  await userEvent.fill(input('txtSearchText'), 'Z9')
  expect([find('.selected'), input('txtManualPrice').value, isOkEnabled()]).toEqual([null, '', false])
  // Selected and unselected again: the price sent is still that of X 2, since the number in the
  // field is its own.
  clickRow(1)
  clickRow(1)
  input('dlgBtnOk').click()
  await expect.poll(() => requests[1]).toMatchObject({ etn: 'X2', price: '1234.50' })
  await expect.poll(() => requests[2]?.action).toBe('recalculate')
})

test('a part without a price keeps a typed price, but not that of another row', async () => {
  showResult({ sparePart }, () => [...listed, { etn: 'N3' }])
  await resultPage().searchPart('', 'E', 5010, '0')
  // Row 0 brings its price into the field. Row 2 has none and must clear it, or N3 would be
  // changed at the price of AB1.
  clickRow(0)
  clickRow(2)
  expect([input('txtManualPrice').value, isOkEnabled()]).toEqual(['', false])
  clickRow(2)
  // Typed by hand with no row selected, so the price belongs to the user and survives the choice
  // of N3.
  await userEvent.fill(input('txtManualPrice'), '80')
  clickRow(2)
  expect([input('txtManualPrice').value, isOkEnabled()]).toEqual(['80', true])
})

test('a refused first search opens nothing', async () => {
  showResult({ sparePart }, () => ({ error: 'No catalogue' }))
  // Called directly, because `open` waits for a dialog that must not appear here.
  await resultPage().searchPart(null, 'E', 5010, '0')
  expect([find('#searchPartD'), notice()]).toEqual([null, expect.stringContaining('No catalogue')])
})

test('Enter on the on-screen keyboard searches, and closing it otherwise does not', async () => {
  const requests = showResult({ sparePart, isHasVirtualKeyboard: true }, () => listed)
  await resultPage().searchPart('AB', 'E', 5010, '0')
  const enterKey = () => find('[data-skbtn="{enter}"]')
  async function openKeyboard(): Promise<void> {
    await userEvent.click(input('txtSearchText'))
    await expect.poll(enterKey, { timeout: 20_000 }).not.toBeNull()
  }
  await openKeyboard()
  await userEvent.click(enterKey())
  await openKeyboard()
  // Leaving the field closes the keyboard as well; a search here would show up below as a third
  // request.
  input('txtSearchText').blur()
  // Two requests in all: the opening one with the process number, and the one from Enter without
  // it.
  expect(requests.map(({ etn, dvn }) => [etn, dvn])).toEqual([
    ['AB', '5010'],
    ['AB', undefined],
  ])
})
