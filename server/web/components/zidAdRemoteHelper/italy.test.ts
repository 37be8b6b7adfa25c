/** Details of a position and alternative parts, as the dialogs of the Italian result ask for them. */
import { afterAll, expect, test } from 'vitest'
import type { AssessmentPosition } from '../../../../www/zod/zaziduvarureriv/dialog/italia/calculationOptimizationDialog/rows.ts'
import { discountWith } from '../../../../www/zod/zaziduvarureriv/model/partDiscountFormula.ts'
import type { RepairPosition } from '../../../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer } from '../../../app.ts'
import { door } from '../../../calculation/testing/testContract.ts'
import { withRates } from '../../../costRates/rates.ts'
import {
  addContract,
  changeContract,
  findContract,
  recalculateContract,
  type Contract,
} from '../../../offlineService/contracts.ts'
import { Visitor } from '../../testing/visitor.ts'

const server = await startServer()
const { store } = server.world
afterAll(() => server.close())

/**
 * Gives each test a contract of its own, so their choices do not meet in the shared store. What is
 * passed in comes last and can replace the Italian profile, as the read-only test does.
 */
async function open(known: Partial<Contract>) {
  const { id } = addContract(store, { clientId: 'nordlicht', profile: 'italy', ...known })
  const anna = await (await new Visitor(server).signIn()).open(id)
  const optimizer = (action: string, fields = {}) => anna.call('vehicleRepair.CalculationOptimizer', action, fields)
  return {
    anna,
    stored: () => findContract(store, id),
    // A selection maps the maker's part number to the ID of the chosen alternative. A part that is
    // missing from it keeps the maker's part, so an empty selection gives up every alternative.
    save: (selection: unknown) => optimizer('saveSelection', { manualOptimizedPositions: JSON.stringify(selection) }),
    async parts() {
      const answer = await optimizer('findAlternatives')
      return ((await answer.json()) as { assessmentPositions: AssessmentPosition[] }).assessmentPositions
    },
  }
}

test('the details of a part have the times that count, also overwritten ones', async () => {
  const { anna } = await open({
    positions: [
      door('E'),
      door('A', { italiaTime: 0.7, italiaWorkLevel: '2avg' }),
      door('L'),
      door('L', { processNumber: 5011 }),
    ],
    italiaOverwrites: [{ processNumber: 5010, timeLA: 3, timeVE: 2 }],
  })
  const answer = await anna.call('zaziduvarureriv.ZidAdRemoteHelper', 'readItaliaPositionDetails', { dvn: '5010' })
  // The overwritten 3 hours replace the time of the exchange, while the other work keeps the 0.7
  // entered in its position. The second paint position belongs to 5011 and must not appear among
  // the details of 5010.
  const work = [
    { repairCode: 'A', workType: 'SR', workLevel: '2avg', timeHours: '0,70' },
    { repairCode: 'E', workType: 'LA', workLevel: '#', timeHours: '3,00' },
  ]
  expect(await answer.json()).toMatchObject({
    work: { _show: true, Hours: { listData: work } },
    lacquer: { EuroLacquer: { Hours: { listData: [{ processNo: '5010', timeHours: '2,00' }] } } },
  })
})

test('a chosen alternative counts and is found again; the maker’s part, once kept, is not proposed over', async () => {
  const { parts, save, stored } = await open({ positions: [door('E'), door('E', { processNumber: 5011, price: 500 })] })
  // Each pair tells whether an alternative is proposed and whether the user has chosen it.
  const offers = async () => (await parts())[0]!.alternativePositions!.map((own) => [own!.selected, own!.userSelected])
  const [left, right] = await parts()
  // The right door has a price entered by hand, and for it no alternatives are offered.
  expect([left!.price, right!.price, right!.alternativePositions]).toEqual([612, 500, undefined])
  expect(left!.alternativePositions).toMatchObject([{ selected: true }, { selected: false, unitPrice: 336.6 }])

  await save({ [left!.partNumber]: left!.alternativePositions![1]!.partID })
  // The alternative counts in the total, 336.60 + 500 = 836.60, while the dialog goes on showing
  // the maker's price of 612 to compare with.
  expect([stored().result!.parts, (await parts())[0]!.price]).toEqual([836.6, 612])
  expect((await offers())[1]).toEqual([false, true])

  // Now both parts are the maker's, 612 + 500 = 1,112. The four flags are those of two
  // alternatives: saving the empty selection was a decision too, so the first one is no longer
  // proposed.
  await save({})
  expect([stored().result!.parts, (await offers()).flat()]).toEqual([1112, [false, false, false, false]])
})

