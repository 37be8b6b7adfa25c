/*
 * Checks that what several defects of one report share is charged just once: calculated beside
 * each other, they must add up to what `calculate` gives for all their positions in one contract.
 * Most tests go through `calculated`, which lowers the rates of a contract by what the counted
 * ones have paid and stores the result on a copy, where the next calculation finds it. The tests
 * use it in two ways: defect by defect with a list that grows, as a report is entered, or for all
 * of them with the complete list, which also holds the contract itself.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { cents, sum } from '../calculation/money.ts'
import { calculate } from '../calculation/calculate.ts'
import { partsWithin } from '../calculation/catalogue.ts'
import { contractWith, newDoor } from '../calculation/testing/testContract.ts'
import { withRates, type CostRates } from '../costRates/rates.ts'
import { ratesFor } from '../costRates/sampleSets.ts'
import type { Contract } from '../contracts/contract.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { profiles } from '../samples/profiles.ts'
import { fullRatesOf, ratesBeside, type Counted } from './paidOnce.ts'

/**
 * Tests that need other work on the same part spread this and put another `repairCode` over the
 * 'E'.
 */
const replaced = (processNumber: number): RepairPosition => ({ type: 1, processNumber, repairCode: 'E' })
const addedInItaly = (partNumber: string): RepairPosition => ({
  type: 10,
  processNumber: 0,
  repairCode: 'N',
  partNumber,
})
/**
 * Mode 0 makes the value an amount off; the case with a percentage writes mode 1 instead. Only an
 * amount can be used up by earlier defects, so that a rest of it is left for later ones.
 */
const amount = (value: number) => ({ value, mode: 0 })
const flatPaint = { calculationType: 0, wageMode: 1, wageFlatRate: 300, materialMode: 2, materialFlatRateAbsolute: 90 }

/**
 * Each defect brings another kind of cost: an hour of work, a part with a typed price, painting
 * for a flat 99, a whole door, work with its own paint material, and a catalogue part. With
 * `manualWorkTime` 1 the typed time is the total, with 2 `workFlatRate` is paid whatever the
 * hours. A later test takes the fifth by its index, so a new defect belongs at the end.
 */
const defects: RepairPosition[][] = [
  [{ type: 2, repairCode: 'I', time: 1, manualWorkTime: 1 }],
  [{ type: 2, repairCode: 'E', price: 200 }],
  [{ type: 1, processNumber: 3010, repairCode: 'L', manualWorkTime: 2, workFlatRate: 99 }],
  newDoor,
  [{ type: 2, repairCode: 'L', time: 2, manualWorkTime: 1, lacquerMaterial: 40 }],
  [replaced(11080)],
]

/**
 * Starts from `fullRatesOf`, not from the rates on the contract, because those may have been
 * lowered by an earlier calculation. Otherwise a second pass would lower them twice, and a defect
 * could not pay again once the one before it is gone. The contract passed in stays unchanged.
 */
const calculated = (contract: Contract, counted: Counted[]): Contract => {
  const own = { ...contract, ...ratesBeside(counted, contract, fullRatesOf(contract)) }
  return { ...own, result: calculate(own) }
}
/**
 * Needs contracts that went through `calculated`; one without a result makes it throw.
 */
const netOf = (contracts: Contract[]): number => sum(contracts.map(({ result }) => result!.net))

