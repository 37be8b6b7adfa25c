/**
 * Lists the values of a discount type as literals, the empty text among them.
 */
export const enumItaliaDiscountType = { EMPTY: '', S: 'S', D: 'D', M: 'M', C: 'C' } as const
