/** Price, discount and corrected price of a row follow each other. */
import { formattingHelper } from '../../util/formattingHelper.ts'
import type { Field } from './columns.ts'
import { correctedPrice, percentageFor } from './priceFormula.ts'

export const priceFields = ['partPrice', 'discountPercentage', 'discountType', 'partPriceCorrected'] as const
export type PriceField = (typeof priceFields)[number]
export const isPriceField = (field: Field): field is PriceField => priceFields.some((own) => own === field)

/** The new texts of the fields that depend on the changed one. */
export function updatePriceFields(
  changed: PriceField,
  textIn: (field: PriceField) => string,
): Partial<Record<Field, string>> {
  // This parseFloat is the helper's and hides the global one. A null price means that there is
  // none, while a missing percentage counts as 0.
  const { parseFloat, formatCurrency, formatFloat } = formattingHelper
  const [price, percentage] = [parseFloat(textIn('partPrice')), parseFloat(textIn('discountPercentage')) ?? 0]
  const type = textIn('discountType')

  if (changed === 'partPriceCorrected') {
    const corrected = parseFloat(textIn(changed))
    // The percentage comes from a division by the price, so it is cleared when the price is 0 or
    // the corrected price is missing.
    if (corrected === null || price === 0) return { discountPercentage: '', ...(price === null && { partPrice: '' }) }
    if (price === null) return { partPrice: formatCurrency(correctedPrice(corrected, percentage, 'M')) }
    const isSame = textIn('partPrice') === textIn(changed)
    // For a price of 200 and a corrected price of 150, type "S" gives 25 and type "M" gives -25.
    return { discountPercentage: isSame ? '0' : formatFloat(percentageFor(price, corrected, type), 2) }
  }
  if (!price) return { partPriceCorrected: '', discountAsterisk: '', discountPercentage: '', discountType: '' }
  // Without a percentage the corrected price is the price itself, and the type stays.
  if (!percentage) return { partPriceCorrected: formatCurrency(price) }
  if (changed === 'discountType' && !type) return { partPriceCorrected: '', discountPercentage: '' }
  // An empty type already lowers the price, so filling in "S" fits the result: 200 less 10 percent
  // is 180.
  return {
    ...(!type && { discountType: 'S' }),
    partPriceCorrected: formatCurrency(correctedPrice(price, percentage, type)),
  }
}
