/** A page that stays open while the same contract is changed elsewhere, at the car or in another window. */
import { afterAll, expect, test } from 'vitest'
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer } from '../app.ts'
import { door } from '../calculation/testing/testContract.ts'
import { withRates, type CostRates } from '../costRates/rates.ts'
import { addContract, changeContract, findContract, type Contract } from '../offlineService/contracts.ts'
import { Visitor } from './testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
const server = await startServer()
const { store } = server.world
afterAll(() => server.close())

/**
 * Stores a contract, then signs a visitor in and opens it. What is passed in wins over the default
 * client.
 */
async function open(known: Partial<Contract>) {
  const { id } = addContract(store, { clientId: 'nordlicht', ...known })
  const anna = await (await new Visitor(server).signIn()).open(id)
  return {
    anna,
    // Reads the store anew at each call, so that a test sees the state after its latest request.
    stored: () => findContract(store, id),
    // Writes straight to the store, past the open page, which therefore learns nothing of the
    // change.
    changeElsewhere: (change: (contract: Contract) => void) => void changeContract(store, id, change),
  }
}

/**
 * Months count from 0 here, so this is 1 March 2020, the same day as the first registration below.
 * The date that is sent along thus changes nothing.
 */
const date = String(Date.UTC(2020, 2, 1))

// Each row has the request that loads the page and the one that saves. Both pages send date,
// mileage and equipment line together under different names, so an old mileage travels with every
// choice of the line.
test.each([
  [
    'part selection',
    (anna: Visitor) => anna.call(helper, 'getInitialData'),
    (anna: Visitor, mileage: string, container: string) =>
      anna.call(helper, 'updateEvalData', { firstPermission: date, mileage, container }),
  ],
  [
    'result page',
    (anna: Visitor) => anna.page('calculationResultPage'),
    (anna: Visitor, evalMileage: string, evalContainer: string) =>
      anna.call('vehicleRepair.calculationResultPage', 'updateEvalData', {
        evalRegDate: date,
        evalMileage,
        evalContainer,
      }),
  ],
])(
  'who chooses the equipment line in the open %s leaves the mileage that was entered at the car meanwhile',
  async (_, start, save) => {
    const vehicleDetails = { firstRegistration: '2020-03-01', mileage: 15_000 }
    const { anna, stored, changeElsewhere } = await open({
      vehicleDetails,
      evalContainer: 'COM',
      positions: [door('E')],
    })
    // Has to come before the change elsewhere, for the page must have been given the mileage of
    // 15000.
    await start(anna)
    changeElsewhere((contract) => (contract.vehicleDetails.mileage = 125_000))
    const answer = await save(anna, '15000', 'PRE')
    expect(stored()).toMatchObject({ vehicleDetails: { mileage: 125_000 }, evalContainer: 'PRE' })
    // The answer tells the page the mileage from the car, and this is what gives the second save
    // another meaning.
    expect(await answer.text()).toContain('"evalMileage":125000')
    // The same values as before, but the page has been told 125000 by now, so 15000 counts as a
    // wish of its user and is stored.
    await save(anna, '15000', 'PRE')
    expect(stored().vehicleDetails.mileage).toBe(15_000)
  },
)

/**
 * A save carries all of these lists. The test fills in one more, so nothing but the typed row can
 * cause a change.
 */
const noWork = { added: [], modified: [], removed: [], italiaOverwritesAdded: [], italiaOverwritesRemoved: [] }

// Each row has a change made elsewhere and the fields that must remain in the end. A price of 400
// stays beside the new time, while a row removed elsewhere comes back with the time alone.
test.each<[string, (contract: Contract) => void, object]>([
  ['the price', ({ italiaOverwrites }) => (italiaOverwrites[0]!.partPrice = 400), { partPrice: 400, timeLA: 4 }],
  ['that it counts no longer', (contract) => (contract.italiaOverwrites = []), { timeLA: 4 }],
])(
  'a time typed into the open Italian result counts beside what was typed into its row elsewhere: %s',
  async (_, change, row) => {
    const typed = { lnr: 2, processNumber: 5010, timeLA: 3 }
    const known = { lastNumber: 2, positions: [door('E', { lnr: 1 })], italiaOverwrites: [typed] }
    const { anna, stored, changeElsewhere } = await open({ profile: 'italy', ...known })
    await anna.call(helper, 'getInitialData')
    changeElsewhere(change)
    // The page sends its row as it knows it, with the time raised from 3 to 4 and no word of the
    // price.
    const work = { ...noWork, italiaOverwritesModified: [{ ...typed, timeLA: 4 }] }
    await anna.call(helper, 'saveAndRecalculate', { positionsData: JSON.stringify(work) })
    // The number is left open, as a row that was removed meanwhile may come back under another
    // one.
    expect(stored().italiaOverwrites).toEqual([{ lnr: expect.any(Number), processNumber: 5010, ...row }])
  },
)

test('a discount changed in the open part selection leaves the wage that was corrected elsewhere meanwhile', async () => {
  const { anna, stored, changeElsewhere } = await open({ positions: [door('E')] })
  // These rates stay as they were at the start. Every save below builds on them and so sends the
  // former wage along.
  const start = (await (await anna.call(helper, 'getInitialData')).json()) as InitialData
  const known = start.activityRelatedData as CostRates
  const save = async (changes: CostRates) => {
    const rates = JSON.stringify(withRates(known, changes))
    return (await anna.call(helper, 'saveAndRecalculate', { activityRelatedData: rates })).json()
  }
  const [wage, discount] = [{ LabourCostFactor: { bodyWage1: { value: 150, mode: 1 } } }, { value: 10, mode: 1 }]
  changeElsewhere((contract) => (contract.costRateFactors = withRates(contract.costRateFactors, wage)))
  // The request holds the former wage too, yet only the discount differs from what the page was
  // given, so the 150 must survive.
  const answer = await save({ SparePartFactor: { discount } })
  expect(stored().costRateFactors).toMatchObject({ ...wage, SparePartFactor: { discount } })
  // The answer has to bring the wage to the page, or the next save could not be understood as a
  // return to the former one.
  expect(answer).toMatchObject({ activityRelatedData: wage })
  // By now the page knows the wage, and its user wants the former one.
  const { bodyWage1 } = known.LabourCostFactor!
  // No changes are added, so exactly the rates from the start are sent, and this time the former
  // wage replaces the 150.
  await save({})
  expect(stored().costRateFactors.LabourCostFactor).toMatchObject({ bodyWage1 })
  // After its other dialogs the page asks for the rates alone.
  changeElsewhere((contract) => (contract.costRateFactors = withRates(contract.costRateFactors, wage)))
  // This request alone makes the new wage known to the page. Without it the save that follows
  // would look like the first one, which leaves the wage from elsewhere in place.
  await anna.call('standIn.zirOvOduv', 'getRates')
  await save({})
  expect(stored().costRateFactors.LabourCostFactor).toMatchObject({ bodyWage1 })
})
