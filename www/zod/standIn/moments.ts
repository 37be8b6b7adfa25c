/*
 * Writes a moment for display, day first and to the minute, in the browser's time zone.
 */
import dayjs from 'dayjs'

export const formatMoment = (moment: string): string => dayjs(moment).format('DD.MM.YYYY HH:mm')
