/** Work that a new part brings with it: some counts unless the user takes it out, some only when the user takes it. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { workWithPaint } from '../../www/zod/zaziduvarureriv/controller/positionsController/automaticPaintFormula.ts'
import type { Contract } from '../contracts/contract.ts'
import { valueOf } from '../costRates/rates.ts'
import { paintLevels, repairCodes } from '../sampleCar/records.ts'
import { carPartOf, listedWork, listedWorkOf, offeredWith, outsideWorkOf, partsHolding } from './catalogue.ts'
import { inputTypes } from '../inputTypes.ts'
import { isPainting } from './paint.ts'
import { onScaleOf } from './paintLevels.ts'
import { entered } from './work.ts'

type Implying = Pick<Contract, 'positions' | 'paintedParts' | 'profile' | 'costRateFactors'>

/** By the replaced part: those that must come off and go back on. */
const refittedWith: Record<number, number[]> = { 8010: [8080, 8081], 8020: [8080, 8081] }

/** By the replaced part: the one that may break when it is moved to the new part. */
const endangeredWith: Record<number, number> = { 10010: 10040 }

export const isWanted = ({ type, isExtensionPos }: RepairPosition): boolean =>
  type !== inputTypes.REMOVED && type !== inputTypes.PM_NOTALLOWED && !isExtensionPos

const isNewPart = (position: RepairPosition): boolean => position.repairCode === 'E' && isWanted(position)

export const replacedParts = (positions: readonly RepairPosition[]): number[] =>
  positions.filter(isNewPart).map(({ processNumber }) => Number(processNumber))

type Replacing = Pick<Contract, 'positions' | 'replacedElsewhere'>

/** Those of the other defects of a condition report, too. */
export const allReplacedParts = ({ positions, replacedElsewhere = [] }: Replacing): number[] => [
  ...replacedElsewhere,
  ...replacedParts(positions),
]

export function comesWithAnother({ processNumber }: RepairPosition, contract: Replacing): boolean {
  const holding = partsHolding(processNumber)
  return holding.length > 0 && allReplacedParts(contract).some((number) => holding.includes(number))
}

/** By the part: those for whose replacement it comes off anyway. All are of the left side. */
const reachedWith: Record<number, number[]> = {
  5150: [5140],
  6150: [6140],
  12070: [12110, 12120, 12130],
  12110: [12120, 12130],
  12120: [12130],
  12150: [12140],
  12160: [12140, 12150],
}

/** Those of its own side. */
function partsReachedWith(position: RepairPosition): number[] {
  const left = carPartOf(position)?.dvn ?? 0
  const toSide = Number(position.processNumber) - left
  return (reachedWith[left] ?? []).map((part) => part + toSide)
}

/** Its listed time is for taking apart what another new part of its side has paid for. */
export function isReachedWithAnother(position: RepairPosition, contract: Replacing): boolean {
  const replaced = allReplacedParts(contract)
  return position.repairCode === 'E' && partsReachedWith(position).some((part) => replaced.includes(part))
}

/** Taking a strut off and fitting it again is within the listed time for its new spring. */
export const isTakenOffAnyway = ({ processNumber, repairCode }: RepairPosition, { positions }: Replacing): boolean =>
  repairCode === 'A' &&
  positions.some(
    (own) => isNewPart(own) && !own.manualWorkTime && partsReachedWith(own).includes(Number(processNumber)),
  )

/** Hours that were chosen from the Italian insurers' table. */
export const hasInsurersTime = ({ italiaTime }: RepairPosition): boolean => valueOf(italiaTime) !== undefined

/**
 * Who replaces a part takes it off and fits the new one; of bolts, only some may be new. The Italian insurers' time for the replacement leaves
 * that to work of its own.
 */
export function isRefittedAsNew(position: RepairPosition, contract: Contract): boolean {
  const { processNumber, repairCode } = position
  if (repairCode !== 'A' || !Number(processNumber) || carPartOf(position)?.several) return false
  const isByInsurers = contract.positions.some(
    (own) => isNewPart(own) && Number(own.processNumber) === Number(processNumber) && hasInsurersTime(own),
  )
  // Its own time from their table counts in their result alone.
  const isOwnWork = isByInsurers && !hasInsurersTime(position)
  return !isOwnWork && allReplacedParts(contract).includes(Number(processNumber))
}

/** By the one rule for paint that comes by itself; not where the user has taken it out. */
function impliedPaint(contract: Implying): RepairPosition[] {
  return (contract.paintedParts ?? []).flatMap((processNumber) => {
    const part = carPartOf({ type: inputTypes.GRAPHICAL, processNumber })
    const codes = contract.positions
      .filter((own) => Number(own.processNumber) === processNumber && (isWanted(own) || isPainting(own)))
      .map(({ repairCode }) => repairCode ?? '')
    const work = part?.paint ? workWithPaint(codes, repairCodes(part)) : null
    if (!work) return []
    const parent = { parentProcessNumber: processNumber, parentRepairCode: work }
    const crossSeries = contract.positions.some(
      (own) => own.crossSeries && Number(own.processNumber) === processNumber && own.repairCode === work,
    )
    const paint = { type: inputTypes.AUTOMATIC, processNumber, repairCode: 'L', lacquerLevel: paintLevels[work] }
    return [{ ...onScaleOf(contract, paint), ...parent, ...(crossSeries && { crossSeries }) }]
  })
}

