/*
 * Opens contract pages from sample data, clicks and types in them as a user would, and checks what
 * the form would then send. insuredIn lays a test's own data over the shared claim, showContract
 * draws the page from it, and formFields reads the entries. A disabled control or an unchecked box
 * is undefined in formFields, while field(id).value still shows what a disabled field holds. Tests
 * that reload keep their unsaved entries in sessionStorage and draw the page again from the same
 * data.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { message } from '../../../global/zavInstance.ts'
import { hasUnsavedInput } from '../../unsavedInput.ts'
import { all, checkedOf } from '../elements.ts'
import { page } from '../page.ts'
import type { CountryFlag, InsuranceRecord } from '../records.ts'
import { formFields } from '../saving.ts'
import { addressOf, enter, field, isShown, showContract, statusLines, type OwnData } from '../testing/contractPage.ts'

/**
 * The base of the tests: cover 2 with a deductible of 300,00 and the damage type 'hail', which is
 * offered for cover 2 but not for 0. The insurers differ in the class and kzversag that lead to a
 * warning, and the tags in one name show that it must appear as plain text.
 */
const claim: Partial<InsuranceRecord> = {
  insuranceItems: [
    { name: 'None', value: '' },
    { name: 'Plain', value: '1', selected: true, kzversag: 'J' },
    { name: 'Former', value: '2', class: 'insuranceInactive' },
    { name: '<b>Closed</b>', value: '3', class: 'insuranceInactive notHaveGdv', kzversag: 'N' },
  ],
  damageTypesJSON: { 0: [{ text: 'Parking', value: 'parking' }], 2: [{ text: 'Hail', value: 'hail' }] },
  cavdKzVersUm: 2,
  selectedDamageType: 'hail',
  cavdKzAbtret: 1,
  rbsFranchise: 1,
  rbsDeductibleInvoice: 1,
  txtInsuranceSelb: '300,00',
  txtLossNumber: 'L-1',
  damageDate: '01.02.2024',
  opponent: addressOf('opponent', { cpanStrasse: 'Lane', rbsPreTaxAuthorizedFor: '1' }),
}

/**
 * Contract and insurance come after the spread of own and are merged field by field, so a test can
 * change one entry and keep the rest of the claim. Deeper objects such as damageTypesJSON are
 * replaced as a whole.
 */
const insuredIn = (country: string, flags: CountryFlag[] = [], own: OwnData = {}): OwnData => ({
  isoDataLkz: country,
  countryDependantConfig: { [country]: Object.fromEntries(['showInsurance', ...flags].map((flag) => [flag, true])) },
  ...own,
  contract: { cafiKzVersFa: 1, ...own.contract },
  insurance: { ...claim, ...own.insurance },
})

const tap = (...ids: string[]): void => ids.forEach((id) => field(id).click())
/**
 * Exactly one marker is expected, so a label that was marked twice fails as well.
 */
const isMarked = (id: string): boolean => all(`#${id}Label .required`).length === 1

/**
 * The list is opened by its button and the option found by its exact text. A name that is not
 * there makes the click throw.
 */
function chooseInsurer(name: string): void {
  tap('cboInsurance-button')
  all('[role="option"]')
    .find(({ textContent }) => textContent === name)!
    .click()
}

const openContract = { id: '8', name: 'WEB-8', vehicle: '' }

/** With an entry that was not saved. */
async function reload(data: OwnData): Promise<void> {
  // Registered before anything is stored, so that a failing test leaves no entries for the next
  // one either.
  onTestFinished(() => sessionStorage.clear())
  // The page stores its entries on pagehide. dispatchEvent returns true unless the event is
  // cancelled, so the poll sees the number of stored items and repeats the event until there is
  // one.
  await expect.poll(() => dispatchEvent(new Event('pagehide')) && sessionStorage.length).toBe(1)
  showContract(data)
}

