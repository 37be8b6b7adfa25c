/** The edits of the table apart from its inputs, so that they outlast it. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { calcResultPositions, type TypedRow } from '../calcResultPositions/types.ts'
import { dvnOf, fields, kindOf, textOf } from './columns.ts'
import { typedText } from './inputs.ts'

export const identityOf = (row: ResultRow): string =>
  `${kindOf(row)} ${dvnOf(row) || textOf(row, 'partNoItalia') + textOf(row, 'description')}`

export function typedRows(): TypedRow[] {
  const { rows, delivered, fieldStates, leadingPrices, waiting } = calcResultPositions.table
  const shown = rows.flatMap((row, index): TypedRow[] => {
    const edited = fields.filter((field) => (fieldStates[index]?.[field] ?? 'O') !== 'O')
    if (edited.length === 0) return []
    // The others follow the price that was typed last.
    const leading = leadingPrices[index]
    const texts = [...edited, ...(leading ? [leading] : [])].map((field) => [field, typedText(field, index)] as const)
    return [{ identity: index < delivered.length ? identityOf(row) : null, texts }]
  })
  return [...waiting, ...shown]
}
