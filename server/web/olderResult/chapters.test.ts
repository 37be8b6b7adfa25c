/*
 * Checks what the chapters of the older result page show against the calculation behind them. Most
 * tests build a contract from a few positions and rates, store it with its result and open the
 * page on a running server; some use the sample contracts. They then read the page's data or send
 * an action and compare the rows that come back. All tests share one server and its store, so each
 * should work on a contract of its own or leave a sample's content as it was.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ContractOpeningData } from '../../../www/zod/mervalo/contractOpening/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { previewOf } from '../../calculation/preview.ts'
import { contractWith, door, newDoor } from '../../calculation/testing/testContract.ts'
import { withRates, type CostRates } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { addContract, changeContract, findContract, type Contract } from '../../offlineService/contracts.ts'
import { contractsWithoutCase } from '../../sampleCases/contracts.ts'
import { drawn, olderHailPositions, positionsFor } from '../../samples/repairs.ts'
import { centsListed, centsOf, openOlderResult, sumOfRows } from '../testing/olderResult.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Numbers the positions from 1 and sets lastNumber to match. The id of the test contract is
 * dropped because the store gives a new one, and the result is calculated beforehand so that the
 * page has one to show when it opens.
 */
async function calculated(positions: Contract['positions'], rates: CostRates = {}, known: Partial<Contract> = {}) {
  const numbered = positions.map((position, index) => ({ ...position, lnr: index + 1 }))
  const { id: _id, ...contract } = contractWith(numbered, rates, { ...known, lastNumber: numbered.length })
  const { id } = addContract(server.world.store, { ...contract, result: calculate({ ...contract, id: '' }) })
  return { id, ...(await openOlderResult(server, id)) }
}

// Rounding has no row in the chapters, so it is added before comparing. Both sides are whole
// cents, which spares the test the errors of adding fractions.
test.each(contractsWithoutCase())('the chapters of $name list all that its total is made of', async ({ id }) => {
  const { net, adjustments } = calculate(findContract(server.world.store, id))
  const rounded = sumOfRows([adjustments.filter(({ kind }) => kind === 'rounding')], ({ amount }) => amount)
  expect(centsListed(await (await openOlderResult(server, id)).data()) + rounded).toBe(centsOf(net))
})

test('a discount that is switched off leaves every total, comes back when switched on, and when it gets another value', async () => {
  const { store } = server.world
  const { id, data, updated } = await calculated([door('E')], { SparePartFactor: { discount: percent(10) } })
  const [row] = (await data()).surchargeDiscount!.surchargeDiscountData!
  // Ten percent of the door's 612 is 61.20.
  expect(row).toMatchObject({ cakpBenn: 'Parts: Discount 10 %', cakpBetrGes: -61.2, isInCalc: true })
  const stored = () => findContract(store, id)
  const [off, on] = [{ 'idxSDUnchecked[]': String(row!.id) }, { 'idxSDChecked[]': String(row!.id) }]

  await updated('recalculate', off)
  // Sent twice on purpose: the field states that the row is off and does not toggle it.
  const again = await updated('recalculate', off)
  // The page of another user, who has not seen that and switches something else.
  await updated('recalculate', { ...on, 'idxSDUntouched[]': String(row!.id) })
  // The row stays on the page with its amount, and only isInCalc changes, so that it can be
  // switched on again.
  expect(again.surchargeDiscount!.surchargeDiscountData).toEqual([{ ...row, isInCalc: false }])
  // The small parts follow the undiscounted price.
  expect(stored().result).toMatchObject({ parts: 612, additional: 12.24 })
  // This reads the contract after the other user's request. That request listed the row as checked
  // but also as untouched, and so the discount is still left out.
  expect(previewOf(stored(), 'en').messages).toEqual(['Left out: Parts: Discount 10 %'])
  // A request that names no switches keeps the discount out as well.
  await updated('recalculate')
  expect(stored().result!.parts).toBe(612)
  await updated('recalculate', on)
  // 612 less 61.20.
  expect(stored().result!.parts).toBe(550.8)

  // Switched off once more, then given new values. At 50 percent the parts cost 306, so the
  // discount counts again; back at 10 percent it still counts, at 550.80. The omission belonged to
  // the earlier state and does not return with the old value.
  await updated('recalculate', off)
  for (const [discount, parts] of [
    [50, 306],
    [10, 550.8],
  ]) {
    changeContract(store, id, (own) => {
      own.costRateFactors = withRates(own.costRateFactors, { SparePartFactor: { discount: percent(discount!) } })
    })
    expect(calculate(stored()).parts).toBe(parts)
  }
})