// Each state would make a rule close or empty fields if the user had brought it about. On opening,
// the same rules run with keepsValues and must change no entry.
test.each<[string, OwnData]>([
  ['no insured event', insuredIn('DE', [], { contract: { cafiKzVersFa: 0 } })],
  ['liability cover', insuredIn('DE', [], { insurance: { cavdKzVersUm: 0 } })],
  [
    'liability with a deductible',
    insuredIn('DE', ['deductibleEnabledOnLiabilitySelected'], { insurance: { cavdKzVersUm: 0 } }),
  ],
  [
    'no cover where that is optional',
    insuredIn('CH', ['insuranceFieldsOptional'], { insurance: { cavdKzVersUm: null } }),
  ],
])('opening a contract with %s leaves the claim as it is stored', (_state, data) => {
  showContract(data)
  expect(formFields()).toMatchObject({
    cboInsurance: '1',
    txtLossNumber: 'L-1',
    damageDate: '01.02.2024',
    opponenttxtStreet1: 'Lane',
    opponentrbsPreTaxAuthorized: '1',
    rbsDeductibleInvoice: '1',
  })
  // A cover of 0 becomes '0', while null stays undefined, which means that no radio is checked.
  expect(formFields().rbsCoverType).toBe(data.insurance!.cavdKzVersUm?.toString())
  // Asked of the page and the field themselves, because under liability both can be disabled and
  // would be missing from formFields.
  expect([page().isFranchiseYes(), field('txtInsuranceSelb').value]).toEqual([true, '300,00'])
})

test('who switches the insured event off empties the claim, but not the policyholder; switching it on again brings all back', async () => {
  const insurant = addressOf('insurant', { rbsPreTaxAuthorizedFor: '1' })
  // This rule asks for a plate as long as the event is insured. The form is therefore invalid
  // before the switch, and its message has to vanish after it.
  const validationRules = { txtRegistrationNumber: { required: 'isInsuranceField' } }
  showContract(insuredIn('DE', ['showDeductibleValueInInvoiceSelector'], { insurance: { insurant }, validationRules }))
  enter('insuranttxtCity', 'Kiel')
  enter('opponentcboCountryClient', 'PL')
  enter('opponentcboTitle', 'titleCompany')
  enter('opponenttxtPhone', '040 1')
  tap('opponentcbPOBox')
  enter('opponenttxtPOBox', '12')
  // Taken after the last entry, to be compared in full once the event is switched on again.
  const typed = formFields()
  expect(await page().isFormValid()).toBe(false)
  tap('rbInsuredEvent0')
  // Validation runs again asynchronously after the claim is emptied, so the status lines have to
  // be polled.
  await expect.poll(statusLines).toEqual([])
  expect([isShown('#pnlInsurance'), isMarked('txtRegistrationNumber')]).toEqual([false, false])
  // The typed country PL returns to that of the data country, whereas the policyholder's Kiel and
  // tax answer stay.
  expect(formFields()).toMatchObject({
    cboInsurance: '',
    txtLossNumber: '',
    damageDate: '',
    opponenttxtStreet1: '',
    opponenttxtPhone: '',
    opponenttxtPOBox: '',
    opponentcboCountryClient: 'D',
    opponenttxtCountryClient: 'D',
    opponentrbsPreTaxAuthorized: '2',
    insuranttxtCity: 'Kiel',
    insurantrbsPreTaxAuthorized: '1',
  })
  // Neither cover nor assignment has a checked radio left, but the deductible is answered with a
  // no.
  expect(
    ['rbsCoverType', 'rbsTransferDeclarationExisting', 'rbsFranchise'].map((name) => checkedOf(name)?.value),
  ).toEqual([undefined, undefined, '0'])
  expect([
    all('#cboDamageType option').length,
    field('txtInsuranceSelb').value,
    field('cboInsurance-button').textContent,
  ]).toEqual([1, '', 'None'])

  tap('rbInsuredEvent1')
  // Full equality, so that an entry brought back too much fails just as one that is lost.
  expect(formFields()).toEqual(typed)
  expect([field('cboInsurance-button').textContent, isShown('#opponenttxtName1')]).toEqual(['Plain', true])
})

