/** The panes with what belongs to them, at the rates for glass, for an insurer that settles them apart. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { discountModes, modeOf, perHour, valueOf, withRates, type CostRates, type Factor } from '../costRates/rates.ts'
import { hourly } from '../costRates/standardRates.ts'
import type { Text } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { dvnsOf } from '../sampleCar/records.ts'
import { carParts, carWork } from '../sampleCar/sampleCar.ts'
import { windscreenDvn } from '../sampleCar/windscreens.ts'
import { agreedExcess, isItalian, standardCostsOf, type Costs } from './calculate.ts'
import { isNamed, listedWorkOf, offeredWith } from './catalogue.ts'
import type { CostLine } from './costs.ts'
import { shareOf } from './deductions.ts'
import { inputTypes } from '../inputTypes.ts'
import { cents } from './money.ts'
import { noAmounts } from './pricing.ts'
import { allReplacedParts, isWanted, replacedParts } from './relatedWork.ts'
import { isFlatWithMaterial } from './work.ts'

/** Lamps are of glass, too, but nobody settles them as such. */
const panes = new Set(
  [...carParts.values()].filter(({ material, trade }) => material === 'glass' && trade !== 'electric').flatMap(dvnsOf),
)
const windscreens = new Set(
  [...carParts.values()].filter(({ dvn, like }) => dvn === windscreenDvn || like === windscreenDvn).flatMap(dvnsOf),
)

/** By the pane: what it is set in, sealed with, wiped by and carries, and the clips of its trim. Nobody replaces the one without the other. */
const fittings: Record<number, number[]> = {
  [windscreenDvn]: [3150, 3151, 9070, 9080, 9100, 9120, 9130, 9150, 9151, 9190],
  5030: [5040, 5050, 5180],
  5031: [5041, 5051, 5181],
  6230: [6050, 6060, 6180],
  6231: [6051, 6061, 6181],
  6040: [6050, 6180, 9130],
  6041: [6051, 6181, 9130],
  10040: [9050, 9130, 9140, 9180, 10130, 10200],
}

/** By the pane: what is taken off to get at it. */
const coverings: Record<number, number[]> = {
  [windscreenDvn]: [3130, 9110, 9111],
  5030: [5160],
  5031: [5161],
  6230: [6160],
  6231: [6161],
  6040: [6160],
  6041: [6161],
  10040: [10020, 10090],
}

const belongingTo = (pane: number, parts: Record<number, number[]>): number[] =>
  parts[windscreens.has(pane) ? windscreenDvn : pane] ?? []

/** Risk work may never be done. */
const isDone = (position: RepairPosition): boolean => isWanted(position) && position.repairCode !== 'R'

const partOf = ({ processNumber, parentProcessNumber }: RepairPosition): number =>
  Number(processNumber ?? parentProcessNumber)

/** Who repairs a stone chip chooses "Glass" for it. The form does so by itself for lamps, too. */
const isGlassRepair = ({ repairCode, repairType }: RepairPosition): boolean =>
  repairCode === '/' && repairType === 'glass'

/** Work that was typed for no part, as for a van without drawings, is for a pane only by that choice. */
function isPane(position: RepairPosition): boolean {
  const part = partOf(position)
  return part ? panes.has(part) : isGlassRepair(position)
}

const replacedPanes = (positions: readonly RepairPosition[]): number[] =>
  replacedParts(positions).filter((dvn) => panes.has(dvn))

/** What new panes are glued in with, while nobody has entered it. A damaged pane on the sketch is the pane alone, a flat amount is for both. */
export function missingAdhesive({ positions }: Pick<Contract, 'positions'>): Text[] {
  const { dvn, english: en, german: de } = carWork.get(9130)!
  const listed = positions.filter((position) => !isFlatWithMaterial(position))
  const isNeeded = replacedParts(listed).some((pane) => belongingTo(pane, fittings).includes(dvn))
  const isEntered = positions.some((position) => isWanted(position) && partOf(position) === dvn)
  return isNeeded && !isEntered ? [{ en, de }] : []
}

export const splinterRemoval = { en: 'Removing splinters', de: 'Glassplitter entfernen' }

export const isSplinterRemoval = (position: RepairPosition): boolean => isNamed(position, splinterRemoval)

