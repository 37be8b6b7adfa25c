/*
 * Puts a sample contract and its case through changes and checks which doubts are then raised
 * about the result. Before each test a new store in memory is filled, and the contract gets a
 * windscreen with the work that belongs to it and is calculated. Tests edit the contract through
 * change and the case through inCase or editCase, and doubts reads the case anew. An edit leaves
 * the result as it was, so recalculateContract has to follow wherever an outdated result is not
 * what is tested. Many tests take several steps on one contract, each building on what the last
 * one left, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { door, newDoor } from '../calculation/testing/testContract.ts'
import { inputTypes } from '../inputTypes.ts'
import { calcTypeIds } from '../calculation/resultTypes.ts'
import { entered } from '../calculation/work.ts'
import { withRates } from '../costRates/rates.ts'
import { changeContract, findContract, listContracts, recalculateContract } from '../offlineService/contracts.ts'
import type { Contract } from '../contracts/contract.ts'
import { followVehicle } from '../offlineService/followVehicle.ts'
import { tyreDvns } from '../sampleCar/tyres.ts'
import { heatedWindscreen, windscreenDvn } from '../sampleCar/windscreens.ts'
import { fillWithSamples } from '../samples.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { editCase, insure } from '../testing/editCase.ts'
import { beginConversation, chooseResult } from '../web/conversations.ts'
import { doubtsAboutTold, doubtsIn } from './doubts.ts'

let store: Store
/**
 * As it was when beforeEach found it. Later edits are not looked for here: the tests use its ids,
 * and read the present state with findContract.
 */
let contract: Contract
const cases = () => store.collection<CaseRecord>('case')
/**
 * Discards what the callback returns, such as the new length from push, so that callers can write
 * one expression.
 */
const change = (work: (own: Contract) => unknown): Contract =>
  changeContract(store, contract.id, (own) => void work(own))
/**
 * Edits the first calculation of the case, the same one that doubts asks about.
 */
const inCase = (work: (own: Calculation) => unknown) =>
  cases().update(contract.caseId!, ({ calculations }) => void work(calculations.calculations[0]!))
function doubts(): Doubt[] {
  const record = cases().get(contract.caseId!)!
  return doubtsIn(store, record, record.calculations.calculations[0]!, 'en')
}

/**
 * Together with adhesive this is the work that a new windscreen calls for. Without both in the
 * contract, a 'workBeside' doubt would stand in each list that is compared as a whole.
 */
const calibration = { type: inputTypes.ADDITIONAL, processNumber: 99_053, repairCode: 'A', lnr: 899 } as const
const adhesive = { ...door('E'), processNumber: 9130, lnr: 898 }

beforeEach(() => {
  store = new Store(':memory:')
  fillWithSamples(store)
  contract = listContracts(store, 'nordlicht').find(({ name }) => name === 'HH-4102')!
  // The numbers 898 to 900 are taken by these three positions, so parts that tests add beside them
  // start at 901.
  const windscreen = { ...door('E'), processNumber: windscreenDvn, lnr: 900 }
  change(({ positions }) => positions.push(windscreen, adhesive, calibration))
  // Gives the tests a result that fits the positions just added; otherwise they would begin with
  // an outdated one.
  recalculateContract(store, contract.id)
  // Vitest runs a function that beforeEach returns after the test, so each store is closed even
  // when an expectation fails.
  return () => store.close()
})

const addCamera = () => change(({ equipment }) => equipment.push(777))
const addWindscreen = () => change(({ equipment }) => equipment.push(heatedWindscreen.av))
const addDoor = () => change(({ positions }) => positions.push({ ...door('E'), lnr: 901 }))
const typeWage = () => inCase(({ repair_wages }) => (repair_wages.carBody1 = 222))