// Without the flag neither field is sent. With it Germany sends the answer 0 and keeps the amount
// closed, while Poland keeps both the yes and 300,00.
test.each<[string, CountryFlag[], string | undefined, string | undefined]>([
  ['DE', [], undefined, undefined],
  ['DE', ['deductibleEnabledOnLiabilitySelected'], '0', undefined],
  ['PL', ['deductibleEnabledOnLiabilitySelected'], '1', '300,00'],
])('liability cover in %s with %j sends the deductible %s of %s', (country, flags, answer, amount) => {
  showContract(insuredIn(country, flags))
  // The page opens with cover 2, for which countries other than Germany name the policyholder
  // here. Germany has a panel for that person and names the opponent throughout.
  expect(field('lblOpponent').textContent).toBe(
    message(country === 'DE' ? 'vehicleRepair.lbl.opponent' : 'vehicleRepair.lbl.policyholder'),
  )
  tap('rbsCoverType0')
  const { rbsFranchise, txtInsuranceSelb, cboDamageType } = formFields()
  expect([rbsFranchise, txtInsuranceSelb, cboDamageType]).toEqual([answer, amount, ''])
  expect([field('lblOpponent').textContent, isMarked('opponenttxtRegistrationNumber')]).toEqual([
    message('vehicleRepair.lbl.opponent'),
    true,
  ])
  expect(all('#cboDamageType option').map(({ value }) => value)).toEqual(['', 'parking'])
  // Cover 1 has no entry in damageTypesJSON, so just the first, empty option is left. The
  // deductible opens again and the plate is no longer required.
  tap('rbsCoverType1')
  expect([
    field('rbsFranchise1').disabled,
    isMarked('opponenttxtRegistrationNumber'),
    all('#cboDamageType option').length,
  ]).toEqual([false, false, 1])
})

// Switzerland gets liability proposed by a click on its radio. Poland is left out of that, so no
// cover is chosen.
test.each([
  ['CH', '0'],
  ['PL', undefined],
])('where the fields are optional, a new insured event in %s has the cover %s', (country, cover) => {
  const flags: CountryFlag[] = ['insuranceFieldsOptional', 'showAdditionalAddressesForInsurance']
  const own = { contract: { cafiKzVersFa: 0 }, insurance: { cavdKzVersUm: null }, allContacts: ['insured'] }
  showContract(insuredIn(country, flags, own))
  // With the additional addresses this panel belongs to contracts without an insured event, and
  // must go once there is one.
  expect(isShown('#pnlInsured')).toBe(true)
  tap('rbInsuredEvent1')
  expect([
    formFields().rbsCoverType,
    isShown('#pnlInsured'),
    ['regDate', 'opponenttxtRegistrationNumber'].filter(isMarked),
  ]).toEqual([cover, false, []])
  // Cover 2 together with the additional addresses is the one case in which the plate is not asked
  // for.
  tap('rbsCoverType2')
  expect(isShown('#opponenttxtRegistrationNumber')).toBe(false)
})

test('who corrects a slip on liability finds the deductible again, and the damage type if the cover knows it', () => {
  // Covers 1 and 2 both know 'hail', cover 0 does not.
  const damageTypesJSON = { ...claim.damageTypesJSON, 1: [{ text: 'Hail', value: 'hail' }] }
  showContract(insuredIn('DE', ['showDeductibleValueInInvoiceSelector'], { insurance: { damageTypesJSON } }))
  const typed = formFields()
  tap('rbsCoverType1', 'rbsCoverType2')
  // From 2 to 1 and back nothing is lost, the damage type included.
  expect(formFields()).toEqual(typed)
  tap('rbsCoverType0')
  expect(page().isFranchiseYes()).toBe(false)
  tap('rbsCoverType2')
  // The detour over liability brings the deductible back, but 'hail' was dropped when the list for
  // 0 was drawn and is not chosen again.
  expect(formFields()).toEqual({ ...typed, cboDamageType: '' })
})

