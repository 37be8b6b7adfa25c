import { calculationResultData } from '../../model/calculationResultData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { tiresData } from '../../model/tiresData.ts'
import { eventCoordinator } from '../neighbours.ts'
import { positionsController } from '../positionsController.ts'
import { applyPositions } from './answer.ts'
import { controller, REMOTE_HELPER, RETRY_AFTER } from './controller.ts'
import { beginCall, endCall, wakeDialog } from './pendingSave.ts'
import type { SentPositions } from './merge.ts'
import type { ReloadAnswer, SaveOutcome } from './types.ts'

/** What a call took along that got no answer, and the store's list of that time; each load brings a new one. */
let unanswered: { sent: SentPositions; load: readonly RepairPosition[] } | null = null

/** The server may have stored it all the same. New positions are known to it by nothing, and would be there twice if sent again. */
export function noteUnanswered(sent: SentPositions): void {
  const records = [...sent.positions.values(), ...sent.overwrites.keys()]
  if (records.some(({ lnr }) => !lnr)) unanswered = { sent, load: positionsData.allPositions }
}

export const isAnswerMissing = (): boolean => unanswered?.load === positionsData.allPositions

function applyReload({
  calculationResultData: result,
  positionsData: positions,
  tireDvnsWithNoData,
}: ReloadAnswer): void {
  if (result) {
    calculationResultData.initializeData(result)
    eventCoordinator().updateResult()
  }
  if (positions) applyPositions(positions, isAnswerMissing() ? unanswered!.sent : undefined, true)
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

/** Reads what the server has before more is sent. The call that follows takes over the lock. */
export async function catchUp(): Promise<boolean> {
  beginCall()
  const answer = await ask(false)
  controller.modificationsDuringBackendCall = false
  if (answer) applyReload(answer)
  else endCall()
  return Boolean(answer)
}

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
