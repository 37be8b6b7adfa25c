/*
 * Contracts with a few repairs go through the glass result, and its amounts are held against
 * figures worked out by hand or against a second contract that differs in one thing. The first
 * tests are about rates: what they add to a pane, how they change the excess, and which rates of
 * the whole repair hold for its glass. The later ones are mostly about selection: which positions
 * are settled with a pane, and when work for no part joins them. A door or another damaged part
 * often stands beside the pane, because the selection takes in more where nothing else is damaged.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates, Factor } from '../costRates/rates.ts'
import { hourly, percent } from '../costRates/standardRates.ts'
import type { Costs } from './calculate.ts'
import { calculate } from './calculate.ts'
import { glassCostsOf, isGlassAlone } from './glass.ts'
import { cents } from './money.ts'
import { contractWith, door } from './testing/testContract.ts'

const windscreen = { type: 1, processNumber: 44910, repairCode: 'E' } as const
/**
 * Its glass doesn't make it a pane, as it belongs to the electric trade. It stands for other
 * damage.
 */
const headlamp = door('E', { processNumber: 2010 })
const amount = (value: number) => ({ value, mode: 0 })
const insurance = { deductible: { amount: 150 } }
/**
 * The door keeps the glass from being alone, so its costs must stay out of the glass result. Rates
 * in `more` stand beside those for glass.
 */
const contract = (GlassFactor: Factor = {}, more: CostRates = {}) =>
  contractWith([door('E'), windscreen], { GlassFactor, ...more }, { insurance })

/** The windscreen costs 389 and takes 2.2 hours at 124; 7.78 for small parts. */
test.each<[string, Factor, Partial<Costs>]>([
  ['the common rates', {}, { parts: 389, labor: 272.8, additional: 7.78, net: 669.58, deductible: 150 }],
  ['a wage for glass', { wage: hourly(100) }, { labor: 220 }],
  ['another list price', { rrpIncreaseDecrease: percent(10) }, { parts: 427.9 }],
  ['an amount on the list price', { rrpIncreaseDecrease: amount(11) }, { parts: 400 }],
  ['a discount on the whole', { fixedPriceDiscount: percent(10) }, { net: 602.62 }],
  ['further costs', { disposalCosts: 12, cuttingWire: 8.5 }, { additional: 28.28, net: 690.08 }],
  ['no co-payment for a new windscreen', { disableCoPayment: 2 }, { deductible: 0 }],
  ['the co-payment that stone chips leave', { disableCoPayment: 1 }, { deductible: 150 }],
  ['a lower co-payment', { reduceCoPayment: 3, coPaymentReduction: percent(40) }, { deductible: 90 }],
  ['one that is lower by an amount', { reduceCoPayment: 2, coPaymentReduction: amount(40) }, { deductible: 110 }],
])('the glass result has %s, and the common one stays', (_name, rates, expected) => {
  // The net is 389 + 272.80 + 7.78 = 669.58, and 10 percent off leaves 602.62. Disposal and
  // cutting wire add 12 + 8.50 to the additional costs. For the excess, 1 stands for a stone chip,
  // 2 for a new windscreen and 3 for either, so a waiver by 1 leaves the 150 here, while 40
  // percent off makes it 90.
  expect(glassCostsOf(contract(rates))).toMatchObject(expected)
  // Rates for glass must not reach the common result in any amount, so the whole of it is
  // compared.
  expect(calculate(contract(rates))).toEqual(calculate(contract()))
})

test.each([percent(10), amount(30)])(
  'a surcharge on the list price, %j, is for no price that somebody has typed',
  (rate) => {
    // A percentage changes the prices of parts, an amount becomes a line of its own. Both have to
    // pass over a typed price.
    const partsOf = (...positions: RepairPosition[]) =>
      glassCostsOf(contractWith(positions, { GlassFactor: { rrpIncreaseDecrease: rate } })).parts
    const typed = { ...windscreen, price: 300 }
    const side = door('E', { processNumber: 5030 })
    expect(partsOf(typed)).toBe(300)
    // Beside a typed windscreen, the other pane still gets its surcharge, once. The sum is rounded
    // like the amounts it is compared with.
    expect(partsOf(typed, side)).toBe(cents(300 + partsOf(side)))
  },
)

