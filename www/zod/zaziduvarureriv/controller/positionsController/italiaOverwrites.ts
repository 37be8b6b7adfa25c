import { isAbsent } from '../../../global/values.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { enumItaliaDiscountType } from '../../enum/italiaDiscountType.ts'
import { flatWage, flatWithMaterial, totalTime } from '../../model/commonFieldData/workTimeKinds.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, ItaliaOverwrite, Maybe, RepairCode, RepairPosition } from '../../model/records.ts'

const times = ['timeSR', 'timeLA', 'timeVE', 'timeME'] as const
const discountData = ['discount', 'discountType'] as const
const partData = ['partPrice', 'partNumber', ...discountData, 'discountAsterisk'] as const
export const overwrittenValues = [...times, ...partData]
/** The times that belong to a repair code. */
const timesOfCode: Readonly<Record<RepairCode, readonly string[]>> = {
  A: ['timeSR'],
  L: ['timeVE'],
  M: ['timeVE'],
  C: ['timeVE'],
  I: ['timeSR', 'timeLA', 'timeME'],
  E: ['timeSR', 'timeLA', 'timeME'],
}

/** Rows with a part are found by the part, the others by their description; 0 is no part and finds nothing. */
const matches = (overwrite: ItaliaOverwrite, dvn: Maybe<Dvn>, description: Maybe<string>): boolean =>
  isAbsent(dvn)
    ? !overwrite.processNumber && (overwrite.description ?? null) === (description ?? null)
    : Number(dvn) !== 0 && Number(overwrite.processNumber) === Number(dvn)

/** A row is known by its part, else by its Italian number, else by its description, else by its part number. */
function keyOf({ processNumber, partNoItalia, side, description, partNumber }: ItaliaOverwrite): string {
  const italian = String(partNoItalia ?? '').trim()
  if (processNumber) return italian === 'NI' ? `included ${processNumber} ${description}` : `part ${processNumber}`
  if (italian) return `italian ${italian} ${side ?? ''}`
  return description ? `line ${description}` : `number ${partNumber} ${side ?? ''}`
}

export const isSameRow = (a: ItaliaOverwrite, b: ItaliaOverwrite): boolean => keyOf(a) === keyOf(b)

export const indexOfItaliaOverwrite = (dvn: Maybe<Dvn>, description: Maybe<string>): number =>
  (positionsData.italiaOverwrites ?? []).findLastIndex((overwrite) => matches(overwrite, dvn, description))

const isSet = (overwrite: ItaliaOverwrite, member: string): boolean => (overwrite[member] ?? '') !== ''

/** Clears the members when any of them is set. */
function clear(overwrite: ItaliaOverwrite, members: readonly string[]): boolean {
  const hadValue = members.some((member) => isSet(overwrite, member))
  if (hadValue) for (const member of members) overwrite[member] = null
  return hadValue
}

const liveOverwrites = (): ItaliaOverwrite[] =>
  (positionsData.italiaOverwrites ?? []).filter(({ internalState }) => internalState !== positionsData.STATE_REMOVED)

/** Drops what the user overwrote in the result for a repair code that is gone; "*" drops the whole row. */
export function removeFromItaliaOverwrite(
  dvn: Maybe<Dvn>,
  description: Maybe<string>,
  repairCode: Maybe<RepairCode>,
  removePartData?: boolean,
): void {
  const found = liveOverwrites().filter((overwrite) => matches(overwrite, dvn, description))
  for (const overwrite of found) overwrite.internalState = positionsData.STATE_MODIFIED
  const overwrite = found.at(-1)
  if (!overwrite) return

  const code = repairCode ?? ''
  const timesCleared = clear(overwrite, timesOfCode[code] ?? [])
  const partCleared = Boolean(removePartData) && ['I', 'E'].includes(code) && clear(overwrite, partData)
  if (code !== '*' && !timesCleared && !partCleared) return
  const isEmpty = !overwrittenValues.some((member) => isSet(overwrite, member))
  if (code === '*' || isEmpty) overwrite.internalState = positionsData.STATE_REMOVED
}

