/*
 * Runs the contract-opening page against a started server and checks what its saves leave in the
 * store, in the sample cases and on the page when it is read again. A test opens a contract
 * through a signed-in visitor, posts fields by their form names and compares the outcome. The
 * server is shared by the whole file, so what one test changes in a sample case is still changed
 * for the next unless it is put back. A formKey names the reading of the page that a save starts
 * from, and the tests with two windows, or with the app writing in between, rest on it.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import type { ContractOpeningData } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { ModelPageData } from '../../../www/zod/standIn/modelPage/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { cents } from '../../calculation/money.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import {
  addContract,
  changeContract,
  findContract,
  listContracts,
  recalculateContract,
  type Contract,
} from '../../offlineService/contracts.ts'
import { contractData, ownerDeductsTax } from '../../contracts/fromCase.ts'
import { addressLinesOf } from '../../contracts/partyAddress.ts'
import { agreedCurrencyOf } from '../../print/agreedAmounts.ts'
import { takeCalculation } from '../../results/takeCalculation.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { insure } from '../../testing/editCase.ts'
import { Visitor } from '../testing/visitor.ts'
import { pageComponentDef as componentName } from './pageData.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Adds a contract, signs a visitor in and opens it for him. The page has to be read once before
 * anything is posted, and data keeps that first reading; show reads it again and so brings a new
 * formKey.
 */
async function open(known: Partial<Contract> = {}) {
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', ...known })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const show = async () => (await visitor.page<ContractOpeningData>('contractOpeningPage')).data
  return {
    id,
    visitor,
    show,
    data: await show(),
    // Reads the store at each call, so a value taken before a post can be compared with one taken
    // after it.
    stored: () => findContract(store, id),
    // The form is spread last, so a test can replace even the target, as the one about leaving a
    // read-only contract does.
    post: (form: Record<string, string>) =>
      visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form }),
  }
}

test('what is typed is stored where the other pages read it, and comes back', async () => {
  const { post, stored, show } = await open()
  // The garage has a city but is not among the contacts, so it must not be stored. The opponent is
  // among them but has only a title, which names nobody, so no party comes of it either.
  await post({
    fiContacts: 'owner,opponent,driver',
    cafiName: 'Door, left',
    ownercboTitle: 'titleMrs',
    ownertxtFirstName: 'Ana',
    ownertxtLastName: 'de la Vega',
    ownercboCountryClient: 'E',
    drivercboTitle: 'titleCompany',
    drivertxtName1: 'Courier',
    drivertxtZip: '20095',
    drivercbPOBox: 'on',
    garagetxtCity: 'Not in use',
    opponentcboTitle: 'titleMr',
    regDate: '1.3.2022',
    gInspectionDate: '05/2031',
    txtKilometer: '0',
    txtOrderComment: 'One\r\nTwo',
    rbInsuredEvent: '1',
    cboInsurance: '2',
    rbsFranchise: '1',
    txtInsuranceSelb: '1.150,5',
  })
  const { parties, ...contract } = stored()
  // The line break is reduced to a single sign, a mileage of 0 is kept as a number, and 1.150,5 is
  // read the German way as 1150.5.
  expect(contract).toMatchObject({
    name: 'Door, left',
    orderComment: 'One\nTwo',
    vehicleDetails: { firstRegistration: '2022-03-01', generalInspection: '2031-05', mileage: 0 },
    insurance: { isInsuredEvent: true, deductible: { amount: 1150.5 } },
  })
  // The whole set of parties is compared, so a garage or an opponent in it would fail the test.
  // The insurer comes from the chosen number 2.
  expect(parties).toEqual({
    owner: { name: 'Ana de la Vega', firstName: 'Ana', title: 'titleMrs', country: 'ES' },
    driver: expect.objectContaining({ name: 'Courier', hasPoBox: true }),
    insurer: expect.objectContaining({ name: 'Birkental VVaG', city: 'Bremen' }),
  })
  // Read afresh, the opponent is still a contact although no party is stored for him, and the
  // amount comes back with two decimals.
  const data = await show()
  expect(data).toMatchObject({
    contacts: ['owner', 'opponent', 'driver'],
    ownerCpanAdrLkz: 'E',
    holder: { zavrcpkk: { cpkkVorname: 'Ana', cpkkName: 'de la Vega' } },
    vehicle: { cafhErstzul: '01.03.2022', cafiGeneralInsp: '05/2031', cafiKmTacho: '0' },
    insurance: { txtInsuranceSelb: '1150,50' },
  })
  expect(data.insurance.insuranceItems.filter(({ selected }) => selected)).toMatchObject([{ value: '2' }])
})