// In the case with 300 off the total, the first defect is too small to use up the amount. What is
// left of it must lower the next ones, until the defects together have taken off 300 and no more.
test.each<[string, CostRates]>([
  ['nothing', {}],
  [
    'transfer and procurement',
    { CalculationFactor: { vehicleTransferCost: 80 }, SparePartFactor: { procurementCost: 15 } },
  ],
  ['the rent of jig brackets', { SparePartFactor: { bodyInWhiteProcurementCost: 25, bracketSetRentCost: 150 } }],
  [
    'limits for small parts, procurement and disposal',
    {
      SparePartFactor: {
        smallSparePartPercentOfPartMin: 10,
        smallSparePartPercentOfPartMax: 14,
        procurementCostProc: 5,
        procurementCostMax: 35,
        sparePartsDisposalCosts: 3,
        sparePartsDisposalCostsMax: 20,
      },
    },
  ],
  [
    'a least amount for small parts, by the wage',
    { SparePartFactor: { smallSparePartCalculationModel: 2, smallSparePartPercentOfWageMin: 8 } },
  ],
  [
    'a limit for changes of the parts’ price',
    { SparePartFactor: { increaseDecrease: 10 }, CalculationFactor: { increaseDecreaseMax: 70 } },
  ],
  ['an amount off the total', { CalculationFactor: { discount: amount(50) } }],
  ['more off the total than the first defect costs', { CalculationFactor: { discount: amount(300) } }],
  ['a percentage off the total', { CalculationFactor: { discount: { value: 10, mode: 1 } } }],
  [
    'an amount off parts and work',
    { SparePartFactor: { discount: amount(30) }, LabourCostFactor: { discount: amount(20) } },
  ],
  [
    'an amount off welded parts and the work on them',
    { SparePartFactor: { discountBiw: amount(30) }, LabourCostFactor: { discountBiw: amount(20) } },
  ],
  ['a flat rate for painting', { EuroLacquerFactor: flatPaint }],
  ['amounts off the painting', { EuroLacquerFactor: { discountWage: amount(300), discountMaterial: amount(50) } }],
  [
    'preparation of the paint',
    {
      EuroLacquerFactor: {
        addition: ['A', 'B'],
        exemplarySheets: 2,
        isFrameworkUse: true,
        maskingWorkGlassCount: 2,
      },
    },
  ],
])('with %s the defects of a report cost what their repair costs as a whole, in any order', (_name, rates) => {
  // One contract with the positions of all six defects is the yardstick for both orders.
  const whole = calculate(contractWith(defects.flat(), rates)).net
  for (const order of [defects, defects.toReversed()]) {
    let contracts: Contract[] = []
    for (const [index, positions] of order.entries())
      contracts = [...contracts, calculated({ ...contractWith(positions, rates), id: String(index) }, contracts)]
    // One digit allows a difference of less than 5 cents, which leaves room for rounding in six
    // separate results.
    expect(netOf(contracts)).toBeCloseTo(whole, 1)

    // The one that has paid goes: the next one pays, and the others stay as they are.
    const left = contracts.slice(1)
    // `left` still holds results from when the first defect paid the shared costs. Each contract
    // is calculated from its full rates again, so the new first one takes over what the removed
    // one had paid.
    const again = left.map((contract) => calculated(contract, left))
    expect(netOf(again)).toBeCloseTo(calculate(contractWith(order.slice(1).flat(), rates)).net, 1)
    // A further pass over the new results must not move any cost from one defect to another. This
    // comparison is exact, since a drift of a few cents with each recalculation would add up.
    expect(again.map((contract) => calculated(contract, again).result!.net)).toEqual(
      again.map(({ result }) => cents(result!.net)),
    )
  }
})

test('the form of a later defect’s rates can be saved: it refuses 0 sample sheets or mixes of a colour', () => {
  const AztLacquerFactor = { addition: ['A', 'B', 'P'], exemplarySheets: 2, colourMixCounter: 1 }
  const rates = { CalculationFactor: { selectedLacquerMethod: 5 }, AztLacquerFactor }
  // The first has nothing before it and keeps all additions, both sheets and the mix. Of these
  // only 'P' is needed again for the next defect.
  const first = calculated({ ...contractWith(newDoor, rates), id: '0' }, [])
  const next = calculated({ ...contractWith(newDoor, rates), id: '1' }, [first])
  const { addition, exemplarySheets, colourMixCounter } = next.costRateFactors.AztLacquerFactor!
  // What has been paid becomes null and not 0, since an empty field passes the form and 0 doesn't.
  expect([addition, exemplarySheets, colourMixCounter]).toEqual([['P'], null, null])
  // The lowered rates must not replace the entered ones for good: these can still be had from the
  // calculated contract.
  expect(fullRatesOf(next).AztLacquerFactor).toMatchObject(AztLacquerFactor)
})

