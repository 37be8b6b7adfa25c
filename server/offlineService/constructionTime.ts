/** Contracts name a construction time by a code: 120 for each year since 1970, and 10 for each month, January being 10. Older ones have none. */
import dayjs from 'dayjs'

const start = dayjs('1969-12-01')

export const constructionTimeOf = (day: string): number => Math.max(1, dayjs(day).diff(start, 'month')) * 10

/** The first day of the month that a code names. */
export const dayOfConstructionTime = (code: number): dayjs.Dayjs => start.add(Math.floor(code / 10), 'month')
