/** What other suppliers offer in place of the car's dear parts. Suppliers and prices are made up. */
import { cents } from '../../www/shared/taxFormula.ts'
import type { PartWork } from './partWork.ts'
import type { WrittenLanguage } from '../language.ts'

interface Supplier {
  name: string
  manufacturer: string
  isNew: boolean
}

export interface AlternativePart {
  supplier: Supplier
  partNumber: string
  /** Says who supplies it, and in which state. */
  origin: Record<WrittenLanguage, string>
  price: number
}

/** Each has the parts from a price on, for a share of it. */
const suppliers = [
  { letters: 'TW', from: 150, share: 0.78, name: 'Teilewerk', manufacturer: 'Formblech', isNew: true },
  { letters: 'RK', from: 300, share: 0.55, name: 'Rundkreis', manufacturer: 'OEM', isNew: false },
]

export const alternativesOf = ({ partNumber, price = 0 }: PartWork): AlternativePart[] =>
  suppliers
    .filter(({ from }) => price >= from)
    .map(({ letters, share, name, manufacturer, isNew }) => ({
      supplier: { name, manufacturer, isNew },
      partNumber: `${letters}-${partNumber.replaceAll(' ', '')}`,
      origin: { en: `${name}, ${isNew ? 'new' : 'used'}`, de: `${name}, ${isNew ? 'neu' : 'gebraucht'}` },
      price: cents(price * share),
    }))
