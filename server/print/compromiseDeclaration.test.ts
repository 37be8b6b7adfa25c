/** What owner and insurer sign: each amount under its name, and nothing that was concluded from amounts. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { resultsOf, type ResultType } from '../calculation/resultTypes.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import type { Contract, Insurance } from '../contracts/contract.ts'
import { addContract, changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { noticesIn } from '../pdf/blocks.ts'
import { selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase, insure } from '../testing/editCase.ts'
import { keepCase } from '../testing/keepCase.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

const id = sampleCaseId(1)
let server: RunningServer
let bringBack: () => void
beforeAll(async () => {
  server = await startServer()
  // Called once; the function that it returns runs before each test, so that edits made by one
  // test do not reach the next.
  bringBack = keepCase(server.world.store, id)
})
beforeEach(() => bringBack())
afterAll(() => server.close())

/**
 * Looks the contract up anew on each call, so every step and every settlement starts from what the
 * store holds at that moment. Both assertions rely on the sample case existing and having a
 * selected contract.
 */
const contract = (): Contract =>
  selectedContract(server.world.store, server.world.store.collection<CaseRecord>('case').get(id)!)!

/**
 * Edits the selected contract and then recalculates it, so that a settlement afterwards goes by
 * the new positions or insurance. Whatever the edit returns is discarded, which lets callers pass
 * a bare push or assignment.
 */
function change(edit: (own: Contract) => unknown): void {
  changeContract(server.world.store, contract().id, (own) => void edit(own))
  recalculateContract(server.world.store, contract().id)
}
/**
 * Returns a step instead of acting at once, like the helpers below. The table of cases is built
 * while the tests are being collected, before beforeAll has started the server, so nothing may
 * touch the store by then.
 */
const agree = (insurance: Insurance) => () => change((own) => Object.assign(own.insurance, insurance))
const insured = (claimType: string, excesses?: object) => () => void insure(server.world.store, id, claimType, excesses)

const enter = (edit: (record: CaseRecord) => unknown) => () => void editCase(server.world.store, id, edit)
/**
 * Merges the members into one part of the result of the case; whatever else that part holds stays.
 */
const results = (part: keyof CaseRecord['result'], members: object) =>
  enter(({ result }) => Object.assign(result[part], members))
/**
 * In the cases below, an entered repair cost or claim comes with this mark. A diminution in value
 * or the costs per day are entered without it.
 */
const byHand = enter((record) => (record.calculation_values_source = 'MANUAL'))
/**
 * 'VO' changes the owner that the case already has. 'LE' adds a leasing company as a copy of that
 * owner under another id, type and name, so the case has to have an owner in either event.
 */
const answer = (type: 'VO' | 'LE', tax_deduction: boolean) =>
  enter(({ participants: { participants } }) => {
    const owner = participants.find((own) => own.type.includes('VO'))!
    if (type === 'VO') owner.tax_deduction = tax_deduction
    else participants.push({ ...owner, id: 'lease', type: ['LE'], name1: 'Hansa Leasing AG', tax_deduction })
  })

/**
 * Renders the declaration in English and returns its terms as one string, with the notices apart.
 * The costs are those of the first result even when another type is chosen; without a chosen type,
 * result is undefined.
 */
function settle(own = contract(), chosen?: ResultType) {
  const all = resultsOf(own)
  const result = all.find(({ type }) => type === chosen)
  const { store } = server.world
  const job = { store, contract: own, costs: all[0]!.costs, results: all, result, language: 'en' as const }
  const content = CompromiseDeclarationPP.content(job)
  // Takes each plain text up to the next quotation mark. Terms are what stands between the opening
  // sentence and the underscores of the first signature. Notices are printed before that sentence
  // and therefore stay out, while the notes below the sums are included.
  const texts = JSON.stringify(content).match(/(?<="text":")[^"]+/g) ?? []
  const start = texts.findIndex((text) => text.startsWith('Owner and insurer agree')) + 1
  const end = texts.findIndex((text) => text.startsWith('___'))
  return { terms: texts.slice(start, end).join(' '), notices: noticesIn(content).map(({ text }) => text.en) }
}

