/** Where a time lies in a row of the insurers' table. Times are hundredths of an hour; not-a-number is an unreadable one. */
import type { SelectablePart } from '../../model/records.ts'

export type Code = 'E' | 'I' | 'A' | 'L'
/** The codes that have a row; the replacement itself stands in the row of I. */
export type RowCode = Exclude<Code, 'E'>

/** By cell: easy, medium and hard, each with least, average and most; then the replacement. */
export const levelCodes = ['1min', '1avg', '1max', '2min', '2avg', '2max', '3min', '3avg', '3max', 'E']
export const [mediumAverage, replacement] = [4, 9]
export const noLevel = '*'
const [least, most] = [0, 8]

/** By cell; undefined where the part has no time. */
export type Times = readonly (number | undefined)[]

export const hundredths = (hours: number): number => Math.round(hours * 100)

export function timesOf(part: SelectablePart | undefined): Record<Code, Times> {
  const difficulties = [part?.timesItaliaEasy, part?.timesItaliaMedium, part?.timesItaliaHard]
  const [replacing, removing, painting] = part?.timesItaliaReplace ?? []
  const row = (first: number | null, withReplacement?: number): Times =>
    [
      ...difficulties.flatMap((list) => [0, 1, 2].map((range) => (first === null ? undefined : list?.[first + range]))),
      withReplacement,
    ].map((hours) => (typeof hours === 'number' ? hundredths(hours) : undefined))
  return { E: row(null, replacing), I: row(0), A: row(3, removing), L: row(6, painting) }
}

/** One of the nine cells; none for the replacement, and for codes that come from elsewhere. */
function cellOf(level: string | undefined): number | undefined {
  const cell = levelCodes.indexOf(level ?? noLevel)
  return cell >= least && cell <= most ? cell : undefined
}

/** Averages first, and of each kind the medium one. */
const byPreference = [4, 1, 7, 3, 0, 6, 5, 2, 8, replacement]

/** A time that stands in several cells keeps the one that was chosen. */
export function matchLevel(times: Times, time: number, current: string | undefined): string {
  const cell = [cellOf(current), ...byPreference].find((own) => own !== undefined && times[own] === time)
  return cell === undefined ? noLevel : levelCodes[cell]!
}

export type Mark = 'selected' | 'outOfRange' | 'invalid'
/** By cell. */
export type Marks = Partial<Record<number, Mark>>

/** The cell of a time, or the cells between which it lies. */
export function marksOf(times: Times, time: number, level: string | undefined): Marks {
  const chosen = cellOf(level)
  if (chosen !== undefined) return { [chosen]: 'selected' }
  if (Number.isNaN(time)) return { [mediumAverage]: 'invalid' }
  const [lowest, middle, highest] = [times[least], times[mediumAverage], times[most]]
  if (time === middle) return { [mediumAverage]: 'selected' }
  if (lowest === undefined || highest === undefined) return {}
  if (lowest === middle && middle === highest) return { [mediumAverage]: 'outOfRange' }
  if (time < lowest) return { [least]: 'outOfRange' }
  if (time > highest) return { [most]: 'outOfRange' }
  const reached = times.findIndex((own) => own !== undefined && own >= time)
  return times[reached] === time ? { [reached]: 'selected' } : { [reached - 1]: 'outOfRange', [reached]: 'outOfRange' }
}
