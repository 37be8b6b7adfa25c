/**
 * Phones kill apps that lie in the background. What the user has done since the last save is kept beside the stored work, and counts
 * as saved when the app starts again. Closing the contract in whichever way puts an end to it.
 */
import { calculation } from './neighbours.ts'
import { controller } from './controller.ts'
import { contractFolder, draftFile, saveDataForOffline } from './storedFiles.ts'
import type { ContractId, Modifications } from './types.ts'

const interval = 10_000

/** The work that is stored already, as its text. */
let stored = ''
let timer: ReturnType<typeof setInterval> | undefined

export async function saveDraft(): Promise<void> {
  if (!calculation().unsavedModifications) return
  const work = controller.retrieveModifications()
  const text = JSON.stringify(work)
  if (text === stored) return
  stored = text
  await saveDataForOffline(contractFolder(controller.contractId), draftFile, work)
}

const save = (): void => void saveDraft().catch((error: unknown) => console.error('No draft was stored', error))

/** Begins with work that the device has. */
export function keepDrafts(work: Modifications): void {
  stored = JSON.stringify(work)
  clearInterval(timer)
  timer = setInterval(save, interval)
  document.addEventListener('visibilitychange', save)
}

export function stopDrafts(): void {
  clearInterval(timer)
  document.removeEventListener('visibilitychange', save)
}

export const dropDraft = (contractId: ContractId): Promise<void> =>
  saveDataForOffline(contractFolder(contractId), draftFile, null)