const repair = 'Repair cost with tax 3.516,19 EUR'
/**
 * Holds both costs per day and both durations, so that each case shows which of them the
 * declaration picks.
 */
const days = { costs_rental_car: 71.4, costs_downtime: 43, duration_repair: 6, duration_replacement: 14 }
/**
 * Kept as two steps because one case uses only the second, the valuation, to show a loss without a
 * salvage price.
 */
const lost = [
  results('vehicle', { total_loss_code: 'ECONOMIC', price_salvage_gross: 4200 }),
  results('valuation', { replacement_value_gross: 17_550, replacement_value_tax_type: 'regular' }),
]
/**
 * 17,550 - 4,200 = 13,350.
 */
const loss =
  'Replacement value with tax 17.550,00 EUR Taxation Standard taxation Salvage value with tax 4.200,00 EUR ' +
  'Replacement value less salvage value 13.350,00 EUR'
/**
 * Each value is freed of 19 % tax: 17,550 / 1.19 = 14,747.90 and 4,200 / 1.19 = 3,529.41, which
 * leaves 11,218.49.
 */
const lossWithoutTax =
  'Replacement value without tax 14.747,90 EUR Taxation Standard taxation Salvage value without tax 3.529,41 EUR ' +
  'Replacement value less salvage value (the owner deducts input tax) 11.218,49 EUR'

/**
 * The price is without tax: 200 * 1.19 gives the 238.00 that an owner who does not deduct tax
 * reads, while a company reads 200.00.
 */
const towed = () =>
  change(({ positions }) =>
    positions.push({ type: 2, processNumber: 0, processName: 'Abschleppen', repairCode: 'N', price: 200 }),
  )

/**
 * Only own damage has an excess here, which is why the liability cases end without a line for it.
 */
const [liability, own] = [insured('10'), insured('20', { deductible_fullcoverage: 500 })]

