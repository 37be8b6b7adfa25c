/*
 * Builds the wage table of the summary and the goodwill table, both in five columns: a label and
 * four values. wageBlock puts the column headings over one row for each wage and lets closingRows
 * choose the ending, while goodwillBlock uses the same headings over a single total row. A null
 * among the values keeps its column as a blank cell, so the later values stay under their
 * headings.
 */
import type { Markup, MarkupValue } from '../../../../../global/markup.ts'
import { message } from '../../../../../global/zavInstance.ts'
import type { SummaryRecord, WageEntry } from './records.ts'
import {
  addPosValueArray,
  addSpace,
  addSumHeader,
  labelCell,
  lineTotalRow,
  tableRow,
  textBlock,
  toPosRow,
  toSubTotalWithLine,
  toTotalWithLine,
  valueCell,
} from './rows.ts'

const headings = ({ timeUnitName }: SummaryRecord): Markup =>
  addPosValueArray([
    timeUnitName,
    message('vehicleRepair.lbl.hoursLong'),
    message('vehicleRepair.lbl.calculationResultPageSummaryBlockWagePerUnit'),
    message('vehicleRepair.lbl.processPriceSum'),
  ])

/** The text of the key, which says so when flat amounts for hail are in the sum. */
export const withHailFlat = (key: string, { hasHailFlat }: SummaryRecord): string =>
  message(key) + (hasHailFlat ? message('vehicleRepair.lbl.calculationResultPageSummaryBlockWageSumTotalWithFlat') : '')

/**
 * A lump sum leaves the row with times only, since no price belongs to the single wage. valueCell
 * is wrapped in an arrow function because map would otherwise hand it the index as its look.
 */
function wageRow(wage: WageEntry, isLumpSum?: boolean): Markup {
  const values = [wage.timeUnits, wage.hours, ...(isLumpSum ? [] : [wage.pricePerHour, wage.totalPrice])]
  return tableRow(
    labelCell([wage.title, wage.flatPrice && wage.nameFlatPrice]),
    values.map((value) => valueCell(value)),
  )
}

function closingRows(summary: SummaryRecord): MarkupValue {
  // The null stands in the column of the price per unit, which has no sum.
  const times = [summary.summaryWageTimeUnitsTotal, summary.summaryWageHoursTotal, null]
  const label = withHailFlat('vehicleRepair.lbl.calculationResultPageSummaryBlockWageSumTotal', summary)
  // Tested before the lump sum, so this form is drawn when both flags are set. The amount before
  // the discount fills the fourth column, then discount and final total follow in rows of their
  // own.
  if (summary.hasSummaryWageDiscount)
    return [
      tableRow(
        labelCell(message('vehicleRepair.lbl.subTotal'), 1, 'summarySubTotalWithLine'),
        [...times, summary.summaryWageTotalBefore].map(toSubTotalWithLine),
      ),
      toPosRow([message('vehicleRepair.lbl.discount'), summary.discountInProcent], summary.wageDiscount),
      toTotalWithLine(textBlock('summaryText1', label), summary.summaryWageTotal),
    ]
  if (!summary.hasSummaryLabourLumpSum)
    return lineTotalRow(textBlock('summaryText2', label), times, summary.summaryWageTotal, 'labour_total')
  const lumpSum = textBlock('summaryText2', message('vehicleRepair.lbl.calculationResultPageSummaryLabourLumpSum'))
  return lineTotalRow(lumpSum, times, summary.summaryWorkLumpSum, 'labour_lumpSum')
}

/**
 * Goodwill alone is enough for the block heading, as goodwillBlock draws none of its own. Without
 * summaryWages just the heading and the space remain.
 */
export const wageBlock = (summary: SummaryRecord): MarkupValue =>
  (summary.hasSummaryWageCosts || summary.hasSummaryGoodwillSystemTotal) && [
    addSumHeader(message('vehicleRepair.lbl.calculationResultPageSummaryBlockWageTitel')),
    summary.summaryWages && [
      headings(summary),
      summary.summaryWages.map((wage) => wageRow(wage, summary.hasSummaryLabourLumpSum)),
      closingRows(summary),
      summary.useTimeUnits && tableRow(labelCell(summary.workTimeUnitInfo, 5)),
    ],
    addSpace(),
  ]

/**
 * The closing space is there even without goodwill.
 */
export const goodwillBlock = (summary: SummaryRecord): MarkupValue => [
  summary.hasSummaryGoodwillSystemTotal && [
    headings(summary),
    lineTotalRow(
      message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalGoodwillSum'),
      [null, summary.summaryGoodwillSystemHoursTotal, summary.summaryGoodwillSystemWagePerHour],
      summary.summaryGoodwillSystemTotal,
      'goodwill_total',
    ),
  ],
  addSpace(),
]