test('a deductible that was saved before liability cover comes back when that is taken back', () => {
  const otherDeductibles = { '': { rbsFranchise: '1', rbsInsuranceSelf: '0', txtInsuranceSelb: '250,00' } }
  const insurance = { cavdKzVersUm: 0, rbsFranchise: 0, txtInsuranceSelb: '', otherDeductibles }
  showContract(insuredIn('DE', [], { insurance }))
  // The deductible set aside earlier must neither show on opening nor count as an unsaved entry.
  // It comes when liability is left.
  expect([page().isFranchiseYes(), field('txtInsuranceSelb').value, hasUnsavedInput()]).toEqual([false, '', false])
  tap('rbsCoverType2')
  expect(formFields()).toMatchObject({ rbsFranchise: '1', txtInsuranceSelb: '250,00' })
})

// Covers 0 and 1 start without a deductible and 2 with 300,00. What is typed for 1 must not reach
// 2, and must still be there after a visit to 2 and 0.
test('each kind of cover of a case shows its own deductible, and what was typed for it', () => {
  const none = { rbsFranchise: '0', txtInsuranceSelb: '' }
  const otherDeductibles = { 0: none, 1: none, 2: { rbsFranchise: '1', txtInsuranceSelb: '300,00' } }
  showContract(insuredIn('DE', [], { insurance: { otherDeductibles } }))
  const shownAfter = (...taps: string[]) => {
    tap(...taps)
    return [formFields().rbsFranchise, field('txtInsuranceSelb').value]
  }
  expect(shownAfter('rbsCoverType1')).toEqual(['0', ''])
  tap('rbsFranchise1')
  enter('txtInsuranceSelb', '150')
  expect(shownAfter('rbsCoverType2')).toEqual(['1', '300,00'])
  // Compared by its start, as the page may write an amount of 150 with decimals.
  expect(shownAfter('rbsCoverType0', 'rbsCoverType1')).toEqual(['1', expect.stringMatching(/^150/)])
})

test('while no kind of cover is chosen, what is typed is for the one that comes, and what is only shown stays with its own', () => {
  const shown = { rbsFranchise: '1', txtInsuranceSelb: '300,00' }
  const otherDeductibles = { 1: { rbsFranchise: '0', txtInsuranceSelb: '' }, 2: shown }
  // Opens the contract with no cover, types an amount if one is given, and then chooses cover 1,
  // whose stored answer is a no.
  const partialAfter = (typed?: string) => {
    showContract(insuredIn('DE', [], { insurance: { cavdKzVersUm: null, otherDeductibles } }))
    if (typed) enter('txtInsuranceSelb', typed)
    tap('rbsCoverType1')
    return [formFields().rbsFranchise, field('txtInsuranceSelb').value]
  }
  // Nothing was typed, so cover 1 shows its own no, and the 300,00 seen before returns with cover
  // 2.
  expect(partialAfter()).toEqual(['0', ''])
  tap('rbsCoverType2')
  expect(formFields()).toMatchObject(shown)
  // A typed 150 goes along to cover 1 and outweighs what was stored for it.
  expect(partialAfter('150')).toEqual(['1', '150'])
})

test('after a reload each kind of cover has its own deductible again, and what was typed for it', async () => {
  const otherDeductibles = { 1: { rbsFranchise: '0' }, 2: { rbsFranchise: '1', txtInsuranceSelb: '300,00' } }
  const data = insuredIn('DE', [], { openContract, insurance: { otherDeductibles } })
  const shown = () => [checkedOf('rbsCoverType')?.value, formFields().rbsFranchise, field('txtInsuranceSelb').value]
  showContract(data)
  tap('rbsCoverType1')
  // The server's data is the same each time, with cover 2 in it. Cover 1 can therefore come from
  // the stored entries alone.
  await reload(data)
  expect(shown()).toEqual(['1', '0', ''])
  tap('rbsFranchise1')
  enter('txtInsuranceSelb', '150')
  await reload(data)
  // The second reload has to carry the typed 150 as well as the separate 300,00 of cover 2, which
  // the next tap asks for.
  expect(shown()).toEqual(['1', '1', '150'])
  tap('rbsCoverType2')
  expect(shown()).toEqual(['2', '1', '300,00'])
})

