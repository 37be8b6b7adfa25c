/** What a user may enter into a contract, chosen by a seed: the same seed always chooses the same. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostRates, Factor } from '../../costRates/rates.ts'
import { hourly, percent } from '../../costRates/standardRates.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import type { Contract } from '../../offlineService/contracts.ts'
import { alternativesOf } from '../../sampleCar/alternatives.ts'
import { dvnsOf, repairCodes } from '../../sampleCar/records.ts'
import { carParts, carWork } from '../../sampleCar/sampleCar.ts'
import { tyreDvns, tyreSizes } from '../../sampleCar/tyres.ts'
import { profileOf } from '../../samples/profiles.ts'
import { heatedWindscreen, reflectingWindscreen, windscreenDvn } from '../../sampleCar/windscreens.ts'

export class Chance {
  #state: number
  constructor(seed: number) {
    this.#state = seed
  }

  /** From 0 to just below 1 (mulberry32). */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  isLucky = (share: number): boolean => this.next() < share
  among = <Item>(items: readonly Item[]): Item => items[Math.floor(this.next() * items.length)]!
  some = <Item>(items: readonly Item[], count: number): Item[] =>
    items
      .map((item) => [this.next(), item] as const)
      .toSorted(([one], [other]) => one - other)
      .slice(0, count)
      .map(([, item]) => item)
}

const fixed = (value: number) => ({ value, mode: 0 })

/** How the work of a position can be entered, beside the time of the catalogue. */
const ownWork = [{}, {}, { manualWorkTime: 1, time: 1.35 }, { manualWorkTime: 2, workFlatRate: 87.35 }]
const ownPrice = [{}, {}, {}, { price: 133.33 }, { amount: 2 }, { discountPercentage: 7 }, { nfaPercentage: 10 }]

/** What only the claim depends on: earlier damage, wear, and whether a used part comes in. */
const ownState: Partial<RepairPosition>[] = [
  ...[{}, {}, { preDamage: true }, { preDamagePercentage: 35 }, { preDamageFlatValue: 77.77 }],
  ...[{ wearGroup: '3', wearAge: 4 }, { wearAdditional: 30 }, { signUsedPart: true }],
]

const details: Record<string, (chance: Chance) => Partial<RepairPosition>> = {
  E: (chance) => ({ ...chance.among(ownPrice), ...chance.among(ownWork) }),
  I: (chance) => ({ manualWorkTime: 1, time: chance.among([0.7, 1.15, 3]) }),
  L: (chance) => ({ lacquerLevel: chance.among([1, 2, 3, 4]), ...chance.among(ownWork) }),
  C: () => ({}),
  R: (chance) => chance.among([{}, { withPart: true }, { withPart: false }]),
  A: () => ({}),
}
const mainCodes = ['E', 'E', 'I', 'A', 'R']

function drawnWork(chance: Chance): RepairPosition[] {
  const dear = [windscreenDvn, tyreDvns.LO_0].map((dvn) => carParts.get(dvn)!)
  const parts = new Set([...chance.some(dear, 1), ...chance.some([...carParts.values()], 5)])
  return [...parts].flatMap((part) => {
    const offered = repairCodes(part)
    const code = dear.includes(part) ? 'E' : chance.among(mainCodes.filter((own) => offered.includes(own)))
    const codes = offered.includes('L') && chance.isLucky(0.6) ? [code, chance.among(['L', 'L', 'C'])] : [code]
    const processNumber = chance.among(dvnsOf(part))
    const ofCatalogue = dear.includes(part) && { price: null }
    const ofOtherSeries = part.otherSeries && { crossSeries: chance.isLucky(0.5) }
    return codes.map(
      (repairCode) =>
        ({
          type: 1,
          processNumber,
          repairCode,
          ...details[repairCode]!(chance),
          ...chance.among(ownState),
          ...ofCatalogue,
          ...ofOtherSeries,
        }) as const,
    )
  })
}

/** By the method of the country, in which the positions of a contract agree. */
function chooseDents(chance: Chance, contract: Contract): RepairPosition[] {
  const { code } = profileOf(contract).country
  const count = chance.among([4, 30, 60])
  const method: Record<string, Partial<RepairPosition>> = {
    A: { method: 2, dentsCount: count, time: 1.5 },
    CH: { method: 11, dentNumberLess: count, worktime: 2.2, setupTime: 2 },
  }
  const german = chance.among([
    { method: 1, dentsCount: count },
    { method: 2, partPosition: 'W', dentsSize: 20, dentsCount: count, isSetupTime: true, adhesiveMethod: true },
    { method: 16, dentsSize: 20, dentsCount: count, isSetupTime: true, finishing: true, readError: true },
  ])
  const flat = chance.isLucky(0.2) && !method[code] && { manualWorkTime: 2, price: 212.12 }
  const isHail = contract.positions.some(({ type }) => type === 7)
  return chance.some([3010, 8010], isHail ? 0 : 2).map((processNumber) => ({
    ...{ type: 7, repairCode: 'I', processNumber, costComparision: 1 },
    ...(method[code] ?? german),
    ...flat,
  }))
}