test.each<[string, Partial<Contract>]>([
  ['its position', { positions: [door('E', { lnr: 1, discountPercentage: 50 })] }],
  [
    'its row',
    {
      positions: [door('E', { lnr: 1 })],
      italiaOverwrites: [{ processNumber: 5010, discount: 50, discountType: 'D' }],
    },
  ],
])(
  'a discount of the maker’s part, entered in %s, returns with it; one of the alternative counts',
  async (_, known) => {
    const { parts, save, stored } = await open(known)
    const [{ partNumber, price, alternativePositions }] = (await parts()) as [AssessmentPosition]
    // With the discount the maker's part costs 306, less than the alternative at 336.60, so
    // nothing is proposed.
    expect(alternativePositions!.map((own) => own!.selected)).toEqual([false, false])
    const { partID } = alternativePositions!.find((own) => own!.unitPrice === 336.6)!
    await save({ [partNumber]: partID })
    // The 50 percent belongs to the maker's part and is not taken off the alternative.
    expect([price, stored().result!.parts]).toEqual([306, 336.6])
    const { id } = stored()
    // A discount entered while the alternative is in place counts for the alternative: 336.60 *
    // 0.9 = 302.94. Saving the same choice again must not lose it.
    changeContract(store, id, ({ positions }) => (positions[0]!.discountPercentage = 10))
    await save({ [partNumber]: partID })
    expect([(await parts())[0]!.price, stored().result!.parts]).toEqual([306, 302.94])
    // Replaces the first row, or adds one where there is none. Its 20 percent then counts alone
    // and not on top of the position's 10: 336.60 * 0.8 = 269.28.
    changeContract(server.world.store, id, ({ italiaOverwrites }) => {
      italiaOverwrites.splice(0, 1, { processNumber: 5010, discount: 20, discountType: 'D' })
    })
    await save({ [partNumber]: partID })
    expect([(await parts())[0]!.price, stored().result!.parts]).toEqual([306, 269.28])
    // The maker's part returns with its first discount of 50 percent, not with those entered for
    // the alternative.
    await save({})
    expect(stored().result!.parts).toBe(306)
  },
)

test('an alternative that an earlier price list lacks leaves its place to the maker’s part with its discount, until it is offered again', async () => {
  const bumper = door('E', { lnr: 1, processNumber: 8110, discountPercentage: 50 })
  const { parts, save, stored } = await open({ positions: [bumper], created: '2026-10-02T12:00:00Z' })
  const [{ partNumber, alternativePositions }] = (await parts()) as [AssessmentPosition]
  await save({ [partNumber]: alternativePositions!.find((own) => own!.unitPrice === 171.6)!.partID })
  // The price date alone does not alter the stored result, so the contract is recalculated before
  // the total is read.
  const partsOn = (priceDate: string | null): number => {
    changeContract(server.world.store, stored().id, (contract) => {
      contract.costRateFactors = withRates(contract.costRateFactors, { SparePartFactor: { priceDate } })
    })
    return recalculateContract(server.world.store, stored().id).result.parts
  }
  // The entries run from left to right on the same contract. The choice has to outlast the step in
  // the middle, where the maker's part stands in, for the last total to equal the first.
  expect([partsOn(null), partsOn('2015-01-01'), partsOn(null)]).toEqual([171.6, 97.73, 171.6])
})

test('the maker’s part, chosen in the part selection, takes the place of an alternative and has its discount', async () => {
  const { anna, parts, save, stored } = await open({ positions: [door('E', { lnr: 1, discountPercentage: 50 })] })
  const [{ partNumber }] = (await parts()) as [AssessmentPosition]
  const ask = (action: string, fields = {}) => anna.call('zaziduvarureriv.ZidAdRemoteHelper', action, fields)
  // The page is loaded before the choice and again after it, so that it knows the position with
  // the alternative when it sends its own change.
  await ask('getInitialData')
  await save({ [partNumber]: 'RK-50510100' })
  await ask('reload')
  // The request is sent with each of its lists, so those without changes are given as empty.
  const lists = ['added', 'removed', 'italiaOverwritesAdded', 'italiaOverwritesModified', 'italiaOverwritesRemoved']
  const partsAfter = async (change: Partial<RepairPosition>) => {
    const modified = [{ ...stored().positions[0], ...change }]
    const positionsData = JSON.stringify({ ...Object.fromEntries(lists.map((name) => [name, []])), modified })
    await ask('saveAndRecalculate', { positionsData, recalculation: 'true' })
    return stored().result!.parts
  }
  // Entered for the alternative, the discount gives 336.60 * 0.5 = 168.30. Without it and back at
  // the maker's part, the earlier 50 percent applies again: 612 * 0.5 = 306.
  expect(await partsAfter({ discountPercentage: 50 })).toBe(168.3)
  expect(await partsAfter({ ...discountWith(stored().positions[0]!, null), partNumberOrigin: 0 })).toBe(306)
})

test('a choice that was not offered, that is none, or in a read-only contract changes nothing', async () => {
  const { parts, save, stored } = await open({ positions: [door('E'), door('E', { processNumber: 5011 })] })
  const [left, right] = await parts()
  // The ID is a real one but was offered for the other door, so it must not be accepted for this
  // part.
  const answer = await save({ [left!.partNumber]: right!.alternativePositions![0]!.partID })
  expect(await answer.json()).toMatchObject({ title: 'Nothing was saved' })
  // The text x is valid JSON but no selection, so it is refused, and neither attempt has left a
  // choice in the contract.
  expect([(await save('x')).status, stored().chosenAlternatives]).toEqual([400, undefined])
  expect((await (await open({ profile: 'readOnly' })).save({})).status).toBe(423)
})