/** The correction whose time the result takes off, and shows as less than nothing. */
const deduction = 'B0004'

const mechanicsAndElectrics: readonly unknown[] = [1, 3]

/** Where a repair code has several times, or none of its own, the trade decides. */
function timeMemberOf({ repairCode, workType }: Partial<RepairPosition>): string {
  const own = timesOfCode[repairCode ?? ''] ?? []
  if (own.length === 1) return own[0]!
  return mechanicsAndElectrics.includes(workType) ? 'timeME' : 'timeLA'
}

interface OverwrittenValue {
  /** Of the position. */
  member: string
  value: number
  /** Lets the position's own value count again. */
  end(): void
}

const overwriteOf = ({ type, partNumber, processNumber }: Partial<RepairPosition>): ItaliaOverwrite | undefined =>
  liveOverwrites().findLast((own) =>
    type === inputTypes.ITALIA_POST_CALC ? own.partNoItalia === partNumber : matches(own, processNumber ?? 0, null),
  )

/** Further work on a replaced or repaired part, such as a coating, only adds to the time that the row has for both. */
const isMainWork = ({ repairCode, processNumber }: Partial<RepairPosition>): boolean =>
  'EI/ALMC'.includes(repairCode ?? '-') ||
  !['E', 'I', '/'].some((code) => positionsData.getPositionByDvnAndRc(processNumber ?? 0, code))

/** Where the row of a position holds what the position has under these names. */
function placesOf(position: Partial<RepairPosition>): Record<string, readonly string[]> {
  if (position.type === inputTypes.ITALIA_POST_CALC) return { time: [timeMemberOf(position)], price: ['partPrice'] }
  return {
    ...(isMainWork(position) && { italiaTime: [timeMemberOf(position)] }),
    ...(position.repairCode === 'E' && { price: ['partPrice'], discountPercentage: discountData }),
  }
}

function endIn(overwrite: ItaliaOverwrite, members: readonly string[]): void {
  if (clear(overwrite, members)) overwrite.internalState = positionsData.STATE_MODIFIED
}

/** What was typed in the result over the time, price and discount of a position. */
export function overwrittenValuesOf(position: Partial<RepairPosition>): OverwrittenValue[] {
  const overwrite = overwriteOf(position)
  if (!overwrite) return []
  return Object.entries(placesOf(position)).flatMap(([member, own]) => {
    const value = overwrite[own[0]!]
    const isSurcharge = member === 'discountPercentage' && overwrite.discountType === enumItaliaDiscountType.M
    const sign = isSurcharge || position.partNumber === deduction ? -1 : 1
    return typeof value === 'number' ? { member, value: sign * value, end: () => endIn(overwrite, own) } : []
  })
}

/** The part number that was typed in the result; none when the position's own counts. */
export function overwrittenPartNumberOf(position: RepairPosition): { partNumber: string; end(): void } | undefined {
  const overwrite = position.repairCode === 'E' ? overwriteOf(position) : undefined
  const partNumber = overwrite?.partNumber
  if (!overwrite || !partNumber) return undefined
  return { partNumber: String(partNumber), end: () => endIn(overwrite, ['partNumber']) }
}

const hundredths = (value: unknown): number => Math.round(Number(value) * 100)

/** With what was typed over it in the result. */
export function asItCounts(position: RepairPosition): RepairPosition {
  const values = overwrittenValuesOf(position).map(({ member, value }) => [member, value])
  return { ...position, ...Object.fromEntries(values) }
}

/**
 * For values that were entered where the position was shown as it counts. One that was left as the result has it stays there, and is
 * not among those that are given back; one that was changed ends in the result.
 */
