/*
 * Drives the address panels of a contract page and the search dialog that fills them.
 * `showContract` draws the page from the shared `contract`; its optional second argument answers
 * the searches, and the requests come back for checking. The tests change the page through `enter`
 * and clicks, then compare `formFields` and the visible rows. Those that search go through `open`
 * and `searchFor`, and must wait for the rows before they touch one, since the answer arrives
 * later.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { all } from '../elements.ts'
import type { AddressRow } from '../records.ts'
import { formFields } from '../saving.ts'
import { addressOf, enter, field, isShown, showContract, statusLines, type OwnData } from '../testing/contractPage.ts'

/**
 * The inner record is spread again because an override replaces it as a whole. Names and city have
 * two letters each, too few to start a search.
 */
const person = (prefix: string) => {
  const { zavrcpkk } = addressOf(prefix)
  return addressOf(prefix, {
    zavrcpkk: { ...zavrcpkk, cpkkVorname: 'Jo', cpkkName: 'Li', cpkkTelFax: '123' },
    titleCpkk: 'titleMr',
    titlePrint: 'Dr',
    titlesPrint: { personMr: ['Mr'], personMrs: ['Ms'] },
    cpanOrt: 'Au',
  })
}

const contract: OwnData = {
  isoDataLkz: 'CH',
  contract: { cafiKzVersFa: 1 },
  holder: person('owner'),
  insurance: {
    opponent: person('opponent'),
    address: { ...addressOf('insurance'), titleCpkk: 'titleCompany', cpanOrt: 'Bern' },
  },
}

/**
 * Names the visible rows in the order of this list, not in that of the page.
 */
const shownOf = (prefix: string): string =>
  ['txtFirstName', 'txtName1', 'txtInsuranceName', 'txtStreet1', 'txtPOBox']
    .filter((suffix) => isShown(`#${prefix}${suffix}`))
    .join(' ')

test('the address type decides rows and print title, and takes the names along', () => {
  showContract(contract)
  expect([shownOf('owner'), shownOf('insurance'), formFields().ownercboTitlePrint]).toEqual([
    'txtFirstName txtStreet1',
    'txtInsuranceName txtStreet1',
    'Dr',
  ])
  // 'Jo' and 'Li' move from first and last name to the two company names, and the fields they
  // leave are emptied.
  enter('ownercboTitle', 'titleCompany')
  expect(formFields()).toMatchObject({
    ownertxtName1: 'Jo',
    ownertxtName2: 'Li',
    ownertxtLastName: '',
    ownercboTitlePrint: '',
  })
  expect(shownOf('owner')).toBe('txtName1 txtStreet1')
  enter('ownercboTitle', 'titleMr')
  // The names have moved back by now and stay put between two persons. The print title follows the
  // new type and becomes 'Ms', the one entry of `personMrs`.
  enter('ownercboTitle', 'titleMrs')
  expect(formFields()).toMatchObject({
    ownertxtFirstName: 'Jo',
    ownertxtLastName: 'Li',
    ownertxtName1: '',
    ownercboTitlePrint: 'Ms',
  })
})

test('a company has a business phone only as long as one is entered', () => {
  showContract(contract)
  const isOffered = () => isShown('#ownertxtPhoneOffice')
  enter('ownercboTitle', 'titleCompany')
  expect(isOffered()).toBe(false)
  enter('ownercboTitle', 'titleMr')
  // Entered while the type is a person, because a company without a number does not show the row.
  enter('ownertxtPhoneOffice', '040 1')
  enter('ownercboTitle', 'titleCompany')
  expect(isOffered()).toBe(true)
})

test('a PO box starts with the city of the street and then keeps its own', () => {
  showContract(contract)
  field('ownercbPOBox').click()
  expect([shownOf('owner'), formFields().ownertxtCityPOBox]).toEqual(['txtFirstName txtPOBox', 'Au'])
  enter('ownertxtCityPOBox', 'Biel')
  field('ownercbPOBox').click()
  expect([shownOf('owner'), formFields().ownertxtCountryClient]).toEqual(['txtFirstName txtStreet1', 'D'])
  // The third click ticks the box again. 'Biel' must survive, since 'Au' is copied only as a
  // start.
  field('ownercbPOBox').click()
  expect(formFields()).toMatchObject({ ownertxtCityPOBox: 'Biel', ownercbPOBox: 'on' })
})

/**
 * Listed against the sort order on purpose of the checks: 'Ana' is shown first though she comes
 * second here. The `<b>` has to appear as plain text.
 */
const found: AddressRow[] = [
  {
    cboTitle: 'titleCompany',
    txtName1: 'Zeta <b>',
    txtPOBox: '77',
    txtCityPOBox: 'Graz',
    txtZipPOBox: '8010',
    cboCountry: 'A',
  },
  {
    cboTitle: 'titleMrs',
    txtFirstName: 'Ana',
    txtLastName: 'Vega',
    txtStreet1: 'Sol',
    txtZip: '28001',
    cboCountry: 'E',
  },
]