// Adjustments whose amount does not simply grow with the parts. The second part lifts the sum from
// 612 to 1124: an agreed 500 is then further away, ten percent rises from 61.20 to 112.40 and
// passes the limit of 100, and the sum crosses the step at 1000. The omission has to survive each
// of these.
test.each<[string, CostRates]>([
  ['an agreed sum', { SparePartFactor: { sparePartLumpSum: 500 } }],
  [
    'a surcharge that reaches its limit',
    { SparePartFactor: { increaseDecrease: 10 }, CalculationFactor: { increaseDecreaseMax: 100 } },
  ],
  [
    'a discount by steps',
    {
      DiscountRuleFactor: {
        discountInputFieldName: 3,
        discontResultFieldName: 2,
        discountMap: [
          [100, 2],
          [1000, 3],
        ],
      },
    },
  ],
])('%s that was left out stays out when another part is added', async (_, rates) => {
  const { id, data, updated } = await calculated([door('E')], rates)
  const [row] = (await data()).surchargeDiscount!.surchargeDiscountData!
  await updated('recalculate', { 'idxSDUnchecked[]': String(row!.id) })
  const { store } = server.world
  // Written straight into the stored contract, so lnr is set by hand; the first part already has
  // 1.
  changeContract(store, id, ({ positions }) => void positions.push({ ...door('E'), processNumber: 8010, lnr: 2 }))
  // The prices of the two parts with no adjustment in between.
  expect(calculate(findContract(store, id)).parts).toBe(612 + 512)
})