export function endOverwritten(stored: RepairPosition, values: Partial<RepairPosition>): Partial<RepairPosition> {
  const change = { ...values }
  for (const { member, value, end } of overwrittenValuesOf(stored)) {
    // The result may hold more decimals than an input shows.
    if (isAbsent(values[member]) || hundredths(values[member]) !== hundredths(value)) end()
    else delete change[member]
  }
  return change
}

/** Else the time of the catalogue would count in the new trade beside the one that was typed in the old one. */
function followTrade(overwrite: ItaliaOverwrite, from: string, to: string): void {
  if (from === to || !isSet(overwrite, from) || isSet(overwrite, to)) return
  Object.assign(overwrite, { [to]: overwrite[from], [from]: null, internalState: positionsData.STATE_MODIFIED })
}

/**
 * The later word holds: what is entered for a position ends what was written over it in the result. Without `now` the position is gone.
 */
export function yieldToPosition(former: RepairPosition, now?: RepairPosition): void {
  const { type, repairCode } = now ?? former
  const isCorrection = type === inputTypes.ITALIA_POST_CALC
  const overwrite = overwriteOf(now ?? former)
  if (!overwrite) return
  if (!now) {
    if (isCorrection) overwrite.internalState = positionsData.STATE_REMOVED
    return
  }
  if (former.repairCode === repairCode && (isCorrection || isMainWork(now)))
    followTrade(overwrite, timeMemberOf(former), timeMemberOf(now))
  const isChanged = (...members: string[]): boolean =>
    members.some((member) => !isAbsent(now[member]) && now[member] !== former[member])
  const hasPrice = isCorrection || repairCode === 'E'
  // The result would count a flat wage beside the time.
  const isOtherWork = Boolean(now.manualWorkTime) && isChanged('manualWorkTime', 'workFlatRate', 'supplementDifficulty')
  const outdated = [
    ...(isOtherWork || isChanged('italiaTime', 'time') ? [timeMemberOf(now)] : []),
    ...(hasPrice && isChanged('price') ? ['partPrice'] : []),
    ...(hasPrice && isChanged('discountPercentage') ? discountData : []),
    ...(hasPrice && isChanged('partNumber') ? ['partNumber'] : []),
  ]
  endIn(overwrite, outdated)
}

/** A time that is chosen later takes the place of a flat amount for the same work. The result would count both. */
export function inPlaceOfFlatAmount(
  { manualWorkTime, repairCode }: RepairPosition,
  { italiaTime: time, workType }: Partial<RepairPosition>,
): Partial<RepairPosition> {
  const entered = { manualWorkTime: totalTime, time, ...(workType && { workType }) }
  if (manualWorkTime === flatWage) return { ...entered, workFlatRate: null }
  const isPaint = manualWorkTime === flatWithMaterial && (repairCode === 'L' || repairCode === 'M')
  return isPaint ? { ...entered, price: null, flatRate: false } : {}
}

/** Lays rows that the user changed over those that the server delivered. */
export function mergeItaliaOverwrites(changed: readonly ItaliaOverwrite[]): void {
  if (changed.length === 0) return
  const { STATE_MODIFIED, STATE_NEW, STATE_REMOVED } = positionsData
  const overwrites = (positionsData.italiaOverwrites ??= [])
  for (const overwrite of changed) {
    const byKey = overwrites.findIndex(({ lnr }) => lnr && lnr === overwrite.lnr)
    const index = byKey >= 0 ? byKey : overwrites.findLastIndex((own) => isSameRow(own, overwrite))
    const lnr = overwrites[index]?.lnr
    if (overwrite.internalState === STATE_REMOVED) {
      if (lnr) overwrites[index]!.internalState = STATE_REMOVED
      continue
    }
    const { lnr: _, ...values } = overwrite
    const record = lnr ? { ...values, lnr, internalState: STATE_MODIFIED } : { ...values, internalState: STATE_NEW }
    if (index >= 0) overwrites[index] = record
    else overwrites.push(record)
  }
}