/** A windscreen cracks, any other pane falls into the car in pieces. Rates for glass may have a price for that, but in the result for glass alone. */
export function missingSplinterRemoval({ lines }: Pick<Costs, 'lines'>, { positions }: Contract): Text[] {
  const listed = positions.filter((position) => !isFlatWithMaterial(position))
  const isNeeded = replacedPanes(listed).some((pane) => pane in coverings && !windscreens.has(pane))
  const isCharged = lines.some(({ name }) => name.en === splinterRemoval.en)
  return isNeeded && !isCharged && !positions.some(isSplinterRemoval) ? [splinterRemoval] : []
}

const { MANUAL, ADDITIONAL, EXTERNAL, IFL, TREATMENT } = inputTypes

const isForNoPart = (position: RepairPosition): boolean =>
  [MANUAL, ADDITIONAL, EXTERNAL, IFL, TREATMENT].some((type) => type === position.type) &&
  !carWork.has(partOf(position))

/** Such as removing splinters or reading the fault memory. By any other code something else is damaged. */
const isWorkAlone = ({ repairCode }: RepairPosition): boolean => /^[ADJNPQSTZ]$/.test(repairCode ?? '')

/** Such as a toll sticker. With the window of a door other things are often broken or stolen. */
const isTypedForWindscreen = ({ type, repairCode }: RepairPosition, own: readonly RepairPosition[]): boolean =>
  type === MANUAL && repairCode === 'E' && own.every((pane) => windscreens.has(partOf(pane)))

/** The panes of a repair, with all that belongs to them. Where nothing else is damaged, what is for no part is for the glass. */
function glassPositionsOf({ positions }: Contract): RepairPosition[] {
  const own = positions.filter(isPane)
  const parts = new Set(own.flatMap((pane) => belongingTo(partOf(pane), fittings)))
  const replaced = replacedPanes(positions)
  const refitted = new Set(replaced.flatMap((dvn) => belongingTo(dvn, coverings)))
  // Such as calibrating the camera, from wherever it was taken.
  const work = new Set(replaced.flatMap((dvn) => offeredWith[dvn] ?? []))
  const isOfGlass = (position: RepairPosition): boolean =>
    isPane(position) ||
    parts.has(partOf(position)) ||
    (position.repairCode === 'A' && refitted.has(partOf(position))) ||
    work.has(listedWorkOf(position)?.dvn ?? 0) ||
    (replaced.length > 0 && isForNoPart(position) && isSplinterRemoval(position))
  const isFurther = (position: RepairPosition): boolean =>
    isForNoPart(position) && (isWorkAlone(position) || isTypedForWindscreen(position, own))
  const isAlone = own.some(isDone) && positions.every((position) => isOfGlass(position) || isFurther(position))
  return isAlone ? positions : positions.filter(isOfGlass)
}

export const isGlassAlone = (contract: Contract): boolean =>
  glassPositionsOf(contract).length === contract.positions.length

/** By their rates. */
const costItems: Record<string, CostLine['name']> = {
  disposalCosts: { en: 'Disposal', de: 'Entsorgung' },
  emissionSticker: { en: 'Emission sticker', de: 'Umweltplakette' },
  glassSplinterRemoval: splinterRemoval,
  cuttingWire: { en: 'Cutting wire', de: 'Schneidedraht' },
  freightCosts: { en: 'Freight', de: 'Fracht' },
  cleaningAgent: { en: 'Cleaning agent', de: 'Reinigungsmittel' },
  sunshieldFilm: { en: 'Sun protection film', de: 'Sonnenschutzfolie' },
  towingCosts: { en: 'Towing', de: 'Abschleppen' },
  rentalVehicleCosts: { en: 'Rental car', de: 'Mietwagen' },
  transferCosts: { en: 'Transfer', de: 'Verbringung' },
  mobileServiceVehicle: { en: 'Mobile service', de: 'Mobiler Service' },
  otherPositions: { en: 'Other positions', de: 'Sonstige Positionen' },
}

function lineFor(name: CostLine['name'], rate: unknown, sum: 'parts' | 'additional'): CostLine[] {
  const price = cents(valueOf(rate) ?? 0)
  const position = { type: inputTypes.MANUAL, repairCode: sum === 'parts' ? 'E' : 'N', price } as const
  return price ? [{ ...noAmounts, position, block: 'common', name, unitPrice: price, [sum]: price }] : []
}

