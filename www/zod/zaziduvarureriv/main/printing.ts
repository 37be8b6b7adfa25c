import { use } from '../../modules.ts'

declare module '../../global/zavInstance.ts' {
  interface ZavInstance {
    /** Prints the opened calculation as it was saved last. */
    onPrint?(): void
  }
}

/** What the page around the part selection calls to print the calculation. */
export const printing = {
  onPrint: (): void => printing.doPrint(false),

  doPrint(withEvaluation: boolean): void {
    use('zod.view.mainLayout').leaveFullscreenMode()
    zavInstance.print(
      'CalculationUnifiedPrintAct',
      null,
      null,
      { withEval: String(withEvaluation) },
      'vehicleRepair/modalPages/dlgPrintManager',
    )
  },

  /** There has to be something to print. */
  enablePrintBtnOk(): void {
    const button = document.querySelector<HTMLElement>('.printSrvDialog ~ * #dlgBtnOk')
    if (button) button.hidden = !document.querySelector('input[name="selectedPP"]:checked')
  },
}