test('each wheel of a side and the adhesive of each pane are charged, though the catalogue has them once', () => {
  const [door, rim, adhesive] = [5010, 12010, 9130]
  const costs = [door, rim, adhesive].map((part) => {
    const first = { ...contractWith([replaced(part)]), id: '0' }
    const second = calculated({ ...first, id: '1' }, [calculated(first, [])])
    // As a ratio the result needs no prices: 0 means that the first defect has paid for
    // everything, 1 that the second pays in full although the same catalogue number was charged
    // before.
    return second.result!.net / calculate(first).net
  })
  expect(costs).toEqual([0, 1, 1])
})

test('polishing and cleaning from the list is charged once, unless the user has entered how much of it a defect needs', () => {
  const listed = (name: string, hours: number, price: number, more: Partial<RepairPosition> = {}): RepairPosition => ({
    ...{ type: 14, repairCode: 'N', processName: name, workType: 1, amount: 1, time: hours, price },
    ...more,
  })
  const polish = listed('Polish the whole car', 4, 24)
  const plateHolder = listed('Number plate holder', 0.2, 7.9, { type: 13, processNumber: 99104, repairCode: 'E' })
  // What the second position still costs in a defect of its own, after another defect has paid for
  // the first position.
  const laterCost = (first: RepairPosition, second: RepairPosition): number => {
    const paid = calculated({ ...contractWith([first]), id: '0' }, [])
    return calculated({ ...contractWith([second]), id: '1' }, [paid]).result!.net
  }
  const alone = (position: RepairPosition): number => calculate(contractWith([position])).net
  // The fixed amount shows that polishing does cost something by itself. Without it, the zeros
  // below would also hold if the position were never charged.
  expect(alone(polish)).toBe(496)
  expect(laterCost(polish, polish)).toBe(0)
  // The German name of the same work counts as the same, so a change of language between two
  // defects doesn't charge it twice.
  expect(laterCost(polish, { ...polish, processName: 'Gesamtfahrzeug polieren' })).toBe(0)
  // Hours, a price or an amount that differ from the list are the user's own and hold for this
  // defect alone. They are charged in full even after an identical position. The number plate
  // holder is a part to be fitted and not such work, so it is charged each time as well.
  for (const own of [{ ...polish, time: 1 }, { ...polish, price: 9 }, { ...polish, amount: 2 }, plateHolder])
    expect(laterCost(own, own)).toBe(alone(own))
  // Cleaning that was paid for doesn't cover polishing, though both come from the same kind of
  // list.
  expect(laterCost(listed('Clean the interior', 2.5, 12), polish)).toBe(496)
})

