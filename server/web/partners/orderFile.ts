/** The spreadsheet of an order. Nobody is there to answer it, so the partner's prices are filled in from the start. */
import { cents } from '../../calculation/money.ts'
import type { Language } from '../../handler.ts'
import type { PartsOrder } from '../../contracts/contract.ts'
import { offerOf, partnerOf } from './orders.ts'
import type { Problem } from './problems.ts'
import { readWorkbook, writeWorkbook } from './workbook.ts'
import { writtenIn, textIn } from '../../language.ts'

const headings = {
  en: ['Order', 'Item', 'Part number', 'Description', 'Quantity', 'List price, net', "Partner's price, net", 'VIN'],
  de: [
    'Bestellung',
    'Position',
    'Teilenummer',
    'Bezeichnung',
    'Menge',
    'Listenpreis netto',
    'Preis des Partners netto',
    'FIN',
  ],
}
const [ORDER, ITEM, PRICE] = [0, 1, 6]

export const orderFileOf = (order: PartsOrder, language: Language): Buffer =>
  writeWorkbook([
    headings[writtenIn(language)],
    ...order.items.map((item, index) => [
      order.number,
      index + 1,
      item.partNumber,
      textIn(language, item.name),
      item.quantity,
      item.price,
      offerOf(partnerOf(order), item),
      order.vin,
    ]),
  ])

/** None for what cannot be delivered. Of a text, only what means the same in every country: "1.234" may be a thousand. */
const priceIn = (cell: string | number = ''): number =>
  typeof cell === 'string' && !/^\s*(\d+(\.\d\d?)?)?\s*$/.test(cell) ? Number.NaN : Number(cell)

/** One for each item, and 0 for what the partner cannot deliver. It may have sorted the rows. */
export function pricesIn(file: Buffer, order: PartsOrder): number[] | Problem {
  const rows = readWorkbook(file)?.filter((row) => row[ORDER] === order.number)
  if (!rows) return 'unreadableFile'
  if (rows.length === 0) return 'otherFile'
  const prices = order.items.map((_, index) => {
    const row = rows.find((own) => Number(own[ITEM]) === index + 1)
    return row ? priceIn(row[PRICE]) : Number.NaN
  })
  return prices.every((price) => price >= 0) && prices.some(Boolean) ? prices.map(cents) : 'noPrice'
}