test('the Spanish deductible is a flat amount or a percentage, never both', () => {
  showContract(insuredIn('ES', [], { insurance: { txtInsuranceSelfFlat: '100' } }))
  // For each of the two fields: its value, whether it is open, and whether it is marked as
  // required.
  const state = () =>
    ['txtInsuranceSelfFlat', 'txtInsuranceSelfPercent'].map((id) => [
      field(id).value,
      !field(id).disabled,
      isMarked(id),
    ])
  const closed = ['', false, false]
  expect([formFields().isFranchiseExtended, isShown('#txtInsuranceSelb')]).toEqual(['1', false])
  // No kind is given in the data, so the flat amount is the open one, and its 100 is shown as
  // 100,00.
  expect(state()).toEqual([['100,00', true, true], closed])
  tap('rbsInsuranceSelf1')
  enter('txtInsuranceSelfPercent', '5')
  expect(state()).toEqual([closed, ['5', true, true]])
  tap('rbsFranchise0')
  // A no closes and empties both amounts, and disables the choice between them too.
  expect([...state(), field('rbsInsuranceSelf1').disabled]).toEqual([closed, closed, true])
})

test('the invoice can show a deductible only while there is one', () => {
  showContract(insuredIn('DE', ['showDeductibleValueInInvoiceSelector']))
  expect(isShown('#rbsDeductibleInvoice1')).toBe(true)
  tap('rbsCoverType0')
  // Liability without the flag answers the deductible with a no. The row is hidden for that
  // reason, and the stored 1 falls to 0.
  expect([isShown('#rbsDeductibleInvoice1'), formFields().rbsDeductibleInvoice]).toEqual([false, '0'])
})

test('a Russian wear calculation asks for the region, and ends with the insured event', () => {
  showContract(insuredIn('RU'))
  const shown = () => ['#ownercauserPts', '#rbWearCalculation1', '#cboEconomicRegionsRU'].map(isShown)
  expect(shown()).toEqual([true, true, false])
  tap('rbWearCalculation1')
  expect(shown()).toEqual([true, true, true])
  // The wear calculation sets liability without drawing its damage types, so 'hail' stays although
  // the list for 0 does not have it.
  expect(formFields()).toMatchObject({ rbsCoverType: '0', rbsTransferDeclarationExisting: '0', cboDamageType: 'hail' })
  expect(page().isFranchiseYes()).toBe(false)
  tap('rbWearCalculation0')
  // Taking wear back clicks the cover that was remembered, and 300,00 comes with it.
  expect(formFields()).toMatchObject({ rbsCoverType: '2', rbsFranchise: '1', txtInsuranceSelb: '300,00' })
  tap('rbWearCalculation1')
  tap('rbInsuredEvent0')
  // Ending the event with wear still switched on must reset the wear answer too, not just hide its
  // rows.
  expect([...shown(), page().hasWearCalculation(), isMarked('regDate')]).toEqual([false, false, false, false, false])
})

