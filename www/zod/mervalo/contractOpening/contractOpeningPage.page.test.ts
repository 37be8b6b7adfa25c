/*
 * Draws the contract page with chosen data, acts on it as a user would, and checks what the form
 * would send, what it shows and what it posts. Each test starts with showContract, which takes the
 * data that differs from its defaults and, where a server is needed, a function that answers
 * requests; it returns the list of requests, which goes on filling while the test runs. Input goes
 * through enter or a click, and results are read from formFields, statusLines or the elements
 * themselves. Validation and requests finish later, so those tests poll or await before they
 * compare. The tests share one document and one address.
 */
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { outOfOrder } from '../../testing/answeringPage.ts'
import { hasUnsavedInput } from '../unsavedInput.ts'
import { all, checkedOf } from './elements.ts'
import { page } from './page.ts'
import type { CountryFlag } from './records.ts'
import { formFields } from './saving.ts'
import { addressOf, enter, field, isShown, showContract, statusLines, type OwnData } from './testing/contractPage.ts'

// The bookmarks test leaves a fragment in the address. Path and query alone replace it, so the
// next test starts without one and the page is not loaded again.
afterEach(() => history.replaceState(null, '', location.pathname + location.search))

/**
 * The test's own contract values are spread last, so they add to the insured event or override it,
 * while the other groups pass through untouched.
 */
const insured = (own: OwnData = {}): OwnData => ({ ...own, contract: { cafiKzVersFa: 1, ...own.contract } })
/**
 * The flags count for DE alone. inGermany('showInsurance') gives { DE: { showInsurance: true } },
 * and a flag that is not named reads as false.
 */
const inGermany = (...flags: CountryFlag[]): OwnData => ({
  countryDependantConfig: { DE: Object.fromEntries(flags.map((flag) => [flag, true])) },
})

test('the form sends what is stored, with markup characters and line breaks as they are', () => {
  // An HTML parser drops a line break directly after an opening textarea tag and reads an
  // unescaped &amp; as a plain &, so either loss would show in the comparison.
  const odd = '\n<b>"A" &amp; B</b>'
  showContract(
    insured({
      contract: { cafiName: 'Door', isSerialCalc: 1, cafiZpErst: '01.02.2024' },
      vehicle: { cafiVehicleCondition: odd, cafiNoteOnPerf: 'Own note', regDateLatest: '' },
      comment: { cafiComment: odd },
      insurance: {
        insuranceItems: ['1', '2', '3'].map((value) => ({ name: '<i>', value, selected: value !== '3' })),
        rbsFranchise: '1',
        txtInsuranceSelb: '12.5',
        cavdKzVersUm: 2,
        damageTypesJSON: { 2: [{ text: 'Hail', value: 'hail' }] },
        selectedDamageType: 'hail',
      },
      opponent: addressOf('opponent'),
      formKey: 'own',
      isVehicleIdentified: true,
      isoDataLkz: 'CH',
    }),
  )
  // The deductible is stored as 12.5 and leaves as 12,50: the page rewrites numbers in its own
  // format while it starts. The two contacts are joined with a comma in the order of the data.
  expect(formFields()).toMatchObject({
    fiContacts: 'owner,opponent',
    formKey: 'own',
    cboDataCountry: 'CH',
    rbSerialCalculation: '1',
    regDateLatest: '',
    cafiVehicleCondition: odd,
    noteOnPerformance: 'Own note',
    txtOrderComment: odd,
    cboInsurance: '2',
    txtInsuranceSelb: '12,50',
    cboDamageType: 'hail',
  })
  // toMatchObject ignores surplus names, so the ones that must not be sent need a check of their
  // own.
  expect(['cafiZpErst', 'txtKilometerGesch', 'vehicleBulidYear'].filter((name) => name in formFields())).toEqual([])
  // A browser leaves a disabled select out of form data, yet CH is expected above, so formFields
  // has to supply the country in spite of the lock.
  expect([field('cboDataCountry').disabled, all('#opponenttxtZip').length]).toEqual([true, 1])
  expect(field('txtKilometerLabel').textContent).toMatch(/^Kilometres/)
  // The page focuses the description when it is empty, and here it holds "Door".
  expect(document.activeElement).not.toBe(field('cafiName'))
})