test('a party abroad stays there when the contract gets another data country with the same save', async () => {
  const { post, stored, show } = await open()
  const german = { ownertxtLastName: 'Meier', ownercboCountryClient: 'D' }
  // The save turns a German contract into a Swiss one, so the German owner is at home before it
  // and abroad after it, and the opponent the other way round. Both have to keep the country that
  // was sent.
  await post({ cboDataCountry: 'CH', ...german, opponentcboCountryClient: 'CH', opponenttxtCity: 'Bern' })
  expect(stored().parties).toMatchObject({ owner: { country: 'DE' }, opponent: { country: 'CH' } })
  expect((await show()).ownerCpanAdrLkz).toBe('D')
})

test('an emptied panel leaves nobody, also of a party abroad; a country that is chosen first stays', async () => {
  const { post, stored } = await open({ parties: { owner: { name: 'Jo', country: 'PL', deductsTax: true } } })
  // The owner has a name without a first name and so counts as a company, whose name stands in the
  // two fields emptied here. What is left is a country and a tax answer, which is nobody. The
  // driver had no party before, so his foreign country alone is enough to keep him.
  await post({ ownertxtName1: '', ownertxtInsuranceName: '', drivercboCountryClient: 'PL', fiContacts: 'driver' })
  expect(stored().parties).toEqual({ driver: { name: '', country: 'PL', firstName: '' } })
})

test('a third party of whom only the plate is known is no company, and stands in no list of addresses', async () => {
  const { visitor, show } = await open({ parties: { opponent: { name: '', plate: 'HH-OP 77' } } })
  const { opponent } = (await show()).insurance
  // With an empty name titleOf gives no title, where a named party without a first name would
  // become a company.
  expect(opponent).toMatchObject({ titleCpkk: '', registrationNumber: 'HH-OP 77' })
  const choice = { 'selectedPP[]': ['AddressListPP'] }
  // Printing the address list is asked for, and the verdict names it as an error because the plate
  // gives no address.
  const verdict = await visitor.call('vehicleRepair.printDlgComponentMvl', 'checkChoices', choice)
  expect(await verdict.json()).toMatchObject({ error: 'Address list' })
})

test('the page knows of changed cost rates, which another data country would replace', async () => {
  const { id, show } = await open()
  expect((await show()).hasOwnRates).toBe(false)
  // The rate is set past the page, straight in the store, so that only the next reading can tell
  // of it.
  changeContract(server.world.store, id, ({ costRateFactors }) => (costRateFactors.CalculationFactor = { vatRate: 7 }))
  expect((await show()).hasOwnRates).toBe(true)
})

test('the postcode of the box and that of the street are kept apart', async () => {
  const owner = { name: 'Jo Meier', postalCode: '20095' }
  const { post, stored, show } = await open({ parties: { owner } })
  // The visible field holds the postcode of the box now, and the one out of sight that of the
  // street.
  await post({ ownercbPOBox: 'on', ownertxtZip: '20111', ownertxtZipAside: '20095' })
  expect(stored().parties.owner).toMatchObject({ postalCode: '20095', poBoxPostalCode: '20111' })
  const letter = (country: string) =>
    addressLinesOf({ ...stored().parties.owner!, poBox: '12 34', country }, stored(), 'en')
  // With a box the letter carries 20111 and not 20095. The country is added for Poland but not for
  // Germany, where the contract itself is.
  expect([letter('DE'), letter('PL')]).toEqual([
    ['Jo Meier', 'PO box 12 34', '20111'],
    ['Jo Meier', 'PO box 12 34', '20111', 'Poland'],
  ])
  const { holder, formKey } = await show()
  expect(holder).toMatchObject({ cbPOBox: true, cpanPlzStr: '20095', cpanPlzPostf: '20111' })
  // A box that is not ticked sends nothing, so its absence from this form, after a page that
  // showed it ticked, takes the tick away. The two postcodes have changed fields with it, and both
  // must still reach the members they were in.
  await post({ formKey: formKey!, ownertxtZip: '20095', ownertxtZipAside: '20111' })
  const { hasPoBox, ...stays } = stored().parties.owner!
  expect(hasPoBox).toBeUndefined()
  expect(stays).toMatchObject({ postalCode: '20095', poBoxPostalCode: '20111' })
})

test('a letter goes to the title that was typed for it, or else to the usual one in its own language', async () => {
  const { post, stored } = await open({ parties: { owner: { name: 'Jo Meier', title: 'titleMr' } } })
  const names = () =>
    (['en', 'de'] as const).map((language) => addressLinesOf(stored().parties.owner!, stored(), language)[0])
  // Mr is the usual title in English, so it is not kept as a special one, and the German letter
  // can use its own form. The title below is not the usual one and therefore stands in both
  // languages.
  await post({ ownercboTitlePrint: 'Mr', ownertxtLastName: 'Maier' })
  expect(names()).toEqual(['Mr Jo Maier', 'Herrn Jo Maier'])
  await post({ ownercboTitlePrint: 'Herrn Dr.' })
  expect(names()).toEqual(['Herrn Dr. Jo Maier', 'Herrn Dr. Jo Maier'])
})

