import { calcResultPositions } from '../calcResultPositions/types.ts'
import { getItaliaPositionStates } from './checks.ts'
import { dvnOf, timeFields, type Field } from './columns.ts'
import { typedNumber, typedText } from './inputs.ts'
import { priceFields } from './priceFields.ts'
import { correctedPrice, percentageFor } from './priceFormula.ts'

/**
 * What the user changed in a row, by the names of its overwrite record. An emptied number is 0, so that it stays empty; but a part
 * whose price is emptied costs what the catalogue says.
 */
export interface RowEdits extends Partial<Record<(typeof timeFields)[number], number>> {
  partNumber?: string
  amount?: number
  description?: string
  partPrice?: number | null
  discount?: number
  discountType?: string
  discountAsterisk?: string
}

/** Only the percentage is stored. Its two decimals would miss a corrected price that the user has typed. */
function discountOf(index: number): RowEdits {
  const [price, corrected] = [typedNumber('partPrice', index), typedNumber('partPriceCorrected', index)]
  const [percentage, discountType] = [typedNumber('discountPercentage', index) ?? 0, typedText('discountType', index)]
  const isTyped = calcResultPositions.table.leadingPrices[index] === 'partPriceCorrected'
  const isMissed =
    isTyped && price && corrected !== null && correctedPrice(price, percentage, discountType) !== corrected
  return { discount: isMissed ? percentageFor(price, corrected, discountType) : percentage, discountType }
}

export function editsOf(index: number): RowEdits {
  const isChanged = (field: Field): boolean => getItaliaPositionStates(index)[field] === 'M'
  const isPart = dvnOf(calcResultPositions.table.rows[index]!) !== 0
  const number = (field: Field): number => typedNumber(field, index) ?? 0
  return {
    ...(isChanged('partNo') && { partNumber: typedText('partNo', index) }),
    ...(isChanged('amount') && { amount: typedNumber('amount', index) ?? 1 }),
    ...(isChanged('description') && { description: typedText('description', index) }),
    ...Object.fromEntries(timeFields.filter(isChanged).map((field) => [field, number(field)])),
    ...(isChanged('partPrice') && { partPrice: typedNumber('partPrice', index) ?? (isPart ? null : 0) }),
    ...(priceFields.some(isChanged) && discountOf(index)),
    ...(isChanged('discountAsterisk') && { discountAsterisk: typedText('discountAsterisk', index) }),
  }
}
