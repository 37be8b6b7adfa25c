/** Contracts name a construction time by a code: 120 for each year since 1970, and 10 for each month, January being 10. Older ones have none. */
import dayjs from 'dayjs'

const start = dayjs('1969-12-01')

export const constructionTimeOf = (day: string): number => Math.max(1, dayjs(day).diff(start, 'month')) * 10

/** Of a vehicle of which nobody has told anything that says when it was built. */
export const unknownConstructionTime = 0

/** The first day of the month that a code names. */
export const dayOfConstructionTime = (code: number): dayjs.Dayjs => start.add(Math.floor(code / 10), 'month')

/** For the pages; empty while it is unknown. */
export const monthOfConstructionTime = (code: number): string =>
  code === unknownConstructionTime ? '' : dayOfConstructionTime(code).format('MM/YYYY')