test('a field that the user left alone keeps what the app saved meanwhile, and a second save can take the first back', async () => {
  const owner = { name: 'Jo Meier', title: 'titleMr', city: 'Kiel' }
  const { id, post, stored } = await open({ vehicleDetails: { plate: 'A', mileage: 5 }, parties: { owner } })
  // Happens after the page was read, so the form below still carries the old plate and the old
  // city.
  changeContract(server.world.store, id, (contract) => {
    contract.vehicleDetails.plate = 'From the app'
    contract.parties.owner!.city = 'Husum'
  })
  const form = { txtRegistrationNumber: 'A', ownertxtCity: 'Kiel', ownertxtLastName: 'Maier' }
  // Plate and city are sent as the page had shown them, which counts as left alone, so the app's
  // values survive. The emptied mileage is a change and removes the 5.
  await post({ ...form, txtKilometer: '' })
  expect(stored().vehicleDetails).toEqual({ plate: 'From the app' })
  expect(stored().parties.owner).toMatchObject({ name: 'Jo Maier', city: 'Husum' })
  // The 5 is what the page showed at first, but the save before has emptied the field, so sending
  // it again is a change and not an untouched field.
  await post({ ...form, txtKilometer: '5' })
  expect(stored().vehicleDetails.mileage).toBe(5)
})

test('the later of two who change the same field is told what he would replace, and replaces it by saving again', async () => {
  const {
    post,
    stored,
    show,
    data: first,
  } = await open({ vehicleDetails: { plate: 'Old', firstRegistration: '2020-01-01' } })
  // A second reading of the same state gives the other user a formKey of his own.
  const second = await show()
  const asSecond = { formKey: second.formKey!, txtRegistrationNumber: 'Theirs' }
  await post({ ...asSecond, regDate: '1.3.2022', ownercboTitle: 'titleMrs', ownertxtLastName: 'Meier' })
  // Nobody else has changed what is written otherwise now.
  expect((await post({ ...asSecond, regDate: '2.3.2022' })).ok).toBe(true)

  const mine = { formKey: first.formKey!, txtRegistrationNumber: 'Mine', ownercboTitle: 'titleMr', txtKilometer: '5' }
  const refused = await post(mine)
  // The first window had seen the old plate and no title, so both are in conflict. The message
  // quotes the plate that is there now, but calls the title just a choice.
  expect([refused.status, await refused.text()]).toEqual([409, expect.stringContaining(': "Theirs", a choice. ')])
  // The mileage was in conflict with nothing, yet it is not stored either: a refused save leaves
  // no part behind.
  expect(stored().vehicleDetails).toEqual({ plate: 'Theirs', firstRegistration: '2022-03-02' })
  // The very same request goes through the second time, as the user has now been told. The date,
  // which it doesn't send, keeps the other user's value.
  expect((await post(mine)).ok).toBe(true)
  expect(stored().vehicleDetails).toEqual({ plate: 'Mine', firstRegistration: '2022-03-02', mileage: 5 })
  expect(stored().parties.owner).toMatchObject({ name: 'Meier', title: 'titleMr' })
})

test('two who enter the same are not held up', async () => {
  const { post, show, data: first } = await open({ vehicleDetails: { plate: 'Old' } })
  const second = await show()
  // Both forms are sent without waiting for each other. Whichever comes second finds a plate other
  // than the one it had shown, but the same as it brings, and that is no conflict.
  const answers = [second, first].map(({ formKey }) => post({ formKey: formKey!, txtRegistrationNumber: 'New' }))
  expect((await Promise.all(answers)).map(({ ok }) => ok)).toEqual([true, true])
})

test('plates and numbers copied with unseen signs are stored as if typed by hand', async () => {
  const { post, stored } = await open()
  const txtVin = '\u202AWVWZZZ1KZ6W000001\u202C'
  // The hyphen that doesn't break and the longer dash both become a plain hyphen, the fixed space
  // becomes an ordinary one, and the marks for direction and zero width as well as the tab at the
  // end vanish.
  await post({ txtRegistrationNumber: 'HB\u2011XY\u00A01\u200B', txtLossNumber: '24\u20137\t', txtVin })
  expect(stored()).toMatchObject({
    vin: 'WVWZZZ1KZ6W000001',
    vehicleDetails: { plate: 'HB-XY 1' },
    insurance: { claimNumber: '24-7' },
  })
})

test('the page learns that the case is calculated on a phantom vehicle', async () => {
  const { store } = server.world
  const { id, caseId } = listContracts(store, 'nordlicht').find(({ name }) => name === 'HH-4102')!
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const isPhantom = async () =>
    (await visitor.page<ContractOpeningData>('contractOpeningPage')).data.isPhantomCalculation
  expect(await isPhantom()).toBe(false)
  // Only the case is changed, not the contract, so the page has to look the flag up there each
  // time it is read.
  store
    .collection<CaseRecord>('case')
    .update(caseId!, ({ vehicle_data }) => (vehicle_data.vehicle_locked_phantom = true))
  expect(await isPhantom()).toBe(true)
})

