/** For which work the Italian insurers' times of a position were chosen: they list removal and paint with other times for a new part. */
import type { RepairPosition } from '../../model/records.ts'

/** "S" is of the quick selection, the others are of the table of times, where a repair has its difficulty, as in "3avg". */
const levels = { replacement: /^[SE]$/, repair: /^[123]/ }
export type Work = keyof typeof levels

/** The table stores the medium average of a repair without a level when it comes by the title of another row. */
const levelOf = ({ italiaWorkLevel, italiaTime }: RepairPosition): string =>
  italiaWorkLevel ?? (Number.isFinite(italiaTime) ? '2avg' : '')

/** What was typed for them since is no longer the insurers'. */
export const isTimedFor = (work: Work, position: RepairPosition): boolean =>
  levels[work].test(levelOf(position)) && !position.manualWorkTime
