/** What the server tells the print dialog. Only types stand here, which both share. */

export interface Layout {
  key: string
  value: string
  techType?: string
}

export interface CalculationPrintData {
  hasPrintResult?: boolean
  /** 1 while the result is out of date. */
  getCalcObsolet?: number
  getCalcType?: number
  hasSummaryEvalBlock?: boolean
  isSwissProcess?: boolean
  isGermany?: boolean
  showInvoicePrint?: boolean
  /** The invoice would be printed without one. */
  lacksInvoiceNumber?: boolean
  /** The total of another invoice that was printed with this number. */
  otherInvoiceOfNumber?: string
  /** It was printed before, and keeps that date. */
  invoiceDated?: string
  showItalyPrints?: boolean
  isBlanketCalculationAvailable?: boolean
  hasMaintenance?: boolean
  showQuintaroPrints?: boolean
  isDepreciationInfoAllowed?: boolean

  /** Each list comes with the end of its field's name. */
  calcEstimateLayouts?: Layout[]
  getCalcEstimateLayoutForProcess?: string
  calcInvoiceLayouts?: Layout[]
  getCalcInvoiceLayoutForProcess?: string
  calcBlanketLayouts?: Layout[]
  getCalcBlanketLayoutForProcess?: string
  inspectionReportLayouts?: Layout[]
  getInspectionReportLayoutForProcess?: string
  fillingQPrintLLReportLayouts?: Layout[]
  getFillingQPrintLLReportLayoutForProcess?: string
}

export interface PrintDialogData {
  collectedPrintActInfo: { printProductListSize?: number; printActName: string }
  calculationPrintData: CalculationPrintData
}
