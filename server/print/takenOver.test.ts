/**
 * Somebody agrees on an amount with an insurer after what the system shows him, and then corrects that. Either the settlement comes to the terms of
 * who had it right before he agreed, or it says so.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { cents } from '../calculation/money.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { lossIn, selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase } from '../testing/editCase.ts'
import { keepCase } from '../testing/keepCase.ts'
import { pageComponentDef } from '../web/contractOpening/pageData.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'
import { paidIn } from './settledResults.ts'

const id = sampleCaseId(1)
let server: RunningServer
let visitor: Visitor
let bringBack: () => void

const cases = () => server.world.store.collection<CaseRecord>('case')
const contract = (): Contract => selectedContract(server.world.store, cases().get(id)!)!
const enter = (part: keyof CaseRecord['result'], members: object) => () =>
  editCase(server.world.store, id, (record) => {
    Object.assign(record.result[part], members)
  })
const correct = (change: (own: Contract) => unknown) => () => {
  changeContract(server.world.store, contract().id, (own) => void change(own))
  recalculateContract(server.world.store, contract().id)
}

beforeAll(async () => {
  server = await startServer()
  visitor = await new Visitor(server).signIn()
  correct(({ insurance }) => Object.assign(insurance, { coverType: '2', deductible: { amount: 500 } }))()
  cases().update(id, (record) => {
    record.looked_up = { costs_rental_car: 83.35, class_of_rent: 6 }
    Object.assign(record.result.vehicle, { costs_rental_car: 83.35, rental_car_group: '6' })
  })
  bringBack = keepCase(server.world.store, id)
})
beforeEach(() => bringBack())
afterAll(() => server.close())

const to = (unit: number, amount: number): number => Math.round(amount / unit) * unit
const repair = (side: 'net' | 'gross' = 'gross'): number => contract().result![side]
const paid = (): number => paidIn(server.world.store, contract())!
const agree = (field: string, amount: () => number) => async () => {
  const page = await visitor.open(contract().id)
  const typed = cents(amount()).toFixed(2).replace('.', ',')
  expect(await page.call(pageComponentDef, 'savePostData', { [`txt${field}`]: typed })).toMatchObject({ ok: true })
}
const lost = (): number => lossIn(cases().get(id)!, 'gross')!

type Steps = Record<string, () => unknown>
const ofRepair: Steps = {
  'a flat rate of the repair cost': agree('FlatRateAgreementInclVat', repair),
  'a flat rate of 95 % of it': agree('FlatRateAgreementInclVat', () => to(10, repair() * 0.95)),
  'a flat rate of the repair cost without tax': agree('FlatRateAgreementExclVat', () => repair('net')),
  'a commitment to what is paid': agree('CommitmentToPay', paid),
  'a commitment to that, rounded': agree('CommitmentToPay', () => to(50, paid())),
  'a commitment to that without tax': agree('CommitmentToPay', () => contract().result!.claim.net),
  'the rent of the case': agree('ReplacementCarPerDay', () => Number(cases().get(id)!.result.vehicle.costs_rental_car)),
}
const ofLoss: Steps = {
  'a flat rate of value less salvage value': agree('FlatRateAgreementInclVat', lost),
  'a commitment to 95 % of it': agree('CommitmentToPay', () => to(100, lost() * 0.95)),
}
const changesOfRepair: Steps = {
  'fewer parts': correct((own) => (own.positions = own.positions.slice(0, 1))),
  'another excess': correct(({ insurance }) => (insurance.deductible = { amount: 150 })),
  'an owner who deducts tax': correct(({ parties }) => (parties.owner!.deductsTax = true)),
  'another rent': enter('vehicle', { costs_rental_car: 61.2 }),
  'a smaller rental car': enter('vehicle', { rental_car_group: '2' }),
}
const changesOfLoss: Steps = {
  'another value': enter('valuation', { replacement_value_gross: 14_350 }),
  'a better bid': enter('vehicle', { price_salvage_gross: 5600 }),
  'another excess': changesOfRepair['another excess']!,
}

/** What is paid, and whether something speaks against it. */
function settlement() {
  const [own, { store }] = [contract(), server.world]
  const results = resultsOf(own)
  const job = { store, contract: own, costs: results[0]!.costs, results, language: 'en' } as const
  const text = JSON.stringify(CompromiseDeclarationPP.content(job))
  return { terms: text.match(/-?[\d.]+,\d\d EUR/g), isDoubted: /Agreed when|Out of date|another rent/.test(text) }
}

async function settledUnawares(agreeOn: () => unknown, changes: Steps): Promise<string[]> {
  const [beginAnew, wrong] = [keepCase(server.world.store, id), [] as string[]]
  for (const [name, change] of Object.entries(changes)) {
    await agreeOn()
    change()
    const late = settlement()
    beginAnew()
    change()
    await agreeOn()
    const { terms } = settlement()
    beginAnew()
    if (!late.isDoubted && String(late.terms) !== String(terms))
      wrong.push(`${name}: ${late.terms} in place of ${terms}`)
  }
  return wrong
}

test.each(Object.entries(ofRepair))('nobody settles a repair unawares by an older amount: %s', async (_, agreeOn) => {
  expect(await settledUnawares(agreeOn, changesOfRepair)).toEqual([])
})

test.each(Object.keys(ofLoss).flatMap((name) => [false, true].map((isCompany) => [name, isCompany] as const)))(
  'nor the loss of a vehicle: %s, company: %s',
  async (name, tax_deduction) => {
    enter('vehicle', { total_loss_code: 'ECONOMIC', price_salvage_gross: 4200, tax_deduction })()
    enter('valuation', { replacement_value_gross: 17_550, replacement_value_tax_type: 'differential' })()
    expect(await settledUnawares(ofLoss[name]!, changesOfLoss)).toEqual([])
  },
)
