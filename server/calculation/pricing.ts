/** What one position costs, by the way in which it was entered. */
import type { InputType } from '../../www/zod/zaziduvarureriv/enum/inputTypes.ts'
import { includesPart } from '../../www/zod/zaziduvarureriv/model/commonFieldData/riskPartFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { exact, valueOf } from '../costRates/rates.ts'
import { entryOf } from '../joinTables.ts'
import type { Contract } from '../contracts/contract.ts'
import { planHours } from '../sampleCar/maintenancePlans.ts'
import { rimSizeOf } from '../sampleCar/fittedParts.ts'
import { chipRepairs, windscreenDvn } from '../sampleCar/windscreens.ts'
import { profileOf } from '../samples/profiles.ts'
import { withNote } from '../language.ts'
import {
  carPartOf,
  isSupplyAsListed,
  listedWorkOf,
  nameOf,
  outsideWorkOf,
  partOf,
  wholeCarWorkOf,
} from './catalogue.ts'
import { alternativesFor } from './chosenAlternatives.ts'
import { isListedNumber, partFor } from './contractParts.ts'
import type { Amounts, Block, CostLine } from './costs.ts'
import { isDoneBefore, isPaintEntered, levelsPaintedBefore, planHoursLeft } from './earlierDefects.ts'
import { dentRepairOf, hailPaintOf } from './hail.ts'
import { inputTypes } from '../inputTypes.ts'
import { lacksPrice, lacksTime } from './invalidProcesses.ts'
import { correctionLinesOf } from './italy/corrections.ts'
import { cents, percentOf } from './money.ts'
import { listedHours, nearestUnit, withTypedUnits } from './listedTimes.ts'
import { listedFor } from './modelSeries.ts'
import { isLeftUnpainted } from './paintLevels.ts'
import { isPainting, materialModes, paintingOf, paintRatesOf } from './paint.ts'
import {
  comesWithAnother,
  isListedToo,
  isReachedWithAnother,
  isRefittedAsNew,
  isTakenOffAnyway,
  isWanted,
  lacksItsPart,
} from './relatedWork.ts'
import { tyreWorkOf } from './tyres.ts'
import { panelOf } from './unpainted.ts'
import { discountOf, entered, hoursOf, isFlatWithMaterial, labourOf } from './work.ts'

/** Gives the lines of a position: the amounts that are not 0, and the block where it is not the common one. */
type Pricing = (
  position: RepairPosition,
  contract: Contract,
) => Partial<Amounts & Pick<CostLine, 'block' | 'name' | 'remark'>>[]

/** A quantity of 0 means none. */
const quantityOf = ({ amount }: RepairPosition): number => Number(amount) || (amount === 0 ? 0 : 1)

/** What the position's own discount has taken off its line. An Italian one is rounded for each piece, so that what is left tells it. */
export function ownDiscountOf({ position, unitPrice, quantity, parts, additional, paintDiscount }: CostLine): number {
  if (paintDiscount !== undefined) return paintDiscount
  const [price, discount] = [cents(unitPrice * quantity), discountOf(position)]
  const left = position.type === inputTypes.ITALIA_POST_CALC ? additional : parts
  return discount && left ? cents(price - left) : percentOf(price, discount)
}

/** The price that the user entered, else that of the catalogue. Code "N" marks additional costs. */
function goodsOf(
  position: RepairPosition,
  given?: number,
  isAdditional = position.repairCode === 'N',
): Partial<Amounts> {
  if (isFlatWithMaterial(position)) return { [isAdditional ? 'additional' : 'parts']: 0 }
  const [quantity, unitPrice] = [quantityOf(position), valueOf(position.price) ?? given ?? 0]
  const price = cents(unitPrice * quantity)
  const discounted = cents(price - percentOf(price, discountOf(position)))
  return { quantity, unitPrice, [isAdditional ? 'additional' : 'parts']: discounted }
}

function fittedPartOf(position: RepairPosition, contract: Contract) {
  const part = partOf(position)
  return part && listedFor(position, contract, partFor(contract, part))
}

/** What the material for an Austrian windscreen costs, where nobody has entered it. The form begins with one stone chip. */
function chipMaterialOf({ repairCode, processNumber, countLevelGlass }: RepairPosition, contract: Contract) {
  const isListed = repairCode === '/' && Number(processNumber) === windscreenDvn
  if (!isListed || profileOf(contract).country.iso !== 'AT') return undefined
  return chipRepairs.find(({ countSpotRepair }) => countSpotRepair === (Number(countLevelGlass) || 1))?.price
}

const includedName = (position: RepairPosition) => withNote(nameOf(position), { en: 'included', de: 'enthalten' })
const nameOfRest = (position: RepairPosition) => withNote(nameOf(position), { en: 'difference', de: 'Differenz' })