test('an inspection, its brake pads and work by other firms are charged once, as in one repair', () => {
  const plan = (processNumber: number, repairCode: string, location: number, more = {}): RepairPosition => ({
    ...{ type: 6, processNumber, repairCode, location },
    ...more,
  })
  // The second position is the oil of the inspection: 4.5 litres at 11.90 make 53.55, the total
  // used further down.
  const inspection = [plan(99202, 'A', 1), plan(99031, 'A', 2, { amount: 4.5, price: 11.9 })]
  const pads = [plan(12090, 'E', 2, { amount: 1, price: 79 }), plan(12090, 'E', 3)]
  // Such work has process number 0, so only its name and its flat amount can tell one job from
  // another.
  const byFirm = (processName: string, workFlatRate: number): RepairPosition => ({
    ...{ type: 11, processNumber: 0, repairCode: 'A', processName, manualWorkTime: 2, workFlatRate },
  })
  const transport = byFirm('Vehicle transport', 140)
  const alone = (...positions: RepairPosition[]): number => calculate(contractWith(positions)).net
  const afterwards = (first: RepairPosition[], ...second: RepairPosition[]): number => {
    const paid = calculated({ ...contractWith(first), id: '0' }, [])
    return calculated({ ...contractWith(second), id: '1' }, [paid]).result!.net
  }
  expect(afterwards(inspection, ...inspection)).toBe(0)
  // The smaller service differs from the inspection in its first position alone and shares the
  // oil.
  const oilService = [{ ...inspection[0]!, processNumber: 99201 }, inspection[1]!]
  expect(afterwards(inspection, ...oilService), 'which the inspection has in it').toBe(0)
  // In the other order the inspection isn't free: it costs what it has beyond the oil service, so
  // that both together come to the price of one inspection.
  expect(afterwards(oilService, ...inspection) + alone(...oilService)).toBeCloseTo(alone(...inspection))
  // The pads were replaced as an ordinary part before, without a location. The plan's positions
  // for the same number must recognise that, and only the inspection is left to pay. The next line
  // checks the opposite direction.
  expect(afterwards([replaced(12090)], ...inspection, ...pads)).toBe(alone(...inspection))
  expect(afterwards([...inspection, ...pads], replaced(12090))).toBe(0)
  expect(afterwards([transport], transport)).toBe(0)
  const oil: RepairPosition = {
    ...{ type: 3, processNumber: 99031, repairCode: 'A' },
    ...{ processName: 'Motoröl 5W-30', amount: 4.5, price: 11.9 },
  }
  // A page that stores the price of a litre has it from the total, 53.55.
  const byTotal = { ...oil, price: 53.55 / 4.5 }
  // Dividing 53.55 by 4.5 need not give exactly 11.9 in floating point, so the comparison of
  // prices has to tolerate a tiny difference. With a price of 20 it is another oil and is charged.
  expect([oil, byTotal, { ...oil, price: 20 }].map((own) => afterwards(inspection, own))).toEqual([0, 0, 91.8])
  // The same name with another amount is another job, and so is another name. Both are paid in
  // full.
  for (const other of [byFirm('Vehicle transport', 60), byFirm('Wheel alignment by a tyre dealer', 95)])
    expect(afterwards([transport], other)).toBe(alone(other))
  // What the user has entered for a part counts.
  const fitted = { ...byFirm('', 180), processNumber: 9010 }
  // The first defect only refits the part by the catalogue, which must not swallow the flat 180
  // that was typed for the same number.
  expect(afterwards([{ ...replaced(9010), repairCode: 'A' }], fitted)).toBe(alone(fitted))
})

test('optional work that new parts of several defects need is charged once, and by the one that has its part', () => {
  // The work points to the part that makes it necessary by `parentProcessNumber` and
  // `parentRepairCode`. Whether that part is in the same defect decides below who pays.
  const takenWith = (part: number): RepairPosition => ({
    ...{ type: 2, repairCode: 'E', processNameTextNumber: 199_053 },
    ...{ parentProcessNumber: part, parentRepairCode: 'E' },
  })
  const [camera, windscreen] = [9090, 44910].map((part) => [replaced(part), takenWith(part)])
  const listed: RepairPosition = { type: 3, processNumber: 99053, repairCode: 'A' }
  const afterwards = (first: RepairPosition[]): number => {
    const paid = calculated({ ...contractWith(first), id: '0' }, [])
    return calculated({ ...contractWith(camera!), id: '1' }, [paid]).result!.net
  }
  const [alone, withoutWork] = [camera!, camera!.slice(0, 1)].map((own) => calculate(contractWith(own)).net)
  // It makes no difference whether the work was paid along with another new part or as a position
  // picked from the list: the camera's defect then pays for its part only.
  expect([windscreen!, [listed]].map(afterwards)).toEqual([withoutWork, withoutWork])
  // Here the earlier defect has the work but not the part that it belongs to. So it doesn't count
  // as the one that pays, and the camera's defect is charged for both.
  expect(afterwards(windscreen!.slice(1))).toBe(alone)
  // If the work cost nothing, the comparisons above would hold without proving anything.
  expect(alone).toBeGreaterThan(withoutWork!)
})