test('an empty description has the focus, and a tap on a question gives no answer', () => {
  showContract(insured({ isPhantomCalculation: true, isClientContactsEmpty: true, contract: { isSerialCalc: 1 } }))
  expect(document.activeElement).toBe(field('cafiName'))
  // The label of the answer "0" is clicked while "1" is chosen. The answer has to stay, so
  // isInsEvent is still true afterwards.
  field('rbInsuredEvent0Label').click()
  // The contract stores 1 for the serial calculation, but a phantom calculation forces the choice
  // to 0.
  expect([page().isInsEvent(), checkedOf('rbSerialCalculation')?.value]).toEqual([true, '0'])
  // Both are disabled during the start, and disabled fields are not part of form data.
  expect(['rbSerialCalculation', 'cboContactPerson'].filter((name) => name in formFields())).toEqual([])
})

test('a choice that changes no amount says so, and the currency which ones it is for, as the server has it', () => {
  showContract()
  expect(all('.idleNote')).toEqual([])
  showContract({ contract: { idleFields: ['rdCurrencyGroup', 'rdCountryGroup'] } })
  // Pairs each note with the first input or select beside it, so the comparison shows which choice
  // the note belongs to as well as its wording.
  const notes = all('.idleNote').map((note) => [
    note.parentElement!.querySelector('input, select')!.id,
    note.textContent,
  ])
  expect(notes).toEqual([
    ['rdCurrencyGroupRON', 'only for agreed amounts'],
    ['rdCountryGroup0', 'not counted here'],
  ])
})

test('with both kinds of deductible stored, the percentage is chosen', () => {
  // Flat has index 0 and percent index 1 in the page's list, and the last one with a value wins:
  // 100 and 5 are both stored, so radio 1 is chosen and 5 becomes 5,00.
  const insurance = { rbsFranchise: 1, cavdKzVersUm: 2, txtInsuranceSelfFlat: '100', txtInsuranceSelfPercent: '5' }
  showContract(insured({ isoDataLkz: 'ES', insurance }))
  expect(formFields()).toMatchObject({ rbsInsuranceSelf: '1', txtInsuranceSelfPercent: '5,00' })
})

test('a phrase joins the condition, and a note can be picked again after typing', () => {
  showContract({ isoDataLkz: 'CH' })
  enter('vehicleConditionTag', 'vehicleRepair.lbl.vehicleCondition.groomed')
  expect(field('cafiVehicleCondition').value).toBe('Well kept')
  enter('cafiVehicleCondition', 'A & <B>')
  // The empty choice must leave no trace: the text that was typed is followed by one space and the
  // next phrase, nothing else.
  enter('vehicleConditionTag', '')
  enter('vehicleConditionTag', 'vehicleRepair.lbl.vehicleCondition.unkempt')
  expect(field('cafiVehicleCondition').value).toBe('A & <B> Neglected')

  const pick = (): void => {
    // The visible button stands next to the select. Its options are looked up in the whole
    // document by their role, and one is found by its text.
    field('selNoteOnPerformance').nextElementSibling!.querySelector('button')!.click()
    all('[role="option"]')
      .find(({ textContent }) => textContent.trim() === 'Estimated')!
      .click()
  }
  pick()
  enter('noteOnPerformance', 'Own')
  // Picks the entry that was picked last. A plain select raises no change event for that, but here
  // the pick still has to replace "Own".
  pick()
  expect(formFields().noteOnPerformance).toBe('Estimated')
})

// The rate is 19 percent: 119 / 1.19 = 100 and 100 * 1.19 = 119. In 1.190,00 the point groups
// thousands, so the result is 1190 / 1.19 = 1000. Text that is no number leaves the stored 7 in
// the other field.
test.each([
  ['Incl', '119', 'Excl', '100,00'],
  ['Excl', '100', 'Incl', '119,00'],
  ['Incl', '1.190,00', 'Excl', '1000,00'],
  ['Incl', 'abc', 'Excl', '7'],
])('the flat rate %s VAT %s makes the one %s VAT %s', async (typed, text, other, expected) => {
  const [source, target] = [typed, other].map((part) => `txtFlatRateAgreement${part}Vat`) as [string, string]
  const rule = { validateNumber: { max: 9999 } }
  const country = inGermany('showInsuranceCosts')
  showContract(
    insured({ ...country, insurance: { [target]: '7' }, validationRules: { [source]: rule, [target]: rule } }),
  )
  enter(source, text)
  // The check ends later than the typing. Either the computed field is marked valid or the typed
  // one gets an error, and the row with "abc" can only end the second way.
  await expect.poll(() => document.querySelector(`#${target}.valid, #${source}.error`)).not.toBeNull()
  expect(field(target).value).toBe(expected)
})