/** A part that has come with another costs what the user has entered. The oil of a change of oil is filled in once. */
const includedIn = (position: RepairPosition, { costRateFactors }: Contract) => ({
  ...(isSupplyAsListed(position) ? {} : goodsOf(position)),
  ...labourOf(position, hoursOf(position, 0), costRateFactors),
  name: includedName(position),
})

/** Whose surface has that of this part in it, such as the arch of a quarter panel. */
function isPaintedWithPanel(position: RepairPosition, contract: Contract): boolean {
  const panel = panelOf(position)
  const isOfPanel = (other: RepairPosition): boolean =>
    other.repairCode === 'L' && Number(other.processNumber) === panel && isWanted(other)
  return (
    panel !== Number(position.processNumber) &&
    !isPaintEntered(position) &&
    contract.positions.some((other) => isOfPanel(other) && !isLeftUnpainted(other, contract))
  )
}

/** A part is painted once. A defect that needs more of it than those before pays the difference. */
function paintingBeside(position: RepairPosition, contract: Contract): ReturnType<Pricing>[number] {
  if (isPaintedWithPanel(position, contract)) return { name: includedName(position) }
  const own = paintingOf(position, contract)
  const before = levelsPaintedBefore(position, contract).map((level) => paintingOf(position, contract, level))
  if (before.length === 0 || !own.paintHours) return own
  const left = (name: 'paintHours' | 'paintLabor' | 'paintMaterial' | 'paintDiscount'): number =>
    Math.max(0, exact((own[name] ?? 0) - Math.max(...before.map((amounts) => amounts[name] ?? 0))))
  if (left('paintHours') === 0) return { name: includedName(position) }
  return {
    ...own,
    name: nameOfRest(position),
    paintHours: left('paintHours'),
    paintLabor: cents(left('paintLabor')),
    paintMaterial: cents(left('paintMaterial')),
    ...(own.paintDiscount && { paintDiscount: cents(left('paintDiscount')) }),
  }
}

const fromCatalogue: Pricing = (position, contract) => {
  const rates = contract.costRateFactors
  if (isPainting(position)) return [paintingBeside(position, contract)]
  const isIncluded =
    isDoneBefore(position, contract) ||
    isRefittedAsNew(position, contract) ||
    isTakenOffAnyway(position, contract) ||
    isListedToo(position, contract)
  const [part, listed] = [fittedPartOf(position, contract), listedWorkOf(position)]
  const tyre = tyreWorkOf(position, contract)
  const code = position.repairCode === 'R' && position.withPart ? 'E' : (position.repairCode ?? '')
  if (isIncluded || (code === 'E' && comesWithAnother(position, contract))) return [includedIn(position, contract)]
  const price = code === 'E' && part ? part.price : (listed?.price ?? chipMaterialOf(position, contract))
  const ownHours = part?.hours[code] ?? tyre?.hours[code] ?? listed?.hours
  const listedTime = listedHours(isReachedWithAnother(position, contract) ? 0 : ownHours, contract)
  // A second wheel is fitted, too. A typed time is that of all.
  const pieces = code === 'E' && carPartOf(position)?.several ? quantityOf(position) : 1
  const hours = hoursOf(position, listedTime && exact(listedTime * pieces))
  return [{ ...goodsOf(position, price), ...labourOf(position, hours, rates) }]
}

/** What is listed for a part brings its paint along, and a typed line only what is entered there. */
function lacksMaterial({ paintHours, paintMaterial }: Partial<Amounts>, position: RepairPosition, contract: Contract) {
  const isEntered = valueOf(position.lacquerMaterial ?? position.price) !== undefined
  // An Italian result has it by the hour.
  const isOfPart =
    paintRatesOf(contract.costRateFactors).materialMode === materialModes.byCatalogue &&
    profileOf(contract).productVariant !== 'solvenra'
  return Boolean(paintHours) && !paintMaterial && !isEntered && isOfPart
}

const withoutMaterial = { en: 'without paint material', de: 'ohne Lackmaterial' }

/** A typed line keeps the price that it had as another kind of work, where nobody sees it. */
const typed: Pricing = (position, contract) => {
  if (lacksItsPart(position, contract))
    return [{ name: withNote(nameOf(position), { en: 'only with the new part', de: 'nur mit dem neuen Teil' }) }]
  const hasPrice =
    isPainting(position) || ['E', '/', 'R', 'N'].includes(position.repairCode ?? '') || isFlatWithMaterial(position)
  const priced = fromCatalogue(hasPrice ? position : { ...position, price: null }, contract)
  return priced.map((line) =>
    lacksMaterial(line, position, contract) ? { ...line, name: withNote(nameOf(position), withoutMaterial) } : line,
  )
}

