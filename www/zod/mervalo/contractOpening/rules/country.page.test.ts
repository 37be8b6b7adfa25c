/*
 * Draws the contract page with made-up data, changes its data country as a user would, and checks
 * what is shown and what the form would send. `contract` supplies the data and `answerFor` the
 * server's reply, which some tests delay or let fail. `changeTo` returns only once that reply has
 * filled the insurers, so the checks after it see the finished page. Tests that need the moment
 * before the reply use `enter` alone.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { message } from '../../../global/zavInstance.ts'
import { outOfOrder, type Fields } from '../../../testing/answeringPage.ts'
import { all } from '../elements.ts'
import { formFields } from '../saving.ts'
import { addressOf, enter, field, isShown, showContract, statusLines, type OwnData } from '../testing/contractPage.ts'

/**
 * The overrides replace whole top-level entries. A test that changes one value within `insurance`
 * has to spread the rest of it itself, or the former insurer and the loss number are gone.
 */
const contract = (own: OwnData = {}): OwnData => ({
  contract: { cafiKzVersFa: 1, priceCurrency: 'RON', priceCurrencyCH: 'CHF' },
  insurance: { insuranceItems: [{ name: 'Former', value: 'former', selected: true }], txtLossNumber: 'L-1' },
  driver: addressOf('driver'),
  garage: addressOf('garage'),
  allContacts: ['driver', 'garage'],
  activeCountry: 'DE',
  countryDependantConfig: { DE: { showCheckSum: true, showInsuranceCosts: true, showInsurance: true } },
  countryCurrencies: { DE: 'EUR', CH: 'CHF', PL: 'PLN', ES: 'EUR', RO: 'RON' },
  countriesIsoMap: { DE: 'D', ES: 'E', CH: 'CH', PL: 'PL', RO: 'RO' },
  ...own,
})

/**
 * The single option bears the country's own code, so the list of insurers tells whose answer has
 * arrived. "D" is selected though it comes second, so finding it later shows that the first option
 * was not simply taken.
 */
const answerFor = ({ country }: Fields) => ({
  options: [{ name: country, value: country }],
  isVinRequired: true,
  countryCurrencies: {},
  insurant: addressOf('insurant', {
    countryItems: [
      { key: 'E', value: 'E' },
      { key: 'D', value: 'D', selected: true },
    ],
  }),
})

const insurers = (): string[] => all('#cboInsurance option').map(({ value }) => value)

/**
 * The page first puts one empty option in the list, so waiting for exactly the country's code
 * tells the answer from that interim state.
 */
async function changeTo(country: string): Promise<void> {
  enter('cboDataCountry', country)
  await expect.poll(insurers).toEqual([country])
}

/**
 * The order matters: the test filters this list and joins what is left, so the ids in each row
 * below must stand in the same order.
 */
const switched = [
  'txtCheckSum',
  'txtReplacementCarPerDay',
  'gInspectionDate',
  'lastMFK',
  'noteOnPerformance',
  'pnlGarage',
  'pnlInsuranceAddress',
  'bookmarksFloatingMenu',
  'rdCurrencyGroupEUR',
  'rdCountryGroup0',
  'lblCommitmentToPayES',
  'txtInsuranceSelfFlat',
  'insuranttxtZip',
]

// Each row holds the former country, the new one, its address code, the currency of the amounts,
// and the ids that show afterwards. The title uses the first four.
test.each([
  ['PL', 'DE', 'D', 'EUR', 'txtCheckSum txtReplacementCarPerDay gInspectionDate insuranttxtZip'],
  [
    'DE',
    'CH',
    'CH',
    'CHF',
    'lastMFK noteOnPerformance pnlGarage pnlInsuranceAddress bookmarksFloatingMenu rdCurrencyGroupEUR',
  ],
  ['CH', 'ES', 'E', 'EUR', 'gInspectionDate lblCommitmentToPayES txtInsuranceSelfFlat'],
  ['ES', 'RO', 'RO', 'RON', 'gInspectionDate rdCurrencyGroupEUR rdCountryGroup0'],
])(
  'from %s to %s the addresses are in %s and the amounts in %s',
  async (isoDataLkz, country, code, currency, shown) => {
    const own = contract({ isoDataLkz, vehicle: { cafiGeneralInsp: '05/2030' } })
    showContract({ ...own, insurance: { ...own.insurance, address: addressOf('insurance') } }, answerFor)
    await changeTo(country)
    // The insurer chosen at the start is lost with the change, so every row gets a warning that
    // has to be closed.
    field('btnCountryOk').click()
    expect(field('pnlCountryWarning')).toBeNull()
    expect(switched.filter((id) => isShown(`#${id}`)).join(' ')).toBe(shown)
    // What depends on the country is replaced or emptied, while the loss number typed for the
    // claim survives.
    expect(formFields()).toMatchObject({
      ownercboCountryClient: code,
      ownertxtCountryClient: code,
      opponenttxtCountryClient: code,
      fiContacts: country === 'CH' ? 'owner,opponent,driver,garage' : 'owner,opponent',
      gInspectionDate: '',
      txtLossNumber: 'L-1',
      ...(country === 'DE' && { insuranttxtCountryClient: 'D' }),
    })
    // Of these four countries only Spain sends `isFranchiseExtended`.
    expect([formFields().cboInsurance, formFields().isFranchiseExtended]).toEqual([
      undefined,
      country === 'ES' ? '1' : undefined,
    ])
    const units = ['txtInsuranceSelb', 'txtCommitmentToPay', 'txtReplacementCarPerDay'].map(
      (id) => field(`${id}Span`).textContent,
    )
    expect(units).toEqual([currency, currency, `${currency}/day`])
    // The label of the flat amount says EUR in every row, also where the other amounts are in CHF
    // or RON. The star after VIN follows from `isVinRequired` in the answer.
    expect([field('txtInsuranceSelfFlatLabel').textContent, field('txtVinLabel').textContent]).toEqual([
      'Flat amount in EUR',
      'VIN*',
    ])
  },
)

