import type { BasketPart } from './records.ts'

const fields = ['description', 'onStock', 'pricePerUnit', 'listPrice', 'partNumber', 'quantity'] as const

/** "#" parts the fields and "##" the items, so no field may hold one or be empty. */
export const createSelectedItem = (part: BasketPart, index: number): string =>
  [...fields.map((name) => String(part[name] ?? '').replaceAll('#', ' ') || ' '), index].join('#')

export const linkPartsOf = (parts: readonly BasketPart[], ticked: readonly number[]): string =>
  ticked.map((index) => createSelectedItem(parts[index]!, index)).join('##')