/** The time is that of one piece, like the price. No pieces cost nothing. */
const byPiece: Pricing = (position, contract) => {
  if (position.amount === 0) return [{ quantity: 0 }]
  const hours = nearestUnit(exact(hoursOf(position) * quantityOf(position)), contract)
  return [{ ...goodsOf(position), ...labourOf(position, hours, contract.costRateFactors) }]
}

/**
 * One amount, from which the position's discount is taken off. Where the user has entered the firm's price or its work, these stand in
 * place of the listed price.
 */
const byOutsideFirm: Pricing = (position, { costRateFactors: rates }) => {
  const { labor = 0 } = labourOf(position, hoursOf(position), rates)
  const isOwnWork = position.manualWorkTime === entered.totalTime || position.manualWorkTime === entered.flatWage
  const goods = goodsOf(position, isOwnWork ? 0 : outsideWorkOf(position)?.price, true)
  if (!labor) return [goods]
  const { quantity = 1, unitPrice: piece = 0 } = goods
  const [full, discount] = [cents(cents(piece * quantity) + labor), discountOf(position)]
  // Work alone has no price of a piece.
  return [{ unitPrice: piece || discount ? full : 0, additional: cents(full - percentOf(full, discount)) }]
}

const goodwill: Pricing = (position, { costRateFactors: rates }) => [labourOf(position, hoursOf(position), rates)]

function planWork(position: RepairPosition, contract: Contract): ReturnType<Pricing>[number] {
  const [whole, left] = [planHours[Number(position.processNumber)], planHoursLeft(position, contract)]
  const work = labourOf(position, hoursOf(position, listedHours(left, contract)), contract.costRateFactors)
  return left === whole ? work : { ...work, name: left ? nameOfRest(position) : includedName(position) }
}

/** By its role in the plan: the plan itself, a material, work at extra cost. All other work is included or free. */
const maintenance: Pricing = (position, contract) => {
  const rates = contract.costRateFactors
  const [part, listed] = [fittedPartOf(position, contract), listedWorkOf(position)]
  const byRole: Record<number, ReturnType<Pricing>[number] | undefined> = {
    1: planWork(position, contract),
    2: goodsOf(position, part?.price),
    3: labourOf(
      position,
      hoursOf(position, listedHours(part?.hours[position.repairCode ?? ''] ?? listed?.hours, contract)),
      rates,
    ),
  }
  return [byRole[Number(position.location)] ?? {}]
}

const hail: Pricing = (position, contract) => {
  if (position.repairCode === 'I') return [dentRepairOf(position, contract)]
  return isPainting(position) ? hailPaintOf(position, contract) : fromCatalogue(position, contract)
}

/** What has a price or time of its own in a list is done once for all defects of a condition report. */
const once =
  (pricing: Pricing): Pricing =>
  (position, contract) =>
    isDoneBefore(position, contract) ? [{ name: includedName(position) }] : pricing(position, contract)

const inBlock =
  (block: Block, pricing: Pricing): Pricing =>
  (position, contract) =>
    pricing(position, contract).map((line) => ({ ...line, block }))

const nothing: Pricing = () => []

const pricings: Record<InputType, Pricing> = {
  1: fromCatalogue, // chosen in a drawing
  2: typed,
  3: fromCatalogue, // additional work
  4: nothing, // takes out what the calculation would add
  5: fromCatalogue, // added by the calculation
  6: inBlock('maintenance', once(maintenance)),
  7: inBlock('hail', hail),
  8: nothing, // not allowed
  10: correctionLinesOf, // added to an Italian result
  11: (position, contract) =>
    // On a part it costs what the user has entered.
    (wholeCarWorkOf(position) ? once(byOutsideFirm) : byOutsideFirm)(position, contract),
  12: byOutsideFirm, // painting
  13: once(byPiece), // from the list of work with supplies
  14: once(byPiece), // refurbishing
  15: typed, // in the claims-management host
  17: inBlock('goodwill', goodwill),
}

export const noAmounts: Amounts = {
  quantity: 1,
  unitPrice: 0,
  parts: 0,
  additional: 0,
  hours: 0,
  wage: 0,
  labor: 0,
  paintHours: 0,
  paintWage: 0,
  paintLabor: 0,
  paintMaterial: 0,
}

/** Work that may turn out to be needed, of whatever kind. */
function possibleBlockOf({ repairCode, isExtensionPos }: RepairPosition): Block | undefined {
  if (repairCode === 'R') return 'risk'
  return isExtensionPos ? 'extension' : undefined
}

/** The catalogue's number that a position carries is that of the day when it was marked; the equipment may have changed since. */
function partNumberOf(position: RepairPosition, contract: Contract): string | undefined {
  const own = position.partNumber || undefined
  const part = partOf(position)
  const isFromCatalogue = position.repairCode === 'E' && (!own || (part && isListedNumber(part, own)))
  return isFromCatalogue ? fittedPartOf(position, contract)?.partNumber : own
}

