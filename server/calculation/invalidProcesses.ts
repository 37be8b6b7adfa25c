import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { valueOf } from '../costRates/rates.ts'
import { partOf } from './catalogue.ts'
import type { CostLine, Costs } from './costs.ts'
import { inputTypes } from './inputTypes.ts'

const { GRAPHICAL } = inputTypes

/** A new part for which neither the maker nor the user has named a price. */
export function isInvalid(position: RepairPosition): boolean {
  const part = position.type === GRAPHICAL && position.repairCode === 'E' ? partOf(position) : undefined
  return part !== undefined && part.price === undefined && valueOf(position.price) === undefined
}

/** An Italian part has further lines for its work, which have no part number. */
export const lacksPrice = ({ position, partNumber }: CostLine): boolean =>
  partNumber !== undefined && isInvalid(position)

/** Each as its process number and repair code. */
export const invalidProcessesOf = ({ lines }: Costs): string[] =>
  lines.filter(lacksPrice).map(({ position }) => `${position.processNumber}${position.repairCode}`)
