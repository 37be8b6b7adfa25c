/** The edits of the table apart from its inputs, so that they outlast it. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { calcResultPositions, type TypedRow } from '../calcResultPositions/types.ts'
import { dvnOf, fields, kindOf, textOf, type Field } from './columns.ts'
import { typedText } from './inputs.ts'

export const identityOf = (row: ResultRow): string =>
  `${kindOf(row)} ${dvnOf(row) || textOf(row, 'partNoItalia') + textOf(row, 'description')}`

/** Without what only follows the corrected price. */
export const typedPrice = (field: Field, index: number): string =>
  field === 'partPrice' && calcResultPositions.table.withoutPrice.includes(index) ? '' : typedText(field, index)

export function typedRows(): TypedRow[] {
  const { rows, delivered, fieldStates, leadingPrices, waiting } = calcResultPositions.table
  const shown = rows.flatMap((row, index): TypedRow[] => {
    const edited = fields.filter((field) => (fieldStates[index]?.[field] ?? 'O') !== 'O')
    if (edited.length === 0) return []
    // The others follow the price that was typed last.
    const leading = leadingPrices[index]
    const texts = [...edited, ...(leading ? [leading] : [])].map((field) => [field, typedPrice(field, index)] as const)
    return [{ identity: index < delivered.length ? identityOf(row) : null, texts }]
  })
  return [...waiting, ...shown]
}