test('a flat rate without VAT that was typed stays when the one with VAT, which was worked out from it, is emptied', async () => {
  const rule = { validateNumber: { max: 9999 } }
  const validationRules = { txtFlatRateAgreementInclVat: rule, txtFlatRateAgreementExclVat: rule }
  showContract(insured({ ...inGermany('showInsuranceCosts'), insurance: {}, validationRules }))
  enter('txtFlatRateAgreementExclVat', '1000,00')
  // 1000 * 1.19 = 1190. Waiting for it makes sure that the field emptied next holds a computed
  // amount and not a typed one.
  await expect.poll(() => field('txtFlatRateAgreementInclVat').value).toBe('1190,00')
  field('txtFlatRateAgreementInclVat').focus()
  enter('txtFlatRateAgreementInclVat', '')
  // Its check takes no longer.
  await new Promise((resolve) => setTimeout(resolve))
  expect(field('txtFlatRateAgreementExclVat').value).toBe('1000,00')
})

/**
 * Dates relative to today, for a check whose limit moves with the calendar. Two days ahead stays
 * in the future even if midnight passes between building the table and running its row.
 */
const day = (offset: number): string => dayjs().add(offset, 'day').format('DD.MM.YYYY')

// dtChck takes an empty date and today, but neither a later day nor one that does not exist, such
// as 31 February. insDateChck takes the day of the damage itself, refuses the day before, and has
// nothing to compare with when no damage date is given; text that is no date fails even then.
test.each<['dtChck' | 'insDateChck', string, string, boolean]>([
  ['dtChck', '', '', true],
  ['dtChck', day(0), '', true],
  ['dtChck', day(2), '', false],
  ['dtChck', '31.02.2020', '', false],
  ['insDateChck', '10.03.2024', '10.03.2024', true],
  ['insDateChck', '09.03.2024', '10.03.2024', false],
  ['insDateChck', '09.03.2024', '', true],
  ['insDateChck', 'soon', '', false],
])('%s of "%s" with the damage on "%s" is %s', (name, value, damageDate, passes) => {
  showContract(insured({ insurance: { damageDate } }))
  expect(page()[name](value, field('regDate'))).toBe(passes)
})

const declaration: CountryFlag[] = ['showDeclarationOfAssignment', 'requireDeclarationOfAssignment']

// The last column lists the message words in alphabetical order. A require flag counts only
// together with its show flag: the second row requires insurer and declaration without showing
// them, so cover and plate are left. Without an insured event, or with optional fields, even the
// required VIN is not asked for.
test.each<[string, OwnData, string]>([
  ['no insured event', { ...inGermany('showInsurance', 'requireInsurance', ...declaration), isVinRequired: true }, ''],
  ['an insured event', insured(inGermany('requireInsurance', 'requireDeclarationOfAssignment')), 'cover plate'],
  [
    'all that a country can ask',
    insured({ ...inGermany('showInsurance', 'requireInsurance', ...declaration), isVinRequired: true }),
    'cover declaration insurer plate vin',
  ],
  ['optional fields', insured({ ...inGermany('insuranceFieldsOptional'), isVinRequired: true }), ''],
  [
    'a wear calculation',
    insured({ isoDataLkz: 'RU', contract: { isWearCalc: 1 }, insurance: { cavdKzVersUm: 2 } }),
    'plate region',
  ],
])('with %s an empty form lacks what that asks for', async (_state, data, lacking) => {
  // Gives each field a single word as its message, so the status lines name exactly the fields
  // that failed. The const assertion keeps the pairs as tuples for the destructuring below.
  const checked = {
    txtRegistrationNumber: ['plate', { required: 'isInsuranceField' }],
    txtVin: ['vin', { required: 'isVinRequiredF' }],
    rbsCoverType: ['cover', { required: 'rbs' }],
    cboInsurance: ['insurer', 'cbo'],
    cboEconomicRegionsRU: ['region', 'cbo'],
    rbsTransferDeclarationExisting: ['declaration', 'rbsJa'],
  } as const
  const entries = Object.entries(checked)
  showContract({
    ...data,
    validationMessages: Object.fromEntries(entries.map(([name, [text]]) => [name, text])),
    validationRules: Object.fromEntries(entries.map(([name, [, rule]]) => [name, rule])),
  })
  expect(await page().isFormValid()).toBe(lacking === '')
  // Sorting makes the result independent of the order of the fields on the page. No messages give
  // the empty string that the valid rows expect.
  expect(statusLines().toSorted().join(' ')).toBe(lacking)
  // The star at the label and the check must agree about the plate, as they are worked out
  // separately.
  expect(field('txtRegistrationNumberLabel').textContent.endsWith('*')).toBe(lacking.includes('plate'))
})