// Where the last column is undefined, no doubt at all is expected. The causes come in a fixed
// order, whatever the order of the edits: in 'several' the wage is typed before the windscreen is
// added, yet 'vehicle' stands before 'rates'.
test.each<[string, (() => unknown)[], Doubt['changed']]>([
  ['equipment that no part depends on', [addCamera], undefined],
  ['equipment that a marked part depends on', [addWindscreen], ['vehicle']],
  ['a marked part beside idle equipment', [addCamera, addDoor], ['damage']],
  ['a wage in the case beside idle equipment', [typeWage, addCamera], ['rates']],
  ['several', [addDoor, typeWage, addWindscreen], ['damage', 'vehicle', 'rates']],
  [
    'a part that was taken out again',
    [addDoor, addCamera, () => change(({ positions }) => positions.pop())],
    undefined,
  ],
  [
    'an excess',
    [() => change(({ insurance }) => Object.assign(insurance, { coverType: '2', deductible: { amount: 150 } }))],
    ['excess'],
  ],
  [
    'the paint method, which numbers the levels of the marked parts anew',
    [() => inCase(({ repair_parameters }) => (repair_parameters.lacquerMethod = { code: 'azt' }))],
    ['rates'],
  ],
])('a result is out of date when another would come out, and names the cause: %s', (_, changes, changed) => {
  // Makes sure that a doubt found below comes from the changes of this row and was not there
  // before.
  expect(doubts()).toEqual([])
  for (const work of changes) work()
  expect(doubts()).toEqual(changed ? [{ kind: 'outdated', changed }] : [])
  recalculateContract(store, contract.id)
  // Holds for the rows without a doubt, too: after a recalculation no former basis is kept,
  // whether or not the edits had any effect.
  expect(findContract(store, contract.id).resultBasis).toBeUndefined()
})

test('two versions of one part are named until one is taken out', () => {
  change(({ positions }) => positions.push({ ...door('E'), processNumber: 9020, lnr: 902 }))
  recalculateContract(store, contract.id)
  // Both versions share one entry, joined by a slash, instead of being listed as two parts.
  expect(doubts()).toEqual([{ kind: 'twoVersions', parts: ['Windscreen / Windscreen, heated'] }])
  // Takes out the version pushed last and leaves the windscreen from beforeEach.
  change(({ positions }) => positions.pop())
  recalculateContract(store, contract.id)
  expect(doubts()).toEqual([])
})

test('a new tyre whose size nobody knows is named until its size or its price is entered', () => {
  // The parameter hides the imported entered, which only the test about work beside a new part
  // needs. Object.assign replaces whole members, so an empty tires object drops the size and price
  // of the step before.
  const doubtsWith = (entered: Partial<Contract>) => {
    change((own) => Object.assign(own, entered))
    recalculateContract(store, contract.id)
    return doubts()
  }
  const tyre = { ...door('E'), processNumber: tyreDvns.LO_0, lnr: 903 }
  // The tyre with 'W' stays in the list throughout. It meets the call for balancing a wheel, as
  // the test of work beside a new part shows, and so keeps these exact comparisons to the tyre's
  // price.
  const positions = [...findContract(store, contract.id).positions, { ...tyre, repairCode: 'W', lnr: 904 }]
  const unsized = [{ kind: 'noTyrePrice', parts: ['Tyre left'] }]
  expect(doubtsWith({ positions: [...positions, tyre], tires: {} })).toEqual(unsized)
  // The positions are still those of the step before, so the size alone settles it; next does the
  // axle's price alone, and then a price on the position itself.
  expect(doubtsWith({ tires: { 0: { mreiLnr: '7311' } } })).toEqual([])
  expect(doubtsWith({ tires: { 0: { priceMan: 130 } } })).toEqual([])
  expect(doubtsWith({ tires: {}, positions: [...positions, { ...tyre, price: 130 }] })).toEqual([])
  // Without size and price again, but now nothing is named, since neither tyre is a new one.
  expect(doubtsWith({ positions: [...positions, { ...tyre, repairCode: 'W' }] })).toEqual([])
})

test('a new tyre is named while its size does not fit the new rims', () => {
  // Three new parts with the numbers 903 to 905, in the order in which they are destructured.
  const [tyre, rim, steelWheel] = [tyreDvns.LO_0, 12010, 12020].map((processNumber, index) => ({
    ...door('E'),
    processNumber,
    lnr: 903 + index,
  }))
  const isNamed = (entered: Partial<Contract>): boolean => {
    change((own) => Object.assign(own, entered))
    recalculateContract(store, contract.id)
    // Looks for this one kind only, since other doubts may well stand beside it for these parts.
    return doubts().some(({ kind }) => kind === 'noTyrePrice')
  }
  const winterTyre = { positions: [tyre!], tires: { 0: { mreiLnr: 7311 } }, equipment: [502] }
  expect(isNamed(winterTyre), 'on rims of its own').toBe(false)
  // Only the rim is added. The size 7311 and the equipment 502 stay from the step before, so the
  // rim alone makes the tyre a misfit.
  expect(isNamed({ positions: [tyre!, rim!] })).toBe(true)
  expect(isNamed({ tires: { 0: { mreiLnr: 7711 } } })).toBe(false)
  expect(isNamed({ positions: [tyre!, steelWheel!] }), 'the tyre of the alloy wheels on a new steel one').toBe(true)
  // More than one size fits the steel wheel, and either ends the doubt that 7711 had raised.
  for (const mreiLnr of [7311, 7211]) expect(isNamed({ tires: { 0: { mreiLnr } } })).toBe(false)
})

