/** What the vehicle's data say about the part or the work of a position. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import { entryOf } from '../joinTables.ts'
import { additionalWork, listedSupplies, outsideWork, workByPiece } from '../sampleCar/furtherWork.ts'
import { planNameOf } from '../sampleCar/maintenancePlans.ts'
import type { CarPart } from '../sampleCar/parts.ts'
import { dvnsOf } from '../sampleCar/records.ts'
import { carParts, carWork, type PartWork } from '../sampleCar/sampleCar.ts'
import { inputTypes } from '../inputTypes.ts'
import { correctionNames } from './italy/correctionNames.ts'
import { cents } from './money.ts'
import { type Text, inAllLanguages } from '../language.ts'

/** Work that belongs to no part. */
interface ListedWork {
  dvn: number
  textNumber: number
  name: Text
  hours?: number
  price?: number
  workType: number
  workLevel: number
}

export const listedWork: readonly ListedWork[] = additionalWork

export const partOf = ({ processNumber }: RepairPosition): PartWork | undefined => carWork.get(Number(processNumber))

/** What both sides of a pair have in common. */
export function carPartOf(position: RepairPosition): CarPart | undefined {
  const part = partOf(position)
  return part && carParts.get(part.side === 'R' ? part.dvn - 1 : part.dvn)
}

/** The smaller parts that come with a new one. Of a pair each side has those of its own side. */
export function partsWithin(processNumber: number): number[] {
  const side = carWork.get(processNumber)?.side
  const contained = carPartOf({ type: inputTypes.GRAPHICAL, processNumber })?.includes ?? []
  return contained
    .flatMap((left) => dvnsOf(carParts.get(left)!))
    .filter((number) => !side || (carWork.get(number)?.side ?? side) === side)
}

const holders = new Map<number, number[]>()
for (const holder of carWork.keys())
  for (const number of partsWithin(holder)) holders.set(number, [...(holders.get(number) ?? []), holder])

/** The parts that bring this one along when they are new. */
export const partsHolding = (processNumber: unknown): readonly number[] => holders.get(Number(processNumber)) ?? []

/** By the replaced part: the work from the list that it often needs. */
export const offeredWith: Readonly<Record<number, number>> = {
  1170: 99062,
  2060: 99052,
  2090: 99041,
  9020: 99053,
  9090: 99053,
  12130: 99051,
  12131: 99051,
  12140: 99051,
  12141: 99051,
  12170: 99051,
  12171: 99051,
  12180: 99051,
  12181: 99051,
  44910: 99053,
}

/** Optional work that the user has taken has no process number, only that of its text. Renamed, it is known by its part alone. */
export function listedWorkOf(position: RepairPosition): ListedWork | undefined {
  const { type, processNumber, processNameTextNumber, parentProcessNumber, parentRepairCode } = position
  if (!processNumber && processNameTextNumber)
    return listedWork.find(({ textNumber }) => textNumber === processNameTextNumber)
  const isTaken = type === inputTypes.MANUAL && parentRepairCode === 'E'
  const number = Number(processNumber) || (isTaken && offeredWith[Number(parentProcessNumber)])
  return listedWork.find(({ dvn }) => dvn === number)
}

const { ADDITIONAL, MAINTENANCE, EXTERNAL, IFL, TREATMENT, ITALIA_POST_CALC } = inputTypes

/** Whether a position has it as its name, in whichever language it was taken. */
export const isNamed = ({ processName }: RepairPosition, name: Text): boolean =>
  inAllLanguages(name).includes(processName ?? '')

/** Without a part it is known by its description. */
export const outsideWorkOf = (position: RepairPosition) =>
  outsideWork.find(
    ({ dvn, rc, name }) =>
      position.type === EXTERNAL &&
      rc === position.repairCode &&
      (dvn ? dvn === Number(position.processNumber) : isNamed(position, name)),
  )

const workByPieceOf = (position: RepairPosition) =>
  position.type === IFL || position.type === TREATMENT
    ? workByPiece.find(({ name }) => isNamed(position, name))
    : undefined

/** The price of one piece may come from a typed total. */
function inCents(price: unknown): number | undefined {
  const value = valueOf(price)
  return value === undefined ? undefined : cents(value)
}

/** Polishing, transport and the like, as the list has it. Who enters another time, price or quantity means a piece of it. */
export function wholeCarWorkOf(position: RepairPosition): Text | undefined {
  const listed = workByPieceOf(position) ?? outsideWorkOf(position)
  const isAsListed =
    (listed?.rc === 'N' || listed?.rc === 'A') &&
    valueOf(position.time) === listed.hours &&
    inCents(position.workFlatRate ?? position.price) === inCents(listed.price) &&
    Number(position.amount ?? 1) === 1
  return isAsListed ? listed.name : undefined
}

/** The oil that was chosen for a service or a change of oil gives the position its name. */
const supplyOf = (position: RepairPosition) =>
  position.type === MAINTENANCE || position.type === ADDITIONAL
    ? listedSupplies.find(({ name }) => isNamed(position, name))
    : undefined

/** A change of oil as the list has it. Who enters another price or quantity means more than that. */
export function isSupplyAsListed(position: RepairPosition): boolean {
  const { amount = position.amount, price } = supplyOf(position) ?? {}
  return price !== undefined && inCents(position.price) === inCents(price) && amount === position.amount
}

const sides = { L: { en: ' left', de: ' links' }, R: { en: ' right', de: ' rechts' } }

function partNameOf(position: RepairPosition): Text | undefined {
  const part = partOf(position)
  const side = part?.side && sides[part.side]
  return part && { en: part.english + (side?.en ?? ''), de: part.german + (side?.de ?? '') }
}

const listedNameOf = (position: RepairPosition): Text | undefined =>
  (position.type === ITALIA_POST_CALC && entryOf(correctionNames, position.partNumber ?? '')) ||
  (supplyOf(position)?.name ??
    outsideWorkOf(position)?.name ??
    workByPieceOf(position)?.name ??
    partNameOf(position) ??
    listedWorkOf(position)?.name)

export const asTyped = (typed: string): Text => ({ en: typed, de: typed, typed })

export function nameOf(position: RepairPosition): Text {
  const stored = position.processName ?? ''
  // The oil of a plan has the number of the work that changes it.
  if (position.type === MAINTENANCE && stored)
    return planNameOf(stored) ?? supplyOf(position)?.name ?? { en: stored, de: stored }
  const listed = listedNameOf(position)
  if (!listed) return asTyped(stored)
  // The pages also mark names of the catalogue so, to keep them.
  return position.isManualName && stored && !isNamed(position, listed) ? asTyped(stored) : listed
}

/** Somebody has described it in his own words, and for no part, so that it can stand for any work. */
export const isOwnWork = (position: RepairPosition): boolean =>
  !carPartOf(position) && nameOf(position).typed !== undefined