test('a window that is left untouched does not take back what another window has saved', async () => {
  const { post, stored, show, data: first } = await open({ vehicleDetails: { plate: 'Old' } })
  const second = await show()
  await post({ formKey: second.formKey!, txtRegistrationNumber: 'New' })
  // The first window sends what it was shown, so it has changed nothing and the new plate stays.
  // The second window sends the same text after saving another, so from there it is a real change.
  await post({ formKey: first.formKey!, txtRegistrationNumber: 'Old' })
  expect(stored().vehicleDetails.plate).toBe('New')
  await post({ formKey: second.formKey!, txtRegistrationNumber: 'Old' })
  expect(stored().vehicleDetails.plate).toBe('Old')
})

// A single dot before two digits is a decimal point, while before three digits it parts the
// thousands, as it does wherever a comma follows.
test.each([
  ['150.50', 150.5],
  ['1.150', 1150],
  ['1.000.150,5', 1_000_150.5],
])('the amount "%s" of a German contract is %d', async (txtCommitmentToPay, amount) => {
  const { post, stored } = await open()
  await post({ txtCommitmentToPay })
  expect(stored().insurance.commitmentToPay).toBe(amount)
})

/**
 * A damage with an insurer that is not in the list of companies and an excess of 300 under cover
 * 2. The tests spread it or hand it over whole.
 */
const claim = {
  positions: newDoor,
  parties: { insurer: { name: 'Not listed' } },
  insurance: { coverType: '2', deductible: { amount: 300 } },
}

test.each<[string, Record<string, string>, number, string?]>([
  [
    'stays while its fields are disabled',
    { rbInsuredEvent: '1', rbsCoverType: '2', cboInsurance: 'own', cafiName: 'A' },
    300,
    'Not listed',
  ],
  ['follows its amount', { rbsFranchise: '1', txtInsuranceSelb: '150' }, 150, 'Not listed'],
  ['goes with liability cover', { rbInsuredEvent: '1', rbsCoverType: '0', cboInsurance: 'own' }, 0, 'Not listed'],
  ['goes with the insured event, as the insurer does', { rbInsuredEvent: '0' }, 0, undefined],
])('the deductible %s, and the result with it', async (_how, form, deductible, insurer) => {
  const { id, post, stored } = await open(claim)
  // Gives the contract a result first. After the save it must hold the new deductible and not be
  // marked obsolete, so the save has to calculate again by itself.
  recalculateContract(server.world.store, id)
  await post(form)
  expect(stored()).toMatchObject({ isResultObsolete: false, result: { deductible } })
  expect(stored().parties.insurer?.name).toBe(insurer)
})

test('an excess that is entered or taken back on the web is the one that the case has for its kind of cover', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(sampleCaseId(8))!
  // The case and its first calculation are put back afterwards, because later tests use the same
  // sample case.
  const contract = findContract(store, record.calculations.calculations[0]!.zav_contract_number!)
  onTestFinished(() => {
    cases.set(record.id, record)
    store.collection<Contract>('contract').set(contract.id, contract)
  })
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  // Reads the page before each save, so the form starts from what the case holds by then, and
  // returns the excess of the case for this cover.
  const post = async (franchise: string, amount = '') => {
    const { formKey } = (await visitor.page<ContractOpeningData>('contractOpeningPage')).data
    const chosen = { formKey: formKey!, rbInsuredEvent: '1', rbsCoverType: '2', cboInsurance: '1' }
    const excess = { rbsFranchise: franchise, txtInsuranceSelb: amount }
    await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...chosen, ...excess })
    return cases.get(record.id)!.result.vehicle.deductible_fullcoverage
  }
  // Writes to the case directly, as if the amount had been typed in the results and not on this
  // page.
  const typeInResults = (amount: number) =>
    cases.update(record.id, ({ result }) => void (result.vehicle.deductible_fullcoverage = amount))
  await post('1', '500')
  typeInResults(500)
  // After 500 from the page and 500 from the results, an excess of 300 replaces it, and the answer
  // that there is none clears it to null, not to 0.
  expect([await post('1', '300'), await post('0')]).toEqual([300, null])
})

test('who chooses another kind of cover takes back no excess that the app has got for it meanwhile', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(5))!
  const contract = findContract(store, record.calculations.calculations[0]!.zav_contract_number!)
  onTestFinished(() => {
    store.collection<CaseRecord>('case').set(record.id, record)
    store.collection<Contract>('contract').set(contract.id, contract)
  })
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  // The formKey is taken before the app's excess of 150 arrives, so this page has shown none.
  const { formKey } = (await visitor.page<ContractOpeningData>('contractOpeningPage')).data
  insure(store, record.id, '20', { deductible_partialcoverage: 150 })
  const post = async (excess: Record<string, string>) => {
    const form = { formKey: formKey!, rbInsuredEvent: '1', rbsCoverType: '1', cboInsurance: '1', ...excess }
    await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
    return findContract(store, contract.id).result?.deductible
  }
  // The answer that there is no excess is what the page had shown, so it is no decision against
  // the 150. An amount of 200 is one, and replaces it.
  expect(await post({ rbsFranchise: '0' }), 'as the page has shown it').toBe(150)
  expect(await post({ rbsFranchise: '1', txtInsuranceSelb: '200' })).toBe(200)
})

