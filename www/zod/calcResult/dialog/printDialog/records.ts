/** What can be printed of a calculation, as the server tells it. Only types stand here. */

/** The name of the print act is also the id of its box. */
export type PrintOffer = [labelKey: string, printAct: string]
export type PrintChoice = [value: string, label: string]

export interface PrintData {
  hasCalcResult?: boolean
  hasItaliaCalcResult?: boolean
  hasProtocol?: boolean
  hasEvaluation?: boolean
  hasImages?: boolean
  calcResultPrints?: PrintOffer[]
  /** Offered also without a full result. */
  otherCalcResultPrints?: PrintOffer[]
  italiaCalcResultPrints?: PrintOffer[]
  otherPrints?: PrintOffer[]
  calcLayouts?: PrintChoice[] | null
  invoiceLayouts?: PrintChoice[] | null
  calcResultsForInvoice?: PrintChoice[]
  /** The invoice would be printed without one. */
  lacksInvoiceNumber?: boolean
  /** The total of another invoice that was printed with this number. */
  otherInvoiceOfNumber?: string
  /** It was printed before, and keeps that date. */
  invoiceDated?: string
  italiaCalcResultSelection?: PrintChoice[]
  /** By print act. */
  [layoutType: `layoutType_${string}`]: string | undefined
  /** By layout type. */
  [layouts: `layout_${string}`]: PrintChoice[] | undefined
  /** The print acts that give no PDF. */
  ppFormat?: Record<string, string | null | undefined>
  /** Such as "equipment,extension". */
  hiddenChapters?: string
}
