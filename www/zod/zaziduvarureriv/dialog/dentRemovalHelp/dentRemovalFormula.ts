/** How long it takes to flatten a dent. */

export const PREPARATION_TIME = 2
/** The times are tenths of an hour. */
export const TIME_FACTOR = 10

/** `times` are per unit of area, for the levels 1 to 3. Null without an area, and for a level without a time. */
export function dentRemovalHours(area: number, level: number, times: readonly number[]): number | null {
  const time = times[level - 1] ?? null
  return area > 0 && time !== null ? (area * time + PREPARATION_TIME) / TIME_FACTOR : null
}
