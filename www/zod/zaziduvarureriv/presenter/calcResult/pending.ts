/** The rows that the user has ticked, until they are saved. Each list keeps the order of its ticks. */
import type { ResultRow } from '../../../calcResult/model/records.ts'

/** In the order in which they are applied. */
export const listNames = [
  'posToRemove',
  'lacquerPosToRemove',
  'extPosToAdd',
  'extPosToRemove',
  'partPosToAdd',
  'workPosToAdd',
  'optPosToAdd',
] as const

export type ListName = (typeof listNames)[number]

export const pending = Object.fromEntries(listNames.map((name) => [name, [] as ResultRow[]])) as Record<
  ListName,
  ResultRow[]
>

export const hasTicks = (): boolean => listNames.some((name) => pending[name].length > 0)

export function clearTicks(): void {
  for (const name of listNames) pending[name].length = 0
}

export function setTick(name: ListName, row: ResultRow, isTicked: boolean): void {
  const index = pending[name].indexOf(row)
  if (isTicked && index < 0) pending[name].push(row)
  if (!isTicked && index >= 0) pending[name].splice(index, 1)
}
