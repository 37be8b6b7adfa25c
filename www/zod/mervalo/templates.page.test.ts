/*
 * Renders the contact and vehicle panels into a real document and compares fields, table rows and
 * calls to the page's hooks with what is expected. Each test starts with two empty chapters,
 * pnlOwner and pnlVehicle. The editable panel goes through edit, which first starts a page with
 * mocked hooks and then renders a record, because the panel calls hooks while it is being drawn.
 * The read-only tables are compared as text, one string for each row.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { setMarkup } from '../global/markup.ts'
import { chapterList } from '../global/templates.ts'
import { startPage, ZavClass } from '../global/zavClass.ts'
import { templates, type ContactParams, type ContactRecord } from './templates.ts'
import { vehicleChapter, type VehicleRecord } from './vehicleChapter.ts'

/**
 * Labels become the last part of their key, so vehicleRepair.lbl.address reads address. The
 * panel's heading does not use this function but the page's own messages, which is why a test
 * below finds Address there.
 */
const msg = (key: string): string => key.split('.').at(-1)!
const field = (id: string) => document.getElementById(id) as HTMLInputElement
const options = (...keys: string[]) => keys.map((key) => ({ key, value: key }))
/**
 * Cells are joined with a bar, so a label with an empty value reads phoneCompany| and a row whose
 * only cell is empty reads as an empty text.
 */
const rowsIn = (id: string): string[] =>
  [...field(id).querySelectorAll('tr')].map((row) => [...row.cells].map((cell) => cell.textContent).join('|'))

beforeEach(() => {
  setMarkup(document.body, chapterList(['pnlOwner', 'pnlVehicle'].map((id) => ({ id, title: id }))))
  onTestFinished(() => document.body.replaceChildren())
})

function edit(prefix: string, data: Partial<ContactRecord> = {}, params?: ContactParams, idPanel = 'pnlOwner') {
  // onChangeTitle overwrites the print title as a page may do, so a test can tell whether the
  // stored title is written after the hook. The title objects start empty and are filled by the
  // panel under its prefix.
  const hooks = {
    titlesCompany: {},
    titlesPersonMr: {},
    titlesPersonMrs: {},
    onChangeTitle: vi.fn(() => field(`${prefix}cboTitlePrint`) && (field(`${prefix}cboTitlePrint`).value = 'Proposed')),
    onClickPOBox: vi.fn(),
    onChangeAddressCountry: vi.fn(),
    cbOnChangeDispatcher: vi.fn(),
    doSearchAddress: vi.fn(),
  }
  startPage(ZavClass.extend(hooks), { messages: zavInstance.messages })
  // The name holds an apostrophe, a quote and a tag, and has to come back unchanged from the
  // field. The data of a case is spread last and replaces these defaults.
  const record = {
    zavrcpkk: { cpkkAnrede: options('titleMr', 'titleMrs', 'titleCompany'), cpkkName: 'O\'Neil "<b>' },
    titleCpkk: 'titleMrs',
    titlesPrint: { company: ['Firma'], personMr: ['Herr'], personMrs: ['Frau'] },
    countryItems: options('D', 'CH'),
    ...data,
  }
  templates.renderContactTemplate(record, msg, prefix, idPanel, { ...params, title: 'vehicleRepair.lbl.address' })
  return hooks
}

test.each([
  ['owner', undefined, 'txtLastName txtAddition txtRegistrationNumber rbsPreTaxAuthorized1'],
  ['owner', {}, 'txtLastName txtAddition txtRegistrationNumber rbsPreTaxAuthorized1'],
  ['opponent', { showRegistrationNumber: false }, 'txtLastName txtAddition rbsPreTaxAuthorized1 causerPts'],
  ['insurance', { showRegistrationNumber: true }, ''],
])('the panel %s with %j has its own rows', (prefix, params, expected) => {
  edit(prefix, {}, params)
  // The found suffixes are joined in this order, so the expected texts have to keep to it.
  const optional = ['txtLastName', 'txtAddition', 'txtRegistrationNumber', 'rbsPreTaxAuthorized1', 'causerPts']
  expect(optional.filter((suffix) => field(prefix + suffix)).join(' ')).toBe(expected)
  expect(document.querySelectorAll(`dt.${prefix}insurance + dd.${prefix}insurance input`)).toHaveLength(4)
})

