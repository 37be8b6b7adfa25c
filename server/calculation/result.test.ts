/*
 * Checks the result tree that `previewOf` makes of a contract: its blocks, totals, messages and
 * the separate result for panes. A test builds positions with `door` or `replaced`, wraps them
 * with `contractWith`, and reads rows of the tree by a dotted path. Most expectations are finished
 * texts, so they depend on the language and number notation as well as on the amounts. The prices
 * and times come from the sample car, and a change there shows up in many tests at once.
 */
import { describe, expect, test } from 'vitest'
import type { ResultBlock, ResultRow } from '../../www/zod/calcResult/model/records.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { hourly } from '../costRates/standardRates.ts'
import type { Contract } from '../contracts/contract.ts'
import { previewOf } from './preview.ts'
import { contractWith, door, newDoor } from './testing/testContract.ts'

/**
 * Follows a dotted path down the tree. A step that is missing gives an empty list instead of an
 * error, so expecting `[]` also passes when the path is misspelt; a test of absence needs a
 * counterpart that finds rows.
 */
function rowsAt(tree: unknown, path: string): ResultRow[] {
  const block = path.split('.').reduce((parent, name) => parent?.[name] as ResultBlock, tree as ResultBlock | undefined)
  return block?.listData ?? []
}
/**
 * One text per row, so that a failing test shows name and amount together. A row without a total
 * would read "undefined".
 */
const amountsAt = (tree: unknown, path: string): string[] =>
  rowsAt(tree, path).map(({ description, total }) => `${description}: ${String(total)}`)
/**
 * A new part made from the door, with another part number. What is given in `more` comes last and
 * wins, even over the number.
 */
const replaced = (processNumber: number, more: Partial<RepairPosition> = {}) => door('E', { processNumber, ...more })
/**
 * Uses the default profile, whose amounts have a decimal comma, unlike those of the Swiss contract
 * in the next test.
 */
const commonOf = (...positions: RepairPosition[]) => previewOf(contractWith(positions)).common

// The amounts can be followed by hand: 600.00 + 12.00 + 322.40 + 319.76 = 1254.16, less 54.16 is
// 1200.00. Tax of 8.1 % adds 97.20, and the excess of 500 leaves 797.20. Both discounts are
// amounts, not percentages, and were chosen to give round sums.
test('the blocks show how the total comes about, in the notation of the contract', () => {
  const rates = {
    SparePartFactor: { discount: { value: 12, mode: 0 } },
    CalculationFactor: { discount: { value: 54.16, mode: 0 } },
  }
  const { common, stickyTotalGross } = previewOf(
    contractWith(newDoor, rates, { profile: 'switzerland', insurance: { deductible: { amount: 500 } } }),
  )
  expect(amountsAt(common, 'Parts.Common')).toEqual(['Front door left: 612.00'])
  expect(rowsAt(common, 'Work.Common.Hours')).toMatchObject([{ timeHours: '2.60', total: '322.40' }])
  expect(rowsAt(common, 'Lacquer.EuroLacquer.SeparateMaterialHours')).toMatchObject([
    { wageCosts: '234.60', materialCosts: '85.16', total: '319.76' },
  ])
  expect(amountsAt(common, 'Summary.Parts')).toEqual(['As listed: 612.00', 'Discount: -12.00', 'Sum: 600.00'])
  expect(amountsAt(common, 'Summary.Totals')).toEqual([
    'Parts: 600.00',
    'Additional costs: 12.00',
    'Labour: 322.40',
    'Painting: 319.76',
    'Surcharges and discounts: -54.16',
    "Repair cost without tax: 1'200.00",
    'Tax 8.1 %: 97.20',
    "Repair cost: 1'297.20",
    'Excess: -500.00',
    'After the excess: 797.20',
  ])
  expect(stickyTotalGross).toBe(1297.2)
})

