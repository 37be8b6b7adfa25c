/** The sums of the calculation. All amounts come ready from the server; the chapter only places them. */
import { markup, type MarkupValue } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { resultData } from '../page.ts'
import { evaluationGroups } from './summary/evaluation.ts'
import type { LabelledPartsAmount, SummaryRecord } from './summary/records.ts'
import {
  addSpace,
  addSumHeader,
  labelCell,
  tableRow,
  textBlock,
  toPosRow,
  toPosTbl,
  toPosTblTotal,
  toTotalWithLine,
} from './summary/rows.ts'
import { lacquerTotalOf, totalsBlock } from './summary/totals.ts'
import { goodwillBlock, wageBlock } from './summary/wages.ts'

/**
 * The order of the calls is the order of the rows on the page. The block itself depends on a flag
 * that renderSummaryChapter checks.
 */
function partsBlock(summary: SummaryRecord): MarkupValue {
  // One name serves three times: summaryConsumables is the amount, summaryConsumablesText its
  // label, and the name itself becomes the id.
  const labelled = (id: LabelledPartsAmount): MarkupValue => toPosTbl(summary[`${id}Text`], summary[id], { id })
  // Wear is shown as a deduction, 12 as -12. The sign is added only if there is a value, so a
  // missing one stays missing and does not turn into a text with a minus.
  const { summaryPartsInDecreaseContainedText: contained, summaryWearApplied: wear } = summary
  return [
    toPosTbl(message('vehicleRepair.lbl.calculationResultPageSummaryBlockSparePartsSum'), summary.summarySpareParts, {
      heading: message('vehicleRepair.lbl.calculationResultPageSummaryBlockSparePartsTitel'),
    }),
    toPosTbl(message('vehicleRepair.lbl.calculationResultPageSummaryPartsLumpSum'), summary.summaryPartsLumpSum, {
      id: 'summaryPartsLumpSum',
    }),
    toPosTbl(contained && textBlock('summaryItemTextLevel1', contained), summary.summaryPartsInDecreaseContained),
    toPosTbl(message('vehicleRepair.lbl.wear'), wear && `-${wear}`),
    labelled('summaryPartsDisposalCosts'),
    labelled('summaryPartsProcurementCosts'),
    toPosTbl(
      message('vehicleRepair.lbl.calculationResultPageSummaryBlockSparePartsProcurement'),
      summary.summaryPartsProcurement,
    ),
    labelled('summaryPartsInDecreaseAdded'),
    labelled('summaryConsumables'),
    labelled('smallMaterialFlatRate'),
    labelled('dentsAdhesiveMaterial'),
    toTotalWithLine(
      message('vehicleRepair.lbl.calculationResultPageSummaryBlockSparePartsTotal'),
      summary.summaryMaterialTotal,
      'spareParts_total',
    ),
    addSpace(),
  ]
}

/**
 * Heading, label and sum go into one call, as there are no single items to list.
 */
const additionalBlock = (summary: SummaryRecord): MarkupValue => [
  toPosTblTotal(
    message('vehicleRepair.lbl.calculationResultPageSummaryAdditionalCosts'),
    message('vehicleRepair.lbl.calculationResultPageSummaryBlockAdditionalCostsTotal'),
    summary.summaryAdditionalCostsTotal,
  ),
  addSpace(),
]

/**
 * lacquerTotalOf gives the name of a member and not an amount, so the sum is read from the record
 * through it. Without lacquerValues the heading and the sum remain.
 */
const lacquerBlock = (summary: SummaryRecord): MarkupValue => [
  addSumHeader(message('vehicleRepair.lbl.lacquering')),
  summary.lacquerValues?.map(({ key, value }) => toPosRow(key, value)),
  toTotalWithLine(message('vehicleRepair.lbl.summaryLacquerSum'), summary[lacquerTotalOf(summary)]),
  addSpace(),
]

/**
 * The keys of the entries are printed as their labels. Entries and total share one level of
 * indentation, and the total is told apart by its line.
 */
const surchargeBlock = (summary: SummaryRecord): MarkupValue => [
  addSumHeader(message('vehicleRepair.lbl.calculationResultPageSummarySurchargesAndDiscounts')),
  addSpace(),
  summary.surchargeDiscountsValues?.map(({ key, value }) => toPosRow(key, value, { level: 'summaryLevel1' })),
  toPosRow(
    message('vehicleRepair.lbl.calculationResultPageSummaryBlockSurchargesAndDiscountsTotal'),
    summary.summarySurchargesDiscountsTotal,
    { look: 'summaryTotalWithLine', level: 'summaryLevel1' },
  ),
  addSpace(),
]

/**
 * The fee stands between two halves of a sentence. A space is added before it but not after it, so
 * the second message has to bring its own. The fee's note spans all five columns, the one on
 * currency just the first.
 */
function notes({ currencyInformation, isNetherlandsProcess, feeAEValueString_0: fee }: SummaryRecord): MarkupValue {
  const note = (text: MarkupValue, span: number) => tableRow(labelCell(text, span, 'summaryPosition summaryTotal'))
  const feeText = [message('mervalo.lbl.processingFeeSummary1'), ' ', fee, message('mervalo.lbl.processingFeeSummary2')]
  return [note(currencyInformation, 1), isNetherlandsProcess && note(feeText, 5)]
}

/**
 * Without a summary the chapter is still drawn, from an empty record.
 */
export function renderSummaryChapter(): void {
  const summary = resultData().summary ?? {}
  // The order here is that of the table. Parts, additional costs, paint and surcharges hang on
  // flags checked here; wages, goodwill and totals are handed the record without a check.
  const sums = [
    summary.hasSummaryMaterialCosts && partsBlock(summary),
    summary.hasSummaryAdditionalCosts && additionalBlock(summary),
    wageBlock(summary),
    goodwillBlock(summary),
    summary.hasSummaryLacquerCosts && lacquerBlock(summary),
    summary.hasSummarySurchargesDiscounts && surchargeBlock(summary),
    totalsBlock(summary),
  ]
  // The evaluation brings table bodies of its own, which must not be nested, so it stands between
  // the body of the sums and that of the notes. The column group makes one column for labels and
  // four for values, five in all, and the spans in the rows have to agree with that.
  fillChapter(
    'pnlSummary',
    markup`<table id="tblSummary" class="summaryTable">
      <colgroup><col><col span="4" class="summaryValues"></colgroup>
      <tbody>${sums}</tbody>${evaluationGroups(summary)}<tbody>${notes(summary)}</tbody>
    </table>`,
  )
}
