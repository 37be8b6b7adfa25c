import dayjs from 'dayjs'
import type { Contract } from '../offlineService/contract.ts'

/** Counted to the day on which the contract was made, so that its total does not change by waiting. */
export const yearsSince = (day: dayjs.ConfigType, { created }: Pick<Contract, 'created'>): number =>
  dayjs(created).diff(day, 'year', true)