/** A part is refitted once, and not at all when the user has refitted it, replaced it or taken this work out. */
function impliedRefitting(positions: readonly RepairPosition[]): RepairPosition[] {
  const replaced = replacedParts(positions)
  const named = positions
    .filter(({ repairCode, isExtensionPos }) => repairCode === 'A' && !isExtensionPos)
    .map(({ processNumber }) => Number(processNumber))
  const settled = new Set([...replaced, ...named])
  const parents = new Map(replaced.flatMap((parent) => (refittedWith[parent] ?? []).map((part) => [part, parent])))
  return [...parents]
    .filter(([part]) => !settled.has(part))
    .map(([processNumber, parentProcessNumber]) => ({
      type: inputTypes.AUTOMATIC,
      processNumber,
      repairCode: 'A',
      parentProcessNumber,
      parentRepairCode: 'E',
    }))
}

export const impliedPositions = (contract: Implying): RepairPosition[] => [
  ...impliedRefitting(contract.positions),
  ...impliedPaint(contract),
]

/** Each as the position that taking it makes. */
export function optionalPositions(positions: readonly RepairPosition[]): RepairPosition[] {
  const parents = new Map(replacedParts(positions).map((parent) => [offeredWith[parent], parent]))
  const wanted = positions.filter(isWanted)
  const taken = new Set(wanted.map((own) => outsideWorkOf(own)?.insteadOf ?? listedWorkOf(own)?.dvn))
  return listedWork
    .filter(({ dvn }) => parents.has(dvn) && !taken.has(dvn))
    .map(({ dvn, textNumber }) => ({
      type: inputTypes.MANUAL,
      repairCode: 'E',
      processNameTextNumber: textNumber,
      parentProcessNumber: parents.get(dvn),
      parentRepairCode: 'E',
    }))
}

/** The new parts that need the optional work which was taken along with one of them. Undefined for any other work. */
export function partsNeeding(
  position: RepairPosition,
  positions: readonly RepairPosition[],
): RepairPosition[] | undefined {
  const { type, processNumber, parentProcessNumber, parentRepairCode } = position
  const work = offeredWith[Number(parentProcessNumber)]
  const isTaken = type === inputTypes.MANUAL && !Number(processNumber) && parentRepairCode === 'E' && work !== undefined
  return isTaken
    ? positions.filter((own) => isNewPart(own) && offeredWith[Number(own.processNumber)] === work)
    : undefined
}

/** Whether it was taken along with a new part that is not replaced after all, nor another that needs the same work. */
export const lacksItsPart = (position: RepairPosition, { positions }: Pick<Contract, 'positions'>): boolean =>
  partsNeeding(position, positions)?.length === 0

/** Whether the user has taken the same work from the list, too, as he may while the new part is given up. */
export const isListedToo = (position: RepairPosition, { positions }: Pick<Contract, 'positions'>): boolean =>
  partsNeeding(position, positions) !== undefined &&
  positions.some((own) => own.type === inputTypes.ADDITIONAL && listedWorkOf(own) === listedWorkOf(position))

/** Possible extensions that the calculation names by itself, until the part is replaced, marked as a risk or taken out. */
export function suggestedPositions(positions: readonly RepairPosition[]): RepairPosition[] {
  const settled = positions
    .filter(({ repairCode }) => repairCode === 'E' || repairCode === 'R')
    .map(({ processNumber }) => Number(processNumber))
  return [...new Set(replacedParts(positions).flatMap((parent) => endangeredWith[parent] ?? []))]
    .filter((part) => !settled.includes(part))
    .map((processNumber) => ({ type: inputTypes.AUTOMATIC, processNumber, repairCode: 'E', isExtensionPos: true }))
}

/** What the user expects beyond the time or the flat amount of a position, each as a position of its own. */
export function extensionPositions(positions: readonly RepairPosition[]): RepairPosition[] {
  return positions.filter(isWanted).flatMap((position) => {
    const { manualWorkTime, extensionTime, extensionPrice } = position
    const isFlat = manualWorkTime === entered.flatWage || manualWorkTime === entered.flatWithMaterial
    if (!(isFlat ? extensionPrice : extensionTime)) return []
    const extension = isFlat
      ? { manualWorkTime: entered.flatWithMaterial, price: extensionPrice }
      : { manualWorkTime: entered.totalTime, time: extensionTime, price: 0 }
    return { ...position, amount: 1, discountPercentage: null, isExtensionPos: true, ...extension }
  })
}
