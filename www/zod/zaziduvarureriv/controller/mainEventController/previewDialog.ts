import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { withModule, type Modules } from '../../../modules.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { mainLayout } from '../neighbours.ts'
import { calculatePreview } from './preview.ts'
import { mainEventController } from './types.ts'

type PreviewDialog = Modules['zod.dialog.calcPreviewDialog']

/** False after a failure, of which the user has been told. The toolbar and the result tab get the same result. */
async function calculateAndShow(dialog: PreviewDialog): Promise<boolean> {
  const isCalculated = await new Promise<boolean>((resolve) =>
    calculatePreview((request) => {
      mainLayout().showWaitScreen(message('vehicleRepair.lbl.calculationResult.info.calculationExecution'))
      resolve(request.finally(() => mainLayout().hideWaitScreen()))
    }),
  )
  if (isCalculated) dialog.showCalcPreviewDialog(calculationResultData, (numbers) => takeRisks(dialog, numbers))
  return isCalculated
}

async function takeRisks(dialog: PreviewDialog, processNumbers: string[]): Promise<void> {
  dialog.takeRiskPositions(processNumbers)
  mainEventController.positionsModified()
  if (!(await calculateAndShow(dialog))) throw new Error('The risk parts were not calculated')
}

/** What is typed or ticked in the open tab counts in the preview. */
export function openPreviewDialog(): void {
  // The dialog has no form for an Italian result.
  if (calculationResultData.defaultCalculationResult.startsWith('italy'))
    return mainEventController.showCalcResultMobile()
  mainEventController.checkForUnsavedModifications(null, () =>
    withModule('zod.dialog.calcPreviewDialog', (dialog) => void calculateAndShow(dialog).catch(reportFailure)),
  )
}
