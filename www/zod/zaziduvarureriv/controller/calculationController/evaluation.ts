import { postAction } from '../../../global/postAction.ts'
import type { EvalData } from '../../../global/widgets/evalDataForm.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { eventCoordinator } from '../neighbours.ts'
import { controller, REMOTE_HELPER, RETRY_AFTER } from './controller.ts'
import { beginCall, endCall, wakeDialog } from './pendingSave.ts'

interface EvalAnswer {
  vehicleDependentData: Pick<typeof vehicleDependentData, 'evalRegDate' | 'evalMileage' | 'evalContainer'>
  calculationResultData: object
}

/** What was entered last; earlier values that still wait are not sent any more. */
let latest: EvalData | null = null

/** Stores the facts of the valuation. It takes turns with the saves, so that no older result follows a newer one. */
export async function updateEvalData(data: EvalData): Promise<void> {
  latest = data
  while (controller.activeBackendCall) await new Promise((resolve) => setTimeout(resolve, RETRY_AFTER))
  if (latest !== data) return
  beginCall()
  eventCoordinator().updateCalcResultRecalculating()
  try {
    const answer = await postAction<EvalAnswer>({ componentName: REMOTE_HELPER, action: 'updateEvalData', ...data })
    const { evalRegDate, evalMileage, evalContainer } = answer.vehicleDependentData
    Object.assign(vehicleDependentData, { evalRegDate, evalMileage, evalContainer })
    calculationResultData.initializeData(answer.calculationResultData)
  } finally {
    endCall()
    const hasNewChanges = controller.modificationsDuringBackendCall
    controller.modificationsDuringBackendCall = false
    eventCoordinator().updateResult()
    if (hasNewChanges) controller.handleModifications()
    wakeDialog()
  }
}
