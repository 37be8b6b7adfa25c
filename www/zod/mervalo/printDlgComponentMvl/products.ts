/** Which print products the dialog offers for a calculation. */
import { message } from '../../global/zavInstance.ts'
import type { CalculationPrintData } from './records.ts'

/**
 * Names the extra input a row brings along. A row without one consists of its label alone.
 */
export type ControlKind =
  | 'calcType'
  | 'invoiceSelect'
  | 'calculationPart'
  | 'blanketCalculation'
  | 'inspectionReport'
  | 'fillingQuantitiesReport'
  | 'imagesPerPage'

export interface ProductRow {
  printProduct: string
  labelText: string
  /** What stands behind the label. */
  control?: ControlKind
}

const text = (name: string): string => message(`vehicleRepair.lbl.${name}`)
const row = (printProduct: string, labelText: string, control?: ControlKind): ProductRow => ({
  printProduct,
  labelText,
  control,
})
/**
 * Lets callers write a condition in front of a row: false and undefined turn into an empty list,
 * which flatMap drops. The order of the remaining rows is kept.
 */
const given = (...rows: (ProductRow | false | undefined)[]): ProductRow[] => rows.flatMap((one) => one || [])
const basedOn = (label: string): string => `${label}, ${text('repairInvoiceBasedOn')}`

/**
 * Rows come out in this order. Type 10 stands here twice and so yields two products, while a type
 * that is not listed, such as 4, yields none.
 */
const TYPE_LIST: [typeId: number, printProduct: string, label: string][] = [
  [1, 'CalculationResultCommonReportPP', 'repairCostCalculation'],
  [2, 'CalculationResultOptReportPP', 'repairCostCalculation.optimization'],
  [3, 'CalculationResultGlassReportPP', 'repairCostCalculation.glass'],
  [5, 'CalculationResultItalyReportPP', 'repairCostCalculation'],
  [6, 'CalculationResultItalyOptReportPP', 'repairCostCalculation.optimization'],
  [7, 'CalculationResultItalyGlassReportPP', 'repairCostCalculation.glass'],
  [8, 'CalculationResultRankingPricesReportPP', 'calcType.customerRankingPrices'],
  [10, 'CalculationResultCommonReportSPO', 'calcType.spoCalculation'],
  [10, 'PartsOptimisationReport', 'calcType.spoOptimisationReport'],
]
/**
 * They share their labels with types 1, 2 and 3, so typeRows adds a suffix to tell them apart.
 */
export const italianTypes = [5, 6, 7]

/**
 * Only the value 1 makes a result obsolete. A missing getCalcObsolet counts as current, a missing
 * hasPrintResult as no result.
 */
export const hasCurrentResult = (data: CalculationPrintData): boolean =>
  Boolean(data.hasPrintResult) && data.getCalcObsolet !== 1

/** Those of the calculation's type. */
export const typeRows = ({ getCalcType }: CalculationPrintData): ProductRow[] =>
  TYPE_LIST.filter(([typeId]) => typeId === getCalcType).map(([typeId, printProduct, label]) => {
    const suffix = italianTypes.includes(typeId) ? `(${message('solvenra.lbl.calcType.italia')})` : ''
    // The choice of a calculation type belongs to type 1 alone. The suffix follows the label
    // without a space, as in "Label(Suffix)".
    return row(printProduct, text(label) + suffix, typeId === 1 ? 'calcType' : undefined)
  })

/**
 * The protocol row has no condition, only two variants, so the list has at least one row even when
 * the type is unknown. Whether the result is current is not checked here; hasCurrentResult answers
 * that.
 */
export const resultRows = (data: CalculationPrintData): ProductRow[] =>
  given(
    ...typeRows(data),
    data.hasSummaryEvalBlock && row('evaluation', text('calculationResultPagePrintWithEval')),
    row(
      data.isSwissProcess ? 'CalculationProtocolReportCHPP' : 'CalculationProtocolReportPP',
      text('calculationResultPageProtocolTitle'),
    ),
    data.isGermany && row('IFLNotificationReportPP', text('iflNotification')),
    data.isSwissProcess && row('CostConsolidationReportPP', text('costConsolidation')),
  )

export const invoiceRow = (): ProductRow =>
  row('CalculationInvoiceCommonReportPP', basedOn(text('repairInvoice')), 'invoiceSelect')

/**
 * The images row has no condition and stands last, so this list is never empty. The Swiss process
 * swaps the filling quantities and the inspection report for a parts list and an address list.
 */
export function otherRows(data: CalculationPrintData): ProductRow[] {
  // Depends on the server's flag and not on italianTypes; an obsolete result hides these rows even
  // if the flag is set.
  const isItalian = hasCurrentResult(data) && data.showItalyPrints
  const hasBlanket = hasCurrentResult(data) && data.isBlanketCalculationAvailable
  const isSwiss = data.isSwissProcess
  return given(
    isItalian && row('CalculationPartListReportPP', basedOn(message('solvenra.lbl.print.partList')), 'calculationPart'),
    isItalian && row('CalculationImagesReportPP', message('solvenra.lbl.print.images')),
    hasBlanket && row('BlanketCalculationReportPP', text('blanketCalculation'), 'blanketCalculation'),
    data.hasMaintenance && row('MaintenancePlanPP', message('printSrv.report.printAct.MaintenancePrintAct')),
    !isSwiss && row('FillingQuantitiesPP', text('report.fillingQuantities.headline')),
    !isSwiss && row('FillingQuantitiesLLPP', 'Ölfüllstandsmengen LL (Test)', 'fillingQuantitiesReport'),
    isSwiss && row('CalculationPartListReportPP_CH', text('partsList')),
    isSwiss && row('AddressListPP', text('addressList')),
    data.showQuintaroPrints && row('CalculationSummaryReportPP_CH', text('summary')),
    !isSwiss && row('InspectionReport', text('InspectionReport'), 'inspectionReport'),
    data.isDepreciationInfoAllowed && row('DepreciationInformation', text('depreciation')),
    row('ImagesPP', text('images'), 'imagesPerPage'),
  )
}