test.each([
  ['pellucor', 'owner,opponent'],
  ['quintaro', 'owner,opponent,driver,garage'],
])('in %s a party that the server has sent is saved, and a new country leaves %s', async (productVariant, left) => {
  showContract(
    contract({ contacts: ['owner', 'opponent', 'driver'], productVariant, ownerCpanAdrLkz: 'PL' }),
    answerFor,
  )
  // The driver is both in `contacts` and in `allContacts`; matching all occurrences proves that it
  // is sent just once.
  expect([
    isShown('#pnlDriver'),
    formFields().fiContacts!.match(/driver/g),
    formFields().ownertxtCountryClient,
  ]).toEqual([true, ['driver'], 'PL'])
  await changeTo('RO')
  expect([formFields().fiContacts, isShown('#pnlDriver')]).toEqual([left, left.includes('driver')])
})

test('who lives abroad stays there when the data country changes, and all others come back with it', async () => {
  showContract(contract({ ownerCpanAdrLkz: 'D', opponentCpanAdrLkz: 'PL' }), answerFor)
  for (const prefix of ['owner', 'opponent']) enter(`${prefix}txtCity`, 'A')
  const countries = () => ['owner', 'opponent'].map((prefix) => formFields()[`${prefix}txtCountryClient`])
  await changeTo('CH')
  expect(countries()).toEqual(['CH', 'PL'])
  // Now both addresses have the same code, so the code alone cannot tell who lives abroad. The
  // next change must still move the owner and leave the opponent in "PL".
  await changeTo('PL')
  expect(countries()).toEqual(['PL', 'PL'])
  await changeTo('DE')
  expect(countries()).toEqual(['D', 'PL'])
})

test('Swiss amounts follow the price currency, and a Polish holder has a day of inspection', () => {
  showContract(contract({ isoDataLkz: 'CH' }))
  const offered = all('dd.trAltETPrices label').filter((label) => label.checkVisibility())
  expect(offered.map(({ textContent }) => textContent)).toEqual(['CHF', 'EUR'])
  // The second label is EUR. Only the commitment to pay follows it; the deductible stays in CHF.
  offered[1]!.click()
  expect([field('txtCommitmentToPaySpan').textContent, field('txtInsuranceSelbSpan').textContent]).toEqual([
    'EUR',
    'CHF',
  ])
  enter('gInspectionDate', '05/2030')
  enter('ownercboCountryClient', 'PL')
  expect(formFields()).toMatchObject({ gInspectionDate: '01.05.2030', ownertxtCountryClient: 'PL' })
  enter('gInspectionDate', '17.05.2030')
  // Under "D" the form gives month and year only, yet going back to "PL" brings the 17th again and
  // not the first of the month.
  for (const [country, date] of [
    ['D', '05/2030'],
    ['PL', '17.05.2030'],
  ] as const) {
    enter('ownercboCountryClient', country)
    expect(formFields().gInspectionDate).toBe(date)
  }
})

test.each([
  ['PL', true],
  ['DE', false],
])('with changed cost rates, choosing %s warns of their loss: %s', async (country, isWarned) => {
  // The lost insurer causes a warning in both rows, so its text can be read either way and only
  // the sentence on the rates differs.
  showContract(contract({ hasOwnRates: true }), answerFor)
  await changeTo(country)
  const lost = message('vehicleRepair.message.contractOpening.ratesReplaced')
  expect(field('countryMsgTxt').textContent.includes(lost)).toBe(isWarned)
  field('btnCountryOk').click()
})