test.each([
  ['by an amount', amount(100), 796.8],
  ['by a share', percent(40), 600],
])('an excess above the cost of the glass is lowered %s as a whole', (_name, coPaymentReduction, expected) => {
  // The reduction comes off the agreed 1000, not off what the repair costs. By an amount, 900 are
  // left, which the cost of 796.80 with tax then limits. By 40 percent, 600 are left, which is
  // below the cost and stays.
  const rates = { GlassFactor: { reduceCoPayment: 3, coPaymentReduction } }
  const insured = contractWith([windscreen], rates, { insurance: { deductible: { amount: 1000 } } })
  expect(glassCostsOf(insured).deductible).toBe(expected)
})

test.each<[string, number, number, CostRates]>([
  [
    'costs',
    669.58,
    684.58,
    {
      SparePartFactor: { bracketSetRentCost: 120, bodyInWhiteProcurementCost: 30 },
      CalculationFactor: { vehicleTransferCost: 80, additionalCostsFlatAmount: 15 },
    },
  ],
  ['a discount', 669.58, 569.58, { CalculationFactor: { discount: amount(100) } }],
  ['previous damage', 669.58, 603.58, { CalculationFactor: { preDamageTotal: 66 } }],
  ['a discount in percent', 602.62, 602.62, { CalculationFactor: { discount: percent(10) } }],
])(
  '%s of the whole repair: what its glass has of them, beside other damage and alone',
  (_name, beside, alone, rates) => {
    // Beside a door, flat amounts of the whole repair are left out, and a percentage still holds.
    // Alone, the glass bears the flat 15 (684.58), the discount of 100 (569.58) or the previous
    // damage of 66 (603.58). The 120 and 30 for the body shell are in neither figure.
    const claimOf = (...positions: RepairPosition[]) => glassCostsOf(contractWith(positions, rates)).claim.net
    expect([claimOf(door('E'), windscreen), claimOf(windscreen)]).toEqual([beside, alone])
  },
)

test('another list price of glass needs nothing for the body shell', () => {
  const rates = { SparePartFactor: { bracketSetRentCost: 120, bodyInWhiteProcurementCost: 30 } }
  // An amount on the list price adds a line with the code of a new part. That must not bring in
  // the rates for the body shell, so the net stays the same with and without them.
  const netWith = (more: CostRates) =>
    glassCostsOf(contractWith([windscreen], { ...more, GlassFactor: { rrpIncreaseDecrease: amount(10) } })).net
  expect(netWith(rates)).toBe(netWith({}))
})

test('glass that comes with a new mirror costs nothing by itself either', () => {
  const [mirror, glass] = [5190, 5210].map((processNumber) => door('E', { processNumber }))
  const netOf = (...positions: RepairPosition[]) => glassCostsOf(contractWith(positions)).net
  // The mirror is no pane and drops out of the glass positions. What is replaced is therefore
  // gathered from the whole contract beforehand, or the glass would be charged at 51.36 though the
  // mirror brings it along.
  expect([netOf(mirror!, glass!), netOf(glass!)]).toEqual([0, 51.36])
})

test.each<[string, Partial<RepairPosition>]>([
  ['may turn out to need replacing', { isExtensionPos: true }],
  ['is a risk', { repairCode: 'R' }],
  ['was taken out of the repair', { type: 4 }],
])('a pane that %s costs no disposal yet', (_name, entered) => {
  const rates = { GlassFactor: { disposalCosts: 20 } }
  // The position still counts as a pane, but none is done, so the lines from the rates are not
  // added and the 20 don't appear.
  expect(glassCostsOf(contractWith([door('E'), { ...windscreen, ...entered }], rates)).net).toBe(0)
})