// 10 % of the door's 612.00 is 61.20, and the rates take off another 5.00, which makes 66.20. The
// second row has no process number because it belongs to no single position.
test('the deductions of positions and those of the rates make up what the claim loses', () => {
  const { common } = previewOf(
    contractWith([door('E', { nfaPercentage: 10 })], { CalculationFactor: { newForOld: { value: 5, mode: 0 } } }),
  )
  const rows = rowsAt(common, 'DiscountsQuinto')
  expect(rows.map(({ processNo, totalCorrected }) => [processNo, totalCorrected])).toEqual([
    ['5010', '61,20'],
    [undefined, '5,00'],
  ])
  expect(common).toMatchObject({ DiscountsQuinto: { totalNet: '66,20' } })
})

// An amount has no percentage to tell, so its text ends in the blank that the template puts
// between name and percentage.
test.each([
  ['a percentage of the whole', { CalculationFactor: { newForOld: 10 } }, ['Whole repair 10 %']],
  ['an amount', { CalculationFactor: { newForOld: { value: 5, mode: 0 } } }, ['Whole repair ']],
  [
    'shares of parts and painting',
    { SparePartFactor: { newForOld: 5 }, EuroLacquerFactor: { newForOld: 10 } },
    ['Parts 5 %', 'Painting 10 %'],
  ],
])('what the rates take off the claim is told as %s', (_, rates, told) => {
  const { common } = previewOf(contractWith(newDoor, rates))
  const rows = rowsAt(common, 'DiscountsQuinto')
  expect(rows.map(({ description, percent }) => `${description} ${percent}`)).toEqual(told)
})

// The door's 2.60 hours become 26 units. The block for hours has to be empty then, or the same
// work would be shown twice.
test('a German result with times in units', () => {
  const { common } = previewOf(contractWith([door('E')], {}, { profile: 'austria' }), 'de')
  expect(rowsAt(common, 'Work.Common.Units')).toMatchObject([{ description: 'Tür vorn links', timeUnits: '26' }])
  expect(rowsAt(common, 'Work.Common.Hours')).toEqual([])
})

// A level of -1 and a missing one both count as level 1.
test.each([
  [-1, '1'],
  [null, '1'],
  [2, '2'],
])('work of level %s shows the level %s that is paid', (workLevel, shown) => {
  expect(rowsAt(commonOf(door('E', { workLevel })), 'Work.Common.Hours')).toMatchObject([{ workLevel: shown }])
})

// The two entries of work type 2 are joined to 1 + 0.5 = 1.50 hours. The flat 40 has no hours, and
// neither has the closing sum, as it covers flat amounts, too.
test('work is added up by its wage, and flat amounts by themselves', () => {
  const timed = (workType: number, time: number) => door('I', { type: 2, workType, manualWorkTime: 1, time })
  const common = commonOf(timed(2, 1), timed(1, 1), timed(2, 0.5), door('A', { manualWorkTime: 2, workFlatRate: 40 }))
  expect(rowsAt(common, 'Summary.Work.Hours').map(({ description, timeHours }) => [description, timeHours])).toEqual([
    ['Bodywork', '1,50'],
    ['Mechanical', '1,00'],
    ['Flat amounts', undefined],
    ['Sum', undefined],
  ])
})

// Replacing 8010 brings the refitting of 8080 and 8081 by `refittedWith`. The entry of type 4
// names 8080 with code A, which `impliedRefitting` takes as settled, so 8081 alone remains. The
// filter by code A drops the row of the new part itself.
test('work that the calculation adds can be named by its row, and is gone once it is taken out', () => {
  const rails = (...positions: RepairPosition[]) =>
    rowsAt(commonOf(replaced(8010), ...positions), 'Work.Common.Hours')
      .filter(({ repairCodeInternal }) => repairCodeInternal === 'A')
      .map(({ processNoInternal }) => processNoInternal)
  expect(rails()).toEqual([8080, 8081])
  expect(rails({ type: 4, processNumber: 8080, repairCode: 'A' })).toEqual([8081])
})

