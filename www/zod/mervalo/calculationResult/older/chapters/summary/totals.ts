/*
 * Builds the closing block of the summary: a sum for each cost block, then net, VAT and gross, and
 * below them the amounts after wear. totalsBlock sets the order and calls blockSums and wearRows
 * for its parts. Nothing is added up here; the amounts are read from the summary record as they
 * stand. toPosRow gives false for an empty value, so a missing amount takes its label away with
 * it.
 */
import type { MarkupValue } from '../../../../../global/markup.ts'
import { message } from '../../../../../global/zavInstance.ts'
import type { SummaryRecord } from './records.ts'
import { addSpace, addSumHeader, toPosRow, toTotalWithLine } from './rows.ts'
import { withHailFlat } from './wages.ts'

/** The second is the wage that includes the material. */
export const lacquerTotalOf = ({ summaryLacquerTotal }: SummaryRecord) =>
  summaryLacquerTotal ? 'summaryLacquerTotal' : 'summaryLacquerWageMaterialTotal'

const lacquerLabelOf = ({ hasLacquerWithManualPrice }: SummaryRecord): MarkupValue => [
  message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerSum'),
  hasLacquerWithManualPrice && message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerWithPrice'),
]

/**
 * A sum needs both its flag and a value: with hasSummaryMaterialCosts set but summaryMaterialTotal
 * empty there is still no row. A lump sum for labour replaces the wage sum, and its label goes
 * without the hail note.
 */
function blockSums(summary: SummaryRecord): MarkupValue {
  // The member's name doubles as the id of the value's cell unless another is given: the wage sum
  // is read from summaryWageTotal, but its cell is summaryLabourTotal. The cast is unchecked, so
  // pass only members that can be shown as text.
  const row = (label: MarkupValue, member: keyof SummaryRecord, id: string = member): MarkupValue =>
    toPosRow(label, summary[member] as string, { id })
  // A key, not a text, because withHailFlat looks the message up itself.
  const work = 'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalWorkSum'
  // With an additionalCostsPercent of 5 the label ends in " 5%)".
  const flatShare = `${message('vehicleRepair.lbl.additionalCostsPercentText')} ${summary.additionalCostsPercent}%)`
  return [
    summary.hasSummaryMaterialCosts &&
      row(message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalPartsSum'), 'summaryMaterialTotal'),
    summary.hasSummaryAdditionalCosts &&
      row(
        message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalAddCostsSum'),
        'summaryAdditionalCostsTotal',
      ),
    summary.hasSummaryWageCosts &&
      (summary.hasSummaryLabourLumpSum
        ? row(message(work), 'summaryWorkLumpSumTotal')
        : row(withHailFlat(work, summary), 'summaryWageTotal', 'summaryLabourTotal')),
    summary.hasSummaryGoodwillSystemTotal &&
      row(message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalGoodwillSum'), 'summaryGoodwillSystemTotal'),
    summary.hasSummaryLacquerCosts && row(lacquerLabelOf(summary), lacquerTotalOf(summary)),
    summary.hasSummarySurchargesDiscounts &&
      row(
        message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotalSurchargesAndDiscountsSum'),
        'summarySurchargesDiscountsTotal',
      ),
    summary.hasAdditionalCostsFlatAmount && row(flatShare, 'additionalCostsFlatSumAmount'),
  ]
}

/**
 * Called only when wearTotalGross has a value, so the closing line is certain, while the rows
 * above it can still drop out.
 */
const wearRows = (summary: SummaryRecord): MarkupValue => [
  addSpace(),
  toPosRow(message('mervalo.lbl.repairCostWearNet'), summary.wearTotalNet, { look: 'summaryTotal' }),
  toPosRow(message('vehicleRepair.lbl.wearTotalRound'), summary.wearTotalNetRound, { look: 'summaryTotal' }),
  toPosRow(message('vehicleRepair.lbl.calculationResultPageSummaryTotalVat'), summary.wearTotalVat),
  toTotalWithLine(message('mervalo.lbl.repairCostWearGross'), summary.wearTotalGross),
]

/**
 * The franchise rows follow the total they belong to, net or gross, and bring their labels from
 * the record. Boolean keeps a wearTotalGross of 0 or '' from becoming an entry of the list itself.
 */
export const totalsBlock = (summary: SummaryRecord): MarkupValue => [
  addSumHeader(message('vehicleRepair.lbl.calculationResultPageSummaryBlockTotal')),
  blockSums(summary),
  toTotalWithLine(
    message('vehicleRepair.lbl.calculationResultPageSummaryTotalNet'),
    summary.summaryTotalNet,
    'summaryTotalNet',
  ),
  toPosRow(summary.franchiseLabelTotalNet, summary.franchiseTotalNet),
  toPosRow(summary.summaryVatLabel, summary.summaryTotalVat, { id: 'summaryTotalVat' }),
  toPosRow(summary.vatPartsReplacementLabel, summary.vatPartsReplacement),
  toTotalWithLine(
    message('vehicleRepair.lbl.calculationResultPageSummaryTotalGross'),
    summary.summaryTotalGross,
    'summaryTotalGross',
  ),
  toPosRow(summary.franchiseLabelTotalGross, summary.franchiseTotalGross),
  Boolean(summary.wearTotalGross) && wearRows(summary),
  addSpace(),
]
