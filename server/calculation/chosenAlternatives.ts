import { endTyped, typedOver } from '../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import { discountWith } from '../../www/zod/zaziduvarureriv/model/partDiscountFormula.ts'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../contracts/contract.ts'
import { alternativesOf, type AlternativePart } from '../sampleCar/alternatives.ts'
import type { PartWork } from '../sampleCar/partWork.ts'
import { partOf } from './catalogue.ts'
import { partFor, type PartInputs } from './contractParts.ts'
import { isDoneBefore } from './earlierDefects.ts'
import { comesWithAnother, isWanted } from './relatedWork.ts'
import { isTyre } from './tyres.ts'

/** Tyres are chosen by their size and make. */
export const alternativesFor = (contract: PartInputs, part: PartWork): AlternativePart[] =>
  isTyre({ processNumber: part.dvn }) ? [] : alternativesOf(partFor(contract, part))

/** The part in whose place another may come. There is none where the user has set a price, or the part comes with another. */
function replaceablePart(position: RepairPosition, contract: Contract): PartWork | undefined {
  if (comesWithAnother(position, contract) || isDoneBefore(position, contract)) return undefined
  const price = typedOver(position, contract).price ?? position.price ?? null
  return position.repairCode === 'E' && price === null ? (partOf(position) ?? undefined) : undefined
}

const enteredByHand = {
  supplier: { name: '', manufacturer: '', isNew: true },
  origin: { en: 'entered by hand', de: 'von Hand eingetragen' },
}

/** What can take the place of a position's part: the suppliers' offers, and what the user has typed in the result with alternatives. */
export function offersFor(position: RepairPosition, contract: Contract): AlternativePart[] {
  const part = replaceablePart(position, contract)
  if (!part) return []
  const offers = alternativesFor(contract, part)
  const typed = contract.typedAlternatives?.[part.dvn]
  if (!typed) return offers
  const isSame = ({ partNumber }: AlternativePart): boolean => partNumber === typed.partNumber
  return offers.some(isSame)
    ? offers.map((offer) => (isSame(offer) ? { ...offer, ...typed } : offer))
    : [...offers, { ...enteredByHand, ...typed }]
}

const compact = (partNumber: string): string => partNumber.replaceAll(' ', '')

/**
 * Another part or price for a position in the result with alternatives, which leaves the position as it is. False where that is none of
 * an alternative, and so the position's own.
 */
export function changeAlternative(
  contract: Contract,
  position: RepairPosition,
  partNumber: string | null,
  price: number | null,
): boolean {
  const part = replaceablePart(position, contract)
  if (!part || isTyre(position)) return false
  const { chosenAlternatives = [], optimisation } = contract
  const own = partFor(contract, part)
  const offers = offersFor(position, contract)
  const others = chosenAlternatives.filter((chosen) => offers.every((offer) => offer.partNumber !== chosen))
  const isOwn = partNumber === null || compact(partNumber) === compact(own.partNumber)
  if (isOwn && others.length === chosenAlternatives.length) return false
  const offer = offers.find((one) => one.partNumber === partNumber)
  if (!isOwn && !offer && price === null) return false
  if (!isOwn && price !== null && price !== offer?.price)
    contract.typedAlternatives = { ...contract.typedAlternatives, [part.dvn]: { partNumber, price } }
  contract.chosenAlternatives = isOwn ? others : [...others, partNumber]
  if (optimisation) {
    const kept = optimisation.keptParts.filter((one) => one !== own.partNumber)
    optimisation.keptParts = isOwn ? [...kept, own.partNumber] : kept
  }
  return !isOwn || price === null || price === own.price
}

/** For the part that is chosen in its place. */
export const endAlternative = (contract: Contract, position: RepairPosition): boolean =>
  changeAlternative(contract, { ...position, partNumber: null, price: null }, null, null)

/** Whether the position has an alternative, as after its order, that another part is about to replace. */
export const losesAlternative = (
  { chosenAlternatives = [] }: Contract,
  { partNumber }: RepairPosition,
  next: string | null | undefined,
): boolean => Boolean(partNumber) && partNumber !== next && chosenAlternatives.includes(partNumber!)

/** The positions with the chosen alternatives in place of the maker's parts. */
export function withAlternatives(contract: Contract): RepairPosition[] {
  return contract.positions.map((position) => {
    const chosen = offersFor(position, contract).find(({ partNumber }) =>
      contract.chosenAlternatives?.includes(partNumber),
    )
    if (!chosen) return position
    const { partNumber, price } = chosen
    return { ...position, partNumber, price }
  })
}

/** Parts to which nobody has looked for the alternatives that are offered: marked since, or beside glass that was optimised alone. */
export function unsearchedParts(contract: Contract): RepairPosition[] {
  const { chosenAlternatives = [], optimisation } = contract
  if (!optimisation || chosenAlternatives.length === 0) return []
  return contract.positions.filter((position) => {
    const part = isWanted(position) ? partOf(position) : undefined
    const own = part && partFor(contract, part).partNumber
    const offers = offersFor(position, contract).map(({ partNumber }) => partNumber)
    return (
      own !== undefined &&
      offers.length > 0 &&
      !optimisation.keptParts.includes(own) &&
      !offers.some((partNumber) => chosenAlternatives.includes(partNumber))
    )
  })
}

/** To be called before the position gets the part and the price. Null stands for the maker's. */
export function takeDiscountOf(
  partNumber: string | null,
  position: RepairPosition,
  contract: Contract,
  price: number | null = null,
): void {
  if (Object.keys(discountWith(position, partNumber, price)).length === 0) return
  const { discountPercentage: typed } = typedOver(position, contract)
  if (typeof typed === 'number') {
    // "M" is a mark-up.
    Object.assign(position, { discountPercentage: Math.abs(typed), discountType: typed < 0 ? 'M' : 'S' })
    endTyped(position, ['discountPercentage'], contract)
  }
  Object.assign(position, discountWith(position, partNumber, price))
}

/** For an Italian contract, in whose positions the alternatives count. */
export function chooseAlternatives(contract: Contract, partNumbers: string[]): void {
  const before = withAlternatives(contract)
  contract.chosenAlternatives = partNumbers
  const after = withAlternatives(contract)
  contract.positions.forEach((position, index) => {
    const { partNumber = null } = after[index]!
    if ((before[index]!.partNumber ?? null) === partNumber) return
    takeDiscountOf(after[index] === position ? null : partNumber, position, contract)
  })
}

/** An Italian contract as it would be with the maker's parts alone. */
export function withMakersParts(stored: Contract): Contract {
  const contract = structuredClone(stored)
  chooseAlternatives(contract, [])
  return contract
}