test('a stone chip is repaired without what a new pane needs, such as cutting wire and disposal', () => {
  const chip = { ...windscreen, repairCode: '/', repairType: 'glass', manualWorkTime: 1, time: 0.5, price: 30 } as const
  const ofPane = { disposalCosts: 20, glassSplinterRemoval: 25, cuttingWire: 8.5, rrpIncreaseDecrease: amount(11) }
  const netWith = (rates: Factor, ...positions: RepairPosition[]) =>
    glassCostsOf(contractWith(positions, { GlassFactor: { mobileServiceVehicle: 40, ...rates } })).net
  // 30 for material, 62 for half an hour at 124, 0.60 for small parts and 40 for the mobile
  // service make 132.60. The mobile service isn't bound to a pane that is taken out, so it stays.
  // The percentage finds a typed price and changes nothing.
  expect([{}, ofPane, { rrpIncreaseDecrease: percent(10) }].map((rates) => netWith(rates, chip))).toEqual([
    132.6, 132.6, 132.6,
  ])
  const pane = { ...windscreen, processNumber: 5030 }
  // One new pane brings all these rates back: 20 + 25 + 8.50 + 11 make 64.50, and small parts on
  // the 11 add 0.22.
  expect(netWith(ofPane, chip, pane) - netWith({}, chip, pane)).toBeCloseTo(64.72)
})

test('splinters that are removed by the hour are not charged by their rate as well', () => {
  const removal = { type: 2, repairCode: 'A', manualWorkTime: 1, time: 0.5 } as const
  const netWith = (processName: string, glassSplinterRemoval?: number) =>
    glassCostsOf(
      contractWith([windscreen, { ...removal, processName }], {
        GlassFactor: { glassSplinterRemoval, cuttingWire: 8 },
      }),
    ).net
  // The work itself is in both nets and cancels out, which leaves the rate of 25. It is dropped
  // for the removal of splinters under its German or English name, and stays beside a test drive.
  for (const [name, charged] of [
    ['Glassplitter entfernen', 0],
    ['Removing splinters', 0],
    ['Probefahrt', 25],
  ] as const)
    expect(netWith(name, 25) - netWith(name), name).toBeCloseTo(charged)
})

test.each<[string, CostRates]>([
  ['transfer', { CalculationFactor: { vehicleTransferCost: 80 }, GlassFactor: { transferCosts: 60 } }],
  ['disposal', { SparePartFactor: { sparePartsDisposalCosts: 3 }, GlassFactor: { disposalCosts: 60 } }],
])('the %s of glass takes the place of that of other repairs', (_, rates) => {
  // 669.58 + 60 = 729.58. The 80 or 3 of the common rates would otherwise come on top.
  expect(glassCostsOf(contractWith([windscreen], rates)).net).toBe(729.58)
})

test('an insurer that waives the excess for stone chips pays their repair in full, but not that of a new pane', () => {
  const chip = { ...windscreen, repairCode: '/', repairType: 'glass', manualWorkTime: 1, time: 0.5, price: 30 } as const
  const excessOf = (...positions: RepairPosition[]) =>
    glassCostsOf(contractWith(positions, { GlassFactor: { disableCoPayment: 1 } }, { insurance })).deductible
  // A repair is one of stone chips while no pane is replaced. The new door and headlamp don't
  // count against that, the new side window does.
  expect([excessOf(door('E'), headlamp, chip), excessOf(chip, { ...windscreen, processNumber: 5030 })]).toEqual([
    0, 150,
  ])
  // A position that is only a possible extension isn't replaced yet, so the waiver holds.
  expect(excessOf(chip, { ...windscreen, isExtensionPos: true }), 'a new pane that may turn out to be needed').toBe(0)
})