const chosen = (equipment: number[]): Partial<Contract> => ({ equipment })
/**
 * The size stays 7511 and only the make changes, so the doubt has to notice the make by itself.
 */
const withTyre = (brand: number): Partial<Contract> => ({ tires: { 0: { mreiLnr: 7511, brand } } })

// The last column is a state halfway, with nothing chosen in place of the former choice. The panes
// have none, because for them an empty list of equipment already means the plain pane.
test.each<[string, number, own: Partial<Contract>, other: Partial<Contract>, between?: Partial<Contract>]>([
  ['tyre', tyreDvns.LO_0, withTyre(7511), withTyre(7531), withTyre(0)],
  ['rim', 12010, chosen([501]), chosen([502]), chosen([])],
  ['pane', windscreenDvn, chosen([heatedWindscreen.av]), chosen([])],
  ['plain pane', windscreenDvn, chosen([]), chosen([heatedWindscreen.av])],
])('a price that was typed for one %s is named once another is chosen', (_, processNumber, own, other, between) => {
  const named = (entered: Partial<Contract>, price?: number | null): boolean => {
    change((stored) => {
      Object.assign(stored, entered)
      // Left out, the price stays as stored, as when only the choice changes; null empties it.
      if (price !== undefined) Object.assign(stored.positions[0]!, { price })
    })
    recalculateContract(store, contract.id)
    return doubts().some(({ kind }) => kind === 'priceOfOther')
  }
  const position = { ...door('E'), processNumber, lnr: 904 }
  // Only this call passes positions. Passing them again later would replace the stored one
  // together with its typed price.
  expect(named({ ...own, positions: [position] }), 'without a typed price').toBe(false)
  expect(named(other)).toBe(false)
  // The price is typed while the first choice holds, so 129 belongs to that one from here on.
  expect(named(own, 129)).toBe(false)
  if (between) expect(named(between), 'while the other is being chosen').toBe(false)
  expect(named(other)).toBe(true)
  expect(named(own), 'when the first is back').toBe(false)
  expect(named(other)).toBe(true)
  // Typing 99 now ties the price to the other choice, which is why going back to the first one is
  // named in the next step.
  expect(named({}, 99), 'when it was typed anew').toBe(false)
  expect(named(own)).toBe(true)
  // The calls run from left to right. Emptying the price drops what it was tied to, and the 99
  // typed after that belongs to the choice of that moment.
  expect([named({}, null), named({}, 99)], 'when it was emptied and then kept').toEqual([false, false])
})

/**
 * Here '-1' is a tyre without a make. What is passed in more comes last, so it can put a make in
 * its place.
 */
const ofSize = (mreiLnr: number, more = {}) => ({ 0: { mreiLnr, brand: '-1', ...more } })

test.each<[string, price: number | null, priceMan: number | null]>([
  ['one tyre', 79, null],
  ['the tyres of an axle', null, 79],
])('a price that was typed for %s without a make is named once another size is chosen', (_, price, priceMan) => {
  // Without a second argument the tyre has the price of the row. Each call writes the position
  // anew with that same price, so an unchanged amount still counts as typed for the first size.
  const named = (tires: Contract['tires'], own = price): boolean => {
    const tyre = { ...door('E'), processNumber: tyreDvns.LO_0, lnr: 904, price: own }
    change((stored) => Object.assign(stored, { tires, positions: [tyre] }))
    recalculateContract(store, contract.id)
    return doubts().some(({ kind }) => kind === 'priceOfOther')
  }
  expect(named(ofSize(7311, { priceMan }))).toBe(false)
  expect(named(ofSize(7511, { priceMan }))).toBe(true)
  // Back at the first size, a make that belongs to it is only a closer choice, so the price still
  // fits; 7331 in the next step does not count as one.
  expect(named(ofSize(7311, { priceMan, brand: 7321 })), 'a make of the first size').toBe(false)
  expect(named(ofSize(7311, { priceMan, brand: 7331 })), 'another make').toBe(true)
  // Leaves out the axle's price as well, so that in both rows nothing typed is left.
  expect(named(ofSize(7511), null), 'at the list price').toBe(false)
})