/** What somebody has typed is no list price. */
const hasListPrice = (position: RepairPosition): boolean =>
  isDone(position) && position.repairCode === 'E' && valueOf(position.price) === undefined

const isAmount = (rate: unknown): boolean => modeOf(rate) === discountModes.amount

/** Nobody needs these for a stone chip: the pane stays in the car. */
const ofPaneTakenOut = {
  rrpIncreaseDecrease: null,
  disposalCosts: null,
  emissionSticker: null,
  glassSplinterRemoval: null,
  cuttingWire: null,
  freightCosts: null,
  sunshieldFilm: null,
}

/** Who has chosen the removal of splinters from the list, by the hour, doesn't pay for it once more by its rate. */
const costLinesOf = (glass: Factor, positions: readonly RepairPosition[]): CostLine[] => [
  ...(isAmount(glass.rrpIncreaseDecrease) && positions.some(hasListPrice)
    ? lineFor({ en: 'Change of the list price', de: 'Änderung der UPE' }, glass.rrpIncreaseDecrease, 'parts')
    : []),
  ...Object.entries(costItems)
    .filter(([, name]) => name !== splinterRemoval || !positions.some((own) => isDone(own) && isSplinterRemoval(own)))
    .flatMap(([rate, name]) => lineFor(name, glass[rate], 'additional')),
]

const wageNames = ['mechanic', 'body', 'electric'].flatMap((kind) => [1, 2, 3, 4].map((level) => `${kind}Wage${level}`))

/** No pane needs them. */
const ofBodyShell = { bracketSetRentCost: null, bracketSetProcurementCost: null, bodyInWhiteProcurementCost: null }

/** Glass has rates of its own for transfer and the like. */
const ofWholeRepair = {
  SparePartFactor: { sparePartLumpSum: null },
  LabourCostFactor: { labourLumpSum: null },
  CalculationFactor: {
    vehicleTransferCost: null,
    additionalCostsFlatAmount: null,
    preDamageTotal: null,
    appreciation: null,
  },
}

/** These can be a percentage, which holds for any part of the repair, or an amount. */
const sharesOrAmounts = {
  SparePartFactor: ['discount', 'discountBiw', 'newForOld'],
  LabourCostFactor: ['discount', 'discountBiw'],
  CalculationFactor: ['discount', 'newForOld'],
}

/** What is agreed for the whole repair does not hold for a part of it. */
function ratesOfPart(rates: CostRates): CostRates {
  const amounts = Object.entries(sharesOrAmounts).map(([factor, names]) => [
    factor,
    Object.fromEntries(names.filter((name) => isAmount(rates[factor]?.[name])).map((name) => [name, null])),
  ])
  return withRates(withRates(rates, ofWholeRepair), Object.fromEntries(amounts))
}

const isPaneTakenOut = ({ positions }: Contract): boolean =>
  positions.some((own) => isWanted(own) && /^[EA]$/.test(own.repairCode ?? '') && panes.has(Number(own.processNumber)))

function glassRatesOf(contract: Contract): CostRates {
  const { costRateFactors } = contract
  const rates = isPaneTakenOut(contract) ? costRateFactors : withRates(costRateFactors, { GlassFactor: ofPaneTakenOut })
  const { isGlassCalculation, isGlassCalculationWithoutWork } = rates.CalculationFactor ?? {}
  const { disposalCosts, fixedPriceDiscount, rrpIncreaseDecrease, transferCosts } = rates.GlassFactor ?? {}
  const wage = perHour(rates.GlassFactor, 'wage')
  const listPrice = isAmount(rrpIncreaseDecrease) ? 0 : valueOf(rrpIncreaseDecrease)
  return withRates(isGlassAlone(contract) ? rates : ratesOfPart(rates), {
    SparePartFactor: {
      ...ofBodyShell,
      ...(listPrice !== undefined && { increaseDecrease: listPrice, isOfListPrice: true }),
      ...(valueOf(disposalCosts) !== undefined && { sparePartsDisposalCosts: null }),
    },
    LabourCostFactor: wage === undefined ? {} : Object.fromEntries(wageNames.map((name) => [name, hourly(wage)])),
    CalculationFactor: {
      ...(valueOf(fixedPriceDiscount) !== undefined && { discount: fixedPriceDiscount }),
      ...(valueOf(transferCosts) !== undefined && { vehicleTransferCost: null }),
      ...(isGlassCalculation === true && isGlassCalculationWithoutWork === true && { calculationWithoutWork: true }),
    },
  })
}