test('what a pane is set in and sealed with is settled with it, and not without it', () => {
  const [moulding, adhesive] = [9190, 9130].map((processNumber) => ({ ...windscreen, processNumber }))
  const partsOf = (...positions: RepairPosition[]) =>
    glassCostsOf(contractWith(positions)).lines.map(({ parts }) => parts)
  // The door stays out each time. The window of the tailgate is sealed with the same adhesive but
  // has no such moulding, so 48.60 is missing there. Without a pane, nothing draws either of them
  // in.
  expect(partsOf(door('E'), windscreen, moulding!, adhesive!)).toEqual([389, 48.6, 39.5])
  expect(partsOf(door('E'), { ...windscreen, processNumber: 10040 }, moulding!, adhesive!)).toEqual([264, 39.5])
  expect(partsOf(door('E'), moulding!, adhesive!)).toEqual([])
})

test.each<[string, pane: Partial<RepairPosition>, other: number, repairCode: string, hours: number]>([
  ['the cowl panel for a windscreen', {}, 3130, 'A', 2.6],
  ['the trim of a pillar for a heated one', { processNumber: 9020 }, 9111, 'A', 2.5],
  ['the spoiler above the window of the tailgate', { processNumber: 10040 }, 10020, 'A', 2.4],
  ['the trim panel for the window of its door', { processNumber: 6231 }, 6161, 'A', 1.3],
  ['and the new clips of that', { processNumber: 6231 }, 6181, 'E', 0.9],
  ['what the window of a door runs in', { processNumber: 5031 }, 5041, 'E', 1.5],
  ['and the strip that seals it', { processNumber: 6230 }, 6060, 'E', 1.1],
  ['but not that of another door', { processNumber: 6231 }, 5161, 'A', 0.9],
  ['nor one that is damaged itself', { processNumber: 6231 }, 6161, 'E', 0.9],
  ['nor anything for a stone chip', { repairCode: '/', manualWorkTime: 1, time: 0.5 }, 3130, 'A', 0.5],
])('what is taken off to get at a new pane is settled with it: %s', (_name, pane, other, repairCode, hours) => {
  const contract = contractWith([{ ...windscreen, ...pane }, door(repairCode, { processNumber: other })])
  // The windscreen takes 2.2 hours, and taking off the cowl panel adds 0.4. The door window takes
  // 0.9 by itself, which is what remains where the other part isn't settled with it. A covering
  // counts with code A alone, as a new one is damage of its own.
  expect(glassCostsOf(contract).hours).toBe(hours)
  // Where the glass hours are those of the whole repair, nothing was left out, and the glass has
  // to count as alone.
  expect(isGlassAlone(contract)).toBe(calculate(contract).hours === hours)
})

test('work that belongs to no part is settled with the glass where nothing else is damaged', () => {
  const splinters = { type: 2, processNumber: 0, processName: 'Remove splinters', repairCode: 'N', price: 35 } as const
  const faultMemory = { type: 3, processNumber: 99062, repairCode: 'A' } as const
  const roofBox = { ...splinters, processName: 'Roof box', repairCode: 'E', price: 300 }
  const cleaning = { ...splinters, processName: 'Clean the seats', repairCode: 'Z', manualWorkTime: 1, time: 0.5 }
  const [pane, work] = [{ ...windscreen, processNumber: 6231 }, [splinters, faultMemory, cleaning]]
  const linesOf = (...positions: RepairPosition[]) => glassCostsOf(contractWith(positions)).lines.length
  expect(linesOf(pane, ...work)).toBe(4)
  // Any of these three is other damage, which leaves the pane by itself. The typed roof box counts
  // as such because the pane belongs to a door; beside a windscreen it would be settled with it.
  for (const other of [door('I'), headlamp, roofBox]) expect(linesOf(pane, ...work, other)).toBe(1)
  // A pane that is a mere risk isn't done. It yields no line and can't draw the work in either.
  expect(linesOf({ ...pane, repairCode: 'R' }, ...work)).toBe(0)
  expect(linesOf(...work)).toBe(0)
})

