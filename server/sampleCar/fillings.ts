/*
 * Holds the sample car's fluid quantities and offers them in three forms. `fillingQuantities` puts
 * the bilingual table into the asked language; the other two exports reshape its result and don't
 * read the table themselves, so a changed figure or text reaches all three. They differ in how
 * amounts come out: as plain numbers, as a number beside a formatted upper limit, or as one joined
 * text.
 */
import { sayIn } from '../language.ts'
import type { FillingQuantity } from '../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import type { FillQuantityEntry } from '../../www/zod/zaziduvarureriv/page/mixin/fillQuantityTables.ts'
import type { FilledComponent } from '../../www/zod/zaziduvarureriv/view/quantityInfo.ts'
import type { Language } from './records.ts'

/**
 * English comes first, because `say` spreads the pair into `sayIn` by position.
 */
type Text = [english: string, german: string]

interface Filling {
  /**
   * Becomes the key in `fillQuantityEntries`, so it has to be unique: of two equal ones only the
   * later would remain there.
   */
  type: number
  name: Text
  /**
   * The lower figure, or the sole one where `valueMax` is absent.
   */
  value: number
  valueMax?: number
  /**
   * Litres where absent, through the default in `fillingQuantities`.
   */
  unit?: string
  usage?: Text
  interval?: Text
  products?: string[]
}

const fillings: Filling[] = [
  {
    type: 1,
    name: ['Engine oil with filter', 'Motoröl mit Filter'],
    value: 4.5,
    valueMax: 4.7,
    usage: ['All temperatures', 'Alle Temperaturen'],
    interval: ['every 30,000 km or 2 years', 'alle 30.000 km oder 2 Jahre'],
    products: ['SAE 0W-20', 'SAE 5W-30'],
  },
  { type: 3, name: ['Gear oil', 'Getriebeöl'], value: 1.9, products: ['SAE 75W'] },
  {
    type: 4,
    name: ['Brake fluid', 'Bremsflüssigkeit'],
    value: 0.9,
    valueMax: 1,
    interval: ['every 2 years', 'alle 2 Jahre'],
    products: ['DOT 4'],
  },
  { type: 6, name: ['Coolant', 'Kühlmittel'], value: 6.2, valueMax: 6.4, usage: ['Down to -35 °C', 'Bis -35 °C'] },
  { type: 7, name: ['Refrigerant', 'Kältemittel'], value: 480, valueMax: 500, unit: 'g', products: ['R1234yf'] },
]

export function fillingQuantities(language: Language): FillingQuantity[] {
  // An absent text stays undefined, so optional columns need no check of their own below.
  const say = (text?: Text) => text && sayIn(language)(...text)
  return fillings.map(({ type, name, value, valueMax, unit = 'l', usage, interval, products }) => ({
    type,
    descType: say(name),
    value,
    valueMax,
    valueDesc: say(['Quantity', 'Menge']),
    valueUnit: unit,
    usage: say(usage),
    intvType: say(['Change', 'Wechsel']),
    intvDesc: say(interval),
    products,
  }))
}

/**
 * Drops null, undefined and empty texts, so no entry comes without a description.
 */
const entries = (...texts: (string | null | undefined)[]) => texts.filter(Boolean).map((desc) => ({ desc }))

/** The same figures, as the web page asks for them. It shows the upper one as it comes. */
export const filledComponents = (language: Language, decimalSeparator: string): FilledComponent[] =>
  fillingQuantities(language).map(({ descType, valueDesc, value, valueMax, valueUnit, usage, intvDesc, products }) => ({
    desc: descType!,
    capacities: [
      { desc: valueDesc!, min: value!, max: valueMax?.toFixed(2).replace('.', decimalSeparator), unit: valueUnit },
    ],
    recommendations: [
      {
        useCases: usage && entries(usage),
        intervals: intvDesc && entries(intvDesc),
        products: products && entries(...products),
      },
    ],
  }))

/** The same again for the older page, which shows texts. */
export function fillQuantityEntries(language: Language, decimalSeparator: string): Record<string, FillQuantityEntry> {
  // Keeps the number as short as it is: with a comma, 4.7 becomes "4,7" here but "4,70" in
  // `filledComponents`, which rounds to two places first.
  const written = (amount: unknown): string => String(amount).replace('.', decimalSeparator)
  // With a comma, engine oil reads "4,5 - 4,7 l" and gear oil, which has no upper figure, "1,9 l".
  // The filter would leave out a 0 as well.
  return Object.fromEntries(
    fillingQuantities(language).map(({ type, descType, value, valueMax, valueUnit, usage, intvDesc, products }) => [
      type,
      {
        equipmentInfo: descType,
        fillQuantity: `${[value, valueMax].filter(Boolean).map(written).join(' - ')} ${valueUnit}`,
        use: usage,
        interval: intvDesc,
        products: products?.join(', '),
      },
    ]),
  )
}
