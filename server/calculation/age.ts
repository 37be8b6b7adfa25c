import dayjs from 'dayjs'

/**
 * Of a vehicle on the day of the loss, however late somebody works on it: what is worn, missed or worth less is the vehicle of that day.
 * Until the day is known, `otherwise` counts: when its case or contract was opened.
 */
export const ageAtLoss = (
  registered: dayjs.ConfigType,
  loss: string | null | undefined,
  unit: 'month' | 'year',
  otherwise: string | undefined,
): number => Math.max(0, dayjs(loss || otherwise).diff(registered, unit, true))
