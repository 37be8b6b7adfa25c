/** The lock of the server calls, and the dialog that waits until the positions of its part are saved. */
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn } from '../../model/records.ts'
import { controller } from './controller.ts'

/** Detail panels take the lock, too. Nobody waits for those calls, since they save nothing. */
let isOwnCall = false

export function beginCall(): void {
  controller.activeBackendCall = true
  isOwnCall = true
}

export function endCall(): void {
  controller.activeBackendCall = false
  isOwnCall = false
}

/** Ends the call of a panel. What was changed meanwhile has waited for the lock, and nobody else would save it. */
export function releaseLock(): void {
  controller.activeBackendCall = false
  if (!controller.modificationsDuringBackendCall) return
  controller.modificationsDuringBackendCall = false
  controller.handleModifications()
}

const isChanged = (dvn: Dvn): boolean =>
  Object.values(positionsData.positionsByProcessNumber[dvn] ?? {}).some(
    (position) => position?.internalState !== positionsData.STATE_ORIGINAL,
  )

export function checkPendingSave(
  dvns: readonly Dvn[],
  callbackSaved?: () => void,
  callbackWaiting?: () => void,
): boolean {
  const hasToWait = (isOwnCall || controller.timer !== null) && dvns.some(isChanged)
  if (hasToWait) {
    callbackWaiting?.()
    controller.onSaveCallback = callbackSaved ?? null
  } else callbackSaved?.()
  return hasToWait
}

export function cancelWaitForPendingSave(): boolean {
  const isWaiting = controller.onSaveCallback !== null
  controller.onSaveCallback = null
  return isWaiting
}

/** While a request waits, its answer will do it. */
export function wakeDialog(): void {
  if (controller.timer !== null) return
  const callback = controller.onSaveCallback
  controller.onSaveCallback = null
  callback?.()
}