test('what is taken off a new tyre as new for old is named once the tread of the old one is corrected', () => {
  const named = (left: number | null, nfaPercentage?: number | null): string[] => {
    // Read before the update, since followVehicle needs the state before and after to see what was
    // corrected.
    const before = cases().get(contract.caseId!)!
    const record = cases().update(before.id, ({ vehicle_data: { vehicle_axle: axles } }) => {
      // Only the left tread varies and the right one stays at 5, so the right tyre, which has the
      // same deduction, must never be named.
      Object.assign(axles!.mounted![0]!, { tread_depth_left_outer: left, tread_depth_right_outer: 5 })
    })!
    followVehicle(store, before, record)
    const tyres = [tyreDvns.LO_0, tyreDvns.RO_0].map((processNumber, index) => ({
      ...door('E', { nfaPercentage }),
      processNumber,
      lnr: 910 + index,
    }))
    // Without a percentage the tyres stay as stored, which makes the call a mere correction of the
    // tread. With one, or with null, they are written anew, as if the deduction had been decided
    // for the tread of now.
    if (nfaPercentage !== undefined) change((own) => (own.positions = tyres))
    recalculateContract(store, contract.id)
    return doubts().flatMap(({ kind, parts }) => (kind === 'otherTread' ? parts! : []))
  }
  expect(named(5, 45)).toEqual([])
  // From 5 to 5.3 is taken for the same tread measured twice; 6.5 in the next step is too far off
  // for that.
  expect(named(5.3), 'measured again').toEqual([])
  expect(named(6.5)).toEqual(['Tyre left'])
  expect(named(5)).toEqual([])
  expect(named(6.5, 28), 'corrected, too').toEqual([])
  expect(named(5, null), 'nothing off').toEqual([])
  // The deduction is entered while no tread is known, so the first measurement of 5 contradicts
  // nothing. It becomes what later ones are held against, and 7 is then named.
  expect(
    [named(null, 45), named(5), named(7)].map((parts) => parts.length),
    'measured after it',
  ).toEqual([0, 0, 1])
})

test('a part or a refit with a price or time of its own is named while a new part includes it, too', () => {
  // The new mirror, 5190, includes the glass, 5210. The tests below combine the two with and
  // without a price or time of their own.
  const [glass, mirror] = [
    { ...door('E'), processNumber: 5210, lnr: 906 },
    { ...door('E'), processNumber: 5190, lnr: 907 },
  ]
  const doubtsWith = (positions: Contract['positions']) => {
    change((own) => (own.positions = positions))
    recalculateContract(store, contract.id)
    return doubts()
  }
  const paidTwice = [{ kind: 'comesWithOther', parts: ['Mirror glass left (included)'] }]
  expect(doubtsWith([{ ...glass, price: 48 }])).toEqual([])
  expect(doubtsWith([{ ...glass, price: 48 }, mirror])).toEqual(paidTwice)
  expect(doubtsWith([{ ...glass, manualWorkTime: 1, time: 0.4 }, mirror])).toEqual(paidTwice)
  // The price of the mirror does not matter. The glass has neither price nor time of its own, so
  // nothing is paid twice.
  expect(doubtsWith([glass, { ...mirror, price: 150 }]), 'at no cost').toEqual([])
  // Another part that comes with the mirror, this time repaired instead of replaced: its 0.7 hours
  // are spent on a cap that the new mirror brings along.
  const repair = { ...glass, processNumber: 5200, repairCode: 'I', manualWorkTime: 1, time: 0.7 }
  expect(doubtsWith([repair])).toEqual([])
  expect(doubtsWith([repair, mirror])).toEqual([{ kind: 'comesWithOther', parts: ['Mirror cap left'] }])
  // The same part number as the new mirror with another repair code. Refitting the old one is
  // pointless once it is replaced, but is named only where it has a time.
  const refit = { ...mirror, lnr: 908, repairCode: 'A' }
  const timed = { ...refit, manualWorkTime: 1, time: 0.8 }
  expect(doubtsWith([timed])).toEqual([])
  expect(doubtsWith([refit, mirror]), 'at no cost').toEqual([])
  expect(doubtsWith([timed, mirror])).toEqual([{ kind: 'comesWithOther', parts: ['Exterior mirror left (included)'] }])
})