const typedWork: RepairPosition[] = [
  { type: 2, processNumber: 0, processName: 'Bracket', repairCode: 'E', price: 44.45, manualWorkTime: 1, time: 0.35 },
  { type: 2, processNumber: 0, processName: 'Underbody', repairCode: 'I', manualWorkTime: 1, time: 1.25 },
  { type: 2, processNumber: 0, processName: 'Sill', repairCode: 'L', time: 1.1, lacquerMaterial: 17.77 },
  { type: 2, processNumber: 0, processName: 'Roof rail', repairCode: 'L', time: 0.7, discountPercentage: 15 },
  { type: 2, processNumber: 0, processName: 'Towing', repairCode: 'N', price: 140.5 },
  { type: 3, processNumber: 99041, processName: 'Refill air conditioning', repairCode: 'A' },
  { type: 11, processName: 'Vehicle transport', repairCode: 'A', manualWorkTime: 2, workFlatRate: 140 },
  { type: 6, processName: 'Oil change', repairCode: 'A', location: 3, manualWorkTime: 1, time: 0.65, workType: 1 },
]

export const chooseWork = (chance: Chance, contract: Contract): RepairPosition[] => [
  ...(hasDrawings(contract) ? drawnWork(chance) : []),
  ...(hasDrawings(contract) && chance.isLucky(0.4) ? chooseDents(chance, contract) : []),
  ...chance.some(typedWork, 3),
]

/** The glass of the windscreen; no car has both kinds. */
export function chooseGlass(chance: Chance): { selected: number[]; deselected: number[] } {
  const [selected, deselected] = chance.some([heatedWindscreen.av, reflectingWindscreen.av], 2)
  return { selected: [selected!], deselected: [deselected!] }
}

export function chooseTyres(chance: Chance): Contract['tires'] {
  const { lnr, price } = chance.among(tyreSizes)
  return { 0: { mreiLnr: lnr, priceAvg: price, ...(chance.isLucky(0.3) && { priceMan: 99.99 }) } }
}

export const chooseAlternatives = (chance: Chance): string[] =>
  [...carWork.values()].flatMap((part) => {
    const offers = alternativesOf(part)
    return offers.length > 0 && chance.isLucky(0.5) ? [chance.among(offers).partNumber] : []
  })

const paintRates: Factor[] = [
  { discountWage: percent(10) },
  { discountMaterial: percent(5) },
  { materialMode: 1, materialFlatRatePercent: 37.5 },
  { calculationType: 1, wageInclMaterial: hourly(187.65) },
  { wage: hourly(141.55) },
  { wageMode: 1, wageFlatRate: 433.33 },
  { materialMode: 2, materialFlatRateAbsolute: 155.55 },
  { isSurchargeForSecondColor: true, isSurchargeForWaterBased: true, preparationTimePercent: 10 },
]
const paintFactors = ['EuroLacquerFactor', 'ManufacturerLacquerFactor', 'AztLacquerFactor']

const otherRates: CostRates[] = [
  ...[percent(7), fixed(12.34)].map((discount) => ({ SparePartFactor: { discount } })),
  { SparePartFactor: { discountBiw: percent(4) } },
  { SparePartFactor: { increaseDecrease: 3.5 } },
  { SparePartFactor: { increaseDecrease: -5 } },
  { SparePartFactor: { procurementCost: 30 } },
  { SparePartFactor: { priceDate: '2025-11-01' } },
  { SparePartFactor: { smallSparePartCalculationModel: 2 } },
  ...[percent(10), fixed(23.45)].map((discount) => ({ LabourCostFactor: { discount } })),
  { LabourCostFactor: { bodyWage1: hourly(131.37) } },
  { LabourCostFactor: { labourLumpSum: 750 } },
  ...[percent(3), fixed(54.16)].map((discount) => ({ CalculationFactor: { discount } })),
  { CalculationFactor: { newForOld: percent(2) } },
  { CalculationFactor: { vatRate: 16 } },
  { CalculationFactor: { additionalCostsFlatAmount: 25 } },
  { CalculationFactor: { selectedLacquerMethod: 2 } },
  { CalculationFactor: { selectedLacquerMethod: 5 } },
  { CalculationFactor: { selectedLacquerMethod: 6 } },
  { CalculationFactor: { calculationWithoutWork: true } },
  { CalculationFactor: { withoutValuesOfAdditionallyRequiredPositions: true } },
  { CalculationFactor: { preDamageTotal: 66.6 } },
  { SparePartFactor: { procurementCostProc: 2.5, sparePartsDisposalCosts: 1.5 } },
  { SparePartFactor: { sparePartLumpSum: 1234.56 } },
  { LabourCostFactor: { discountBiw: percent(6) } },
  { DiscountRuleFactor: { discountInputFieldName: 3, discontResultFieldName: 1, discountMap: [[1, 5]] } },
  { GlassFactor: { fixedPriceDiscount: percent(10) } },
  { GlassFactor: { wage: hourly(99), disposalCosts: 12.5 } },
]

export const chooseRates = (chance: Chance): CostRates[] => [
  ...chance.some(otherRates, 4),
  ...chance.some(paintRates, 2).map((rates) => Object.fromEntries(paintFactors.map((factor) => [factor, rates]))),
]

export const chooseDeductible = (chance: Chance): Contract['insurance']['deductible'] =>
  chance.among([undefined, { amount: 150 }, { percent: 10 }, { amount: 100, percent: 5 }])