test.each([
  [{ cbPOBox: true, cpanPlzStr: '1', cpanPlzPostf: '2' }, 'txtZip', '2'],
  [{ cbPOBox: true, cpanPlzStr: '1' }, 'txtZip', '1'],
  [{ cpanPlzStr: '1', cpanPlzPostf: '2' }, 'txtZip', '1'],
  [{ cpanPlzStr: '', cpanPlzPostf: '2' }, 'txtZip', '2'],
  [{ titlePrint: 'Frau Dr.' }, 'cboTitlePrint', 'Frau Dr.'],
  [{ titlePrint: '' }, 'cboTitlePrint', 'Proposed'],
  [{}, 'txtLastName', 'O\'Neil "<b>'],
  [{}, 'txtCountryClient', ''],
  [{ rbsPreTaxAuthorizedFor: '2' }, 'rbsPreTaxAuthorized', '2'],
  [
    { isVvdEvent: true, rbsPreTaxAuthorized: [...options('1'), { key: '3', value: 'Partly', selected: true }] },
    'rbsPreTaxAuthorized',
    '3',
  ],
])('with %j the form sends %s as "%s"', (data, suffix, value) => {
  edit('owner', data)
  const form = document.createElement('form')
  // Moving the panel into a form shows what would really be submitted, by field name. A field that
  // is absent would give null, so the empty text for the country client proves that it is there.
  form.append(field('pnlOwner'))
  expect(new FormData(form).get(`owner${suffix}`)).toBe(value)
})

test('the page hears of every choice, and of the address type that was left', async () => {
  const hooks = edit('owner', { cbPOBox: true })
  await page.getByLabelText('addressType').selectOptions('titleCompany')
  await page.getByLabelText('addressType').selectOptions('titleMr')
  // The first call comes from drawing the panel and has no previous type. Each later one names the
  // type that was left, starting with titleMrs from the record.
  expect(hooks.onChangeTitle.mock.calls).toEqual([
    ['owner', 'titleMrs', false],
    ['owner', 'titleCompany', true, 'titleMrs'],
    ['owner', 'titleMr', true, 'titleCompany'],
  ])
  await page.getByLabelText('poBoxCheckbox').click()
  // One call comes from drawing and one from the click, which unticks the box that the record had
  // ticked.
  expect([hooks.onClickPOBox.mock.calls.length, field('ownercbPOBox').checked]).toEqual([2, false])
  await page.getByLabelText('country').selectOptions('CH')
  expect(hooks.onChangeAddressCountry.mock.calls).toEqual([['owner', 'CH']])
  expect(hooks.cbOnChangeDispatcher).toHaveBeenCalledOnce()
  await page.getByTitle('Search for an address').click()
  expect(hooks.doSearchAddress.mock.calls).toEqual([['owner']])
  expect(field('lblOwner').textContent).toBe('Address')
})

test('the switch to a PO box and back costs no postcode', () => {
  edit('owner', { cpanPlzStr: '20095' })
  const [box, zip, aside] = ['cbPOBox', 'txtZip', 'txtZipAside'].map((suffix) => field(`owner${suffix}`))
  const codes = () => [zip!.value, aside!.value]
  // The box has no postcode of its own, so the street's 20095 stays visible and is also put aside.
  box!.click()
  expect(codes()).toEqual(['20095', '20095'])
  box!.click()
  // Both values were equal, so on the way back nothing is left to keep aside.
  expect(codes()).toEqual(['20095', ''])
  box!.click()
  // Now the box gets its own postcode. Unticking shows 20095 again and keeps 20111 aside, and the
  // next tick swaps the two.
  zip!.value = '20111'
  box!.click()
  expect(codes()).toEqual(['20095', '20111'])
  box!.click()
  expect(codes()).toEqual(['20111', '20095'])
})