test.each<[string, Record<string, unknown>, Doubt[]]>([
  ['by the catalogue', {}, [{ kind: 'noPaintType' }]],
  ['at an agreed price', { wageMode: 1, wageFlatRate: 800, materialMode: 2, materialFlatRateAbsolute: 300 }, []],
])('without a paint type, paint %s', (_, rates, expected) => {
  change((own) => (own.costRateFactors = withRates(own.costRateFactors, { EuroLacquerFactor: rates })))
  // The rates go into the result, so they are calculated before the paint type is removed. The
  // lists below are compared as a whole and would show an outdated result, too.
  recalculateContract(store, contract.id)
  inCase(({ repair_parameters }) => delete repair_parameters.lacquerType)
  expect(doubts()).toEqual(expected)
})

// The rows with only a name leave is_company at false, so the legal form has to be found in the
// name itself, in either line and in any case of letters. In the last row the names merely begin
// with the letters of such forms, which must not count.
test.each<[string, object, object, boolean]>([
  ['a company of which nobody has said it', { is_company: true }, {}, true],
  ['a company that deducts it', { is_company: true, tax_deduction: true }, {}, false],
  ['a company that does not', { is_company: true, tax_deduction: false }, {}, false],
  ['one for which the results answer', { is_company: true }, { tax_deduction: true }, false],
  ['a person', { gender: 'f' }, {}, false],
  ['a company without a title', { name1: 'Gartenbau Wendelken GmbH' }, {}, true],
  ['one whose form stands in the second line', { name1: 'Gartenbau', name2: 'Wendelken gmbh & Co. KG' }, {}, true],
  ['a small company', { name1: 'Wendelken UG (haftungsbeschränkt)' }, {}, true],
  ['a partnership of tax advisers', { name1: 'Hinrichs & Partner PartG mbB' }, {}, true],
  ['a firm of lawyers', { name1: 'Ott & Kollegen PartmbB' }, {}, true],
  ['a registered merchant', { name1: 'Malermeister Bauer e.Kfm.' }, {}, true],
  ['a cooperative', { name1: 'Raiffeisen-Warengenossenschaft Weser eG' }, {}, true],
  ['an Austrian sole trader', { name1: 'Tischlerei Gruber e.U.' }, {}, true],
  ['an Austrian partnership', { name1: 'Pichler & Sohn OG' }, {}, true],
  ['a Swiss company', { name1: 'Transports Favre Sàrl' }, {}, true],
  ['a person whose name has the letters of a form', { name1: 'Agnes Kgosi', name2: '' }, {}, false],
])('whether the owner deducts input tax is an open question for %s', (_, owner, vehicle, isOpen) => {
  const record = cases().update(contract.caseId!, ({ participants, result }) => {
    const party = participants.participants.find(({ type }) => type.includes('VO'))!
    // Sets both answers back before the row's own members are applied, so nothing from the sample
    // owner decides a row.
    Object.assign(party, { is_company: false, tax_deduction: null }, owner)
    Object.assign(result.vehicle, { tax_deduction: null }, vehicle)
  })!
  const expected = isOpen ? [{ kind: 'openInputTax' }] : []
  // The question must come up alike for the calculation and for a claim that is told from the
  // case, so both are held against the same list.
  expect([doubts(), doubtsAboutTold(store, record, ['claims_amount_gross']).repair]).toEqual([expected, expected])
})