// Terms are compared as a whole, so a further line or another order fails too. The excess comes
// off whichever amount is paid: 3,516.19 - 500 = 3,016.19 with tax. For an owner who deducts tax
// it comes off in full after the tax has been removed: 3,516.19 / 1.19 = 2,954.78, less 500 is
// 2,454.78. An entered claim replaces the lines for the excess and those for towing.
test.each<[claim: string, steps: (() => void)[], terms: string]>([
  ['a liability claim', [liability], repair],
  ['own damage', [own], `${repair} Excess -500,00 EUR After the excess 3.016,19 EUR`],
  [
    'an agreed repair cost, of which nobody has entered the claim',
    [own, byHand, results('calculation', { costs_repair_gross: 3000 })],
    'Repair cost with tax 3.000,00 EUR Claim amount with tax, after the excess of 500,00 EUR 2.500,00 EUR',
  ],
  [
    'a claim that the insurer has cut',
    [own, byHand, results('calculation', { claims_amount_gross: 2900 })],
    `${repair} Claim amount with tax, after the excess of 500,00 EUR 2.900,00 EUR`,
  ],
  [
    'a commitment to pay beside an excess',
    [own, agree({ commitmentToPay: 3016.19 })],
    `${repair} Excess -500,00 EUR After the excess 3.016,19 EUR Commitment to pay 3.016,19 EUR`,
  ],
  [
    'a commitment to more than the repair costs',
    [liability, agree({ commitmentToPay: 4150 }), results('calculation', { reduced_market_value: 350 })],
    `${repair} Diminution in value 350,00 EUR Commitment to pay 4.150,00 EUR`,
  ],
  [
    'flat rates',
    [liability, agree({ flatRateNet: 2500, flatRateGross: 2975 })],
    `${repair} Flat rate without VAT 2.500,00 EUR Flat rate with VAT 2.975,00 EUR`,
  ],
  [
    'an owner who deducts input tax',
    [own, () => change(({ parties }) => (parties.owner!.deductsTax = true))],
    `${repair} Excess -500,00 EUR After the excess 3.016,19 EUR Without tax (the owner deducts input tax) 2.454,78 EUR`,
  ],
  ['a total loss', [liability, ...lost], loss],
  [
    'one for which nobody has asked for bids yet',
    [own, lost[1]!, results('vehicle', { total_loss_code: 'ECONOMIC' })],
    'Replacement value with tax 17.550,00 EUR Taxation Standard taxation Excess 500,00 EUR',
  ],
  ['one whose repair was approved', [liability, ...lost, results('vehicle', { repair_approval: true })], repair],
  ['that of the own insurance', [own, ...lost], `${loss} Excess -500,00 EUR After the excess 12.850,00 EUR`],
  [
    'a lost vehicle for which another claim was entered',
    [liability, ...lost, byHand, results('calculation', { claims_amount_gross: 12_000 })],
    `${loss} Claim amount with tax 12.000,00 EUR`,
  ],
  [
    'a lost vehicle that was leased',
    [liability, ...lost, answer('VO', false), answer('LE', true)],
    'Replacement value without tax 14.747,90 EUR Taxation Standard taxation Salvage value without tax 3.529,41 EUR ' +
      'Replacement value less salvage value (the leasing company deducts input tax) 11.218,49 EUR',
  ],
  [
    'that of an owner who deducts input tax, after his excess',
    [own, ...lost, answer('VO', true)],
    `${lossWithoutTax} Excess -500,00 EUR After the excess 10.718,49 EUR`,
  ],
  [
    'a lost vehicle that was towed, by hand as well',
    [liability, towed, ...lost, byHand],
    `${loss} Towing and the like with tax 238,00 EUR`,
  ],
  [
    'that of a company, which is paid without tax',
    [liability, towed, ...lost, answer('VO', true)],
    `${lossWithoutTax} Towing and the like without tax 200,00 EUR`,
  ],
  [
    'one of which the claim was entered, with or without towing',
    [liability, towed, ...lost, byHand, results('calculation', { claims_amount_gross: 12_000 })],
    `${loss} Claim amount with tax 12.000,00 EUR`,
  ],
  ['the repair of a leased vehicle', [liability, answer('VO', false), answer('LE', true)], repair],
  [
    'a car that nobody rents',
    [liability, agree({ hasReplacementCar: false }), results('vehicle', days)],
    `${repair} Loss of use per day 43,00 EUR Duration of the repair 6 days`,
  ],
  [
    'a rented car',
    [liability, agree({ hasReplacementCar: true }), results('vehicle', days)],
    `${repair} Rental car per day 71,40 EUR Duration of the repair 6 days`,
  ],
  [
    'a rented car about which the contract says nothing',
    [liability, results('vehicle', { costs_rental_car: 71.4 })],
    `${repair} Rental car per day 71,40 EUR`,
  ],
  [
    'a rented car at an agreed rate, until another vehicle is found',
    [liability, agree({ replacementCarPerDay: 48 }), results('vehicle', days), ...lost],
    `${loss} Replacement car, per day 48,00 EUR Time to find a replacement 14 days`,
  ],
  [
    'what only a third party owes',
    [own, results('vehicle', days), results('calculation', { reduced_market_value: 350 })],
    `${repair} Excess -500,00 EUR After the excess 3.016,19 EUR`,
  ],
  [
    'temporary repair',
    [liability, results('vehicle', { costs_temporary_repair_gross: 119 })],
    `${repair} Temporary repair with tax 119,00 EUR`,
  ],
])('a settlement names what case and calculation hold: %s', (_, steps, terms) => {
  for (const step of steps) step()
  // Also expects that none of these cases brings up a notice.
  expect(settle()).toEqual({ terms, notices: [] })
})

