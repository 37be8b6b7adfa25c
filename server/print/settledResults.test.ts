/*
 * Checks which amount paidIn gives for a settled case, and whether isBeforeExcess takes the
 * entered claim for one from which the excess is still to come off. The tests share one server,
 * but each opens a sample case of its own. They first set the cover and the tax of the owner where
 * these matter, then enter claims one after another and compare. A claim equal or close to a
 * calculated amount is treated as that amount, any other as agreed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { cents } from '../calculation/money.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { isBeforeExcess, selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase } from '../testing/editCase.ts'
import { paidIn } from './settledResults.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * The record and the contract are functions, so that each call reads what the last change has
 * stored.
 */
function openCase(number: number) {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const id = sampleCaseId(number)
  const stored = () => cases.get(id)!
  return {
    store,
    stored,
    contract: () => selectedContract(store, stored())!,
    enter: (change: (record: CaseRecord) => unknown) => editCase(store, id, change),
  }
}

test('an excess that the results name is off a claim that somebody has only rounded, and not off one that was agreed', () => {
  const { store, stored, contract, enter } = openCase(1)
  // The contract itself names no excess, so the 300 entered in the case below counts.
  changeContract(store, contract().id, ({ insurance }) => {
    Object.assign(insurance, { coverType: '2', deductible: undefined })
  })
  recalculateContract(store, contract().id)
  enter(({ result }) => Object.assign(result.vehicle, { deductible_fullcoverage: 300 }))
  const { gross } = contract().result!
  expect(paidIn(store, contract())).toBe(cents(gross - 300))

  enter((record) => (record.calculation_values_source = 'MANUAL'))
  // The 1 added before rounding makes it differ from the gross amount: 1234.56 becomes 1234.60,
  // and 1234.58 becomes 1234.65. It lies about 3 to 8 cents above.
  const fiveCentimes = cents(Math.round(gross * 20 + 1) / 20)
  // For 1234.56 the others are 1234, 1240 and 1034. The first two are still roundings and lose the
  // 300; the last is too far off and is paid as it stands.
  for (const [claim, isBefore] of [
    [fiveCentimes, true],
    [Math.floor(gross), true],
    [Math.ceil(gross / 10) * 10, true],
    [Math.floor(gross) - 200, false],
  ] as const) {
    enter(({ result }) => (result.calculation.claims_amount_gross = claim))
    expect(paidIn(store, contract()), `${claim} of ${gross}`).toBe(isBefore ? cents(claim - 300) : claim)
    expect(isBeforeExcess(store, stored()), `${claim} of ${gross}`).toBe(isBefore)
  }

  // Who takes the money in place of the repair is paid without tax.
  const { net } = contract().result!
  // The net amount and the same rounded down to tens, such as 1037.45 and 1030. Net and gross are
  // entered alike, with a tax of 0.
  for (const claim of [net, Math.floor(net / 10) * 10]) {
    enter(({ result }) =>
      Object.assign(result.calculation, { claims_amount_net: claim, claims_amount_tax: 0, claims_amount_gross: claim }),
    )
    expect(paidIn(store, contract()), `${claim} of ${net} without tax`).toBe(cents(claim - 300))
    expect(isBeforeExcess(store, stored()), `${claim} of ${net} without tax`).toBe(true)
  }
})