test('work that a new part often needs is named while the total is without it', () => {
  const doubtsWith = (positions: Contract['positions']): Doubt[] => {
    change((own) => Object.assign(own, { positions }))
    recalculateContract(store, contract.id)
    return doubts()
  }
  const windscreen = { ...door('E'), processNumber: windscreenDvn, lnr: 900 }
  const lacking = (...parts: string[]) => [{ kind: 'workBeside', parts }]
  // The base from which the next steps take away: each work that is added removes its own name and
  // leaves the other.
  expect(doubtsWith([windscreen])).toEqual(lacking('Calibrate front camera', 'Glass adhesive set'))
  expect(doubtsWith([windscreen, calibration])).toEqual(lacking('Glass adhesive set'))
  expect(doubtsWith([windscreen, adhesive])).toEqual(lacking('Calibrate front camera'))
  expect(doubtsWith([windscreen, calibration, adhesive])).toEqual([])
  const [window, rearWindow] = [5030, 10_040].map((processNumber) => ({ ...windscreen, processNumber }))
  // Typed by hand, without a part number, so it can be recognised only by its name.
  const splinters = { type: inputTypes.MANUAL, processName: 'Removing splinters', repairCode: 'A', lnr: 901 }
  expect(doubtsWith([window!]), 'a window that is not glued in').toEqual(lacking('Removing splinters'))
  expect(doubtsWith([window!, splinters])).toEqual([])
  // The other way round from the window before: the splinters are seen to, and what is lacking is
  // the adhesive.
  expect(doubtsWith([rearWindow!, splinters])).toEqual(lacking('Glass adhesive set'))
  // The price of 90 keeps the doubt about a tyre without size or price out of the lists. The part
  // number serves as lnr, so the two differ.
  const [tyre, other] = [12_030, 12_031].map((processNumber) => ({
    ...door('E'),
    processNumber,
    price: 90,
    lnr: processNumber,
  }))
  expect(doubtsWith([tyre!, other!])).toEqual(lacking('Balance a wheel'))
  // One position with 'W' is enough for both new tyres, even though it has the part number of only
  // one of them.
  expect(doubtsWith([tyre!, other!, { ...other!, repairCode: 'W', lnr: 901 }])).toEqual([])
  const rim = { ...windscreen, processNumber: 12_010 }
  expect(doubtsWith([rim]), 'the old tyre on a new rim').toEqual(lacking('Balance a wheel'))
  expect(doubtsWith([rim, { ...tyre!, repairCode: 'W' }])).toEqual([])
  // Such an amount already covers the adhesive, so only the calibration has to stand beside it.
  const flat = { ...windscreen, manualWorkTime: entered.flatWithMaterial, price: 900 }
  expect(doubtsWith([flat, calibration]), 'for a flat amount with material').toEqual([])
  const typed = { type: inputTypes.MANUAL, processName: 'Camera, by the dealer', repairCode: 'A', lnr: 901 }
  // The one typed line also ends the call for the adhesive, though its text speaks of the camera
  // alone.
  expect(doubtsWith([windscreen, typed]), 'typed').toEqual([])
  expect(doubtsWith([{ ...windscreen, repairCode: 'A' }]), 'refitted').toEqual([])
})

test('who has entered an excess for another kind of cover reads that there is none for this one, until he enters it', () => {
  const [full, partial] = ['deductible_fullcoverage', 'deductible_partialcoverage'] as const
  const isOpenAfter = (claimType: string, excesses = {}): boolean => {
    insure(store, contract.caseId!, claimType, excesses)
    return doubts().some(({ kind }) => kind === 'otherCover')
  }
  // The excesses stay in the case from step to step; each call changes only those it names. The
  // 500 entered here is what the later steps are measured against.
  expect(isOpenAfter('20', { [full]: 500 })).toBe(false)
  expect(isOpenAfter('30')).toBe(true)
  expect(isOpenAfter('10'), 'liability, which has none').toBe(false)
  // Without a kind of claim, 500 and 150 are both possible. With 500 for either in the next step,
  // the answer no longer depends on the cover.
  expect(isOpenAfter('', { [partial]: 150 }), 'of two, nobody knows which').toBe(true)
  expect(isOpenAfter('', { [partial]: 500 }), 'both are the same').toBe(false)
  expect(isOpenAfter('30', { [partial]: null })).toBe(true)
  // Zero is an answer and ends the doubt, while null in the step before means that nobody has
  // entered anything.
  expect(isOpenAfter('30', { [partial]: 0 }), 'there is none').toBe(false)
})

test('the same is told of the claim for a stolen vehicle that nobody has calculated, until somebody enters that claim', () => {
  const { id } = cases()
    .all()
    .find(({ admin_data }) => admin_data.case_no === 'HH-4103')!
  // The source is set on each call, so a step without the last argument also goes back to
  // 'MANUAL'.
  const isOpenAfter = (part: 'calculation' | 'valuation' | 'vehicle', amounts: object, source = 'MANUAL'): boolean => {
    const record = editCase(store, id, (own) => {
      own.calculation_values_source = source
      Object.assign(own.result[part], amounts)
    })
    // This claim is not one for a repair, so its doubts are looked for in others.
    return doubtsAboutTold(store, record, ['claims_amount_gross']).others.some(({ kind }) => kind === 'otherCover')
  }
  insure(store, id, '30', { deductible_fullcoverage: 500 })
  // Not yet a doubt: without the value of the vehicle there is no claim to tell. The next step
  // adds that value.
  expect(isOpenAfter('vehicle', { total_loss_code: 'TECHNICAL', price_salvage_gross: 0 })).toBe(false)
  expect(isOpenAfter('valuation', { replacement_value_gross: 12_000 })).toBe(true)
  expect(isOpenAfter('calculation', { claims_amount_gross: 11_500 })).toBe(false)
  // Nothing is edited but the source. The 11,500 stays in the record, but is ignored while the
  // amounts do not come from hand.
  expect(isOpenAfter('calculation', {}, 'ZAV'), 'his claim does not count').toBe(true)
  expect(isOpenAfter('calculation', { claims_amount_gross: null })).toBe(true)
  expect(isOpenAfter('vehicle', { deductible_partialcoverage: 150 })).toBe(false)
})

