/**
 * Turns the name of the part in view into the print acts to tick, by its beginning first and then,
 * for a calculation result, by the mark within it. An unknown beginning ticks nothing.
 */
const results = [
  { mark: '_common', printAct: 'CalculationResultCommonReportPP', invoiceCalcType: '1' },
  { mark: '_glass', printAct: 'CalculationResultGlassReportPP', invoiceCalcType: '3' },
  { mark: '_biw', printAct: 'CalculationResultOptReportPP', invoiceCalcType: '2' },
  { mark: '_spo', printAct: 'CalculationResultCommonReportSPO', invoiceCalcType: '10' },
]

/** What is ticked when the dialog opens, by the part of the result that the user was looking at. */
export function preselectionOf(
  defaultPrint: string,
  isOffered: (printAct: string) => boolean,
): { printActs: string[]; invoiceCalcType?: string } {
  if (defaultPrint.startsWith('blanketCalculation')) return { printActs: ['BlanketCalculationReportPP'] }
  if (defaultPrint.startsWith('protocol')) return { printActs: ['CalculationProtocolReportPP'] }
  if (!defaultPrint.startsWith('calculationResult')) return { printActs: [] }
  // "calculationResult_glass" gives the glass report and invoice type "3" if that report is
  // offered. Otherwise all four reports are named, offered or not, without an invoice type.
  const named = results.find(({ mark, printAct }) => defaultPrint.includes(mark) && isOffered(printAct))
  return named
    ? { printActs: [named.printAct], invoiceCalcType: named.invoiceCalcType }
    : { printActs: results.map(({ printAct }) => printAct) }
}