// The internal numbers and the parent are what a row is named by when its work is to be left out,
// so neither kind of row may carry them.
test.each<[string, RepairPosition]>([
  ['a typed line', { type: 2, processNumber: 5010, repairCode: 'I', manualWorkTime: 1, time: 1 }],
  ['taken optional work', { type: 2, repairCode: 'E', parentProcessNumber: 2060, processName: 'Check', time: 1 }],
])('the row of %s offers nothing to leave out', (_name, position) => {
  const [row] = rowsAt(commonOf(position), 'Work.Common.Hours')
  // `arrayContaining` with a single pattern matches as soon as one key fits, so its negation
  // demands that no key does.
  expect(Object.keys(row!)).not.toEqual(expect.arrayContaining([expect.stringMatching(/Internal|parent/)]))
})

// The second contract has just the carrier and the plain repair, so equal net totals prove that
// the risks, the extensions and the offered work add nothing. The extension of half an hour is
// still priced in its own row, with 62,00.
test('optional work, risks and extensions have rows, and leave the total alone', () => {
  const carrier = replaced(2060)
  const repair = door('I', { manualWorkTime: 1, time: 1 })
  const result = previewOf(
    contractWith([
      carrier,
      { ...repair, extensionTime: 0.5 },
      door('R', { withPart: false, manualWorkTime: 1, time: 2 }),
      door('R', { processNumber: 4090, withPart: true }),
      replaced(1010, { isExtensionPos: true }),
    ]),
  )
  expect(result.stickyTotalNet).toBe(previewOf(contractWith([carrier, repair])).stickyTotalNet)
  expect(rowsAt(result.common, 'Work.Common.Hours').at(-1)).toMatchObject({ optional: 1, parentProcessNo: 2060 })
  expect(rowsAt(result.common, 'RiskExtension.Work')).toMatchObject([{ processNoInternal: 5010, timeHours: '2,00' }])
  expect(rowsAt(result.common, 'RiskExtension.Parts')).toMatchObject([{ processNoInternal: 4090 }])
  expect(rowsAt(result.common, 'PossibleExtension')).toMatchObject([
    { processNoInternal: 1010, repairCodeInternal: 'E' },
    { processNoInternal: 5010, repairCodeInternal: 'I', timeHours: '0,50', total: '62,00' },
  ])
})

test('a right mirror contains the parts of its own side', () => {
  const rows = commonOf(replaced(5191))?.partCombinations?.['5191E']?.listData
  expect(rows?.map(({ processNo }) => processNo)).toEqual(['5201', '5211'])
})

// Without panes the glass result is null, not an empty tree, and callers have to allow for that.
test('panes make a result of their own', () => {
  expect(previewOf(contractWith(newDoor)).glass).toBeNull()
  const { glass } = previewOf(contractWith([...newDoor, replaced(44910)]))
  expect(amountsAt(glass, 'Parts.Common')).toEqual(['Windscreen: 389,00'])
})

// The lump sum replaces the parts total of the common result with 900,00, while the windscreen
// keeps its own 389,00. Without work the net follows the parts at once, which is why the second
// row of the glass totals is checked.
test('the result of the panes has no lump sums, and on demand no labour', () => {
  const rates = {
    SparePartFactor: { sparePartLumpSum: 900, smallSparePartPercentOfPart: 0 },
    CalculationFactor: { isGlassCalculation: true, isGlassCalculationWithoutWork: true },
  }
  const { common, glass } = previewOf(contractWith([...newDoor, replaced(44910)], rates))
  expect(amountsAt(common, 'Summary.Totals').slice(0, 2)).toEqual(['Parts: 900,00', 'Labour: 595,20'])
  expect(amountsAt(glass, 'Summary.Totals')[0]).toBe('Parts: 389,00')
  expect(amountsAt(glass, 'Summary.Totals')[1]).toBe('Repair cost without tax: 389,00')
})

