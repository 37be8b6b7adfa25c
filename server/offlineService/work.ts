/** The changes that the part selection sends, from a phone or from its web page. */
import { isDeepStrictEqual } from 'node:util'
import type { ModificationsRecord, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { isItalian } from '../calculation/calculate.ts'
import { endAlternative, losesAlternative } from '../calculation/chosenAlternatives.ts'
import { inputTypes } from '../inputTypes.ts'
import { isPainting } from '../calculation/paint.ts'
import { fromScaleOf } from '../calculation/paintLevels.ts'
import { breaksLimits } from '../costRates/limits.ts'
import { withRates, type CostRates } from '../costRates/rates.ts'
import { withSharedPaint } from '../costRates/sharedPaint.ts'
import { fromForm } from '../costRates/timeUnits.ts'
import { Refusal } from '../handler.ts'
import { isRecord } from '../records.ts'
import { repairToAskFor, stillToAsk } from '../sampleCar/fittedParts.ts'
import { profileOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import type { Contract } from '../contracts/contract.ts'
import { changeContract, findContract, recalculateContract } from './contracts.ts'
import { passEquipmentToCase } from './followVehicle.ts'

/** A missing member was not changed. */
export interface SentWork {
  positionsData?: ModificationsRecord | null
  /** The paint method by whose scale the levels of these positions are meant. */
  lacquerMethod?: string | null
  /** An empty text takes the number away. */
  lacquerExtWorkNumber?: string | null
  goodwillSelection?: object | null
  orderComment?: string | null
  processComments?: Record<string, { dvn: number | string; dvnText: string }> | null
  /** The groups of cost rates that the part selection knows, null for those that the contract lacks. */
  activityRelatedData?: Record<string, unknown> | null
  /** All cost rates, as their form has them. */
  costRateFactors?: CostRates | null
  /** The garage that these rates come from, which tells them from typed ones. */
  repDbData?: Contract['repDbData']
  tiresData?: { axles?: Contract['tires'] } | null
  equipmentData?: { selected: number[]; deselected: number[] } | null
  /** Processes for which the device has no answer about the equipment. Most depend on none. */
  unaskedRepairs?: string[] | null
  /** Whoever has entered the work wants paint to come with it by itself. */
  lacquerAutomatics?: boolean | null
}

/** Of the positions chosen in a drawing there is one for each part and kind of work. */
const { GRAPHICAL } = inputTypes

export const isSameWork = (a: RepairPosition, b: RepairPosition): boolean =>
  a.type === GRAPHICAL && b.type === GRAPHICAL && a.processNumber === b.processNumber && a.repairCode === b.repairCode

/**
 * A device sends its work again when no answer comes, and the first sending may arrive after the second. What stands in the contract is
 * then the newer one.
 */
export function withoutRepeated({ positions }: Contract, work: ModificationsRecord): ModificationsRecord {
  const stored = positions.filter(({ lnr }) => !work.removed.includes(lnr!))
  return { ...work, added: work.added.filter((position) => !stored.some((other) => isSameWork(other, position))) }
}

/** A changed record replaces the whole old one: a cleared value is simply not in it. */
function merge<Item extends { lnr?: number | null }>(
  contract: Contract,
  stored: Item[],
  removed: readonly number[],
  modified: readonly Item[],
  added: readonly Item[],
): Item[] {
  const changed = new Map(modified.map((item) => [item.lnr, item]))
  const kept = stored.filter(({ lnr }) => !removed.includes(lnr!)).map((item) => changed.get(item.lnr) ?? item)
  return [...kept, ...added.map((item) => ({ ...item, lnr: (contract.lastNumber += 1) }))]
}

/** The parts of the catalogue that have a position of these codes. */
const partsWith = (positions: readonly RepairPosition[], isMeant: (position: RepairPosition) => boolean): Set<number> =>
  new Set(
    positions.filter((own) => own.type === GRAPHICAL && isMeant(own)).map(({ processNumber }) => Number(processNumber)),
  )

const isPaintedWork = ({ repairCode }: RepairPosition): boolean => repairCode === 'E' || repairCode === 'I'

/** Work that is new to a part brings its paint along. Whoever then takes the paint away wants none. */
function paintedPartsAfter({ paintedParts = [], positions }: Contract, before: RepairPosition[], isWanted: boolean) {
  const [worked, workedBefore] = [partsWith(positions, isPaintedWork), partsWith(before, isPaintedWork)]
  const [painted, paintedBefore] = [partsWith(positions, isPainting), partsWith(before, isPainting)]
  const added = isWanted ? [...worked].filter((part) => !workedBefore.has(part)) : []
  const isUnpainted = (part: number): boolean => paintedBefore.has(part) && !painted.has(part)
  return [...new Set([...paintedParts, ...added])].filter((part) => worked.has(part) && !isUnpainted(part))
}

function takePositions(contract: Contract, work: ModificationsRecord, addsPaint: boolean): void {
  const before = contract.positions
  contract.positions = merge(contract, before, work.removed, work.modified, work.added)
  for (const position of work.modified) {
    const stored = before.find(({ lnr }) => lnr === position.lnr)
    // A discount that is back says that the maker's part was chosen.
    const hasDiscountBack = isItalian(contract) && !position.formerDiscount && stored?.formerDiscount
    if (hasDiscountBack || (stored && losesAlternative(contract, stored, position.partNumber)))
      endAlternative(contract, position)
  }
  const paintedParts = paintedPartsAfter(contract, before, addsPaint)
  if (paintedParts.length > 0 || contract.paintedParts) contract.paintedParts = paintedParts
  contract.italiaOverwrites = merge(
    contract,
    contract.italiaOverwrites,
    work.italiaOverwritesRemoved,
    work.italiaOverwritesModified,
    work.italiaOverwritesAdded,
  )
}

/** What was answered for new parts, or left open on the device, holds for whoever calculates. */
function noteUnasked(contract: Contract, added: RepairPosition[], unasked: string[]): void {
  const processes = added.flatMap(({ processNumber, repairCode }) =>
    repairCode === 'E' ? (repairToAskFor(Number(processNumber)) ?? []) : [],
  )
  if (processes.length === 0) return
  const others = contract.unaskedRepairs?.filter((process) => !processes.includes(process)) ?? []
  contract.unaskedRepairs = [...others, ...processes.filter((process) => unasked.includes(process))]
}

/** The part selection has no say in the locks. */
function withSentRates(contract: Contract, sent: Record<string, unknown>): CostRates {
  const factors = Object.entries(sent).flatMap(([name, factor]) => {
    if (!name.endsWith('Factor') || !isRecord(factor)) return []
    const { blockedPositions: _locks, ...rates } = factor
    return [[name, rates]]
  })
  return withSharedPaint(contract, withRates(contract.costRateFactors, Object.fromEntries(factors) as CostRates))
}

export const hasLockedRates = (contract: Contract, { activityRelatedData }: SentWork): boolean =>
  Boolean(activityRelatedData && breaksLimits(contract, withSentRates(contract, activityRelatedData)))

/** Changes the record that it is given, and stores nothing. */
export function takeOver(contract: Contract, work: SentWork): void {
  const { positionsData, orderComment, processComments, activityRelatedData, tiresData, equipmentData } = work
  if (hasLockedRates(contract, work)) throw new Refusal(422, { error: 'The rate set does not allow a changed rate.' })
  // First the rates: they may bring another paint method, on whose scale the new work has to be.
  if (work.costRateFactors) contract.costRateFactors = fromForm(work.costRateFactors)
  if (work.repDbData) contract.repDbData = work.repDbData
  if (activityRelatedData) contract.costRateFactors = withSentRates(contract, activityRelatedData)
  if (positionsData) {
    const fitting = fromScaleOf(work.lacquerMethod, contract, positionsData)
    takePositions(contract, fitting, work.lacquerAutomatics === true)
    noteUnasked(contract, positionsData.added, work.unaskedRepairs ?? [])
  }
  if (tiresData?.axles) contract.tires = tiresData.axles
  if (equipmentData) {
    const { selected, deselected } = equipmentData
    const kept = contract.equipment.filter((number) => !deselected.includes(number))
    contract.equipment = [...new Set([...kept, ...selected])]
    contract.unaskedRepairs &&= stillToAsk(contract.unaskedRepairs, [...selected, ...deselected])
  }
  if (typeof work.lacquerExtWorkNumber === 'string') contract.lacquerExtWorkNumber = work.lacquerExtWorkNumber
  if (work.goodwillSelection) contract.goodwillSelection = work.goodwillSelection
  if (typeof orderComment === 'string') contract.orderComment = orderComment
  for (const { dvn, dvnText } of Object.values(processComments ?? {})) contract.comments[dvn] = dvnText
}

const hasLists = (record: unknown, names: string[], isItem: (item: unknown) => boolean): boolean =>
  isRecord(record) && names.map((name) => record[name]).every((list) => Array.isArray(list) && list.every(isItem))

const isNumber = (value: unknown): boolean => typeof value === 'number'

export const isEquipmentData = (value: unknown): boolean => hasLists(value, ['selected', 'deselected'], isNumber)

const shapes: Record<string, (value: unknown) => boolean> = {
  positionsData: (value) =>
    hasLists(value, ['added', 'modified', 'italiaOverwritesAdded', 'italiaOverwritesModified'], isRecord) &&
    hasLists(value, ['removed', 'italiaOverwritesRemoved'], isNumber),
  activityRelatedData: isRecord,
  costRateFactors: (value) => isRecord(value) && Object.values(value).every((factor) => !factor || isRecord(factor)),
  tiresData: isRecord,
  equipmentData: isEquipmentData,
  unaskedRepairs: Array.isArray,
}

export const isWork = (value: unknown): boolean =>
  isRecord(value) &&
  Object.entries(shapes).every(([name, isSound]) => (value[name] ?? null) === null || isSound(value[name]))

/** The work in the form of a web page, where each record is a JSON text. */
export function workIn(parameters: URLSearchParams): SentWork {
  function read(name: string): unknown {
    const value: unknown = JSON.parse(parameters.get(name) || 'null')
    if (value !== null && !shapes[name]!(value)) throw new TypeError(name)
    return value
  }
  try {
    const records = Object.fromEntries(Object.keys(shapes).map((name) => [name, read(name)]))
    return { ...records, lacquerExtWorkNumber: parameters.get('lacquerExtWorkNumber') }
  } catch {
    throw new Refusal(400, { error: 'The changes could not be read.' })
  }
}

/** Stores work in a contract. Changed wages go into its case at once, the amounts with `recalculate`. */
export function saveWork(store: Store, id: unknown, work: SentWork, { recalculate = false } = {}): Contract {
  const stored = findContract(store, id)
  const changed = structuredClone(stored)
  takeOver(changed, work)
  if (!isDeepStrictEqual(stored, changed)) {
    if (profileOf(stored).readOnly) throw new Refusal(423, { error: 'The contract is read-only.' })
    passEquipmentToCase(
      store,
      stored,
      changeContract(store, id, (contract) => Object.assign(contract, changed)),
    )
  }
  return recalculate ? recalculateContract(store, id) : findContract(store, id)
}