/** The values of `disableCoPayment` and `reduceCoPayment`. */
const repairKinds = { stoneChip: 1, newWindscreen: 2, any: 3 }

/** Which of them a repair is. It is one of stone chips while no pane is replaced. */
function kindsOf({ positions }: Contract): number[] {
  const replaced = replacedPanes(positions)
  const hasStoneChip = positions.some((position) => isPane(position) && isGlassRepair(position))
  return [
    repairKinds.any,
    ...(replaced.some((dvn) => windscreens.has(dvn)) ? [repairKinds.newWindscreen] : []),
    ...(hasStoneChip && replaced.length === 0 ? [repairKinds.stoneChip] : []),
  ]
}

/** The excess of a glass repair, in place of the one that is due without rates for it. */
function coPaymentOf(contract: Contract, { deductible: due, claim }: Costs): number {
  const { disableCoPayment, reduceCoPayment, coPaymentReduction } = contract.costRateFactors.GlassFactor ?? {}
  const kinds = kindsOf(contract)
  const holds = (kind: unknown): boolean => kinds.includes(Number(kind))
  if (holds(disableCoPayment)) return 0
  if (!holds(reduceCoPayment)) return due
  // What lowers it may still leave more than a stone chip costs.
  const agreed = agreedExcess(deductibleOf(contract), cents(claim.gross + due))
  return cents(agreed - shareOf(coPaymentReduction, agreed))
}

/** The contract as the glass result counts it. */
export const atGlassRates = (contract: Contract): Contract => ({
  ...contract,
  costRateFactors: glassRatesOf(contract),
  // A new mirror brings its glass along, though it is no glass itself.
  replacedElsewhere: allReplacedParts(contract),
})

export function glassCostsOf(contract: Contract): Costs {
  const positions = glassPositionsOf(contract)
  const isRepaired = positions.some(isDone)
  const counted = atGlassRates(contract)
  const further = isRepaired ? costLinesOf(counted.costRateFactors.GlassFactor ?? {}, positions) : []
  const costsWith = (insurance: Contract['insurance']): Costs =>
    standardCostsOf({ ...counted, insurance, positions }, further)
  const costs = costsWith(contract.insurance)
  const amount = coPaymentOf(contract, costs)
  return amount === costs.deductible ? costs : costsWith({ ...contract.insurance, deductible: { amount } })
}

export const otherGlassExcess = {
  en: 'By the cost rates, another excess holds for this glass repair. Only the result “Glass” deducts it.',
  de: 'Laut Kostensätzen gilt für diese Glasreparatur eine andere Selbstbeteiligung. Nur das Ergebnis „Glas“ zieht sie ab.',
}

/** Whether the rates name another excess for a repair of nothing but glass. The standard result doesn't know it. */
export function hasExcessForGlass(contract: Contract): boolean {
  const { disableCoPayment, reduceCoPayment } = contract.costRateFactors.GlassFactor ?? {}
  if (!deductibleOf(contract) || !(disableCoPayment || reduceCoPayment) || !isGlassAlone(contract)) return false
  const common = { GlassFactor: { disableCoPayment: null, reduceCoPayment: null } }
  const costRateFactors = withRates(contract.costRateFactors, common)
  return glassCostsOf(contract).deductible !== glassCostsOf({ ...contract, costRateFactors }).deductible
}

/**
 * Whether the rates for glass make another bill of a repair of nothing but glass. It is then settled by them, unless somebody has chosen
 * otherwise. Who prints glass without its work means that as a part of the bill.
 */
export function isSettledAsGlass(contract: Contract): boolean {
  if (!isGlassAlone(contract) || isItalian(contract)) return false
  if (contract.costRateFactors.CalculationFactor?.isGlassCalculationWithoutWork === true) return false
  return glassCostsOf(contract).gross !== standardCostsOf(contract).gross || hasExcessForGlass(contract)
}