test('a late answer for another country is dropped', async () => {
  const late = Promise.withResolvers<void>()
  showContract(contract(), async (fields) => {
    if (fields.country === 'PL') await late.promise
    return answerFor(fields)
  })
  // Set before the first change, so that the first recorded call is the one for "PL".
  const calls = vi.spyOn(zavInstance, 'ajaxCall')
  enter('cboDataCountry', 'PL')
  await changeTo('RO')
  late.resolve()
  await calls.mock.results[0]!.value
  // The answer has arrived, but the page handles it in later steps. Without this wait the check
  // could pass before a late answer had any chance to replace the list.
  await new Promise(requestAnimationFrame)
  expect(insurers()).toEqual(['RO'])
})

test.each([outOfOrder, () => ({ error: 'Refused' })])(
  'without the answer no former insurer is sent, and it can be asked for again',
  async (fail) => {
    // `requests` may be named in its own initialiser because the callback runs only later. It
    // already counts the request being answered, so a length of 1 means the first.
    const requests = showContract(contract(), (fields) => (requests.length === 1 ? fail() : answerFor(fields)))
    enter('cboDataCountry', 'PL')
    field('btnCountryOk').click()
    await expect.poll(statusLines).toEqual([expect.any(String), 'Reload the insurers'])
    // The empty option put in at once is what is sent, although no answer has replaced the list.
    expect(formFields().cboInsurance).toBe('')
    all('#summaryValidation li button')[0]!.click()
    await expect.poll(insurers).toEqual(['PL'])
  },
)

test('a failed reload keeps the insurer', async () => {
  const requests = showContract(contract({ isOfflineInstallation: true }), (fields) =>
    requests.length === 1 ? outOfOrder() : answerFor(fields),
  )
  // Unlike a change of country, a reload leaves the list alone until an answer is there, so the
  // insurer can stay.
  field('btnInsurance').click()
  await expect.poll(() => field('svTitleLabel')?.textContent).toBe('The insurers could not be reloaded')
  expect([formFields().cboInsurance, statusLines()]).toEqual(['former', ['Out of order. (500)']])
  field('btnInsurance').click()
  await expect.poll(insurers).toEqual(['DE'])
  expect(requests[1]).toMatchObject({ action: 'reloadCountryInsurances' })
})

// Only a quoted web address opens, and without the name and size that follow it. A script address
// or a text without quotes opens nothing.
test.each([
  [`'/files?a=1', "name", 'width=5'`, [['/files?a=1', '_blank', 'noopener']]],
  [`'javascript:steal()'`, []],
  ['steal()', []],
])('the vehicle files %s open %j', (vehicleFilesUrl, opened) => {
  const entries = [{ id: 'files', label: 'Files', click: ['contractOpening.vehicleFiles'] as [string] }]
  showContract({ vehicleFilesUrl, rightMenu: { id: 'ulRightMenu', entries } })
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  // Registered before the click, so `window.open` is restored even when a check fails.
  onTestFinished(() => open.mockRestore())
  field('files').click()
  expect(open.mock.calls).toEqual(opened)
})

test('entries that were not saved come back with the country and the insurer that they need', async () => {
  // The unsaved entries outlast a redraw in the session storage and would otherwise turn up in
  // later tests.
  onTestFinished(() => sessionStorage.clear())
  const own = contract({ isoDataLkz: 'DE', openContract: { id: '7', name: 'WEB-7', vehicle: '' } })
  // Every country offers the same three insurers. "b" is not the first, so finding it again shows
  // that the choice was restored.
  const answer = (fields: Fields) => ({
    ...answerFor(fields),
    options: ['', 'a', 'b'].map((value) => ({ name: value, value })),
  })
  showContract(own, answer)
  enter('cboDataCountry', 'ES')
  await expect.poll(insurers).toEqual(['', 'a', 'b'])
  enter('cboInsurance', 'b')
  enter('txtLossNumber', 'L-2')
  const { cboDataCountry, cboInsurance, txtLossNumber } = formFields()

  // The same stored data is drawn again, so "ES", "b" and "L-2" can come only from the kept
  // entries.
  showContract(own, answer)
  // Polled, since the insurer can be chosen again only after the options for the restored country
  // have come.
  await expect.poll(formFields).toMatchObject({ cboDataCountry, cboInsurance, txtLossNumber })
  expect([cboDataCountry, cboInsurance, txtLossNumber]).toEqual(['ES', 'b', 'L-2'])
  expect(statusLines()).toEqual(['Discard'])
})