test('a cover that a saved wear calculation has ended comes back with its deductible when that is taken back', () => {
  const otherDeductibles = { '': { rbsFranchise: '1', rbsInsuranceSelf: '0', txtInsuranceSelb: '250,00' } }
  const insurance = { cavdKzVersUm: 0, rbsFranchise: 0, txtInsuranceSelb: '', otherDeductibles }
  const contract = { isWearCalc: 1 }
  // The stored cover is 0 because of the wear calculation, and coverBeforeWear names the one to
  // return to.
  showContract(insuredIn('RU', [], { contract, insurance: { ...insurance, coverBeforeWear: '2' } }))
  expect(hasUnsavedInput()).toBe(false)
  tap('rbWearCalculation0')
  expect(formFields()).toMatchObject({ rbsCoverType: '2', rbsFranchise: '1', txtInsuranceSelb: '250,00' })
  // Without coverBeforeWear there is nothing to return to, so taking wear back leaves liability
  // chosen.
  showContract(insuredIn('RU', [], { contract, insurance }))
  tap('rbWearCalculation0')
  expect(formFields(), 'liability from the start').toMatchObject({ rbsCoverType: '0' })
})

// Both insurers are inactive, but the one with kzversag 'N' gets the other warning and has its
// query closed.
test.each([
  ['Former', /no longer active/, false],
  ['<b>Closed</b>', /no cases electronically/, true],
])('the insurer %s is chosen with a warning', (name, warning, isQueryClosed) => {
  showContract(insuredIn('DE'))
  chooseInsurer(name)
  expect(field('insuranceMsgTxt').textContent).toMatch(warning)
  tap('btnInsuranceOk')
  // The null shows that the warning is gone from the page and not merely hidden.
  expect([
    field('pnlInsuranceWarning'),
    field('cboInsurance-button').textContent,
    field('btnInsuranceQuery').disabled,
  ]).toEqual([null, name, isQueryClosed])
})

test('the insurer’s panel follows the choice, but for what the user has typed there', () => {
  const first = { txtCity: 'Bern', txtZip: '3000', txtPhone: '031', cbPOBox: 'on', txtCityPOBox: 'Bern' }
  const insuranceItems = [
    { name: 'First', value: '1', selected: true, address: first },
    { name: 'Second', value: '2', address: { txtCity: 'Chur', txtPhone: '081', cboCountryClient: 'CH' } },
  ]
  // City, zip and box match the first insurer, so they count as taken from it and may change with
  // the choice.
  const address = addressOf('insurance', { cpanOrt: 'Bern', cpanPlzStr: '3000', cbPOBox: true })
  showContract(insuredIn('CH', [], { insurance: { insuranceItems, address } }))
  const panel = () => ['txtCity', 'txtZip', 'txtPhone', 'cbPOBox'].map((suffix) => formFields()[`insurance${suffix}`])
  enter('insurancetxtPhone', 'Typed')
  chooseInsurer('Second')
  // The second insurer has no zip or box, so those are emptied. The typed phone outweighs its 081.
  expect(panel()).toEqual(['Chur', '', 'Typed', undefined])
  chooseInsurer('First')
  expect(panel()).toEqual(['Bern', '3000', 'Typed', 'on'])
  tap('rbInsuredEvent0')
  // Without an insured event the insurer's data goes, while the typed phone stays.
  expect(panel()).toEqual(['', '', 'Typed', undefined])
})

test('an insurer that was chosen before a reload goes with the insured event, and so does its panel', async () => {
  const insuranceItems = [
    { name: 'None', value: '' },
    { name: 'Second', value: '2', address: { txtCity: 'Chur' } },
  ]
  const data = insuredIn('CH', [], { openContract, insurance: { insuranceItems, address: addressOf('insurance') } })
  showContract(data)
  chooseInsurer('Second')
  await reload(data)
  // After the reload the page must still know that Chur came from the insurer. Taken for a typed
  // entry, it would outlive the switch below.
  expect([formFields().cboInsurance, formFields().insurancetxtCity]).toEqual(['2', 'Chur'])
  tap('rbInsuredEvent0')
  expect([formFields().cboInsurance, formFields().insurancetxtCity]).toEqual(['', ''])
})