test('a part that comes with a new one of another defect is charged with that alone, in any order', () => {
  // Searches the catalogue for the first pair in which a new part brings along another that also
  // has a price when it is replaced alone. No numbers are fixed here, but the test fails if the
  // catalogue has no such pair.
  const [bumper, within] = [...carWork.keys()].flatMap((holder) => {
    const [part] = partsWithin(holder)
    return part && calculate(contractWith([replaced(part)])).parts > 0 ? [[holder, part] as const] : []
  })[0]!
  const whole = calculate(contractWith([replaced(bumper), replaced(within)])).net
  for (const order of [
    [bumper, within],
    [within, bumper],
  ]) {
    const first = order.map((part, index) => ({ ...contractWith([replaced(part)]), id: String(index) }))
    // The list holds contracts without results, so what is shared has to be found from the
    // positions alone. Both defects know of each other from the start, which is why the order
    // can't matter.
    const [one, other] = first.map((contract) => calculated(contract, first))
    expect(netOf([one!, other!])).toBeCloseTo(whole, 1)
    // Without the other defect it is charged again.
    expect(calculated(one!, [one!]).result!.net).toBe(calculate(first[0]!).net)
  }
})

test('a part that another defect replaces is not refitted for this one', () => {
  const [roof, rail] = [8010, 8080].map((part, index) => ({ ...contractWith([replaced(part)]), id: String(index) }))
  // Two passes are needed: at first each defect is calculated as if it were the only one,
  // including the refitting. Only with both in the list can one see that the other replaces the
  // part anyway.
  const alone = [roof!, rail!].map((contract) => calculated(contract, []))
  const whole = calculate(contractWith([replaced(8010), replaced(8080)])).net
  expect(netOf(alone.map((contract) => calculated(contract, alone)))).toBeCloseTo(whole, 1)
})

test.each(['standard', 'italy'] as const)(
  '%s: a door that one defect refits and another replaces costs what it does in one calculation',
  (profile) => {
    // The same number once with 'A' and once with 'E'. In one calculation the two work together on
    // one door, and the split into two defects must not add to that.
    const work = [{ ...replaced(5010), repairCode: 'A' }, replaced(5010)]
    const whole = calculate(contractWith(work, {}, { profile })).net
    for (const order of [work, work.toReversed()]) {
      const contracts = order.map((position, id) => ({ ...contractWith([position], {}, { profile }), id: String(id) }))
      expect(netOf(contracts.map((contract) => calculated(contract, contracts)))).toBeCloseTo(whole, 1)
    }
  },
)

test.each<[string, CostRates]>([
  ['a transfer', { CalculationFactor: { vehicleTransferCost: 80 } }],
  [
    'sample sheets and special paint',
    { EuroLacquerFactor: { addition: ['B'], exemplarySheets: 2, materialSpecialLacquer: 25 } },
  ],
  ['an amount off the total', { CalculationFactor: { discount: amount(50) } }],
])('%s that came after a cost was rounded belongs to the next defect, and one from before does not', (_name, rates) => {
  const next = { ...contractWith(newDoor, rates), id: '1' }
  const besideRounded = (before: CostRates): number => {
    // The earlier defect is calculated with the rates of its time and then marked with
    // `isCostTyped`, so its amount is fixed. What it has paid must be judged by those rates and
    // not by the later ones of the next defect.
    const rounded = calculated({ ...contractWith(defects[4]!, before), id: '0' }, [])
    return calculated(next, [{ ...rounded, isCostTyped: true }]).result!.net
  }
  // Rates that came later can't be part of the fixed cost, so the next defect bears them in full.
  // Where they were there before, it costs as much as without them.
  expect(besideRounded({})).toBe(calculate(next).net)
  expect(besideRounded(rates)).toBe(calculate(contractWith(newDoor)).net)
})

test('what two defects both need is charged with the first alone: a new part, its paint and what is refitted with it', () => {
  const dent: RepairPosition = { type: 2, repairCode: 'I', time: 1, manualWorkTime: 1 }
  const bumper: RepairPosition[] = [replaced(8010), { type: 1, processNumber: 8010, repairCode: 'L' }]
  // The door is in the first two defects, part 8010 in the first and third. The third also paints
  // 8010 and adds 8020, so it still has costs of its own.
  const defects = [[...newDoor, replaced(8010)], [...newDoor, dent], [...bumper, replaced(8020)], [dent]]
  // The dent is counted twice: it names no part, so nothing shows that two such entries are the
  // same work.
  const whole = calculate(contractWith([...newDoor, ...bumper, replaced(8020), dent, dent])).net
  let contracts: Contract[] = []
  for (const [index, positions] of defects.entries())
    contracts = [...contracts, calculated({ ...contractWith(positions), id: String(index) }, contracts)]
  expect(netOf(contracts)).toBeCloseTo(whole, 1)
  expect(contracts.map((contract) => calculated(contract, contracts).result!.net)).toEqual(
    contracts.map(({ result }) => result!.net),
  )
  // Without the first, the second pays.
  expect(calculated(contracts[1]!, contracts.slice(1)).result!.net).toBe(calculate(contractWith(defects[1]!)).net)
})