// 20 % of 612.00 is 122.40. The block gives it without tax, while the totals take it off with tax
// and as a negative amount, in the row that `claimRows` names.
test('worn parts have rows that give what is deducted after the total', () => {
  const contract = contractWith([door('E', { wearAge: 5 })], {}, { order: { hasWearCalculation: true } })
  const { common } = previewOf(contract)
  expect(rowsAt(common, 'Parts.CommonWithWear')).toMatchObject([{ wearPercent: '20', wearApplied: '122,40' }])
  expect(amountsAt(common, 'Summary.Wear')).toEqual(['Other parts: 122,40'])
  expect(amountsAt(common, 'Summary.Totals')).toContain('Wear, with tax: -145,65')
})

// The 90 is a price for the whole job, so the row leaves the unit price undefined and gives the
// total alone.
test('a flat price of an outside firm has no unit price', () => {
  const transport = { type: 11, repairCode: 'A', manualWorkTime: 2, workFlatRate: 90 } as const
  const [row] = rowsAt(commonOf(transport), 'AdditionalCosts.Common')
  expect([row!.pricePerUnit, row!.total]).toEqual([undefined, '90,00'])
})

// The entry is the process number followed by the repair code. The message above the result leads
// to the same list, and a typed price empties it.
test('a new part without a price is invalid until one is typed', () => {
  const without = previewOf(contractWith([replaced(11140)]))
  expect(without.invalidProcesses).toEqual(['11140E'])
  expect(Object.values(without.common!.messageTargets!)).toEqual(['invalidProcesses'])
  expect(previewOf(contractWith([replaced(11140, { price: 400 })])).invalidProcesses).toEqual([])
})

// Targets are looked up by the full text of the message. The adhesive set 9130 is among the
// positions so that its absence does not add a third message; the last case leaves it out on
// purpose.
test('each message above the result leads to where its parts are', () => {
  const { messages, messageTargets } = commonOf(replaced(11140), replaced(44910), replaced(9020), replaced(9130))!
  const twoVersions = 'Two versions of one part are charged: Windscreen / Windscreen, heated'
  expect(messages!.map((message) => messageTargets![message])).toEqual(['invalidProcesses', 'damageScope'])
  expect(messages![1]).toBe(twoVersions)
  const lacksAdhesive = commonOf(replaced(44910))!
  expect(Object.values(lacksAdhesive.messageTargets!), 'where it can be chosen').toEqual(['group'])
})

// A new bonnet without a paint position gives a message, and so does a new windscreen without its
// adhesive. Once the adhesive is there, no message is left.
test('messages name new panels that nobody has had painted, and what new parts need that nobody has entered', () => {
  const messagesWith = (...positions: RepairPosition[]) => commonOf(...positions)!.messages ?? []
  const adhesive = replaced(9130)
  expect(messagesWith(replaced(3010))).toEqual([
    expect.stringMatching(/^The painting of new parts is not included .+: Bonnet$/),
  ])
  expect(messagesWith(replaced(44910))).toEqual([expect.stringMatching(/but not included: Glass adhesive set$/)])
  expect(messagesWith(replaced(44910), adhesive), 'the camera has a row of its own').toEqual([])
})

// The rate for removing splinters counts in the glass result alone. The same new pane therefore
// has a message in the common result and none in the other.
test('rates for glass have the removal of splinters in the result for glass alone, so that the other one says that it is missing', () => {
  const rates = { GlassFactor: { glassSplinterRemoval: 60 } }
  const { common, glass } = previewOf(contractWith([replaced(5030)], rates))
  expect([common, glass].map((result) => result?.messages)).toEqual([
    [expect.stringMatching(/but not included: Removing splinters$/)],
    undefined,
  ])
})