test('a label has one marker at most, in whichever form it came', () => {
  showContract()
  const label = field('cafiNameLabel')
  // Puts a marker in as plain HTML, as if the label had been drawn with one. The first call with
  // true must recognise it and add no second star.
  label.insertAdjacentHTML('beforeend', page().asterix1.toString())
  const texts = [true, false, false, true, true].map((isRequired) => {
    page().initAsterix(isRequired, '#cafiNameLabel')
    return label.textContent
  })
  expect(texts).toEqual(['Name*', 'Name', 'Name', 'Name*', 'Name*'])
})

test('an invalid form and a wrong check digit post nothing; a refused one stays, unsaved', async () => {
  // The answering function reads this variable at each request, so assigning "ok" later changes
  // the next answer without drawing the page again.
  let verdict = 'nok'
  const requests = showContract(
    { ...inGermany('showCheckSum'), validationRules: { regDate: 'dtChck' } },
    ({ action }) => (action === 'submit' ? outOfOrder() : { checksumVerification: verdict }),
  )
  enter('regDate', '31.02.2020')
  page().doSave()
  await expect.poll(statusLines).toEqual([expect.stringMatching(/^First registration: /)])
  // The invalid date stops the save before even the check digit is sent, and the text stays in the
  // field for correction.
  expect([requests, field('regDate').value]).toEqual([[], '31.02.2020'])

  enter('regDate', '')
  enter('txtCheckSum', '3')
  page().doSave()
  await expect.poll(statusLines).toEqual([expect.stringContaining('check digit')])
  verdict = 'ok'
  page().doSave()
  await expect.poll(statusLines).toEqual(['Out of order. (500)'])
  // Requests for the check digit are in the list too, so they are filtered out. Arrays must match
  // in length here, which proves that the refused check digit led to no submit.
  expect(requests.filter(({ action }) => action === 'submit')).toMatchObject([
    { target: 'current', post: 'true', txtCheckSum: '3', formID: 'contractOpeningForm' },
  ])
  expect(hasUnsavedInput()).toBe(true)
})

test('an incomplete form holds only who has changed it, and like a lock offers a way out', async () => {
  // The VIN is required and empty, so the form is incomplete from the start. Unchanged, it may
  // still be left: the request goes out and is answered with 423. After a change the check holds
  // the user back, and the count of requests stays at one.
  const requests = showContract(
    insured({ validationRules: { txtVin: { required: true } } }),
    () => new Response('Locked', { status: 423 }),
  )
  const leave = (): void => page().menuClick({ post: true, target: 'globalNext' })
  leave()
  await expect.poll(statusLines).toEqual(['Locked. (423)', 'Leave without saving'])
  enter('cafiName', 'Changed')
  leave()
  await expect.poll(statusLines).toEqual([expect.stringMatching(/^VIN/), 'Leave without saving'])
  expect(requests).toHaveLength(1)
})

test('inside another site the form is stored before that site goes on', async () => {
  // The request is already in the list when its answer is made, so the first one sees a length of
  // 1 and is refused. The function names a constant that showContract has yet to return, which
  // works as long as drawing the page sends no request.
  const requests = showContract({}, () => (requests.length === 1 ? { error: 'Refused' } : {}))
  const goOn = (page().handleRealReadyHandler = vi.fn())
  enter('cafiName', 'Door')
  page().lastExternalCall('https://host.example/')
  await expect.poll(statusLines).toEqual(['Refused'])
  expect(goOn).not.toHaveBeenCalled()
  page().lastExternalCall('https://host.example/')
  // Expects a single call with the address unchanged, although lastExternalCall ran twice.
  await expect.poll(() => goOn.mock.calls).toEqual([['https://host.example/']])
  expect([requests[1], hasUnsavedInput()]).toMatchObject([{ action: 'savePostData', cafiName: 'Door' }, false])
})

test('a read-only contract has nothing to type into, whatever a rule enables', () => {
  showContract(insured({ isReadOnly: true }))
  // Stands for a rule that enables a field after the page was locked. The disabled fieldset around
  // it still keeps it from matching :enabled.
  field('txtInsuranceSelb').disabled = false
  expect(all('.chapterBody :is(input, select, textarea, button):enabled')).toEqual([])
  expect(all('.chapterToggle:disabled')).toEqual([])
})

