/**
 * Somebody agrees on an amount with an insurer after what the system shows him, and then corrects that. The settlement keeps what he has agreed on,
 * and beside it comes to all the terms of who had it right before he agreed.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { lossIn, selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { editCase, insure } from '../testing/editCase.ts'
import { keepCase } from '../testing/keepCase.ts'
import { pageComponentDef } from '../web/contractOpening/pageData.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

/**
 * All tests share this one case and one server, so each has to leave the case as the next expects
 * it.
 */
const id = sampleCaseId(1)
let server: RunningServer
let visitor: Visitor
/**
 * Set once in beforeAll, after the insurance is entered. Bringing the case back before a test
 * therefore keeps the cover and the excess of 500.
 */
let bringBack: () => void

const cases = () => server.world.store.collection<CaseRecord>('case')
/**
 * Read from the store at each call, since a copy held in a variable would miss what the steps have
 * changed.
 */
const contract = (): Contract => selectedContract(server.world.store, cases().get(id)!)!
/**
 * Returns a step to be run later, and does nothing by itself. The members are merged into one part
 * of the results, and the others in it stay.
 */
const enter = (part: keyof CaseRecord['result'], members: object) => () =>
  editCase(server.world.store, id, (record) => {
    Object.assign(record.result[part], members)
  })
/**
 * The recalculation has to come after the change, or the contract would keep the result of its
 * former positions and parties.
 */
const correct = (change: (own: Contract) => unknown) => () => {
  changeContract(server.world.store, contract().id, (own) => void change(own))
  recalculateContract(server.world.store, contract().id)
}

beforeAll(async () => {
  server = await startServer()
  visitor = await new Visitor(server).signIn()
  insure(server.world.store, id, '20', { deductible_fullcoverage: 500 })
  bringBack = keepCase(server.world.store, id)
})
beforeEach(() => bringBack())
afterAll(() => server.close())

/**
 * The amount is a function because it depends on the state of the case when the step runs, not
 * when the table of steps is built. It is typed as on a German page: 83.35 is sent as '83,35'.
 */
const agree = (field: string, amount: () => number) => async () => {
  const page = await visitor.open(contract().id)
  const typed = amount().toFixed(2).replace('.', ',')
  expect(await page.call(pageComponentDef, 'savePostData', { [`txt${field}`]: typed })).toMatchObject({ ok: true })
}

type Steps = Record<string, () => unknown>
const ofRepair: Steps = {
  'a flat rate of the repair cost': agree('FlatRateAgreementInclVat', () => contract().result!.gross),
  'a commitment to what is paid': agree('CommitmentToPay', () => contract().result!.claim.gross),
  'a rate for a car': agree('ReplacementCarPerDay', () => 83.35),
}
const ofLoss: Steps = {
  'a commitment to value less salvage value': agree('CommitmentToPay', () => lossIn(cases().get(id)!)!.gross),
}
/**
 * Each change touches something the repair result depends on: positions, excess or the owner's
 * tax.
 */
const changesOfRepair: Steps = {
  'fewer parts': correct((own) => (own.positions = own.positions.slice(0, 1))),
  'another excess': enter('vehicle', { deductible_fullcoverage: 150 }),
  'an owner who deducts tax': correct(({ parties }) => (parties.owner!.deductsTax = true)),
}
const changesOfLoss: Steps = {
  'another value': enter('valuation', { replacement_value_gross: 14_350 }),
  'a better bid': enter('vehicle', { price_salvage_gross: 5600 }),
  'another excess': changesOfRepair['another excess']!,
}

/**
 * Gathers the texts of the declaration from its JSON and parts them in two: the phrases with an
 * agreed amount, and the rest with those phrases cut out. If nothing is agreed on, the first is
 * null.
 */
function settlement() {
  const [own, { store }] = [contract(), server.world]
  const results = resultsOf(own)
  const job = { store, contract: own, costs: results[0]!.costs, results, language: 'en' } as const
  const text = (JSON.stringify(CompromiseDeclarationPP.content(job)).match(/(?<="text":")[^"]+/g) ?? []).join(' ')
  const agreed = /(Commitment to pay|Flat rate with(out)? VAT|Replacement car, per day) [\d.,]+ EUR/g
  return { agreed: text.match(agreed), others: text.replaceAll(agreed, '') }
}

/**
 * Plays each change in both orders from the same start. Agreeing first must keep the agreed
 * amount, while the remaining text must equal that of a case which was corrected before anybody
 * agreed.
 */
async function expectToStay(agreeOn: () => unknown, changes: Steps): Promise<void> {
  for (const [name, change] of Object.entries(changes)) {
    const beginAnew = keepCase(server.world.store, id)
    await agreeOn()
    const { agreed } = settlement()
    change()
    const late = settlement()
    beginAnew()
    change()
    // This time the amount is worked out from the corrected case and may differ, so only the other
    // texts of this round are compared.
    await agreeOn()
    expect(late, name).toEqual({ agreed, others: settlement().others })
    beginAnew()
  }
}

test.each(Object.entries(ofRepair))('an agreement stays, and the repair beside it follows: %s', async (_, agreeOn) => {
  await expectToStay(agreeOn, changesOfRepair)
})

test.each(Object.entries(ofLoss))('so does the loss of a vehicle: %s', async (_, agreeOn) => {
  // The steps are called at once here. The loss has to be in the results before expectToStay keeps
  // its starting point, because beginAnew returns to that, and lossIn needs it for the amount
  // agreed on.
  enter('vehicle', { total_loss_code: 'ECONOMIC', price_salvage_gross: 4200 })()
  enter('valuation', { replacement_value_gross: 17_550, replacement_value_tax_type: 'differential' })()
  await expectToStay(agreeOn, changesOfLoss)
})
