/** What the rows of all tables say about their line. */
import type { ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { CostLine } from '../costs.ts'
import { isHailRepair } from '../hail/dentWork.ts'
import { sum } from '../money.ts'
import { paidAs } from '../trade.ts'
import type { Writer } from './writer.ts'
import { textIn } from '../../language.ts'

export const totalOf = ({ parts, additional, labor, paintLabor, paintMaterial }: CostLine): number =>
  sum([parts, additional, labor, paintLabor, paintMaterial])

/** Chosen in a drawing, additional work, added by the calculation. */
const typesKnownByNumber = new Set([1, 3, 5])

/**
 * A host offers to leave out a row whose number and code belong to none of the user's common positions. Other kinds of positions
 * don't tell theirs, or they would get a box that does nothing.
 */
const isKnownByNumber = ({ type, processNumber, repairCode }: RepairPosition): boolean =>
  Boolean(processNumber) && typesKnownByNumber.has(type) && repairCode !== 'C'

export function rowOf({ position, name }: CostLine, { language }: Writer): ResultRow {
  const { processNumber, repairCode, processNameTextNumber } = position
  return {
    repairCode: repairCode ?? undefined,
    processNo: processNumber ? String(processNumber) : undefined,
    description: textIn(language, name),
    descId: processNameTextNumber ?? undefined,
    ...(isKnownByNumber(position) && {
      processNoInternal: Number(processNumber),
      repairCodeInternal: repairCode ?? undefined,
    }),
  }
}

const trades: Record<number, [string, string] | undefined> = {
  1: ['Mechanical', 'Mechanik'],
  2: ['Bodywork', 'Karosserie'],
  3: ['Electrical', 'Elektrik'],
  50: ['Time only', 'Nur Zeit'],
  60: ['Dent removal', 'Dellen'],
}

export const tradeOf = ({ position }: CostLine, { say }: Writer): string =>
  say(...(trades[isHailRepair(position) ? 60 : paidAs(position).workType] ?? trades[2]!))