test('an excess counts for each calculation of that cover; what else one says of the claim fills what the others lack', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(sampleCaseId(8))!
  const [first, second] = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  const deducted = () => [first, second].map((id) => findContract(store, id).result!.deductible)
  // Signs in anew for the given calculation and saves with a fresh formKey, so no conflict with
  // the other calculation's saves comes into play.
  const post = async (id: string, form: Record<string, string>) => {
    const visitor = await (await new Visitor(server).signIn()).open(id)
    const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
    const chosen = { formKey: data.formKey!, rbInsuredEvent: '1', cboInsurance: '1' }
    await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...chosen, ...form })
  }
  const ofWindscreen = { rbsCoverType: '1', rbsFranchise: '1', txtInsuranceSelb: '150' }
  const car = { rbsTransferDeclarationExisting: '1', rbsReplacementCar: '1', txtReplacementCarPerDay: '45' }
  // The save goes to the second calculation alone; the first one must get the excess as well as
  // the answers about the assignment and the replacement car.
  await post(second!, { ...ofWindscreen, ...car })
  expect(deducted(), 'both are on partial cover').toEqual([150, 150])
  expect(findContract(store, first!).insurance).toMatchObject({
    hasAssignment: true,
    hasReplacementCar: true,
    replacementCarPerDay: 45,
  })
  // Now the first one changes to another cover with 500, and the second keeps its 150, as an
  // excess belongs to one kind of cover.
  await post(first!, { rbsCoverType: '2', rbsFranchise: '1', txtInsuranceSelb: '500' })
  expect(deducted()).toEqual([500, 150])
  const { admin_data, result } = cases.get(record.id)!
  expect(admin_data, 'the report tells it').toMatchObject({ claim_type_id: '20' })
  expect(result.vehicle).toMatchObject({ deductible_fullcoverage: 500 })
  expect(result.calculation.claims_amount_gross_zav).toBe(
    cents(Number(result.calculation.costs_repair_gross_zav) - 500),
  )
  // Selects one of the two calculations and takes its result into the case, then tells which kind
  // of claim the case has become. The second gives 30 and the first 20.
  const kindWith = (selected: number) =>
    cases.update(record.id, (own) => {
      own.calculations.selected = own.calculations.calculations[selected]!.id
      takeCalculation(store, own)
    })!.admin_data.claim_type_id
  expect([kindWith(1), kindWith(0)], 'the case is of the kind that the selected one is for').toEqual(['30', '20'])
  // Without an insured event the first one deducts nothing, and that is not passed on to the
  // second.
  await post(first!, { rbInsuredEvent: '0' })
  expect(deducted()).toEqual([0, 150])
})

test.each<[string, Contract['insurance'], (string | undefined)[]]>([
  ['takes both', {}, ['45', 'EUR']],
  ['with a flat rate in francs names no other rate', { flatRateGross: 3000 }, [undefined, 'CHF']],
])('of a car agreed on in euros, another Swiss calculation of the case %s', async (_, insurance, expected) => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(8))!
  const ids = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  // Copies are taken before the changes below, so that the contracts can be put back as they were.
  const before = ids.map((id) => structuredClone(findContract(store, id)))
  onTestFinished(() => before.forEach((own) => store.collection<Contract>('contract').set(own.id, own)))
  // The calculation at index 0 gets the insurance of the row; the one at index 1 starts with none
  // and is the one whose page is saved.
  for (const [index, id] of ids.entries())
    changeContract(store, id, (own) =>
      Object.assign(own, { profile: 'switzerland', insurance: index ? {} : insurance }),
    )
  const visitor = await (await new Visitor(server).signIn()).open(ids[1]!)
  const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
  const form = { formKey: data.formKey!, rbInsuredEvent: '1', txtReplacementCarPerDay: '45', rdCurrencyGroup: 'EUR' }
  await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
  const other = findContract(store, ids[0]!)
  // Turned into a text so that an absent rate stays undefined. With a flat rate of 3000 already
  // there, neither the 45 nor the euros arrive.
  expect([other.insurance.replacementCarPerDay?.toString(), agreedCurrencyOf(other)]).toEqual(expected)
})