test.each([1, 2, 3])(
  'a bonnet that one defect blends in and another repairs is painted once, by paint method %i',
  (method) => {
    const rates = { CalculationFactor: { selectedLacquerMethod: method } }
    const painted = (lacquerLevel: number): RepairPosition => ({
      type: 1,
      processNumber: 3010,
      repairCode: 'L',
      lacquerLevel,
    })
    const dent: RepairPosition = { type: 1, processNumber: 3010, repairCode: 'I', time: 1, manualWorkTime: 1 }
    // Paint level 1 goes with a new door beside the bonnet, level 3 with the repair of the bonnet
    // itself.
    const [blended, repaired] = [
      [...newDoor, painted(1)],
      [dent, painted(3)],
    ]
    // Leaves out the level 1 painting, since painting at level 3 covers it. When the blended
    // bonnet comes first, the repair may therefore add only the difference; when it comes second,
    // its bonnet costs nothing more.
    const whole = calculate(contractWith([...newDoor, ...repaired], rates)).net
    for (const order of [
      [blended, repaired],
      [repaired, blended],
    ]) {
      let contracts: Contract[] = []
      for (const [index, positions] of order.entries())
        contracts = [...contracts, calculated({ ...contractWith(positions, rates), id: String(index) }, contracts)]
      expect(netOf(contracts)).toBeCloseTo(whole, 1)
    }
  },
)

test.each<[string, Partial<RepairPosition>]>([
  ['BVAT', { method: 2, partPosition: 'W', adhesiveMethod: true }],
  ['HUK', { method: 16, finishing: true, readError: true }],
])('the set-up for dents by %s is charged with the first panel alone', (_name, entered) => {
  const more = { dentsSize: 20, dentsCount: 30, isSetupTime: true, ...entered }
  const panels = [3010, 8010].map((processNumber): RepairPosition[] => [
    { type: 7, repairCode: 'I', processNumber, costComparision: 1, ...more },
  ])
  let contracts: Contract[] = []
  for (const [index, positions] of panels.entries())
    contracts = [...contracts, calculated({ ...contractWith(positions), id: String(index) }, contracts)]
  expect(netOf(contracts)).toBeCloseTo(calculate(contractWith(panels.flat())).net, 1)
  // The sum alone would also be right if no set-up were charged at all. At least 50 less than by
  // itself proves that the second panel was spared a real cost.
  expect(contracts[1]!.result!.net).toBeLessThan(calculate(contractWith(panels[1]!)).net - 50)
})

test('Austria’s flat additional costs are in the price of pressed panels, also for the other defects', () => {
  const rates = { CalculationFactor: { additionalCostsFlatAmount: 40 } }
  const dents: RepairPosition = { type: 7, repairCode: 'I', processNumber: 3010, method: 2, dentsCount: 30, time: 1.5 }
  const each = [newDoor, [dents]].map((positions, index) => ({
    ...contractWith(positions, rates, { profile: 'austria' }),
    id: String(index),
  }))
  const alone = each.map((contract) => calculated(contract, []))
  const again = alone.map((contract) => calculated(contract, alone))
  // Calculated alone, the door carries the flat 40, as it knows of no pressed panel. Beside the
  // dents the 40 disappear from the sum altogether, instead of moving to the other defect.
  expect(netOf(alone) - netOf(again)).toBeCloseTo(40, 2)
  expect(netOf(again)).toBeCloseTo(calculate({ ...each[0]!, positions: [...newDoor, dents] }).net, 1)
})

