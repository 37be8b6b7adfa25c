import { isAbsent } from '../../../global/values.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, ItaliaOverwrite, Maybe, RepairCode } from '../../model/records.ts'

const times = ['timeSR', 'timeLA', 'timeVE', 'timeME'] as const
const partData = ['partPrice', 'discountPercentage', 'partNo'] as const
/** The times that belong to a repair code. */
const timesOfCode: Readonly<Record<RepairCode, readonly string[]>> = {
  A: ['timeSR'],
  L: ['timeVE'],
  I: ['timeSR', 'timeLA', 'timeME'],
  E: ['timeSR', 'timeLA', 'timeME'],
}

/** Rows with a part are found by the part, the others by their description; 0 is no part and finds nothing. */
const matches = (overwrite: ItaliaOverwrite, dvn: Maybe<Dvn>, description: Maybe<string>): boolean =>
  isAbsent(dvn)
    ? (overwrite.description ?? null) === (description ?? null)
    : Number(dvn) !== 0 && Number(overwrite.processNumber) === Number(dvn)

export const indexOfItaliaOverwrite = (dvn: Maybe<Dvn>, description: Maybe<string>): number =>
  (positionsData.italiaOverwrites ?? []).findLastIndex((overwrite) => matches(overwrite, dvn, description))

const isSet = (overwrite: ItaliaOverwrite, member: string): boolean => (overwrite[member] ?? '') !== ''

/** Clears the members when any of them is set. */
function clear(overwrite: ItaliaOverwrite, members: readonly string[]): boolean {
  const hadValue = members.some((member) => isSet(overwrite, member))
  if (hadValue) for (const member of members) overwrite[member] = null
  return hadValue
}

/** Drops what the user overwrote in the result for a repair code that is gone; "*" drops the whole row. */
export function removeFromItaliaOverwrite(
  dvn: Maybe<Dvn>,
  description: Maybe<string>,
  repairCode: Maybe<RepairCode>,
  removePartData?: boolean,
): void {
  const found = (positionsData.italiaOverwrites ?? []).filter((overwrite) => matches(overwrite, dvn, description))
  for (const overwrite of found) overwrite.internalState = positionsData.STATE_MODIFIED
  const overwrite = found.at(-1)
  if (!overwrite) return

  const code = repairCode ?? ''
  const timesCleared = clear(overwrite, timesOfCode[code] ?? [])
  const partCleared = Boolean(removePartData) && ['I', 'E'].includes(code) && clear(overwrite, partData)
  if (code !== '*' && !timesCleared && !partCleared) return
  const isEmpty = ![...times, ...partData].some((member) => isSet(overwrite, member))
  if (code === '*' || isEmpty) overwrite.internalState = positionsData.STATE_REMOVED
}

/** Lays rows that the user changed over those that the server delivered. */
export function mergeItaliaOverwrites(changed: readonly ItaliaOverwrite[]): void {
  if (changed.length === 0) return
  const { STATE_MODIFIED, STATE_NEW, STATE_REMOVED } = positionsData
  const overwrites = (positionsData.italiaOverwrites ??= [])
  for (const overwrite of changed) {
    const byKey = overwrites.findIndex(({ lnr }) => lnr && lnr === overwrite.lnr)
    const index = byKey >= 0 ? byKey : indexOfItaliaOverwrite(overwrite.processNumber, overwrite.description)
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
