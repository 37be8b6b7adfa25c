/** Whoever takes the money in place of the repair takes the tax out of the results. Then the next calculation comes. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { twinFields } from '../../www/app/results/resultsFormula.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { editCase } from '../testing/editCase.ts'
import { keepCase } from '../testing/keepCase.ts'
import { selectedContract } from './amounts.ts'
import { renewClaim } from './claimByHand.ts'
import { outdatedByHand } from './outdatedByHand.ts'
import { takeCalculation } from './takeCalculation.ts'

/**
 * Runs whole sequences of entries and recalculations against one sample case in memory, and
 * compares the amounts that the case ends up with. An amount whose tax was set to 0 has to follow
 * later calculations, whereas one that was typed has to stay and be named as outdated. The tests
 * share the store and the case, so each begins from the state kept after filling. Contracts are
 * changed first and recalculated afterwards, as the case gets new amounts from the recalculation.
 */
const store = new Store(':memory:')
const cases = store.collection<CaseRecord>('case')
const id = sampleCaseId(1)
const stored = (): CaseRecord => cases.get(id)!
const contract = (): Contract => selectedContract(store, stored())!
/**
 * A missing member counts as null, so that snapshots differ only where an amount does.
 */
const amounts = () => Object.fromEntries(twinFields.map((name) => [name, stored().result.calculation[name] ?? null]))

type Members = Record<string, number | null>
const enter = (members: Members): unknown =>
  editCase(store, id, ({ result }) => Object.assign(result.calculation, members))
/**
 * Returns a function, since the tables of cases are built before `beforeAll` has filled the store.
 * The source becomes MANUAL in an edit of its own, before any amount is entered.
 */
const byHand = (members: Members) => () => {
  editCase(store, id, (record) => (record.calculation_values_source = 'MANUAL'))
  enter(members)
}
/**
 * Changes the contract alone: the amounts of the case need a recalculation after it.
 */
const owe = (deductible: Contract['insurance']['deductible']): unknown =>
  changeContract(store, contract().id, ({ insurance }) => Object.assign(insurance, { coverType: '2', deductible }))
/**
 * The calculation's own amount, which is kept under `_zav` beside the one that counts.
 */
const calculated = (name: string): number => Number(stored().result.calculation[`${name}_zav`])

let bringBack: () => void
beforeAll(() => {
  fillWithSamples(store)
  bringBack = keepCase(store, id)
})
beforeEach(() => bringBack())
afterAll(() => store.close())

/**
 * A second call sets the same 940 again, so it tests a recalculation that brings nothing new.
 */
function correctPart(): void {
  changeContract(store, contract().id, ({ positions }) => void (positions[0]!.price = 940))
  recalculateContract(store, contract().id)
}
const untaxedClaim = byHand({ claims_amount_tax: 0 })
const untaxedRepair = byHand({ costs_repair_tax: 0 })

// Both orders start from the same kept state: entry, then two calculations, against calculation,
// then entry. They must end in equal amounts with nothing outdated. The last expectation makes
// sure that the new price changed anything at all, as otherwise amounts that never follow would
// pass too.
test.each<[string, enterIt: () => unknown, before?: () => unknown]>([
  ['the claim', untaxedClaim],
  ['the repair cost', untaxedRepair],
  ['the claim less an excess', untaxedClaim, () => owe({ amount: 300 })],
  ['the repair cost less an excess', untaxedRepair, () => owe({ amount: 300 })],
  ['the claim less a share', untaxedClaim, () => owe({ percent: 10 })],
  [
    'the claim less previous damage',
    untaxedClaim,
    () =>
      changeContract(store, contract().id, ({ costRateFactors }) => {
        costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, preDamageTotal: 200 }
      }),
  ],
  [
    'the claim of a company',
    untaxedClaim,
    () => editCase(store, id, ({ result }) => (result.vehicle.tax_deduction = true)),
  ],
])('%s without tax follows the calculation, as if the tax had been taken out after it', (_, enterIt, prepare) => {
  prepare?.()
  recalculateContract(store, contract().id)
  const beginAnew = keepCase(store, id)
  enterIt()
  const first = amounts()
  correctPart()
  correctPart()
  const late = [amounts(), outdatedByHand(stored(), store)]
  beginAnew()
  correctPart()
  enterIt()
  expect(late).toEqual([amounts(), []])
  expect(amounts()).not.toEqual(first)
})

// The tax is taken out first in each case, so the typed amount has to be told from one that
// follows. Even a cent of difference counts as typed, and so does a gross claim that equals the
// calculated net repair cost.
test.each<[string, () => unknown]>([
  ['a claim that was corrected by a cent', () => enter({ claims_amount_net: calculated('claims_amount_net') + 0.01 })],
  ['a claim that was rounded', () => enter({ claims_amount_net: 2950 })],
  [
    'a claim that was typed',
    () => (enter({ claims_amount_tax: null }), enter({ claims_amount_gross: calculated('costs_repair_net') })),
  ],
  ['a repair cost that was typed', () => enter({ costs_repair_net: 2800 })],
  ['wages that were typed', () => enter({ costs_labor: 800 })],
  ['a deduction that was typed', () => enter({ costs_previous_damage: 100 })],
])('%s stays beside the tax that was taken out, and is named', (_, typeIt) => {
  untaxedClaim()
  typeIt()
  const typed = amounts()
  correctPart()
  expect(amounts()).toEqual(typed)
  expect(outdatedByHand(stored(), store)).not.toEqual([])
})