const rows = () => all('#tblSearchAddress tbody > [tabindex]')
/**
 * An empty cell leaves two bars side by side: 'Ana|Vega|Sol||28001||' has no city, phone or email.
 */
const cells = () => rows().map((row) => [...row.children].map(({ textContent }) => textContent).join('|'))

/**
 * The long timeout allows for the dialog's code, which is fetched at the first opening.
 */
async function open(prefix: string): Promise<void> {
  field(`btnSearch_${prefix}`).click()
  await expect.poll(() => field('searchAddressD'), { timeout: 20_000 }).not.toBeNull()
}

function searchFor(zip: string): void {
  enter('txtSearchZip', zip)
  field('txtSearchZip').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
}

test('a search needs three characters, and OK a row', async () => {
  const requests = showContract(contract, ({ zip }) => (zip === '000' ? { error: 'Refused' } : found))
  enter('opponenttxtRegistrationNumber', 'HH-A 1')
  enter('opponenttxtFax', '040 2')
  await open('opponent')
  expect([document.activeElement, field('txtSearchLastName').value, statusLines()]).toEqual([
    field('txtSearchFirstName'),
    'Li',
    [],
  ])
  field('btnSearchEtn').click()
  // The prefilled texts are all too short. Opening kept silent about that, but the button tells
  // the user, and still no request is sent.
  expect([requests, statusLines()]).toEqual([[], [expect.stringContaining('3 characters')]])
  field('clearSearchFields').click()
  searchFor('280')
  await expect.poll(cells).toEqual(['Ana|Vega|Sol||28001||', 'Zeta <b>||77|Graz|8010||'])
  expect(requests).toMatchObject([{ isInsurance: 'false', insuranceName: '', firstName: '', city: '', zip: '280' }])
  // Clicks one row three times, which selects, releases and selects it, then another row, which
  // takes over the selection.
  const canConfirm = [1, 1, 1, 0].map((index) => (rows()[index]!.click(), !field('dlgBtnOk').disabled))
  expect([canConfirm, all('tr.selected').length]).toEqual([[true, false, true, true], 1])

  searchFor('000')
  await expect.poll(statusLines).toEqual(['Refused'])
  // The refused search has left the rows and the selection alone, so OK still takes 'Ana'.
  field('dlgBtnOk').click()
  // The fax is emptied as the found row has none. The registration number belongs to the vehicle
  // and stays.
  expect(formFields()).toMatchObject({
    opponenttxtLastName: 'Vega',
    opponentcboTitlePrint: 'Ms',
    opponenttxtCity: '',
    opponenttxtFax: '',
    opponenttxtRegistrationNumber: 'HH-A 1',
    opponentcboCountryClient: 'E',
    opponenttxtCountryClient: 'E',
    ownertxtLastName: 'Li',
  })
  expect([field('searchAddressD'), document.documentElement.style.overflow]).toEqual([null, ''])
})

test.each<[string, () => unknown]>([
  ['a double click takes', () => rows()[1]!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))],
  ['keys alone take', () => userEvent.keyboard('{ArrowDown}{Enter}{Enter}')],
])('%s a company with its PO box and its country', async (_, take) => {
  showContract(contract, () => found)
  await open('opponent')
  searchFor('801')
  await expect.poll(rows).toHaveLength(2)
  await take()
  expect(shownOf('opponent')).toBe('txtName1 txtPOBox')
  expect(formFields()).toMatchObject({
    opponenttxtName1: 'Zeta <b>',
    opponenttxtFirstName: '',
    opponenttxtZip: '8010',
    opponentcboCountryClient: 'A',
    opponenttxtCountryClient: 'A',
  })
})

test('an insurer is searched for at once, and only the newest search counts', async () => {
  const late = Promise.withResolvers<void>()
  // The opening search has no zip and waits for `late`, so it is answered after the newer one.
  const requests = showContract(contract, async ({ zip }) => {
    if (!zip) await late.promise
    return [{ txtInsuranceName: zip ? 'Newer' : 'Older', txtAddressAddition2: 'Claims' }]
  })
  const calls = vi.spyOn(zavInstance, 'ajaxCall')
  // 'Bern' has more than three letters, which is enough to search on opening.
  await open('insurance')
  expect(document.activeElement).toBe(field('txtSearchInsuranceName'))
  searchFor('300')
  await expect.poll(cells).toEqual(['Newer||Claims|||||'])
  expect(requests[0]).toMatchObject({ isInsurance: 'true', city: 'Bern' })
  rows()[0]!.click()
  late.resolve()
  await calls.mock.results[0]!.value
  // Gives the dialog time to handle the late answer. Had it counted, the rows would read 'Older'
  // and OK would be disabled.
  await new Promise(requestAnimationFrame)
  expect([cells(), field('dlgBtnOk').disabled]).toEqual([['Newer||Claims|||||'], false])
  searchFor('301')
  // New rows drop the selection, even if they look the same.
  await expect.poll(() => field('dlgBtnOk').disabled).toBe(true)
  field('dlgBtnCancel').click()
  expect(formFields()).toMatchObject({ insurancetxtInsuranceName: '', insurancetxtCity: 'Bern' })
})
