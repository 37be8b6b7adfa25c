/**
 * Somebody types an amount after what the results show him elsewhere, and then corrects that. Either he comes to the amounts of who had it right from
 * the beginning, or he is told.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { cents } from '../calculation/money.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase } from '../testing/editCase.ts'
import { keepCase } from '../testing/keepCase.ts'
import { Store } from '../store.ts'
import { resultsIn, selectedContract } from './amounts.ts'
import { doubtsAboutResults } from './doubts.ts'

/**
 * All tests share this one store in memory. What one of them changes is put back through keepCase
 * before the next begins, so that the next does not build on it.
 */
const store = new Store(':memory:')
const cases = store.collection<CaseRecord>('case')
const id = sampleCaseId(1)
const stored = (): CaseRecord => cases.get(id)!
const contract = () => selectedContract(store, stored())!

type Result = CaseRecord['result']
/**
 * Both assignments stand in one callback, so members of the results and members of the case itself
 * belong to the same edit.
 */
const enter = (part: keyof Result, members: object, more: Partial<CaseRecord> = {}): unknown =>
  editCase(store, id, (record) => {
    Object.assign(record.result[part], members)
    Object.assign(record, more)
  })
/**
 * An amount that is missing or null is read as 0. A step that subtracts an excess which was
 * emptied before therefore subtracts nothing.
 */
const shown = (part: keyof Result, name: string): number => Number(resultsIn(stored(), part)[name] ?? 0)

const repair = (side = 'gross') => shown('calculation', `costs_repair_${side}`)
const value = (side = 'gross') => shown('valuation', `replacement_value_${side}`)
const priceWhenNew = (side = 'gross') => shown('vehicle', `price_original_${side}`)
const salvage = (side = 'gross') => shown('vehicle', `price_salvage_${side}`)
const excess = () => shown('vehicle', 'deductible_fullcoverage')
/**
 * Rounds to whole units: to(50, 1433) is Math.round(28.66) * 50, which is 1450.
 */
const to = (unit: number, amount: number): number => Math.round(amount / unit) * unit
/**
 * The source becomes manual in an edit of its own before the amounts come in, so that these are
 * entered into a case that already goes by what is typed.
 */
const enterByHand = (members: object): void => {
  enter('calculation', {}, { calculation_values_source: 'MANUAL' })
  enter('calculation', members)
}
/**
 * The side picks the member: without one it is the amount with tax, with 'net' the one without.
 */
const claim = (amount: number, side = 'gross'): void => enterByHand({ [`claims_amount_${side}`]: cents(amount) })

type Steps = Record<string, () => unknown>

/**
 * The steps are functions because they have to read the amounts at the moment they run. Done
 * before a change they type the old amounts, done after it the new ones, and unlike compares
 * exactly these two.
 */
const ofRepair: Steps = {
  'the repair cost, rounded': () => claim(to(10, repair())),
  'what the excess leaves': () => claim(repair() - excess()),
  'what the excess leaves, rounded': () => claim(to(10, repair() - excess())),
  'the repair cost without tax': () => claim(repair('net')),
  'what the excess leaves of that': () => claim(repair('net') - excess()),
  'what the excess leaves of that, as an amount without tax': () => claim(repair('net') - excess(), 'net'),
  'the calculated repair cost, rounded': () => enterByHand({ costs_repair_gross: to(50, repair()) }),
}
/**
 * With the value of 17,550 and the salvage value of 4200 that the loss rows enter below, value
 * less salvage value is 13,350, and the excess of 500 leaves 12,850 of it.
 */
const ofLoss: Steps = {
  'value less salvage value': () => claim(value() - salvage()),
  'that, rounded': () => claim(to(50, value() - salvage())),
  'what the excess leaves of it': () => claim(value() - salvage() - excess()),
  'value without tax less salvage value': () => claim(value('net') - salvage()),
  'both without tax': () => claim(value('net') - salvage('net')),
  'both without tax, as an amount without tax': () => claim(value('net') - salvage('net'), 'net'),
  'price when new less salvage value': () => claim(priceWhenNew() - salvage()),
  'what the excess leaves of that price': () => claim(priceWhenNew() - salvage() - excess()),
  'that price without tax less salvage value, rounded': () => claim(to(10, priceWhenNew('net') - salvage())),
}

/**
 * Gives a step instead of making the edit, so that it can stand in a table of changes. Null
 * empties the excess, which excess() then reads as 0.
 */
const excessOf = (deductible_fullcoverage: number | null) => () => enter('vehicle', { deductible_fullcoverage })
const changesOfRepair: Steps = {
  'fewer parts'() {
    // Leaves the first position alone in the contract. The calculation has to be made anew right
    // after, since the repair cost in the results comes from the contract's result and not from
    // its positions.
    changeContract(store, contract().id, (own) => void (own.positions = own.positions.slice(0, 1)))
    recalculateContract(store, contract().id)
  },
  'a higher excess': excessOf(1000),
  'no excess': excessOf(null),
}
const changesOfLoss: Steps = {
  value: () => enter('valuation', { replacement_value_gross: 14_350 }),
  taxation: () => enter('valuation', { replacement_value_tax_type: 'regular' }),
  'price when new': () => enter('vehicle', { price_original_gross: 30_590 }),
  'salvage value': () => enter('vehicle', { price_salvage_gross: 2750 }),
  'a higher excess': excessOf(1000),
}
const byHand: Steps = {
  'a dearer repair': () => enterByHand({ costs_repair_gross: 4900 }),
  'a cheaper repair': () => enterByHand({ costs_repair_net: 2100 }),
}