test.each<[string, CostRates]>([
  ['all work', { LabourCostFactor: { discount: amount(100) } }],
  ['bodywork', { VevavCalculationFactor: { discountTotalAmountBody: amount(40) } }],
  ['mechanic’s work', { VevavCalculationFactor: { discountTotalAmountMechanic: amount(20) } }],
  ['consumables', { VevavCalculationFactor: { discountTotalAmountConsumbles: amount(15) } }],
  ['the bench', { VevavCalculationFactor: { discountTotalAmountWrokbench: amount(15) } }],
  [
    'painting and paint together',
    { EuroLacquerFactor: { isDiscountCombined: true, discountWageInclMaterial: amount(420) } },
  ],
])('in Italy an amount off %s is taken off once, whichever defect comes first', (_name, rates) => {
  const scratch = [
    { ...replaced(3010), repairCode: 'L' },
    { ...addedInItaly('99999'), price: 100 },
  ]
  const [radiator, fan] = [2080, 2100]
  // Bodywork, the 2000s parts and additional costs each occur in more than one defect, the latter
  // with 100, 60 or nothing. So an amount off one kind of cost has several lines that could
  // wrongly take it again.
  const [left, right] = [
    [...newDoor, replaced(radiator)],
    [replaced(5011), replaced(fan), { ...addedInItaly('99999'), price: 60 }],
  ]
  // The same Italian rates go into the whole and into each defect; spread last, they replace what
  // `contractWith` has set.
  const known = { profile: 'italy', costRateFactors: withRates(ratesFor(profiles.italy), rates) } as const
  for (const order of [
    [scratch, left, right],
    [right, scratch, left],
  ]) {
    const whole = calculate({ ...contractWith(order.flat()), ...known }).net
    let contracts: Contract[] = []
    for (const [index, positions] of order.entries())
      contracts = [...contracts, calculated({ ...contractWith(positions), ...known, id: String(index) }, contracts)]
    // Zero digits allow a difference of less than 50 cents, more than in the tests above.
    expect(netOf(contracts)).toBeCloseTo(whole, 0)
  }
})

test('in Italy a flat amount for the paint is charged once, also where the first defect is painted for a flat wage', () => {
  const rates = { EuroLacquerFactor: { materialMode: 2, materialFlatRateAbsolute: 90 } }
  const scratch: RepairPosition = { ...replaced(3010), repairCode: 'L', manualWorkTime: 2, workFlatRate: 99 }
  const first = calculated({ ...contractWith([scratch], rates, { profile: 'italy' }), id: '0' }, [])
  const next = calculated({ ...contractWith(newDoor, rates, { profile: 'italy' }), id: '1' }, [first])
  // The flat wage of 99 is for the work only. The first defect still bears the 90 for paint, and
  // the next one must not charge them because of that wage.
  expect([first, next].map(({ result }) => result!.paintMaterial)).toEqual([90, 0])
})

test.each([
  [{}, [18, 0]],
  [{ wasteDisposalCostsPercValue: 3 }, [18.36, 18.36]],
  [{ wasteDisposalCostsPercValue: 3, wasteDisposalCostsMaxValue: 25 }, [18.36, 6.64]],
])('in Italy waste by %j and the match of shades are charged to the defects as to one repair', (rates, waste) => {
  // With 3 percent each defect has 18.36, so both are charged. A limit of 25 holds for them
  // together: the second gets 25 − 18.36 = 6.64. Without a percentage, the flat 18 is due once.
  const added = ['WASTE', 'SHADE'].map(addedInItaly)
  let contracts: Contract[] = []
  for (const part of [5010, 5011]) {
    const renewed = ['E', 'L'].map((repairCode): RepairPosition => ({ ...replaced(part), repairCode }))
    const contract = contractWith([...renewed, ...added], { VevavCalculationFactor: rates }, { profile: 'italy' })
    contracts = [...contracts, calculated({ ...contract, id: String(part) }, contracts)]
  }
  const linesOf = (code: string) =>
    contracts.map(({ result }) => result!.lines.filter(({ position }) => position.partNumber === code))
  expect(linesOf('WASTE').map((lines) => sum(lines.map(({ additional }) => additional)))).toEqual(waste)
  // Matching the shade is a matter of time, not of the amount of waste: 0.4 hours with the first
  // defect, none with the second, whatever the rates for waste.
  expect(linesOf('SHADE').map((lines) => sum(lines.map(({ paintHours }) => paintHours)))).toEqual([0.4, 0])
})