test('that the owner deducts input tax stands in the case and in its other calculations, also when corrected', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(sampleCaseId(3))!
  const [first, second] = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  const visitor = await (await new Visitor(server).signIn()).open(second!)
  // Saves the answer in the second calculation and returns what the case and the first calculation
  // say of it, so one comparison covers both.
  const answers = async (ownerrbsPreTaxAuthorized: string) => {
    const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
    const form = { formKey: data.formKey!, ownerrbsPreTaxAuthorized }
    await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
    return [ownerDeductsTax(cases.get(record.id)!), findContract(store, first!).parties.owner?.deductsTax]
  }
  expect(await answers('2')).toEqual([false, false])
  expect(await answers('1')).toEqual([true, true])
  // Where the results answer, the owner's own entry doesn't count.
  cases.update(record.id, ({ result }) => void (result.vehicle.tax_deduction = true))
  // The results of the case say yes, so a no from the page has to overrule them there and not only
  // in the owner's entry.
  expect(await answers('2')).toEqual([false, false])
})

test('the time of the loss stays where a calculation only gets the day that its case has', async () => {
  const { store } = server.world
  const admin = () => store.collection<CaseRecord>('case').get(sampleCaseId(4))!.admin_data
  const { claim_date } = admin()
  const number = findContract(store, '700040').id
  // Gives the calculation a day of its own, so that the day sent below is a change to it while the
  // case has that day already.
  changeContract(store, number, ({ insurance }) => void (insurance.dateOfLoss = '2026-01-05'))
  const visitor = await (await new Visitor(server).signIn()).open(number)
  const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
  // Takes the day out of the case's date and time and turns it round, as 2026-01-05 would become
  // 05.01.2026.
  const damageDate = String(claim_date).slice(0, 10).split('-').toReversed().join('.')
  const form = { formKey: data.formKey!, rbInsuredEvent: '1', damageDate }
  await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
  expect(String(claim_date)).toContain(findContract(store, number).insurance.dateOfLoss)
  // Compared with the value read at the start: had the save written the bare day, the time would
  // be gone.
  expect(admin()).toMatchObject({ claim_date, claim_date_usertime: true })
})

test('mileage, first registration and day of the loss that are corrected in one calculation are those of the case and of the others', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const record = cases.get(sampleCaseId(3))!
  const [first, second] = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  // A further contract from the data of the same case, which is not in the case's own list of
  // calculations.
  const { id: ofDefect } = addContract(store, { ...contractData(record), paidElsewhere: {} })
  // It is the same damaged vehicle, whichever model it was taken for.
  changeContract(store, second!, (own) => {
    Object.assign(own, { eCode: '01 005 012', vehicle: { ...own.vehicle, mainType: 'Farid Touring' } })
  })
  const visitor = await (await new Visitor(server).signIn()).open(second!)
  const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
  const vehicle = { txtKilometer: '95000', regDate: '15.04.2024' }
  const form = { formKey: data.formKey!, ...vehicle, rbInsuredEvent: '1', damageDate: '02.03.2026' }
  await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
  const factsOf = ({ vehicle_data, admin_data }: CaseRecord) => [
    vehicle_data.vehicle_mileage_read,
    vehicle_data.vehicle_first_registration,
    admin_data.claim_date,
  ]
  expect(factsOf(cases.get(record.id)!)).toEqual([95_000, '2024-04-15', '2026-03-02'])
  // The day of the loss must reach the calculation in the list and also the one added beside it.
  for (const other of [first, ofDefect]) expect(findContract(store, other).insurance.dateOfLoss).toBe('2026-03-02')
  expect(findContract(store, first!).vehicleDetails).toMatchObject({ mileage: 95_000, firstRegistration: '2024-04-15' })
})

// A row gives the saves in their order and the month expected after the last. A named year wins
// over a registration and counts from January, but a VIN that falls in the same year supplies its
// month: 2020 with that VIN is 07/2020, while 2019 is 01/2019.
test.each<[string, Record<string, string>[], string]>([
  ['its first registration', [{ regDate: '01.05.2019' }], '05/2019'],
  ['one that is corrected', [{ regDate: '01.05.2019' }, { regDate: '01.05.2018' }], '05/2018'],
  ['the year that its owner names', [{ regDate: '01.05.2019', vehicleBulidYear: '2018' }], '01/2018'],
  [
    'that year until it is taken out',
    [{ regDate: '01.05.2019', vehicleBulidYear: '2018' }, { vehicleBulidYear: '' }],
    '05/2019',
  ],
  ['its VIN', [{ regDate: '01.05.2021' }, { txtVin: 'WNVAL15C3L2111806' }], '07/2020'],
  ['its VIN within the year that is named', [{ vehicleBulidYear: '2020', txtVin: 'WNVAL15C3L2111806' }], '07/2020'],
  ['another year that is named', [{ txtVin: 'WNVAL15C3L2111806' }, { vehicleBulidYear: '2019' }], '01/2019'],
])('a vehicle of which nobody has said when it was built is as old as by %s', async (_, forms, built) => {
  const { visitor, post } = await open()
  const builtThen = async () => (await visitor.page<ModelPageData>('modelPage')).data.vehicle.constructionMonth
  expect(await builtThen()).toBe('')
  // One after the other, since the rows about corrections depend on the earlier save being there.
  for (const form of forms) await post(form)
  expect(await builtThen()).toBe(built)
  const typed = { componentName: 'vehicleRepair.modelPage', target: 'current', 'changed[]': 'txtConstructionTime' }
  // A month typed on the model page is somebody's statement, so the registration saved afterwards
  // must no longer move it.
  await visitor.request('dispatcher--/menu', { ...typed, txtConstructionTime: '11/2017' })
  await post({ regDate: '02.02.2018' })
  expect(await builtThen()).toBe('11/2017')
})

