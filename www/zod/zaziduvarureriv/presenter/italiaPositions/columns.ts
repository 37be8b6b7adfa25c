import type { ResultRow } from '../../../calcResult/model/records.ts'
import { message } from '../../../global/zavInstance.ts'
import { enumItaliaDiscountType } from '../../enum/italiaDiscountType.ts'

type InputKind = 'string' | 'float' | 'time' | 'currency' | 'checkbox'

interface Column {
  /** The member of the block that holds its title. */
  title: string
  kind: InputKind
  class: string
  /** The member of the row whose text stands beside the value. */
  level?: string
}

const number = (title: string, kind: InputKind, name: string, level?: string): Column => ({
  title,
  kind,
  class: `zidAdInputRight zidAdInputItalia${name}`,
  level,
})
const time = (trade: string): Column => number(`lbl${trade}`, 'time', 'Time', `level${trade}`)

/** By the member of the row, in their order. */
export const columns = {
  partNo: { title: 'lblPartNo', kind: 'string', class: 'zidAdInputLeft zidAdInputItaliaPartNo' } as Column,
  amount: number('lblAmount', 'float', 'Amount'),
  description: { title: 'lblDescription', kind: 'string', class: 'zidAdInputLeft zidAdInputItaliaDesc' } as Column,
  timeSR: time('SR'),
  timeLA: time('LA'),
  timeVE: time('VE'),
  timeME: time('ME'),
  partPrice: number('lblPartPrice', 'currency', 'Price', 'levelPartPrice'),
  discountAsterisk: { title: 'lblDiscountAsterisk', kind: 'checkbox', class: 'zidAdInputItaliaCheckBox' } as Column,
  discountType: number('lblDiscountType', 'string', 'DiscountType'),
  discountPercentage: number('lblDiscountPercentage', 'float', 'Discount'),
  partPriceCorrected: number('lblPartPriceCorrected', 'currency', 'PriceCorrected'),
}

export type Field = keyof typeof columns
export const fields = Object.keys(columns) as Field[]
export const timeFields = ['timeSR', 'timeLA', 'timeVE', 'timeME'] as const satisfies Field[]

export const enumItaliaDiscountAsterisk = { EMPTY: '', ASTERISK: '*' } as const

/** The letters are those of the printed calculation. Only one of them adds to the price. */
export function discountText(type: string): string {
  const effect = type === enumItaliaDiscountType.M ? 'surcharge' : 'discount'
  return type && `${type} – ${message(`solvenra.lbl.discountDialog.${effect}`)}`
}

export const textOf = (row: ResultRow, member: string): string => String(row[member] ?? '')
export const kindOf = (row: ResultRow): string => textOf(row, 'aggregateComponentType')
export const dvnOf = (row: ResultRow): number => Number(row.processNo) || 0

/** A part that the Italian data don't include, and that has no number of its own. */
export const isNotIncluded = (row: ResultRow): boolean => textOf(row, 'partNoItalia').trim() === 'NI'

/** What the field shows of the delivered row. */
export function deliveredText(row: ResultRow, field: Field): string {
  const text = textOf(row, field).replaceAll(/\r\n|[\r\n]/g, ' ')
  return field === 'discountPercentage' ? text.replaceAll(/^[%\s]+|[%\s]+$/g, '') : text
}