test('in Italy a defect whose waste is the only one to be disposed of has the whole limit for it', () => {
  const rates = { VevavCalculationFactor: { wasteDisposalCostsPercValue: 3, wasteDisposalCostsMaxValue: 25 } }
  const costOf = (positions: RepairPosition[], earlier: Contract[]): Contract =>
    calculated({ ...contractWith(positions, rates, { profile: 'italy' }), id: String(earlier.length) }, earlier)
  const first = costOf([replaced(5010)], [])
  // The first defect has no waste position and so has used nothing of the 25. The second gets its
  // 18.36, not the 6.64 that would be left if the first were counted.
  const { result } = costOf([replaced(5011), addedInItaly('WASTE')], [first])
  expect(result!.lines.at(-1)).toMatchObject({ position: { partNumber: 'WASTE' }, additional: 18.36 })
})

test('a discount that grows with the repair goes by that of all defects, once each is calculated again', () => {
  const rates = {
    DiscountRuleFactor: { discountInputFieldName: 3, discontResultFieldName: 1, discountMap: [[700, 5]] },
  }
  const each = defects.map((positions, index) => ({ ...contractWith(positions, rates), id: String(index) }))
  // In the first pass a defect knows only its own costs and is measured by them alone. The second
  // pass has the results of all six, from which the common discount follows.
  const alone = each.map((contract) => calculated(contract, []))
  const again = alone.map((contract) => calculated(contract, alone))
  expect(netOf(again)).toBeCloseTo(calculate(contractWith(defects.flat(), rates)).net, 1)
  // Without this, the test would also pass if no discount were given at all. The total has to drop
  // by more than 4 percent from one pass to the next.
  expect(netOf(again)).toBeLessThan(netOf(alone) * 0.96)
})

test("by the Italian insurers' times, too, a door is removed, replaced and painted once for two defects", () => {
  const work = (repairCode: string, italiaTime: number): RepairPosition => ({
    ...{ type: 1, processNumber: 5010, repairCode },
    ...{ italiaTime, italiaWorkLevel: '2avg' },
  })
  const [scratch, dent, renewed] = [
    [work('I', 0.8), work('A', 0.9), work('L', 1.3)],
    [work('I', 1.5), work('A', 0.9), work('L', 1.7)],
    [work('E', 2.6), work('A', 0.9), work('L', 1.7)],
  ]
  const known = { profile: 'italy', costRateFactors: ratesFor(profiles.italy) } as const
  // Returns a pair for each defect, hours of work and hours of painting. They come from a second
  // pass with the complete list, so the expected numbers also show that the first defect keeps
  // what it has paid.
  const hoursOf = (defects: RepairPosition[][]): number[][] => {
    let contracts: Contract[] = []
    for (const [index, positions] of defects.entries())
      contracts = [...contracts, calculated({ ...contractWith(positions, {}, known), id: String(index) }, contracts)]
    const again = contracts.map((contract) => calculated(contract, contracts).result!.lines)
    return again.map((lines) => [sum(lines.map(({ hours }) => hours)), sum(lines.map(({ paintHours }) => paintHours))])
  }
  const reports = [
    [scratch, dent],
    [dent, scratch],
    [renewed, renewed],
    [scratch, renewed],
  ]
  // Repairs are added for each defect, while removal is paid once and painting up to the longest
  // time. Scratch first: 0.8 + 0.9 = 1.7 and 1.3 for paint; the dent adds 1.5 and 1.7 − 1.3 = 0.4.
  // Dent first: 2.4 and 1.7, then just 0.8. Two replacements need 2.6 + 0.9 = 3.5 once.
  expect(reports.map(hoursOf)).toEqual([
    [
      [1.7, 1.3],
      [1.5, 0.4],
    ],
    [
      [2.4, 1.7],
      [0.8, 0],
    ],
    [
      [3.5, 1.7],
      [0, 0],
    ],
    [
      [1.7, 1.3],
      [2.6, 0.4],
    ],
  ])
})
