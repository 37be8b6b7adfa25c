/*
 * Prints the fillings of the sample car as one table, whose rows are put together in the order of
 * the titles.
 */
import type { Content } from 'pdfmake'
import { localeFor } from '../calculation/reportTables.ts'
import { table } from '../pdf/blocks.ts'
import { fillingQuantities } from '../sampleCar/fillings.ts'
import type { PrintJob } from './printProduct.ts'

const titles = {
  en: ['Filling', 'Amount', 'Use', 'Interval', 'Products'],
  de: ['Füllung', 'Menge', 'Verwendung', 'Intervall', 'Produkte'],
}

export function fillingsContent({ costs, language }: PrintJob): Content[] {
  const rows = fillingQuantities(language).map(
    ({ descType, value, valueMax, valueUnit, usage, intvDesc, products }) => {
      // A missing end is dropped together with its dash: 4 and 5 give "4 - 5", 4 alone gives "4".
      // A 0 counts as an amount.
      const range = [value, valueMax]
        .flatMap((amount) => amount?.toLocaleString(localeFor(language, costs.currency)) ?? [])
        .join(' - ')
      return [descType, `${range} ${valueUnit}`, usage, intvDesc, products?.join('\n')].map((text) => text ?? '')
    },
  )
  return [
    table(
      titles[language].map((title, index) => ({ title, isWide: index === 0 })),
      rows,
    ),
  ]
}
