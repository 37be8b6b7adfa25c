/*
 * Checks that a notice about a doubtful repair reaches the reader wherever the repair is shown: in
 * the reply to the page's recalculation and in five printed products. Each case counts the
 * matching notices, changes the contract or the case, recalculates and counts again. One server
 * serves both cases, so each puts back what it changed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RecalculationReply } from '../../www/zod/mervalo/calcResultMain/records.ts'
import { startServer, type RunningServer } from '../app.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { noticesIn } from '../pdf/blocks.ts'
import { selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { saidIn } from '../sayings.ts'
import { faridBusiness } from '../vehicleCatalogue/vehicles.ts'
import { nameVehicle } from '../vehicleCatalogue/identify.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { documentOf, printProducts } from './products.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const papers = [
  'CalculationResultCommonReportPP',
  'CalculationProtocolReportPP',
  'CostConsolidationReportPP',
  'CalculationInvoiceCommonReportPP',
  'CompromiseDeclarationPP',
] as const

/** The maker lists it for another model series only. */
const doorSkin = { type: 1, processNumber: 5230, repairCode: 'E' } as const

test.each<[string, RegExp, (contract: string, record: CaseRecord) => unknown]>([
  [
    'lacks the price of a part',
    /lacks? the price or the time of at least one part/,
    (id) => changeContract(server.world.store, id, ({ positions }) => void (positions[0] = doorSkin)),
  ],
  [
    'is for another vehicle than the case has by now',
    /calculated for another vehicle: Norvan Alva/,
    (_, { vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'),
  ],
])('who pays, prints or sends a repair from the web reads once that it %s', async (_, notice, change) => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  // Read anew on each call, since the test changes the record in between.
  const stored = () => cases.get(sampleCaseId(1))!
  const { id } = selectedContract(store, stored())!
  const visitor = await (await new Visitor(server).signIn()).open(id)
  async function told() {
    const contract = selectedContract(store, stored())!
    const results = resultsOf(contract)
    const job = { store, contract, costs: results[0]!.costs, results, result: results[0], language: 'en' } as const
    // Each product is a document of its own, so a notice in one cannot make up for its lack in
    // another.
    const prints = papers.map(async (name) => noticesIn((await documentOf([printProducts[name]], job)).sections))
    const answer = await visitor.call('vehicleRepair.calculationResultPage', 'recalculate')
    const { calculationResult } = (await answer.json()) as RecalculationReply
    const onPage = [...(calculationResult!.messages ?? []), ...(calculationResult!.common!.messages ?? [])]
    const onPaper = (await Promise.all(prints)).map((sayings) => sayings.map((saying) => saidIn('en', saying)))
    // Six counts: the page first, then the papers in their order. A notice that is told twice in
    // one place counts as 2 and fails like a missing one.
    return [onPage, ...onPaper].map((texts) => texts.filter((text) => notice.test(text)).length)
  }
  const [contract, record] = [selectedContract(store, stored())!, stored()]
  expect(await told()).toEqual([0, 0, 0, 0, 0, 0])
  cases.update(record.id, (own) => void change(id, own))
  // The prints in told() are begun before it asks the page to recalculate, so without this they
  // would start from a contract that was not recalculated since the change.
  recalculateContract(store, id)
  expect(await told()).toEqual([1, 1, 1, 1, 1, 1])
  // The next case expects six zeros again before its own change.
  changeContract(store, id, (own) => void Object.assign(own, contract))
  cases.set(record.id, record)
})
