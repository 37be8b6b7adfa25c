/**
 * Hands the calculation to `zavInstance.print`, with `withEval` as text; `onPrint` leaves it at
 * false.
 */
const printManagerPath = 'vehicleRepair/modalPages/dlgPrintManager.xhtml'

const doPrint = (withEval = false): void =>
  zavInstance.print('CalculationUnifiedPrintAct', null, null, { withEval: String(withEval) }, printManagerPath)

export const printing = { doPrint, onPrint: (): void => doPrint() }
