import { isAbsent } from '../../../global/values.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { flatWage, flatWithMaterial, totalTime } from '../../model/commonFieldData/workTimeKinds.ts'
import { endTyped, endWork, followTrade, isEmpty, overwriteOf, typedOver } from '../../model/italianValuesFormula.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, ItaliaOverwrite, Maybe, RepairCode, RepairPosition } from '../../model/records.ts'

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

  const isGone =
    repairCode === '*' || (endWork(overwrite, repairCode ?? '', removePartData === true) && isEmpty(overwrite))
  if (isGone) overwrite.internalState = positionsData.STATE_REMOVED
}

const records = () => ({ positions: positionsData.currentPositions, italiaOverwrites: liveOverwrites() })

function noteChange(overwrite: ItaliaOverwrite | undefined): void {
  if (overwrite) overwrite.internalState = positionsData.STATE_MODIFIED
}

/** What was typed in the result over the values of a position. */
export const typedInResult = (position: Partial<RepairPosition>): Partial<RepairPosition> =>
  typedOver(position, records())

export const endInResult = (position: Partial<RepairPosition>, names: readonly string[]): void =>
  noteChange(endTyped(position, names, records()))

/** With what was typed over it in the result. */
export const asItCounts = (position: RepairPosition): RepairPosition => ({ ...position, ...typedInResult(position) })

const hundredths = (value: unknown): number => Math.round(Number(value) * 100)

/**
 * For values that were entered where the position was shown as it counts. One that was left as the result has it stays there, and is
 * not among those that are given back; one that was changed ends in the result.
 */
export function endOverwritten(stored: RepairPosition, values: Partial<RepairPosition>): Partial<RepairPosition> {
  const change = { ...values }
  for (const [name, value] of Object.entries(typedInResult(stored))) {
    if (!(name in values)) continue
    // The result may hold more decimals than an input shows.
    if (isAbsent(values[name]) || hundredths(values[name]) !== hundredths(value)) endInResult(stored, [name])
    else delete change[name]
  }
  return change
}

/**
 * The later word holds: what is entered for a position ends what was written over it in the result. Without `now` the position is gone.
 */
export function yieldToPosition(former: RepairPosition, now?: RepairPosition): void {
  if (!now) {
    const overwrite = former.type === inputTypes.ITALIA_POST_CALC && overwriteOf(former, records())
    if (overwrite) overwrite.internalState = positionsData.STATE_REMOVED
    return
  }
  noteChange(followTrade(former, now, records()))
  const changed = Object.keys(now).filter((name) => !isAbsent(now[name]) && now[name] !== former[name])
  // The result would count a flat wage beside the time.
  const isOtherWork =
    Boolean(now.manualWorkTime) &&
    ['manualWorkTime', 'workFlatRate', 'supplementDifficulty'].some((name) => changed.includes(name))
  endInResult(now, [...changed, ...(isOtherWork ? ['time'] : [])])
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
