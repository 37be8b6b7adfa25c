import { dialogHelper } from '../../../calcResult/util/dialogHelper.ts'
import { openDialog, type DialogOptions } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { reportedFailure } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { normalizePositions, type AlternativesAnswer, type Selection } from './calculationOptimizationDialog/rows.ts'
import { buildAltPartsTable } from './calculationOptimizationDialog/table.ts'

const componentName = 'vehicleRepair.CalculationOptimizer'
const sizes = [1100, 640, null, null] as const

let onStored: (() => void) | undefined
let shown: HTMLElement | undefined

/** Lets the user put parts of other makers in place of the original ones. The server keeps the choice. */
export const calculationOptimizationDialog = {
  /** Without a callback the last one is called again. */
  findAlternatives(callback?: () => void): void {
    onStored = callback ?? onStored
    void zavInstance.ajaxCall<AlternativesAnswer | null>(
      { componentName, action: 'findAlternatives' },
      { done: calculationOptimizationDialog.showAltPartsDialog },
    )
  },

  showAltPartsDialog(answer: AlternativesAnswer | null): void {
    // A double tap asks twice, and OK in a second dialog would undo the choice made in the first.
    if (!answer || shown?.isConnected) return
    const options: DialogOptions = {
      // By this class the part selection finds the dialogs that follow its size.
      content: markup`<div class="zidAdDialogAutoResize"></div>`,
      title: message('vehicleRepair.lbl.calculationOptimizer.altParts'),
      class: 'calc-opt-dialog',
      buttons: [
        { id: 'spoDlgBtnOk', class: 'btn_ok btn32px', click: () => confirm() },
        { id: 'spoDlgBtnCancel', class: 'btn_cancel btn32px', click: () => dialog.close() },
      ],
      open: dialogHelper.adjustStyles,
    }
    dialogHelper.adjustDialogSize(options, ...sizes)
    const dialog = openDialog(options)
    shown = dialog.content
    dialogHelper.adjustDialogSizeOnWindowResize(dialog.content, null, ...sizes)
    const altPartsTable = buildAltPartsTable(dialog.content, normalizePositions(answer.assessmentPositions))

    function confirm(): void {
      const chosen = altPartsTable.chosenAlternatives().map(({ originalPartID, partID }) => [originalPartID, partID])
      dialog.close()
      calculationOptimizationDialog.saveSelection(Object.fromEntries(chosen))
    }
  },

  saveSelection(selection: Selection): void {
    void zavInstance.ajaxCall(
      { componentName, action: 'saveSelection', manualOptimizedPositions: JSON.stringify(selection) },
      {
        type: 'POST',
        done(answer) {
          const refusal = reportedFailure(answer)
          if (!refusal) return onStored?.()
          dialogHelper.showMessage(
            `*${refusal.text}`,
            refusal.title ? `*${refusal.title}` : 'vehicleRepair.message.errorTitle',
          )
        },
      },
    )
  },
}

declare module '../../../modules.ts' {
  interface Modules {
    'zod.dialog.italia.calculationOptimizationDialog': typeof calculationOptimizationDialog
  }
}
