import type { PatchOperation } from '../shell/types.ts'

const wageGroups = new Set(['repair_wages/mechanic', 'repair_wages/carBody', 'repair_wages/electric'])
const removedWhenOff = new Set([
  'repair_parameters/longWorkDescriptions',
  'repair_parameters/allIncludedWork',
  'additional_parameters/equipmentPrintOption',
])
const mostSampleSheets = 6

/** Stored whole, as the paint type is. */
export const isChoice = (value: unknown): value is { code: unknown } =>
  typeof value === 'object' && value !== null && 'code' in value

function isRemoved(path: string, value: unknown): boolean {
  if (removedWhenOff.has(path)) return !value
  if (path === 'displayname' || isChoice(value)) return false
  if (path === 'repair_parameters/lacquerAdjustmentExemplarySheets' && Number(value) > mostSampleSheets) return true
  return value === '' || Number.isNaN(Number(value))
}

/** What the server is told about one edited field of a calculation. A wage group stands for its three levels. */
export function fieldOperations(fieldPath: string, value: unknown): PatchOperation[] {
  const op = isRemoved(fieldPath, value) ? 'remove' : 'replace'
  const paths = wageGroups.has(fieldPath) ? [1, 2, 3].map((level) => `${fieldPath}${level}`) : [fieldPath]
  return paths.map((path) => ({ op, path, value }))
}