test('wear that is deducted in one calculation is in the others, which keep it until it is taken back there', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(8))!
  const ids = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  // Tells for each calculation whether the claim is lower than the gross result.
  const deducting = () =>
    ids.map((id) => findContract(store, id)).map(({ result }) => result!.claim.gross < result!.gross)
  // Both get the same worn door and neither insurance nor parties, so no excess can lower the
  // claim and only the wear can.
  for (const id of ids) {
    const wornDoor = { ...newDoor[0]!, wearAge: 5 }
    changeContract(store, id, (own) => void Object.assign(own, { positions: [wornDoor], insurance: {}, parties: {} }))
    recalculateContract(store, id)
  }
  const visitor = await (await new Visitor(server).signIn()).open(ids[1]!)
  const post = async (rbWearCalculation: string) => {
    const { data } = await visitor.page<ContractOpeningData>('contractOpeningPage')
    const form = { formKey: data.formKey!, rbInsuredEvent: '1', rbWearCalculation }
    await visitor.request('dispatcher--/menu', { componentName, target: 'current', ...form })
  }
  await post('1')
  expect(deducting()).toEqual([true, true])
  // The page of the other one would take it back, did it not know of the insured event.
  const other = await (await new Visitor(server).signIn()).open(ids[0]!)
  const { data } = await other.page<ContractOpeningData>('contractOpeningPage')
  expect(data.contract).toMatchObject({ cafiKzVersFa: '1', isWearCalc: '1' })
  // Taken back in the second calculation alone; the first one goes on deducting.
  await post('0')
  expect(deducting()).toEqual([true, false])
})

test.each(['txtFlatRateAgreementInclVat', 'txtFlatRateAgreementExclVat', 'txtCommitmentToPay'])(
  'an amount agreed on with the insurer is taken back by 0 as by emptying it: %s',
  async (name) => {
    const { post, stored } = await open(claim)
    // Agrees on 900 first, so there is something to take back, and returns the whole insurance.
    // Comparing all of it also shows up a 0 that is left behind in place of an absent amount.
    const insuranceAfter = async (typed: string) => {
      await post({ [name]: '900' })
      await post({ [name]: typed })
      return stored().insurance
    }
    const emptied = await insuranceAfter('')
    expect(await insuranceAfter('0')).toEqual(emptied)
    expect(await insuranceAfter('0,00')).toEqual(emptied)
  },
)

test('who agrees on the rate of a replacement car later than on none has one, unless he says so again', async () => {
  const { post, stored } = await open(claim)
  const hasCarAfter = async (form: Record<string, string>) => {
    await post(form)
    return stored().insurance.hasReplacementCar
  }
  // No car and a rate of 45 come in one save, and the spoken answer counts.
  expect(await hasCarAfter({ rbsReplacementCar: '0', txtReplacementCarPerDay: '45' })).toBe(false)
  expect(await hasCarAfter({ rbsReplacementCar: '0', txtReplacementCarPerDay: '0' })).toBe(false)
  // The no was given before and is not new, while the rate of 50 is. The later agreement therefore
  // wins, and saving the same form again doesn't undo it.
  expect(await hasCarAfter({ rbsReplacementCar: '0', txtReplacementCarPerDay: '50' })).toBe(true)
  expect(await hasCarAfter({ rbsReplacementCar: '0', txtReplacementCarPerDay: '50' }), 'of the same page').toBe(true)
})

test('a share that the app asks for has an amount of 0 on the page, where one is required, and stays', async () => {
  const { post, stored, show } = await open({ insurance: { coverType: '2', deductible: { percent: 20 } } })
  const txtInsuranceSelb = (await show()).insurance.txtInsuranceSelb!
  expect(txtInsuranceSelb).toBe('0,00')
  const form = { rbInsuredEvent: '1', rbsCoverType: '2', rbsFranchise: '1' }
  await post({ ...form, txtInsuranceSelb, txtOrderComment: 'Typed' })
  // The 0,00 is only how the page shows an absent amount, so sending it back must not store one
  // beside the share of 20 percent. The 500 below is an amount and joins the share.
  expect(stored().insurance.deductible).toEqual({ percent: 20 })
  await post({ ...form, txtInsuranceSelb: '500' })
  expect(stored().insurance.deductible).toEqual({ amount: 500, percent: 20 })
})

