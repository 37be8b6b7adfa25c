/*
 * Runs a defect of a report through the server's requests and checks when its repair cost is
 * called outdated. Each test marks damage on the defect's own contract, takes the calculated cost
 * over and reads the doubts straight from the store. The report and the case are shared by the
 * tests, so the first one puts a new report in place before it ends.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { door } from '../calculation/testing/testContract.ts'
import { withRates } from '../costRates/rates.ts'
import { changeContract, findContract, recalculateContract } from '../offlineService/contracts.ts'
import { startOfContract } from '../contracts/startOfContract.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { relativeValueOf } from './relativeValue.ts'
import { doubtsAboutPosition } from './repair.ts'
import { newReport, reportsIn, type Position } from './report.ts'
import { schemes } from './schemes.ts'

let server: RunningServer
/**
 * The server is handed over as a function, since it is assigned only once `beforeAll` has run.
 */
const { id, store, stored, report, contract, request } = sampleCase(() => server)
beforeAll(async () => {
  server = await startServer()
  reportsIn(store()).set(id, newReport(schemes[0]!, 'en', relativeValueOf(stored())))
})
afterAll(() => server.close())

const parametersOf = (item: Position) => ({ itemId: item.id })
/**
 * Sends back the amount just calculated. Being equal to the result is what makes `noteAmounts`
 * count it as taken over, not as typed.
 */
async function takeCostOf(item: Position): Promise<void> {
  const parameters = parametersOf(item)
  const calculated = request<Promise<{ data: Partial<Position> }>>
  const { repair_cost_total } = (await calculated('caseStateAssessmentItemCalculation', 'GET', { parameters })).data
  request('caseStateAssessmentItem', 'PATCH', { parameters, body: edits({ repair_cost_total }) })
}

test('damage that was marked for a defect, but never calculated, is named on every device until it has a cost', async () => {
  const defect = () => report().positions[0]!
  const told = () => doubtsAboutPosition(store(), stored(), report(), defect())
  // Has to come first, since the contract is looked up by the number that the defect then bears.
  request('caseStateAssessmentItemContract', 'GET', { parameters: parametersOf(defect()) })
  const { id: own } = findContract(store(), defect().zav_contract_number)
  expect(told(), 'nothing marked').toEqual([])
  // Marks damage without taking a cost over: positions beside a cost of null are what `lacksCost`
  // looks for.
  changeContract(store(), own, ({ positions }) => void positions.push(door('E', { lnr: 1 }), door('L', { lnr: 2 })))
  expect(told()).toEqual([{ kind: 'outdated', changed: ['damage'] }])
  await takeCostOf(defect())
  expect(told().map(({ kind }) => kind)).not.toContain('outdated')
  reportsIn(store()).set(id, newReport(schemes[0]!, 'en', relativeValueOf(stored())))
})

test('an Italian defect is out of date once the work logic of the calculation has other rules', async () => {
  // Changes the case's own contract, never the defect's. The defect meets the new rule through the
  // rates of the selected calculation.
  const use = (isSurchargePaintingNeighbouringParts: boolean): void => {
    changeContract(store(), contract().id, (own) => {
      const VevavCalculationFactor = { isSurchargePaintingNeighbouringParts }
      own.costRateFactors = withRates(own.costRateFactors, { VevavCalculationFactor })
    })
    recalculateContract(store(), contract().id)
  }
  // Read anew on each call, so that the checks see what the last request has stored.
  const defect = () => report().positions[0]!
  const takeCost = () => takeCostOf(defect())
  const told = () =>
    doubtsAboutPosition(store(), stored(), report(), defect()).filter(({ kind }) => kind === 'outdated')

  const start = startOfContract(store(), { clientId: stored().client_id, profile: 'italy' })
  changeContract(store(), contract().id, (own) => void Object.assign(own, start))
  use(true)
  request('caseStateAssessmentItemContract', 'GET', { parameters: parametersOf(defect()) })
  const { id: own } = findContract(store(), defect().zav_contract_number)
  changeContract(store(), own, ({ positions }) => void positions.push(door('E', { lnr: 1 }), door('L', { lnr: 2 })))
  await takeCost()
  const before = defect().repair_cost_total!
  expect(told()).toEqual([])

  use(false)
  // The defect's contract is untouched, but priced at the new rates it no longer comes to the cost
  // taken over.
  expect(told()).toMatchObject([{ changed: ['rates'] }])
  await takeCost()
  expect(defect().repair_cost_total).toBeLessThan(before)
  expect(told()).toEqual([])
})
