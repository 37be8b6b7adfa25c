/**
 * Phones kill apps that lie in the background. What the user has done since the last save is kept beside the stored work, and counts
 * as saved when the app starts again. Closing the contract in whichever way puts an end to it.
 */
import { controller } from './controller.ts'
import { calculation } from './neighbours.ts'
import { contractFolder, draftFile, saveDataForOffline, type Draft } from './storedFiles.ts'
import { hasTypedInput, withTypedInput } from './typedInput.ts'
import type { ContractId } from './types.ts'

const interval = 1000

/** The work as it was saved, and as it was written last, draft or not. */
let saved = ''
let written = ''
let timer: ReturnType<typeof setInterval> | undefined

export async function saveDraft(): Promise<void> {
  if (!calculation().unsavedModifications && !hasTypedInput()) {
    if (written === saved) return
    // What was typed has been undone.
    written = saved
    return dropDraft(controller.contractId)
  }
  const modifications = controller.retrieveModifications()
  const { positionsData } = modifications
  const work = { ...modifications, positionsData: positionsData && withTypedInput(positionsData) }
  const text = JSON.stringify(work)
  if (text === written) return
  written = text
  await saveDataForOffline(contractFolder(controller.contractId), draftFile, { saved, work } satisfies Draft)
}

const save = (): void => void saveDraft().catch((error: unknown) => console.error('No draft was stored', error))

/** Tells the text of the work that was just saved. */
export function draftsFollow(text: string): void {
  saved = text
  written = text
}

export const hasNewWork = (): boolean =>
  calculation().unsavedModifications && JSON.stringify(controller.retrieveModifications()) !== saved

export function keepDrafts(text: string): void {
  draftsFollow(text)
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