test('a repair that costs more than the vehicle is worth is settled with a word on it, by the amounts that count', () => {
  const dearer = /The repair costs more than 100 %/
  liability()
  // The calculated 3,516.19 exceeds this value of 2,500. No code for a total loss is set, so the
  // case is still settled as a repair and needs the warning.
  results('valuation', { replacement_value_gross: 2500, replacement_value_tax_type: 'margin' })()
  expect(settle().terms).toMatch(dearer)
  byHand()
  // The entered 1,190 now counts instead of the calculated cost and lies below 2,500, so the
  // warning has to go.
  results('calculation', { costs_repair_gross: 1190 })()
  expect(settle().terms).not.toMatch(dearer)
})

test('an agreed repair cost stays when more damage is found, and whoever signs reads that it is older', () => {
  liability()
  byHand()
  results('calculation', { costs_repair_gross: 3000 })()
  // Checked before the damage grows, to prove that the notice further down comes from the added
  // position and not from the agreed cost itself.
  expect(settle().notices).toEqual([])
  // Adds 900 and recalculates; the agreed 3,000 must not follow.
  change(({ positions }) =>
    positions.push({ type: 2, processNumber: 0, processName: 'Polish', repairCode: 'N', price: 900 }),
  )
  expect(settle().terms).toMatch(/^Repair cost with tax 3\.000,00 EUR/)
  expect(settle().notices).toHaveLength(1)
})

test('whoever settles a windscreen by the rates for glass signs for their total and their excess', () => {
  const glass = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: [{ type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 }],
    insurance: { coverType: '1', deductible: { amount: 150 } },
    costRateFactors: { GlassFactor: { wage: 100 } },
  })
  // 724.71 - 150 = 574.71. Excess and total are those of the chosen glass result.
  expect(settle(glass, 'glass').terms).toBe(
    'Repair cost with tax (Glass) 724,71 EUR Excess -150,00 EUR After the excess 574,71 EUR',
  )
  // A copy that is never stored; settle works out its results from the object it is given. With a
  // door among the positions, the terms must no longer speak of glass.
  const further = { ...glass, positions: [...glass.positions, ...newDoor] }
  expect(settle(further, 'glass').terms, 'more is damaged').not.toContain('Glass')
})

test('that an excess may be missing is said once, and not beside a claim that somebody has entered', () => {
  // The excess is entered for full coverage, while the claim is of another type.
  insured('30', { deductible_fullcoverage: 500 })()
  const missing = 'An excess is entered, but none for this kind of cover.'
  // Comparing the whole list proves that the notice appears once and alone.
  expect(settle().notices).toEqual([missing])
  byHand()
  expect(settle().notices).toEqual([missing])
  // Marking the case as entered by hand was not enough; only the claim itself removes the notice.
  results('calculation', { claims_amount_gross: 2900 })()
  expect(settle().notices).toEqual([])
})

test('a contract of the web has its own diminution in value, and says what that was worked out from', () => {
  const known = { clientId: 'nordlicht', positions: newDoor, insurance: { coverType: '0' } }
  // The repair cost noted here differs from the current 1,507.02, which brings up the sentence on
  // both figures. That sentence is printed only for a contract without a case, and it ends the
  // terms because notes follow the sums.
  const depreciation = { selectedAlgorithm: 'RS', result: 500, repairCost: 1000 } as const
  expect(settle(addContract(server.world.store, { ...known, depreciation })).terms).toMatch(
    /Diminution in value 500,00 EUR Worked out when the repair cost was 1\.000,00 EUR; it is 1\.507,02 EUR now\.$/,
  )
})

test('a settlement says that its repair cost lacks the price of a part', () => {
  liability()
  // The maker lists it for another model series only.
  change(({ positions }) => (positions[0] = { type: 1, processNumber: 5230, repairCode: 'E' }))
  // Only part of the sentence is compared, but the list must hold exactly one notice.
  expect(settle().notices).toEqual([expect.stringContaining('lack the price or the time of at least one part')])
})

test('flat amounts that come to another total are named beside it', () => {
  liability()
  // These come to 2,800, while the positions come to 3,516.19 with tax and 2,954.78 without.
  change((own) => (own.blanket = { sparePartsCosts: 2000, labourCosts: 800, lacquerCosts: 0 }))
  expect(settle().notices).toEqual([expect.stringContaining('The flat amounts come to another total')])
})