test('without its chapter a panel draws nothing, and still tells the page its titles', () => {
  // pnlDriver is not among the chapters, so there is no target and the left column is null. The
  // titles are still stored under the prefix and the PO box hook still runs, with null for the
  // box.
  const hooks = edit('driver', {}, {}, 'pnlDriver')
  expect(document.querySelector('input')).toBeNull()
  expect(hooks.titlesPersonMrs).toEqual({ driver: ['Frau'] })
  expect(hooks.onClickPOBox).toHaveBeenCalledOnce()
})

test('a contact that is shown keeps its line breaks and nothing that runs; only the owner panel has empty rows', async () => {
  const contact = { format: 'A &amp; B<br>Kiel<img src="x" onerror="fail()">', cpkkTelPrivat: '1', cpkkTelFax: '' }
  templates.renderContactOutputTemplate(contact, msg, 'owner', 'pnlOwner')
  await expect
    .poll(() => field('ownerTblLeft').querySelector('.colValue')!.innerHTML)
    .toBe('A &amp; B<br>Kiel<img src="x">')
  // The fax is the empty text and gets no labelled row, while the phones and the email that the
  // contact lacks altogether keep theirs with an empty value.
  expect(rowsIn('ownerTblRight')).toEqual(['phone|1', 'phoneCompany|', 'phoneMobile|', '', 'email|'])
  vehicleChapter.renderOwnerPanel({ ownerAddress: contact }, msg)
  expect(rowsIn('ownerChTableRight')[3]).toBe('fax|')
})

const vehicle = { desc: 'Car', vin: 'V', zavECode: 'E', kba: 'K', regDate: 'D', regNumber: 'N', kilometer: 5 }
/**
 * The two no-break spaces fill the second pair of cells, so that the mileage stands in the third.
 */
const use = '\u00A0|\u00A0|mileageKm / miles / operatingHours|7'

// With hasKba 0 the German row leaves the number empty although the vehicle has K; both '1' and 1
// show it. Four pieces of equipment break after the third in the Swiss table and fit one row in
// the Austrian. There the colour without a name is left out, L1 stands beside the first colour and
// L2 has a numbered row of its own.
test.each<[string, VehicleRecord, string[]]>([
  [
    'German',
    { isGermanyProcess: true, hasKba: 0, generalInspection: 'G', vehicleBuildYear: 2021 },
    [
      'vin|V|zavECode|E|kba|',
      'registrationDate|D|registrationNumber|N|kilometer|5',
      'generalInspection|G',
      'buildYear|2021',
      '',
    ],
  ],
  [
    'Swiss',
    {
      isSwitzerlandProcess: true,
      hasKba: '1',
      baseNumberCh: 'B',
      cafiLastKFM: 'M',
      kilometerMilesOpHours: '7',
      equipments: { a: 1, b: 2, c: 3, d: 4 },
    },
    [
      'vin|V|zavECode|E|typeNoteNumberCh|K',
      'registrationDate|D|registrationNumber|N|baseNumberCh|B',
      `lastMFK|M|${use}`,
      'a|1|b|2|c|3',
      'd|4',
    ],
  ],
  [
    'Austrian',
    {
      isAustriaProcess: true,
      hasKba: 1,
      kilometerMilesOpHours: '7',
      equipments: { a: 1, b: 2, c: 3, d: 4 },
      colorList: { colorData1: { colorName: 'Red', colorCode: 'R' }, colorData2: { colorCode: 'unnamed' } },
      lacquerNrList: [{ value: 'L1' }, { value: 'L2' }, { value: 'L3' }],
    },
    [
      'vin|V|zavECode|E|natCodeAustria|K',
      'registrationDate|D|registrationNumber|N',
      `generalInspection||${use}`,
      'a|1|b|2|c|3|d|4',
      'color|Red|colorCode|R|lacquerNr|L1',
      'lacquerNr 2|L2',
    ],
  ],
])('the rows of a %s vehicle', (_country, own, expected) => {
  vehicleChapter.renderVehiclePanel({ vehicle: { ...vehicle, ...own } }, msg)
  expect(rowsIn('vehicleChTableLeft')).toEqual(['vehicle|Car', ...expected])
})
