/** What the protocol says about each type of calculation. */
import type { Markup } from '../../../../../global/markup.ts'
import { isAbsent } from '../../../../../global/values.ts'
import { pair, toColValue, toHdr } from '../../cells.ts'
import { resultData } from '../../page.ts'
import type { Shown } from '../summary/records.ts'
import type { Tip, TypeSummary } from './records.ts'
import { gridClasses, tableOf, type Row } from '../plainTable.ts'

/**
 * The currency is added only to a value that is there: '10' becomes '10 EUR', while an absent one
 * leaves its cell empty under the label.
 */
const amount = (key: string, value: Shown) => pair(key, isAbsent(value) ? '' : [value, ' ', resultData().currency])

/** `name` ends the key of the label. */
const total = (name: string, value: Shown) => amount(`vehicleRepair.lbl.calculationResultPageProtocol${name}`, value)

/**
 * Each word is part of both the field names and the label keys, and their order is that of the
 * pairs in a row.
 */
const kinds = ['Net', 'Vat', 'Gross'] as const

/**
 * Both rows stand or fall with the deductions: if net, VAT or gross is absent, the totals after
 * deductions are left out too, even where they are given. When all three are there, an absent
 * total after deductions merely shows an empty cell.
 */
function discountRows(type: TypeSummary): Row[] {
  if (kinds.some((kind) => isAbsent(type[`summaryDiscountsTotal${kind}`]))) return []
  return [
    kinds.flatMap((kind) => total(`DiscountsTotal${kind}`, type[`summaryDiscountsTotal${kind}`])),
    kinds.flatMap((kind) => total(`Total${kind}AfterDiscounts`, type[`summaryTotal${kind}AfterDiscounts`])),
  ]
}

/** The page has one wear calculation, whatever the type. */
function wearRow(): Row {
  const { sparePart, summary = {} } = resultData()
  // The blank pair holds the place that VAT on exchange parts can take in the row of totals, so
  // that gross stays in the fourth pair. Without a wear calculation the falsy value is returned
  // and `tableOf` drops it.
  return (
    sparePart?.hasWearCalculation && [
      ...amount('mervalo.lbl.repairCostWearNet', summary.wearTotalNet),
      ...amount('vehicleRepair.lbl.calculationResultPageSummaryTotalVat', summary.wearTotalVat),
      toHdr(' '),
      toColValue(' '),
      ...amount('mervalo.lbl.repairCostWearGross', summary.wearTotalGross),
    ]
  )
}

/**
 * The id carries the type, so type 3 has `protocolSummaryTable3`, and two summaries of one type
 * would share an id. The pair for exchange parts is inserted before gross only when the type has
 * them.
 */
export const renderProtocolSummary = (type: TypeSummary): Markup =>
  tableOf(
    [
      [
        ...total('Et', type.summaryMaterialTotalForCalcType),
        ...total('AdditionalCosts', type.summaryAdditionalCostsTotalForCalcType),
        ...total('Wage', type.summaryWageTotalForCalcType),
        ...total('WageLacquer', type.summaryLacquerTotalForCalcType),
      ],
      [
        ...total('TotalNet', type.summaryTotalNetForCalcType),
        ...total('Vat', type.summaryTotalVatForCalcType),
        ...(type.hasPartsReplacementForCalcType ? total('VatReplacement', type.vatPartsReplacementForCalcType) : []),
        ...total('TotalGross', type.summaryTotalGrossForCalcType),
      ],
      ...discountRows(type),
      wearRow(),
    ],
    { id: `protocolSummaryTable${type.calcType}`, class: `${gridClasses} protocolTotals` },
  )

/**
 * One cell per tip, with message and details joined by commas: 'No price, Door, Roof'. Null
 * details leave the message alone. The id takes the index because a list can exist without a type.
 */
export const renderProtocolTipTable = (tips: Tip[], index: number): Markup =>
  tableOf(
    tips.map(({ message, details }) => [{ class: 'iceZavTblCol', html: [message, ...(details ?? [])].join(', ') }]),
    { id: `tblProtocolCalculationTips${index}` },
  )