// A number found by the query goes with a change of insurer, but one that the user typed is
// neither replaced nor removed.
test.each([
  ['', 'P-7', ''],
  ['Typed', 'Typed', 'Typed'],
])('the query turns the policy number "%s" into %s, and another insurer has "%s"', async (typed, found, kept) => {
  const requests = showContract(insuredIn('DE', [], { insurance: { txtInsuranceNumber: typed } }), () => ({
    policyNumber: 'P-7',
  }))
  tap('btnInsuranceQuery')
  // Without a plate the page asks for one and sends nothing. The single request expected further
  // down confirms it.
  expect(statusLines()).toEqual([expect.stringContaining('registration number')])
  enter('txtRegistrationNumber', 'HH-A 1')
  tap('btnInsuranceQuery')
  await expect.poll(statusLines).toEqual(['P-7'])
  expect(requests).toMatchObject([{ insurance: '1', registrationNumber: 'HH-A 1' }])
  const state = () => [formFields().txtInsuranceNumber, field('btnInsuranceQuery').disabled]
  // Once answered, the query is closed until another insurer is chosen.
  expect(state()).toEqual([found, true])
  chooseInsurer('Former')
  expect(state()).toEqual([kept, false])
})

test('an answer is not taken for a plate that was corrected meanwhile', async () => {
  const answered = vi.fn<() => void>()
  showContract(insuredIn('DE', []), () => {
    // The plate changes while the request is under way, before the answer reaches the page.
    enter('txtRegistrationNumber', 'HH-A 2')
    // Nothing visible happens when an answer is dropped. The delay gives the page time to handle
    // it, as the check would otherwise pass too early.
    setTimeout(answered, 100)
    return { policyNumber: 'P-7' }
  })
  enter('txtRegistrationNumber', 'HH-A 1')
  tap('btnInsuranceQuery')
  await expect.poll(() => answered.mock.calls.length).toBe(1)
  expect([formFields().txtInsuranceNumber, field('btnInsuranceQuery').disabled]).toEqual(['', false])
})

test('what nobody can see any more neither holds up the save nor is sent when it is no valid entry', async () => {
  const validationRules = { txtCommitmentToPay: { validateNumber: {} }, insuranttxtEmail: 'email' }
  const insurance = { txtCommitmentToPay: '80,00', insurant: addressOf('insurant') }
  showContract(insuredIn('DE', [], { insurance, validationRules }))
  enter('txtCommitmentToPay', 'many')
  enter('insuranttxtEmail', 'nobody')
  expect(await page().isFormValid()).toBe(false)
  tap('rbInsuredEvent0')
  expect(await page().isFormValid()).toBe(true)
  // The invalid amount returns to its stored 80,00 and the invalid address to its empty value.
  // Neither would be reachable for correction once hidden.
  expect(formFields()).toMatchObject({ txtCommitmentToPay: '80,00', insuranttxtEmail: '' })
})

test('the compromise declaration is printed only of a form that is valid and stored', async () => {
  // The callback can read requests because it runs after the assignment. The first request that
  // arrives is refused, later ones succeed.
  const requests = showContract(insuredIn('DE', [], { validationRules: { regDate: 'dtChck' } }), () =>
    requests.length === 1 ? { error: 'Refused' } : {},
  )
  // Replaced so that the test can see what would be printed and when.
  const print = (page().print = vi.fn())
  enter('regDate', 'soon')
  tap('btnCompromiseDeclaration')
  await expect.poll(statusLines).toEqual([expect.stringContaining('First registration')])
  enter('regDate', '01.01.2020')
  tap('btnCompromiseDeclaration')
  await expect.poll(statusLines).toEqual(['Refused'])
  expect(print).not.toHaveBeenCalled()
  tap('btnCompromiseDeclaration')
  await expect.poll(() => print.mock.calls).toEqual([['CompromiseDeclarationPrintAct']])
  // The second request belongs to the third tap: the invalid form of the first tap sent none.
  expect([requests[1], hasUnsavedInput()]).toMatchObject([
    { caller: 'compromiseDeclarationPrint', regDate: '01.01.2020' },
    false,
  ])
})