test('an excess comes off a claim for all that was lost with the vehicle, and not off one that is less by it or was agreed', () => {
  const { store, stored, contract, enter } = openCase(6)
  changeContract(store, contract().id, ({ insurance, parties }) => {
    Object.assign(insurance, { coverType: '2', deductible: undefined })
    parties.owner!.deductsTax = false
  })
  enter((record) => (record.calculation_values_source = 'MANUAL'))
  enter(({ result: { valuation, vehicle } }) => {
    Object.assign(valuation, { replacement_value_gross: 17_550, replacement_value_tax_type: 'margin' })
    Object.assign(vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 2200, deductible_fullcoverage: 500 })
  })
  // Enters a claim and returns what is paid for it, and whether the excess is still to come off.
  const claims = (claim: number) => {
    enter(({ result }) => (result.calculation.claims_amount_gross = claim))
    return [paidIn(store, contract()), isBeforeExcess(store, stored())]
  }
  // The vehicle at 17,550 less 2200 for the salvage is 15,350, and less the excess of 500 it is
  // 14,850. The second claim is already that, so nothing comes off again.
  expect(claims(15_350), 'all').toEqual([14_850, true])
  expect(claims(14_850), 'what the excess leaves').toEqual([14_850, false])
  expect(claims(14_000), 'agreed').toEqual([14_000, false])
  // The price when new is a second basis: 29,030 less 2200 is 26,830, and 26,330 after the excess.
  enter(({ result }) => (result.vehicle.price_original_gross = 29_030))
  expect(claims(26_830), 'all of the price when new').toEqual([26_330, true])
  expect(claims(26_330), 'what the excess leaves of that').toEqual([26_330, false])

  claims(15_350)
  // All that was lost would now be 15,540. The claim of 15,350 from before still loses the excess.
  enter(({ result }) => (result.vehicle.price_salvage_gross = 2010))
  expect([paidIn(store, contract()), isBeforeExcess(store, stored())], 'out of date').toEqual([14_850, true])
  // An excess in the contract holds over the 500 of the case: 15,350 less 300.
  changeContract(store, contract().id, ({ insurance }) => void (insurance.deductible = { amount: 300 }))
  expect(paidIn(store, contract()), 'the excess of the contract').toBe(15_050)
  // With this cover no excess comes off, although the contract still names one.
  changeContract(store, contract().id, ({ insurance }) => void (insurance.coverType = '0'))
  expect([paidIn(store, contract()), isBeforeExcess(store, stored())], 'liability').toEqual([15_350, false])
})

test('a company is paid the loss of its vehicle without tax, also where the claim names it with tax', () => {
  const { store, contract, enter } = openCase(3)
  changeContract(store, contract().id, ({ insurance, parties }) => {
    Object.assign(insurance, { coverType: '2', deductible: { amount: 500 } })
    parties.owner = { name: 'Nordleasing', deductsTax: true }
  })
  enter((record) => (record.calculation_values_source = 'MANUAL'))
  enter(({ result: { valuation, vehicle } }) => {
    Object.assign(valuation, { replacement_value_gross: 17_850, replacement_value_tax_type: 'regular' })
    Object.assign(vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 2380 })
  })
  // Without 19 % tax the vehicle is 15,000 and the salvage 2000. That leaves 13,000, and 12,500
  // after the excess.
  const paid = paidIn(store, contract())
  expect(paid).toBe(12_500)
  // The same loss with tax, 17,850 less 2380, before and after the excess. Neither may raise what
  // is paid.
  for (const claim of [15_470, 14_970]) {
    enter(({ result }) => (result.calculation.claims_amount_gross = claim))
    expect(paidIn(store, contract()), String(claim)).toBe(paid)
  }
  enter(({ result }) => (result.calculation.claims_amount_gross = 12_000))
  expect(paidIn(store, contract()), 'agreed').toBe(12_000)
})

test('a lost vehicle that nobody has valued yet is not settled by its repair cost, unless the repair was approved', () => {
  const { store, contract, enter } = openCase(4)
  // All three sides are emptied, so that no value can be derived from another.
  enter(({ result: { valuation, vehicle } }) => {
    for (const side of ['net', 'tax', 'gross']) valuation[`replacement_value_${side}`] = null
    vehicle.total_loss_code = 'ECONOMIC'
  })
  // Undefined and not 0: what is paid is not known yet.
  expect(paidIn(store, contract())).toBeUndefined()
  enter(({ result }) => (result.vehicle.repair_approval = true))
  // Once the repair is approved, its claim counts despite the code for the loss.
  expect(paidIn(store, contract(), false)).toBe(contract().result!.claim.gross)
})