test('offered work stands in brackets until it is ticked', async () => {
  const { data, updated } = await calculated([drawn([2060, 'E'])])
  // The test relies on the offered work being the last row of the grid.
  const offered = (await data()).work!.workingDataJson!.at(-1)!
  expect(offered).toMatchObject({ isOptional: true, isInCadv: false, cakpBetrGes: expect.stringMatching(/^\(/) })
  const taken = (await updated('recalculate', { 'idx[]': String(offered.id) })).work!.workingDataJson!.at(-1)
  // Slicing off the first and last character removes the brackets; the amount itself must be the
  // same.
  expect(taken).toMatchObject({ isOptionalSel: true, cakpBetrGes: String(offered.cakpBetrGes).slice(1, -1) })
})

test('hail stands in the grid of its method, and times in the units of the contract', async () => {
  const hail = await (await calculated(olderHailPositions())).data()
  // Merges the grids of both chapters and writes each row as grid name and number. Values that are
  // not lists are skipped, and a summary row without a number leaves just the name and a space.
  const named = Object.entries({ ...hail.work, ...hail.lacquering }).flatMap(([name, rows]) =>
    Array.isArray(rows) ? rows.map(({ cakpDvn }) => `${name} ${cakpDvn ?? ''}`) : [],
  )
  expect(named).toEqual([
    'hailDamageDtCommWorkingData 8010',
    'hailDamageDtCommSummWorkingData ',
    'hailDamageBvatWorkingData 3010',
    'hailDamageLacqueringData 8010',
  ])
  const { work, lacquering } = await (await calculated(newDoor, {}, { profile: 'austria' })).data()
  // With the Austrian profile the times appear as whole units instead of hours with decimals.
  expect([work!.workingDataJson![0]!.caprAnz, lacquering!.lacqueringData![0]!.caprAnz]).toEqual(['26', '17'])
})

test('the adhesive for pulling dents has a line of its own beside the hours', async () => {
  // The adhesive is requested within the dent position itself, yet it has to appear as a second
  // row of the wage summary instead of raising the price of the first.
  const dents = { type: 7, method: 2, partPosition: 'W', dentsCount: 30, dentsSize: 20, adhesiveMethod: true } as const
  const { summary } = await (await calculated([door('I', { ...dents, costComparision: 1 })])).data()
  expect(summary!.summaryWages!.map(({ title, totalPrice }) => [title, totalPrice])).toEqual([
    ['Dent removal', '353,60'],
    ['Supplies for pressing dents', '10,00'],
  ])
})

// With method 3 the row shows the typed 12.5 and 30 of the door; with method 4 it shows a time of
// 1.40 for the same position.
test.each([
  [3, 'czManualLacqueringData', { caplLs: 'R', cakpAnz: '12,5', cakpMass1: '30' }],
  [4, 'cesvimapManualLacqueringData', { cakpAnz: '1,40' }],
] as const)('the lacquer method %d lists a time that was entered in %s', async (selectedLacquerMethod, manual, row) => {
  // The second position carries a manual time of 2, which sends it to the manual grid. As
  // toMatchObject compares the length of lists, neither grid may hold the other's row.
  const positions = [
    door('L', { piezasOP: 'R', inputSDE: 12.5, inputL: 30 }),
    { ...drawn([4010, 'L', 4]), manualWorkTime: 1, time: 2 },
  ]
  const { lacquering } = await (await calculated(positions, { CalculationFactor: { selectedLacquerMethod } })).data()
  expect(lacquering).toMatchObject({ lacqueringData: [row], [manual]: [{ cakpDvn: 4010, cakpMass1: '2,00' }] })
})

// The part is found by its alternative's number in result 10 and by its row id in result 1, since
// the number differs between the two. The saving must equal the prices of this one part before and
// after, so parts without an alternative may not enter into it.
test('the saving is that of the parts that have an alternative', async () => {
  const { id, chosenAlternatives } = contractsWithoutCase().find(({ name }) => name === 'WEB-108')!
  const { data, updated } = await openOlderResult(server, id)
  const { spoData, sparePart } = await updated('changeCalcType', { calcType: '10' })
  const alternative = sparePart!.sparePartData!.find(({ capmEt }) => capmEt === chosenAlternatives![0])!
  // Goes back to result 1, where the same row shows the original part.
  await updated('changeCalcType', { calcType: '1' })
  const original = (await data()).sparePart!.sparePartData!.find(({ id: own }) => own === alternative.id)!
  expect([spoData!.before, spoData!.after].map(centsOf)).toEqual(
    [original, alternative].map((row) => centsOf(row.cakpBetrGesK)),
  )
})

// Two positions added and one removed make the three that differ. The first confirmation does not
// count as a double request; after 4020 is taken out two differ, the dialog returns for the new
// state, and confirming that one does count.
test('a double request is confirmed once for each of its states, and counts while little has changed', async () => {
  const { id, data, updated } = await calculated(
    positionsFor('frontLeft', true),
    {},
    { profile: 'doubleRequest', equipment: [101, 205] },
  )
  expect(await data()).toMatchObject({
    doubleRequestDialogActive: true,
    dRpositionsAdded: ['4010E', '4020E'],
    dRpositionsRemoved: ['4010I'],
    diffDays: 12,
    doublerequestReason: ['3 positions differ'],
  })
  const asking = { doubleRequestDialogActive: false, isDoubleRequest: false, showDoubleRequestConfirmationDialog: true }
  expect(await updated('recalculate')).toMatchObject(asking)
  // Changes the stored contract behind the page's back, so that the confirmed state no longer
  // fits.
  changeContract(server.world.store, id, (own) => {
    own.positions = own.positions.filter(({ processNumber }) => processNumber !== 4020)
  })
  expect(await data()).toMatchObject({ doubleRequestDialogActive: true, isPartsChanged: false })
  expect(await updated('recalculate')).toMatchObject({
    isDoubleRequest: true,
    showDoubleRequestConfirmationDialog: false,
  })
})

// Type M marks the 5 percent as a mark-up, while the 10 percent without a type is a discount. The
// expected minus is the typographic sign, not a hyphen.
test('a mark-up on a part is not written as a discount', async () => {
  const positions = [
    door('E', { discountPercentage: 5, discountType: 'M' }),
    { ...drawn([4010, 'E']), discountPercentage: 10 },
  ]
  const { sparePart } = await (await calculated(positions, {}, { profile: 'italy' })).data()
  // Cuts the bracketed percentage out of each name.
  expect(sparePart!.sparePartData!.map(({ cakpBenn }) => /\(.*%\)/.exec(cakpBenn!)?.[0])).toEqual(['(+5 %)', '(−10 %)'])
})

test('what rounding adds to Italian wages stands among them, not as a discount', async () => {
  // Half an hour at 41.37 is 20.685, which is not a whole number of cents. Two rows rounded alike
  // miss the 41.37 of the full hour by one cent, and this difference needs a row of its own.
  const positions = [5010, 4010].map((dvn) => ({ ...drawn([dvn, 'I']), manualWorkTime: 1, time: 0.5 }))
  const rates = { LabourCostFactor: { bodyWage1: hourly(41.37) } }
  const { summary } = await (await calculated(positions, rates, { profile: 'italy' })).data()
  expect(summary!.summaryWages!.at(-1)!.title).toBe('Adjustment to the sum of hours')
  expect(summary!.hasSummaryWageDiscount).toBe(false)
  // With the adjustment counted among them, the rows add up to the total shown.
  expect(sumOfRows([summary!.summaryWages], (row) => row.totalPrice)).toBe(centsOf(summary!.summaryWageTotal))
})

test('contact person and insurance are those of the contract page', async () => {
  const { id, data, visitor } = await calculated(
    newDoor,
    {},
    {
      insurance: { claimNumber: 'S-1', coverType: '2', damageType: 'vandalism', hasAssignment: true },
    },
  )
  // Without an order there is no contact person to name.
  expect((await data()).contract!.cpkkName).toBeUndefined()
  const opening = await visitor.page<ContractOpeningData>('contractOpeningPage')
  // Takes a contact that the contract page itself offers, so the test does not depend on a
  // particular name.
  const contact = opening.data.contract!.clientContacts!.at(-1)!
  // The key is stored as text.
  changeContract(server.world.store, id, (own) => (own.order = { contactPerson: String(contact.key) }))
  const { contract, insurance } = await data()
  expect(`${contract!.cpkkVorname} ${contract!.cpkkName}`).toBe(contact.value)
  expect(insurance).toMatchObject({
    insuranceType: 'Comprehensive',
    damageType: 'Vandalism',
    transferDeclaration: 'Yes',
  })
  // Without an insured event the chapter disappears, though the other insurance entries are still
  // stored.
  changeContract(server.world.store, id, (own) => (own.insurance.isInsuredEvent = false))
  expect((await data()).insurance).toBeUndefined()
})

// The half hour of goodwill costs 62 and the hour of maintenance 118. The net total of 180 shows
// that neither is also counted as ordinary work.
test('maintenance and goodwill work stand in grids of their own, and count once in the summary', async () => {
  const goodwill: RepairPosition = { type: 17, repairCode: 'E', processNumber: 5010, time: 0.5, workType: 1 }
  const maintenance: RepairPosition = {
    type: 6,
    repairCode: 'A',
    processName: 'Oil change',
    location: 3,
    manualWorkTime: 1,
    time: 1,
    workType: 1,
  }
  const { work, summary } = await (await calculated([goodwill, maintenance])).data()
  expect(work).toMatchObject({
    guaranteeGoodwillData: [{ cakpDvn: 5010, cakpBetrGes: '62,00' }],
    maintenanceWorkingData: [{ cakpBenn: 'Oil change', cakpBetrGes: '118,00' }],
  })
  // No ordinary work is left, so its grid is absent, not empty.
  expect(work!.workingDataJson).toBeUndefined()
  expect(summary).toMatchObject({
    summaryGoodwillSystemTotal: '62,00',
    summaryWageTotal: '118,00',
    summaryTotalNet: '180,00',
  })
})