// With a null price the maker's price is charged for the foreign part number, which the message
// tells; a price of its own ends that. The door is painted here, so that no message about missing
// paint joins in.
test("a message names another supplier's part that has only the price of the maker's", () => {
  const offered = (price: number | null) =>
    commonOf(replaced(5010, { partNumber: 'TW-50510100', price }), door('L'))!.messages
  expect(offered(null)).toEqual([expect.stringMatching(/at the price of the maker's part: Front door left$/)])
  expect(offered(477.36) ?? []).toEqual([])
})

// The door has a chosen alternative and the bonnet has none, so the bonnet is named, and in the
// `spo` result alone. Listing its part number in `keptParts` counts as having looked.
test('the result with alternative parts names those to which nobody has looked for any, until somebody has', () => {
  const messagesWith = (keptParts: string[], chosenAlternatives = ['TW-50510100']) => {
    const positions = [5010, 3010].flatMap((processNumber) => [replaced(processNumber), door('L', { processNumber })])
    const { common, spo } = previewOf(
      contractWith(positions, {}, { chosenAlternatives, optimisation: { profileId: '1', keptParts } }),
    )
    return [common, spo].map((result) => result?.messages)
  }
  // The bonnet's part number is read from a result, so the test holds even if the sample data
  // change it.
  const [bonnet] = rowsAt(commonOf(replaced(3010)), 'Parts.Common')
  expect(messagesWith([])).toEqual([
    undefined,
    [expect.stringMatching(/nobody has looked for alternatives to it yet: Bonnet$/)],
  ])
  expect(messagesWith([bonnet!.partNo!])).toEqual([undefined, undefined])
})

// The garage has picked its rates for Hafenstern and also has an agreement with Birkental.
// `rateCarr1` and the default `bodyWage1` are both 120, so the contract still holds the rates as
// they were taken over; passing 121 stands for rates that somebody has typed since.
describe('rates of a garage from the repairer database', () => {
  const insurancePartner = [{ name: 'Hafenstern' }, { name: 'Birkental' }]
  const garage = { companyName: 'Karosserie Lind', selectedInsurance: 'Hafenstern', insurancePartner }
  const rates = { rateCarr1: 120 }
  const repDbData = { garages: { REPAIRER: garage }, rates: { REPAIRER: rates }, taken: rates, bodyShop: 'Lind' }
  const messagesWith = (parties: Contract['parties'], bodyWage1 = 120, insurance: Contract['insurance'] = {}) => {
    const wages = { LabourCostFactor: { bodyWage1: hourly(bodyWage1) } }
    return previewOf(contractWith(newDoor, wages, { parties, insurance, repDbData })).common!.messages
  }

  // Hafenstern matches the rates and "Another" has no agreement, so both stay silent. Birkental is
  // recognised despite capitals, a hyphen and an added legal form. When the event is not insured,
  // the message comes without any insurer being named.
  test('that has agreed others with the insurer of the contract are named, until others are typed', () => {
    const messages = ['Hafenstern', 'Another', 'Birkental', 'BIRKEN-TAL VVaG'].map((name) =>
      messagesWith({ insurer: { name } }),
    )
    const expected = [expect.stringContaining('Karosserie Lind has agreed its rates with Hafenstern')]
    expect(messages).toEqual([undefined, undefined, expected, expected])
    expect(messagesWith({ insurer: { name: 'Birkental' } }, 121)).toBeUndefined()
    expect(messagesWith({}, 120, { isInsuredEvent: false }), 'the owner pays himself').toEqual(expected)
  })

  // The rates were taken over for "Lind". An empty name and a longer one that contains it count as
  // the same shop, but "Hahn" does not. Naming Lind as the bodybuilder, or typing another wage,
  // ends the message.
  test('that were taken over for another body shop are named, but not for a corrected name', () => {
    const messages = ['', 'Karosserie Lind GmbH', 'Hahn'].map((name) => messagesWith({ garage: { name } }))
    const expected = [expect.stringContaining('The rates of Karosserie Lind were taken over before the body shop')]
    expect(messages).toEqual([undefined, undefined, expected])
    expect(messagesWith({ garage: { name: 'Hahn' }, bodybuilder: { name: 'Lind' } })).toBeUndefined()
    expect(messagesWith({ garage: { name: 'Hahn' } }, 121)).toBeUndefined()
  })
})

// A price of 0 is a price and is printed, while a missing one is told in words. The refitted door
// brings no third row, since nothing is bought for it.
test('a new part stands among the parts also when it costs nothing or has no price', () => {
  expect(amountsAt(commonOf(replaced(11140), door('E', { price: 0 }), door('A')), 'Parts.Common')).toEqual([
    'Tow bar: No price',
    'Front door left: 0,00',
  ])
})

// Process number 0 means that no catalogue part stands behind the line, so the missing price gives
// a message but no entry among the invalid processes. A typed 0 counts as an answer and gives
// neither.
test('a new part that somebody has typed without a price is named as lacking it, unless he says that it costs nothing', () => {
  const typed = (price: number | null): RepairPosition => ({
    ...{ type: 2, processNumber: 0, processName: 'Wing', repairCode: 'E', price },
    ...{ manualWorkTime: 1, time: 2 },
  })
  const { common, invalidProcesses } = previewOf(contractWith([typed(null)]))
  expect(amountsAt(common, 'Parts.Common')).toEqual(['Wing: No price'])
  expect([common!.messages, invalidProcesses]).toEqual([[expect.stringMatching(/^The total lacks the price/)], []])
  expect(previewOf(contractWith([typed(0)])).common!.messages).toBeUndefined()
})

// The sample contract has six entries of equipment. With both the code and the key of the vehicle
// empty, there is no car to take any from.
test('a vehicle that was named freely, such as a motorcycle, has no equipment of any car', () => {
  const tank: RepairPosition = { type: 2, processName: 'Tank', repairCode: 'E', price: 712 }
  const standardOf = (known: Partial<Contract>) => previewOf(contractWith([tank], {}, known)).equipment!.length
  expect([standardOf({}), standardOf({ eCode: '', vehicleKey: '' })]).toEqual([6, 0])
})

// The two results have to be null and not merely absent, because a missing key would leave an
// older result standing when the record is merged into the page.
test('without positions there is no result, and the record replaces any that a page still holds', () => {
  expect(previewOf(contractWith([]))).toMatchObject({ hasCalcResult: false, common: null, glass: null })
})

// Each row gives a country's own level and the German level whose time it takes. The expected
// hours are not written down but come from a second preview in the default profile, so the test
// compares the levels and not fixed times.
test.each([
  ['switzerland', 5010, 1, 4, 'New part'],
  ['austria', 5011, 2, 1, 'Surface'],
  ['austria', 1010, 1, 5, 'Bare plastic'],
] as const)(
  'in %s part %i at paint level %i takes the time of the German level %i',
  (profile, dvn, own, german, name) => {
    const painted = (lacquerLevel: number) => [door('L', { processNumber: dvn, lacquerLevel })]
    const { common } = previewOf(contractWith(painted(own), {}, { profile }))
    const [row] = rowsAt(common, `Lacquer.EuroLacquer.SeparateMaterial${profile === 'austria' ? 'Units' : 'Hours'}`)
    const hours = previewOf(contractWith(painted(german))).stickyLacquerTime
    // The hours are text with a decimal comma, which `Number` cannot read until it is replaced.
    // The row has them even in the Austrian block for units.
    expect([row!.lacquerLevelDesc, Number(row!.timeHours!.replace(',', '.'))]).toEqual([name, hours])
  },
)

// The distance is the last row of the vehicle block. It stays at 31,200 miles in Swiss notation
// and is not converted to kilometres.
test('the protocol has what a tachometer has counted in its unit', () => {
  const contract = contractWith(newDoor, {}, { profile: 'switzerland', vehicleDetails: { miles: 31_200 } })
  expect(rowsAt(previewOf(contract).protocol, 'Vehicle').at(-1)).toMatchObject({ value: "31'200 mi" })
})