const agreed = () => contract().insurance.flatRateGross!
const agree = (flatRateGross?: number) => () =>
  changeContract(store, contract().id, ({ insurance }) => void Object.assign(insurance, { flatRateGross }))
const ofAgreement: Steps = {
  'the flat rate': () => claim(agreed()),
  'what the excess leaves of the flat rate': () => claim(agreed() - excess()),
}

/**
 * Made once the samples are there and the contract has its cover and the excess of 500, so that
 * each test starts from these.
 */
let bringBack: () => void
beforeAll(() => {
  fillWithSamples(store)
  changeContract(store, contract().id, ({ insurance }) => void (insurance.coverType = '2'))
  enter('vehicle', { deductible_fullcoverage: 500 })
  bringBack = keepCase(store, id)
})
beforeEach(() => bringBack())
afterAll(() => store.close())

const paid = ['costs_repair_gross', 'claims_amount_gross']
const told = (): string[] => doubtsAboutResults(store, stored()).flatMap(({ amounts }) => amounts)

/** The amounts that are wrong without a word. */
function unlike(enterIt: () => unknown, change: () => unknown): string[] {
  // The same two steps are played in both orders from the same start. Typing before the change
  // gives the late amounts, typing after it those that count as right. Without beginAnew between
  // them the second round would build on the first.
  const beginAnew = keepCase(store, id)
  enterIt()
  change()
  // The doubts are read together with the late amounts, before the case is put back, as they
  // belong to that state.
  const [late, named] = [paid.map((name) => shown('calculation', name)), told()]
  beginAnew()
  change()
  enterIt()
  const right = paid.map((name) => shown('calculation', name))
  beginAnew()
  // An amount passes if it is within one percent of the right one or if the doubts name it. For a
  // right amount of 2000 a late 2015 passes without a word, while 2030 has to be named.
  return paid.flatMap((name, index) => {
    // For less nobody wants to be asked.
    const isAlike = Math.abs(late[index]! - right[index]!) <= right[index]! / 100
    return isAlike || named.includes(name) ? [] : `${name}: ${late[index]} in place of ${right[index]}`
  })
}

/**
 * A loss is tried twice, for an owner who deducts tax and for one who does not; a repair is tried
 * once.
 */
const rows = [
  ...Object.keys(ofRepair).map((name) => ['repair', name, false] as const),
  ...Object.keys(ofLoss).flatMap((name) => [false, true].map((isCompany) => ['loss', name, isCompany] as const)),
]

test.each(rows)(
  'nobody goes by an old amount unawares who has typed after his %s: %s, company: %s',
  (kind, name, isCompany) => {
    const isLoss = kind === 'loss'
    if (isLoss) {
      enter('vehicle', { total_loss_code: 'ECONOMIC', price_salvage_gross: 4200, tax_deduction: isCompany })
      enter('vehicle', { price_original_gross: 29_030 })
      enter('valuation', { replacement_value_gross: 17_550, replacement_value_tax_type: 'differential' })
    }
    // The step that types the repair cost itself goes without the changes by hand, as these write
    // a repair cost, too.
    const changes = isLoss ? changesOfLoss : { ...changesOfRepair, ...(!name.startsWith('the calculated') && byHand) }
    const wrong = Object.entries(changes).flatMap(([change, make]) =>
      unlike((isLoss ? ofLoss : ofRepair)[name]!, make).map((found) => `${change}: ${found}`),
    )
    expect(wrong).toEqual([])
  },
)

test.each(Object.entries(ofAgreement))('nor who has typed after an agreement with the insurer: %s', (_, enterIt) => {
  // agree gives a step, and the second pair of brackets carries it out, so the rate of 2120 stands
  // before unlike keeps its starting point. The changes below are handed over uncalled.
  agree(2120)()
  const changes = { 'a higher rate': agree(2310), 'the same again': agree(2120), 'a higher excess': excessOf(1000) }
  const wrong = Object.entries(changes).flatMap(([name, change]) =>
    unlike(enterIt, change).map((found) => `${name}: ${found}`),
  )
  expect(wrong).toEqual([])
})

test('a claim goes by a price when new that is named only after it', () => {
  enter('vehicle', { total_loss_code: 'ECONOMIC', price_salvage_gross: 4200 })
  // Typed as 24,830 before the test names a price when new. The 29,030 named next less 4200 is
  // that same amount, so nothing is told; 30,590 would leave 26,390, and the claim is named.
  claim(29_030 - 4200)
  enter('vehicle', { price_original_gross: 29_030 })
  expect(told()).not.toContain('claims_amount_gross')
  enter('vehicle', { price_original_gross: 30_590 })
  expect(told()).toContain('claims_amount_gross')
})