test('a date field that changes its kind keeps its date and has one calendar', () => {
  showContract({ ownerCpanAdrLkz: 'PL', vehicle: { cafiGeneralInsp: '17.05.2031' } })
  // The letter is dropped and the rest cut to four digits: 20a145 becomes 20145 and then 2014.
  enter('vehicleBulidYear', '20a145')
  // Changes the kind by hand, from a full date to month and year, so 17.05.2031 has to become
  // 05/2031. Calling initDatePicker twice afterwards shows that repeating it adds no second
  // calendar button.
  field('gInspectionDate').classList.replace('datePickerFutureFull', 'datePickerFuture')
  page().initDatePicker()
  page().initDatePicker()
  expect(formFields()).toMatchObject({ gInspectionDate: '05/2031', vehicleBulidYear: '2014' })
  expect(all('#gInspectionDate ~ .btnCalendar').map(({ dataset }) => dataset.kind)).toEqual(['month'])
})

test('the Swiss bookmarks list the chapters that were shown when they were last built, and get out of the way of the form', () => {
  showContract(insured())
  const items = (): string =>
    all('.floatingMenuItem')
      .map(({ textContent }) => textContent)
      .join()
  for (const id of ['pnlDriver', 'pnlOpponent']) field(id).hidden = true
  page().renderNavigationMenu('CH')
  // The driver is visible again from here on, but switching the country only hides and shows the
  // menu. The list stays as it was built until updateNavigationMenu runs.
  field('pnlDriver').hidden = false
  page().renderNavigationMenu('DE')
  expect(field('bookmarksFloatingMenu').hidden).toBe(true)
  page().renderNavigationMenu('CH')
  expect(items()).toBe('Contract,Holder,Vehicle,Insurance,Comment')
  page().updateNavigationMenu()
  // Folds the driver chapter, opens the list and picks its last entry. That has to unfold the
  // chapter, set the fragment and close the list, which lies over the form.
  all('#pnlDriver .chapterToggle')[0]!.click()
  all('.navigationButton')[0]!.click()
  all('.floatingMenuItem').at(-1)!.click()
  expect([location.hash, field('floatingMenuContent').checkVisibility()]).toEqual(['#pnlDriver', false])
  expect(isShown('#pnlDriver .chapterBody')).toBe(true)
})

test('the heading of a closed party says who it is, as it was entered, and what is wrong inside opens it', async () => {
  const zavrcpkk = { ...addressOf('').zavrcpkk, cpkkVorname: 'Daniel', cpkkName: 'Osei' }
  showContract({
    driver: addressOf('driver', { zavrcpkk, cpanOrt: 'Hamburg' }),
    validationRules: { drivertxtEmail: 'email' },
  })
  const [toggle] = all('#pnlDriver .chapterToggle')
  toggle!.click()
  // innerText leaves out what is not displayed, unlike textContent, and the white space between
  // the parts is reduced to single spaces.
  const heading = (): string => toggle!.innerText.replaceAll(/\s+/g, ' ').trim()
  expect(heading()).toBe('Driver Daniel Osei, Hamburg')

  enter('drivertxtLastName', '<b>Osei</b>')
  // Assigning a value raises no event, so the heading cannot know of it yet. The click on the box
  // is the next change in the chapter, and the heading must then show the current city.
  field('drivertxtCityPOBox').value = 'Kiel'
  field('drivercbPOBox').click()
  expect(heading()).toBe('Driver Daniel <b>Osei</b>, Kiel')
  enter('drivercboTitle', 'titleCompany')
  expect(heading()).toBe('Driver Daniel <b>Osei</b>, Kiel')

  enter('drivertxtEmail', 'nobody')
  // The order counts: the check has to finish first, because it is what opens the folded chapter
  // and makes the field visible.
  expect([await page().isFormValid(), isShown('#drivertxtEmail')]).toEqual([false, true])
})

test('the amounts of a folded chapter are checked, those that a rule hides are not', async () => {
  // Both amounts are required and empty. Folding hides the chapter's body, which does not excuse
  // the first; the second is hidden by a rule of the page and must not be reported.
  const names = ['txtInsuranceSelb', 'txtInsuranceSelfFlat']
  showContract(
    insured({
      insurance: { cavdKzVersUm: 2, rbsFranchise: 1 },
      validationRules: Object.fromEntries(names.map((name) => [name, { required: true }])),
      validationMessages: Object.fromEntries(names.map((name) => [name, name])),
    }),
  )
  all('#pnlInsurance .chapterToggle')[0]!.click()
  expect([await page().isFormValid(), statusLines()]).toEqual([false, ['txtInsuranceSelb']])
})