test('a deductible waits while liability is saved in between, and the page can bring it back', async () => {
  const insurance = { ...claim.insurance, showsDeductibleInInvoice: true }
  const { post, show, stored } = await open({ ...claim, insurance })
  expect((await show()).insurance.otherDeductibles).toEqual({})
  // Liability has no deductible, and the answer about the invoice is sent as no, so both would be
  // lost if they were not kept aside.
  await post({ rbInsuredEvent: '1', rbsCoverType: '0', cboInsurance: 'own', rbsDeductibleInvoice: '0' })
  const form = { rbsFranchise: '1', txtInsuranceSelb: '300,00', rbsDeductibleInvoice: '1' }
  const { formKey, insurance: shown } = await show()
  // What was kept comes as form fields with their texts, so the page can fill them in and the save
  // below can send them unchanged.
  expect(shown.otherDeductibles).toMatchObject({ '': form })
  await post({ formKey: formKey!, rbInsuredEvent: '1', rbsCoverType: '2', cboInsurance: 'own', ...form })
  expect(stored().insurance).toMatchObject(insurance)
})

test('the cover that a wear calculation ends is known to the page as long as there is one', async () => {
  const { post, show } = await open({ ...claim, profile: 'russia' })
  const save = async (form: Record<string, string>) => {
    const { formKey } = await show()
    await post({ formKey: formKey!, rbInsuredEvent: '1', cboInsurance: 'own', ...form })
    return (await show()).insurance.coverBeforeWear
  }
  // The claim starts with cover 2. The wear calculation comes with liability, and the page is told
  // which cover it ended.
  expect(await save({ rbsCoverType: '0', rbWearCalculation: '1' })).toBe('2')
  expect(await save({ rbsCoverType: '0', rbWearCalculation: '1', txtLossNumber: 'S 1' })).toBe('2')
  expect(await save({ rbsCoverType: '0', rbWearCalculation: '0' })).toBeUndefined()
  // By now the cover was liability before the wear came, so there is none to go back to.
  expect(await save({ rbsCoverType: '0', rbWearCalculation: '1' }), 'of liability').toBeUndefined()
})

test('a new country brings its profile, while the amounts are still read as the page writes them', async () => {
  const { post, stored, show } = await open()
  await post({ cboDataCountry: 'CH', txtCommitmentToPay: '1,50' })
  // The contract is Swiss after the first save, but this form still comes from the page as it was,
  // and its comma has to be read as before. Only a new reading writes the amount with a dot.
  await post({ cboDataCountry: 'CH', txtCommitmentToPay: '2,50' })
  expect(stored()).toMatchObject({ profile: 'switzerland', insurance: { commitmentToPay: 2.5 } })
  expect(await show()).toMatchObject({ isoDataLkz: 'CH', insurance: { txtCommitmentToPay: '2.50' } })
})

// The name "constructor" is one that plain objects inherit, so a country has to be looked up among
// a table's own keys. A contract with positions refuses another country as a conflict, and a
// read-only one refuses even a form without further fields.
test.each<[Partial<Contract>, Record<string, string>, number]>([
  [{}, { regDate: '31.02.2020' }, 400],
  [{}, { txtKilometer: '12x' }, 400],
  [{}, { rbsFranchise: '1', txtInsuranceSelb: '-5' }, 400],
  [{}, { cboInsurance: '99' }, 400],
  [{}, { cboDataCountry: 'constructor' }, 400],
  [{}, { ownercboTitle: 'titleKing' }, 400],
  [{ positions: newDoor }, { cboDataCountry: 'CH' }, 409],
  [{ profile: 'readOnly' }, {}, 423],
])('%j refuses %j and stores nothing', async (known, form, status) => {
  const { post, stored } = await open(known)
  const before = stored()
  // A valid name goes along with the bad field. The contract must equal its former state, so
  // nothing may be written before the whole form has been checked.
  expect((await post({ cafiName: 'Changed', ...form })).status).toBe(status)
  expect(stored()).toEqual(before)
})

test('a read-only contract can be left', async () => {
  const { post } = await open({ profile: 'readOnly' })
  // The target is another page here, so the fields that come along must not lead to a refusal, as
  // a save to the current page would.
  expect((await post({ target: 'globalNext', cboDataCountry: 'DE', fiContacts: 'owner' })).status).toBe(200)
})

// The check digit is the weighted sum modulo 11, with X for 10. Seventeen ones add up to 89, which
// leaves 1; the first number adds up to 351, which leaves 10, and a small x is accepted for it.
// The last one is a character short.
test.each([
  ['1M8GDM9AXKP042788', 'x', 'ok'],
  ['11111111111111111', '1', 'ok'],
  ['1M8GDM9AXKP042788', '1', 'nok'],
  ['1M8GDM9AXKP04278', '', 'nok'],
])('the VIN %s with the check digit "%s" is %s', async (vin, checksum, checksumVerification) => {
  const { visitor } = await open()
  const answer = await visitor.request(
    'dispatcher--/model',
    { componentName, action: 'verifyVinWithChecksum', vin, checksum },
    'GET',
  )
  expect(await answer.json()).toEqual({ checksumVerification })
})
