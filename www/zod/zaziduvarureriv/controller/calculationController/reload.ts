import { calculationResultData } from '../../model/calculationResultData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { eventCoordinator } from '../neighbours.ts'
import { positionsController } from '../positionsController.ts'
import { applyPositions } from './answer.ts'
import { controller, REMOTE_HELPER, RETRY_AFTER } from './controller.ts'
import { beginCall, endCall, wakeDialog } from './pendingSave.ts'
import type { ReloadAnswer, SaveOutcome } from './types.ts'

function applyReload({ calculationResultData: result, positionsData, tireDvnsWithNoData }: ReloadAnswer): void {
  if (result) {
    calculationResultData.initializeData(result)
    eventCoordinator().updateResult()
  }
  if (positionsData) applyPositions(positionsData)
  if (tireDvnsWithNoData) tiresData.tireDvnsWithNoData = tireDvnsWithNoData
}

const ask = (recalculate: boolean | undefined): Promise<ReloadAnswer | null> =>
  zavInstance
    .ajaxCall<ReloadAnswer>(
      { componentName: REMOTE_HELPER, action: 'reload', recalculation: recalculate },
      { type: 'GET', dataType: 'json', cache: false },
    )
    .catch((error: unknown) => {
      // The page has shown it.
      console.warn('The calculation was not reloaded', error)
      return null
    })

/** Reads positions and result again, after something outside the part selection changed them. Unsaved changes are kept. */
export async function reload(recalculate?: boolean): Promise<SaveOutcome> {
  while (controller.activeBackendCall) await new Promise((resolve) => setTimeout(resolve, RETRY_AFTER))
  const hadUncalculated = controller.uncalculatedModifications && positionsController.hasModifications()
  beginCall()
  controller.unsavedModifications = true
  controller.uncalculatedModifications = true
  const answer = await ask(recalculate)
  endCall()
  const hasNewChanges = controller.modificationsDuringBackendCall
  controller.modificationsDuringBackendCall = false
  if (answer) {
    controller.uncalculatedModifications = hadUncalculated || hasNewChanges
    applyReload(answer)
  }
  eventCoordinator().hideWaitScreen()
  if (hasNewChanges) controller.handleModifications()
  wakeDialog()
  return answer ? 'done' : 'failed'
}