// With no positions the tax is 0 because everything is 0. That must not pass for tax taken out, or
// the amounts would begin to follow once the positions are back.
test('amounts by hand that were copied from an empty calculation have not lost their tax', () => {
  const { positions } = contract()
  changeContract(store, contract().id, (own) => void (own.positions = []))
  recalculateContract(store, contract().id)
  byHand({})()
  const copied = amounts()
  changeContract(store, contract().id, (own) => void (own.positions = positions))
  recalculateContract(store, contract().id)
  expect([copied.costs_repair_gross, amounts()]).toEqual([0, copied])
})

test('a claim without tax goes with a further calculation, also if that was selected before it had any amounts', () => {
  const first = contract()
  // It has to remain numeric, as the calculation refers to its contract by number.
  const furtherId = `${first.id}7`
  const select = (own: string) =>
    cases.update(id, (record) => {
      record.calculations.selected = own
      takeCalculation(store, record)
    })
  cases.update(id, ({ calculations: { calculations } }) => {
    // Without its `result_` members the copy is a calculation that has no amounts yet.
    const rates = Object.entries(calculations[0]!).filter(([name]) => !name.startsWith('result_'))
    const further = { id: 'further', zav_contract_number: Number(furtherId) }
    calculations.push({ ...(Object.fromEntries(rates) as Calculation), ...further })
  })
  untaxedClaim()
  const former = amounts()
  select('further')
  // Nothing to take yet, so the amounts of the former calculation remain.
  expect(amounts()).toEqual(former)
  const positions = first.positions.slice(0, 1)
  store.collection<Contract>('contract').set(furtherId, { ...first, id: furtherId, positions })
  const { result } = recalculateContract(store, furtherId)
  // Only the claim lost its tax: its gross is the net result, while the repair cost keeps its own
  // gross.
  expect(amounts()).toMatchObject({
    costs_repair_gross: result.gross,
    claims_amount_gross: result.net,
    claims_amount_tax: 0,
  })
  expect(outdatedByHand(stored(), store)).toEqual([])
  // Going back brings the first calculation's amounts, again with the claim untaxed.
  select(String(stored().calculations.calculations[0]!.id))
  expect(amounts()).toEqual(former)
})

test('a claim without tax follows the calculation also after its excess was corrected', () => {
  owe({ amount: 300 })
  recalculateContract(store, contract().id)
  untaxedClaim()
  owe({ amount: 500 })
  cases.update(id, (record) => void renewClaim(store, record))
  correctPart()
  const { net } = contract().result!
  // Without tax both sides are the same, and the excess comes off in full: a net of 3000 would
  // leave 2500 for each.
  expect(amounts()).toMatchObject({ claims_amount_net: net - 500, claims_amount_gross: net - 500 })
  expect(outdatedByHand(stored(), store)).toEqual([])
})

test.each([
  ['claim', untaxedClaim],
  ['repair cost', untaxedRepair],
])('a %s without tax is named once its calculation was deleted', (_, enterIt) => {
  enterIt()
  cases.update(id, (record) => {
    Object.assign(record.calculations, { calculations: [], selected: null })
    takeCalculation(store, record)
  })
  // The repair cost is named in both cases, even where only the claim was entered without tax.
  expect(outdatedByHand(stored(), store)).toContain('costs_repair_gross')
})

const deduct = (preDamageTotal: number): void => {
  changeContract(store, contract().id, ({ costRateFactors }) => {
    costRateFactors.CalculationFactor = { ...costRateFactors.CalculationFactor, preDamageTotal }
  })
  recalculateContract(store, contract().id)
}
// A trial run with 900 finds out what the calculation will come to, and is then undone. That
// amount is typed early, so the calculation with 900 merely meets it. The one with 950 shows that
// meeting it didn't turn the typed amount into one that follows.
test.each<[string, (price: number) => void, typed: string[]]>([
  ['a deduction', deduct, ['costs_previous_damage']],
  [
    'the price of a part',
    (price) => {
      changeContract(store, contract().id, ({ positions }) => void (positions[0]!.price = price))
      recalculateContract(store, contract().id)
    },
    ['costs_parts', 'costs_additional'],
  ],
])('%s that was typed before the calculation came to it stays once that has another', (_, calculateWith, names) => {
  const beginAnew = keepCase(store, id)
  calculateWith(900)
  // Has to be read before `beginAnew`, which takes the case back to its amounts before the trial.
  const typed = Object.fromEntries(names.map((name) => [name, calculated(name)]))
  beginAnew()
  untaxedClaim()
  enter(typed)
  calculateWith(900)
  calculateWith(950)
  expect(amounts()).toMatchObject(typed)
  expect(outdatedByHand(stored(), store)).not.toEqual([])
})