/** Risk work says itself whether it includes the part, also when nobody has entered that. */
function withRiskPart(position: RepairPosition, { positions }: Contract): RepairPosition {
  if (position.repairCode !== 'R' || !partOf(position)) return position
  const others = positions.filter(
    (own) => isWanted(own) && Number(own.processNumber) === Number(position.processNumber),
  )
  const codes = others.map(({ repairCode }) => repairCode ?? '')
  return { ...position, withPart: includesPart(position.withPart, codes) }
}

/** What the user has entered as new for old and wear of the new part. */
const ownedAnew = { nfaPercentage: null, wearAge: null, wearMileage: null, wearAdditional: null }

/** Of another supplier, whose number the position has. */
function offerOf(position: RepairPosition, contract: Contract) {
  const part = position.repairCode === 'E' && position.partNumber && partOf(position)
  return part ? alternativesFor(contract, part).find(({ partNumber }) => partNumber === position.partNumber) : undefined
}

/**
 * A part of another supplier is used or new as it is offered, however it was chosen. The user may have ticked that for the maker's part, in whose
 * place it comes.
 */
function withUsedPart(position: RepairPosition, contract: Contract): RepairPosition {
  const offer = offerOf(position, contract)
  if (!offer) return position
  return offer.supplier.isNew ? { ...position, signUsedPart: false } : { ...position, signUsedPart: true, ...ownedAnew }
}

export const atPriceOfMaker = { en: "At the price of the maker's part", de: 'Zum Preis des Originalteils' }

/** Nobody has entered what the used part costs, or that of another supplier, be it as a discount on the maker's new one. */
export function otherPartRemark(position: RepairPosition, contract: Contract): CostLine['remark'] {
  const isAtPriceOfMaker =
    position.repairCode === 'E' &&
    valueOf(position.price) === undefined &&
    discountOf(position) <= 0 &&
    fittedPartOf(position, contract)?.price &&
    !comesWithAnother(position, contract) &&
    !isDoneBefore(position, contract)
  if (!isAtPriceOfMaker) return undefined
  if (position.signUsedPart) return { en: 'Used, at the price of a new part', de: 'Gebraucht, zum Preis des Neuteils' }
  return offerOf(position, contract) && atPriceOfMaker
}

/** Beside the number of the new one, which it has otherwise. */
export const usedPartRemark = (position: RepairPosition, contract: Contract): CostLine['remark'] =>
  position.signUsedPart && position.repairCode === 'E' && !comesWithAnother(position, contract)
    ? { en: 'Used', de: 'Gebraucht' }
    : undefined

/** For who reads the calculation on paper: what the total lacks, or has in place of a price that nobody has entered. */
export function missingOf(position: RepairPosition, contract: Contract): CostLine['remark'] {
  if (lacksPrice(position, contract)) return { en: 'No price', de: 'Preis fehlt' }
  if (lacksTime(position, contract)) return { en: 'No time', de: 'Zeit fehlt' }
  return otherPartRemark(position, contract)
}

/** With a new tyre or rim stands which one, for whoever pays for it or orders it. */
function describedName(position: RepairPosition, contract: Contract, partNumber?: string): CostLine['name'] {
  const name = nameOf(position)
  const part = position.repairCode === 'E' ? partOf(position) : undefined
  const size = part && isListedNumber(part, partNumber ?? '') && rimSizeOf(part.dvn, contract.equipment)
  if (size && !name.typed) return withNote(name, { en: size, de: size })
  const { chosen } = tyreWorkOf(position, contract) ?? {}
  if (!chosen || name.typed || !partNumber?.endsWith(` ${chosen.number}`)) return name
  // Many cars have a second set, which may be the damaged one.
  const described = (type?: string): string => (type ? `${chosen.name}, ${type}` : chosen.name)
  const note = { en: described(chosen.type?.en), de: described(chosen.type?.de) }
  return { ...withNote(name, note), typed: chosen.name }
}

export function linesOf(given: RepairPosition, contract: Contract): CostLine[] {
  const position = withTypedUnits(withUsedPart(withRiskPart(given, contract), contract), contract)
  // The type comes from outside and may be none of ours.
  const pricing = entryOf(pricings, String(position.type)) ?? fromCatalogue
  const partNumber = partNumberOf(position, contract)
  const remark = missingOf(position, contract) ?? usedPartRemark(position, contract)
  return pricing(position, contract).map(({ block = 'common', ...amounts }) => ({
    position,
    block: possibleBlockOf(position) ?? block,
    name: describedName(position, contract, partNumber),
    ...(partNumber && { partNumber }),
    ...(remark && { remark }),
    ...noAmounts,
    ...amounts,
  }))
}