test('splinters from the list are removed for the glass, also where a burglar has broken more than the window', () => {
  const splinters = {
    type: 2,
    repairCode: 'A',
    processName: 'Glassplitter entfernen',
    manualWorkTime: 1,
    time: 0.8,
  } as const
  const pane = { ...windscreen, processNumber: 6231 }
  const netWith = (...positions: RepairPosition[]) =>
    glassCostsOf(contractWith(positions, { GlassFactor: { glassSplinterRemoval: 45 } })).net
  const alone = netWith(pane, splinters)
  // Other damage doesn't push this work out, as its name ties it to a pane that is replaced. Work
  // without such a tie would drop out here.
  expect(netWith(pane, splinters, door('E', { processNumber: 6091 }))).toBe(alone)
  expect(netWith(splinters, door('E', { processNumber: 6091 })), 'without a new pane').toBe(0)
})

test('a new part that was typed beside a windscreen, such as a toll sticker, is settled with it where nothing else is damaged', () => {
  const sticker = { type: 2, processNumber: 0, processName: 'Toll sticker', repairCode: 'E', price: 40 } as const
  const blade = { ...windscreen, processNumber: 3151 }
  const partsOf = (...positions: RepairPosition[]) => glassCostsOf(contractWith(positions)).parts
  // 389 + 18.90 for the wiper blade + 40 for the sticker. The blade belongs to the windscreen and
  // is no other damage. Beside a door window, the same typed part is taken for something broken or
  // stolen, so 148 is the pane alone.
  expect(partsOf(windscreen, blade, sticker)).toBe(447.9)
  expect(partsOf(windscreen, sticker, door('I')), 'beside other damage').toBe(389)
  expect(partsOf({ ...windscreen, processNumber: 5030 }, sticker), 'such as a stolen radio').toBe(148)
})

test.each<[string, RepairPosition, pane: string, paid: number]>([
  ['from the list of further work', { type: 3, processNumber: 99053, repairCode: 'A' }, 'E', 426.4],
  ['with a new camera', { type: 2, repairCode: 'E', parentProcessNumber: 9090, parentRepairCode: 'E' }, 'E', 426.4],
  ['for another reason than a new pane', { type: 3, processNumber: 99053, repairCode: 'A' }, 'A', 248],
])(
  'calibrating the camera is settled with a new windscreen, also when it was taken %s',
  (_, work, repairCode, paid) => {
    // The new camera is no part of the glass and keeps it from being alone. The calibration
    // therefore has to be found through what is offered with a replaced windscreen. It adds 153.60
    // to the 272.80; with a pane that is merely taken off, the 248 for the pane remain.
    const positions = [{ ...windscreen, repairCode }, door('E', { processNumber: 9090 }), work]
    expect(glassCostsOf(contractWith(positions)).labor).toBe(paid)
  },
)

test('a stone chip that was typed for no part, as on a van without drawings, goes by the rates for glass where "Glass" was chosen', () => {
  const bumper = { type: 2, processNumber: 0, repairCode: 'E', processName: 'Stoßfänger', price: 400 } as const
  const chip = {
    ...bumper,
    repairCode: '/',
    processName: 'Steinschlag',
    price: 30,
    manualWorkTime: 1,
    time: 2,
  } as const
  const rates = { GlassFactor: { wage: hourly(100), disposalCosts: 12, disableCoPayment: 1 } }
  const costsOf = (repairType: RepairPosition['repairType']) =>
    glassCostsOf(contractWith([{ ...chip, repairType }, bumper], rates, { insurance }))
  // Two hours at the wage of 100 for glass. No pane is replaced, so the waiver for stone chips
  // leaves no excess. The bumper, also typed for no part, stays out because its code is that of a
  // new part.
  expect(costsOf('glass')).toMatchObject({ parts: 30, labor: 200, deductible: 0 })
  expect(costsOf('general').lines).toEqual([])
})

test('without a pane there is no glass result, whatever the rates add to one', () => {
  const positions = [door('E'), headlamp]
  // The 12 for disposal must not make a line by themselves: lines from the rates are added once a
  // position of the glass is really done.
  const { lines, net } = glassCostsOf(contractWith(positions, { GlassFactor: { disposalCosts: 12 } }))
  expect([lines, net]).toEqual([[], 0])
})
