import dayjs from 'dayjs'

/**
 * Of a vehicle on the day of the loss, however late somebody works on it: what is worn, missed or worth less is the vehicle of that day.
 * Until the day is known, `otherwise` counts, which is today unless said.
 */
export const ageAtLoss = (
  registered: dayjs.ConfigType,
  loss: string | null | undefined,
  unit: 'month' | 'year',
  otherwise?: string,
): number => Math.max(0, dayjs(loss || otherwise).diff(registered, unit, true))