test('rates that are meant for another insurer are named, unless those of a body shop have taken their place', () => {
  // An empty list by default, so that each call also clears what a former one took from a body
  // shop.
  const kindsWith = (name: string, bodyshop_taken: object[] = []): unknown[] => {
    change((own) => Object.assign(own, { rateSetInsurer: 'Hafenstern', parties: { insurer: { name } } }))
    inCase((own) => Object.assign(own, { bodyshop_taken }))
    return doubts().map(({ kind }) => kind)
  }
  // Capitals and a legal form after the name do not make it another insurer.
  expect(kindsWith('HAFENSTERN AG')).toEqual([])
  expect(kindsWith('Birkental')).toEqual(['otherInsurer'])
  // One rate taken from a body shop is enough. Other kinds are allowed here, so only the absence
  // of this one is checked.
  expect(kindsWith('Birkental', [{ path: 'repair_wages/carBody1', given: 124, before: null }])).not.toContain(
    'otherInsurer',
  )
})

test('a case has the maker’s parts where somebody goes by others on the web, which is told until other amounts are entered by hand', () => {
  const [standard, spo] = [1, 10]
  const kindsAfter = (chosen: number): unknown[] => {
    chooseResult(
      store,
      beginConversation(store, { clientId: 'nordlicht', language: 'en', contractId: contract.id }),
      chosen,
    )
    return doubts().map(({ kind }) => kind)
  }
  // Before other parts are chosen in the contract, choosing that result makes no difference that
  // could be told.
  expect(kindsAfter(spo), 'without alternative parts').toEqual([])
  change((own) => {
    own.positions = newDoor.map((position, index) => ({ ...position, lnr: 908 + index }))
    own.chosenAlternatives = ['TW-50510100']
  })
  recalculateContract(store, contract.id)
  // The choices are made in this order on one contract, and the latest counts: going back to the
  // standard result ends the doubt, and choosing the other raises it again.
  expect([spo, standard, spo].map(kindsAfter)).toEqual([['alternativeParts'], [], ['alternativeParts']])
  const kindsByHand = (repair: number, claim: number): unknown[] => {
    editCase(store, contract.caseId!, (record) => {
      record.calculation_values_source = 'MANUAL'
      Object.assign(record.result.calculation, { costs_repair_gross: repair, claims_amount_gross: claim })
    })
    return kindsAfter(spo)
  }
  const { gross } = findContract(store, contract.id).result!
  // Amounts that differ from the calculation are taken as somebody's own decision. Either is
  // enough: in the next step only the claim differs, by 300.
  expect(kindsByHand(gross - 200, gross - 200)).toEqual([])
  expect(kindsByHand(gross, gross - 300), 'a claim by the other parts').toEqual([])
  // Both equal the calculation, so they still rest on the maker's parts and the doubt remains.
  expect(kindsByHand(gross, gross), 'copied from the calculation').toEqual(['alternativeParts'])
})

// Which field is filled decides, not the words in it: the third row stays repaired damage although
// its text calls the repair poor. As soon as some damage is unrepaired, the deduction can be meant
// for that.
test.each([
  ['repaired alone', { vehicle_damage_previous: 'Dent in the door' }, 20, true],
  [
    'still there, too',
    { vehicle_damage_previous: 'Dent in the door', vehicle_damage_unrepaired: 'Scratches' },
    20,
    false,
  ],
  ['repaired, whatever its words', { vehicle_damage_previous: 'Delle, nicht fachgerecht repariert' }, 20, true],
  ['not described', {}, 20, false],
  ['repaired, and not deducted', { vehicle_damage_previous: 'Dent in the door' }, null, false],
])(
  'previous damage that is %s is named where the calculation deducts some',
  (_, described, preDamagePercentage, isNamed) => {
    change((own) => (own.positions = [{ ...door('E'), preDamagePercentage }]))
    recalculateContract(store, contract.id)
    const nothing = { vehicle_damage_previous: '', vehicle_damage_unrepaired: '' }
    // Clears both texts first, so that nothing in the sample case counts as a description.
    cases().update(contract.caseId!, ({ vehicle_data }) => void Object.assign(vehicle_data, nothing, described))
    const isTold = () => doubts().some(({ kind }) => kind === 'repairedDamage')
    expect(isTold()).toBe(isNamed)
    editCase(store, contract.caseId!, (record) => {
      record.calculation_values_source = 'MANUAL'
      record.result.calculation.claims_amount_gross = 500
    })
    // With 500 entered by hand the claim no longer rests on the calculation and its deduction, so
    // this holds for each row.
    expect(isTold(), 'beside another claim').toBe(false)
  },
)

