/**
 * An Italian part keeps price, discount, number and time in two records: its position, and what was typed over them in its row of the
 * result. Only this file knows where each value lies. All others read by `typedOver` and write by `endTyped`, which name the values as
 * the position does. The table of the result alone writes whole rows.
 */
import { enumItaliaDiscountType } from '../enum/italiaDiscountType.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import type { ItaliaOverwrite, RepairCode, RepairPosition } from './records.ts'

type Position = Partial<RepairPosition>

interface Records {
  positions: readonly RepairPosition[]
  italiaOverwrites: readonly ItaliaOverwrite[]
}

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

const isSet = (overwrite: ItaliaOverwrite, member: string): boolean => (overwrite[member] ?? '') !== ''

export const isEmpty = (overwrite: ItaliaOverwrite): boolean =>
  !overwrittenValues.some((member) => isSet(overwrite, member))

/** Clears the members when any of them is set. */
function clear(overwrite: ItaliaOverwrite, members: readonly string[]): boolean {
  const hadValue = members.some((member) => isSet(overwrite, member))
  if (hadValue) for (const member of members) overwrite[member] = null
  return hadValue
}

/** For work that is gone, whatever its trade was. Answers whether that has changed the row. */
export function endWork(overwrite: ItaliaOverwrite, repairCode: RepairCode, withPartData: boolean): boolean {
  const hasEndedTimes = clear(overwrite, timesOfCode[repairCode] ?? [])
  return (withPartData && ['I', 'E'].includes(repairCode) && clear(overwrite, partData)) || hasEndedTimes
}

/** The correction that is taken off. The row shows it as less than nothing. */
export const deduction = 'B0004'

const isCorrection = ({ type }: Position): boolean => type === inputTypes.ITALIA_POST_CALC

const mechanicsAndElectrics: readonly unknown[] = [1, 3]

/** Where a repair code has several times, or none of its own, the trade decides. */
function timeMemberOf({ repairCode, workType }: Position): string {
  const own = timesOfCode[repairCode ?? ''] ?? []
  if (own.length === 1) return own[0]!
  return mechanicsAndElectrics.includes(workType) ? 'timeME' : 'timeLA'
}

/** By the names of the position. The first member of the row holds the value; the others end with it. */
function placesOf(position: Position): Partial<Record<string, readonly string[]>> {
  const time = [timeMemberOf(position)]
  const ofPart = { price: ['partPrice'], discountPercentage: discountData, partNumber: ['partNumber'] }
  return {
    time,
    italiaTime: time,
    ...(isCorrection(position) && { price: ['partPrice'] }),
    ...(position.repairCode === 'E' && ofPart),
  }
}

/** That of the row to which the position belongs. */
export const overwriteOf = (position: Position, { italiaOverwrites }: Records): ItaliaOverwrite | undefined =>
  italiaOverwrites.findLast((own) =>
    isCorrection(position)
      ? own.partNoItalia === position.partNumber
      : Boolean(position.processNumber) && Number(own.processNumber) === Number(position.processNumber),
  )

/** Further work on a replaced or repaired part, such as a coating, only adds to the time that the row has for both. */
const isMainWork = ({ repairCode, processNumber }: Position, { positions }: Records): boolean =>
  'EI/ALMC'.includes(repairCode ?? '-') ||
  !positions.some(
    (own) => Number(own.processNumber) === Number(processNumber) && ['E', 'I', '/'].includes(own.repairCode ?? ''),
  )

/** What counts in the place of the position's own values. A surcharge is a discount of less than nothing. */
export function typedOver(position: Position, records: Records): Position {
  const overwrite = overwriteOf(position, records)
  if (!overwrite) return {}
  const { time, italiaTime, ...goods } = placesOf(position)
  const ofPart = isMainWork(position, records) ? { italiaTime } : {}
  const places = { ...goods, ...(isCorrection(position) ? { time } : ofPart) }
  const values = Object.entries(places).flatMap(([name, members]) => {
    const value = overwrite[members![0]!]
    if (name === 'partNumber') return value ? [[name, String(value)]] : []
    if (typeof value !== 'number') return []
    if (position.partNumber === deduction) return [[name, Math.abs(value)]]
    const isSurcharge = name === 'discountPercentage' && overwrite.discountType === enumItaliaDiscountType.M
    return [[name, isSurcharge ? -value : value]]
  })
  return Object.fromEntries(values) as Position
}

/** Lets the position's own values count again. Answers the row when that has changed it. */
export function endTyped(position: Position, names: readonly string[], records: Records): ItaliaOverwrite | undefined {
  const [overwrite, places] = [overwriteOf(position, records), placesOf(position)]
  const members = [...new Set(names.flatMap((name) => places[name] ?? []))]
  return overwrite && clear(overwrite, members) ? overwrite : undefined
}

/** Else the time of the catalogue would count in the new trade beside the one that was typed in the old one. */
export function followTrade(former: Position, now: Position, records: Records): ItaliaOverwrite | undefined {
  const overwrite = overwriteOf(now, records)
  const [from, to] = [timeMemberOf(former), timeMemberOf(now)]
  const isOther = from !== to && former.repairCode === now.repairCode && (isCorrection(now) || isMainWork(now, records))
  if (!overwrite || !isOther || !isSet(overwrite, from) || isSet(overwrite, to)) return undefined
  return Object.assign(overwrite, { [to]: overwrite[from], [from]: null })
}
