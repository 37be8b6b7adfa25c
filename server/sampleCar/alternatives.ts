/** What other suppliers offer in place of the car's dear parts. Suppliers and prices are made up. */
import { cents } from '../calculation/money.ts'
import type { PartWork } from './partWork.ts'
import type { Language } from './records.ts'

export interface AlternativePart {
  partNumber: string
  /** Says who supplies it, and in which state. */
  origin: Record<Language, string>
  price: number
}

/** Each has the parts from a price on, for a share of it. */
const suppliers = [
  { letters: 'TW', from: 150, share: 0.78, origin: { en: 'Teilewerk, new', de: 'Teilewerk, neu' } },
  { letters: 'RK', from: 300, share: 0.55, origin: { en: 'Rundkreis, used', de: 'Rundkreis, gebraucht' } },
]

export const alternativesOf = ({ partNumber, price = 0 }: PartWork): AlternativePart[] =>
  suppliers
    .filter(({ from }) => price >= from)
    .map(({ letters, share, origin }) => ({
      partNumber: `${letters}-${partNumber.replaceAll(' ', '')}`,
      origin,
      price: cents(price * share),
    }))