test('a case lacks the rates for glass where somebody settles its glass repair by them on the web', () => {
  const kindsWith = (wage: number | null, chosen?: number, ...others: Contract['positions']): unknown[] => {
    change((own) => {
      own.positions = [{ ...door('E'), processNumber: windscreenDvn }, adhesive, calibration, ...others]
      own.costRateFactors = withRates(own.costRateFactors, { GlassFactor: { wage } })
    })
    recalculateContract(store, contract.id)
    const visit = beginConversation(store, { clientId: 'nordlicht', language: 'en', contractId: contract.id })
    if (chosen) chooseResult(store, visit, chosen)
    return doubts().map(({ kind }) => kind)
  }
  const { common, glass } = calcTypeIds
  // For glass alone, the result by glass rates is what counts until somebody chooses otherwise.
  // The two calls without a choice come first, since a choice made in this store could carry over
  // to them.
  expect(kindsWith(112), 'without a choice').toEqual(['glassRates'])
  expect(kindsWith(112, undefined, ...newDoor), 'without a choice, as a part of the repair').toEqual([])
  expect(kindsWith(112, glass)).toEqual(['glassRates'])
  expect(kindsWith(112, common)).toEqual([])
  // Without a wage for glass the two results cost the same, so the case lacks nothing.
  expect(kindsWith(null, glass), 'at the same cost').toEqual([])
  expect(kindsWith(112, glass, ...newDoor), 'as a part of the repair').toEqual([])
})

test('an Italian case, whose times are not those of the glass result, lacks no rates for glass where there are none', () => {
  // Replaces the shared contract, so that change and doubts work on the Italian one. The next
  // beforeEach sets it back.
  contract = listContracts(store, 'periti-adige').find(({ caseId }) => caseId)!
  // The two times differ on purpose: the glass result comes to another amount by the time alone,
  // which must not pass for missing glass rates.
  const windscreen = { ...door('E'), processNumber: windscreenDvn, time: 3, italiaTime: 2 }
  change((own) => (own.positions = [windscreen, adhesive, calibration]))
  recalculateContract(store, contract.id)
  const visit = beginConversation(store, { clientId: 'periti-adige', language: 'en', contractId: contract.id })
  chooseResult(store, visit, calcTypeIds.glass)
  expect(doubts()).toEqual([])
})

test('an excess that the rates waive for stone chips is named where the repair is one, since only the glass result knows that', () => {
  const chip = { ...door('/'), processNumber: windscreenDvn, repairType: 'glass', manualWorkTime: 1, time: 1 } as const
  const kindsWith = (disableCoPayment: number | null, positions: Contract['positions']): unknown[] => {
    change((own) => {
      Object.assign(own, {
        positions,
        costRateFactors: withRates(own.costRateFactors, { GlassFactor: { disableCoPayment } }),
      })
      // Sets the excess of 150 on each call, so that the rows differ only in the waiver and the
      // positions.
      own.insurance = { ...own.insurance, coverType: '1', deductible: { amount: 150 } }
    })
    recalculateContract(store, contract.id)
    return doubts().map(({ kind }) => kind)
  }
  expect(kindsWith(1, [chip])).toContain('glassExcess')
  expect(kindsWith(null, [chip])).not.toContain('glassExcess')
  expect(kindsWith(1, [{ ...chip, repairCode: 'E' }]), 'a new pane').not.toContain('glassExcess')
  expect(kindsWith(1, [chip, { ...door('E'), lnr: 905 }]), 'beside other damage').not.toContain('glassExcess')
  // Brings back the one state that raised the doubt, a chip alone with the waiver, so that the
  // missing excess is the only difference below.
  kindsWith(1, [chip])
  change(({ insurance }) => delete insurance.deductible)
  recalculateContract(store, contract.id)
  expect(doubts(), 'no excess').toEqual([])
})
