/**
 * Phones kill apps that lie in the background. What the user has done since the last save is kept beside the stored work, and counts
 * as saved when the app starts again. Closing the contract in whichever way puts an end to it.
 */
import { controller } from './controller.ts'
import { calculation } from './neighbours.ts'
import { contractFolder, draftFile, loadDataForOffline, saveDataForOffline, type Draft } from './storedFiles.ts'
import { hasTypedInput, withTypedInput } from './typedInput.ts'
import type { ContractId, Modifications } from './types.ts'

/** Milliseconds. Typing tells nobody of itself, and a write that failed is tried again. */
const interval = 1000

/** The work as it was saved, and as it was written last, draft or not; null when that is not known. */
let saved = ''
let written: string | null = ''
let timer: ReturnType<typeof setInterval> | undefined

function currentWork(): Modifications | null {
  if (!calculation().unsavedModifications && !hasTypedInput()) return null
  const modifications = controller.retrieveModifications()
  const { positionsData } = modifications
  return { ...modifications, positionsData: positionsData && withTypedInput(positionsData) }
}

export async function saveDraft(): Promise<void> {
  const work = currentWork()
  const text = work ? JSON.stringify(work) : saved
  if (text === written) return
  written = text
  try {
    await saveDataForOffline(
      contractFolder(controller.contractId),
      draftFile,
      work && ({ saved, work } satisfies Draft),
    )
  } catch (error) {
    written = null
    throw error
  }
}

function save(): void {
  if (timer !== undefined) saveDraft().catch((error: unknown) => console.error('No draft was stored', error))
}

let isDue = false

/** One tap may change many positions; they are written together. */
export function noteChange(): void {
  if (isDue) return
  isDue = true
  queueMicrotask(() => {
    isDue = false
    save()
  })
}

/** Tells the text of the work that was just saved. */
export function draftsFollow(text: string): void {
  saved = text
  written = text
}

/** What the user has saved himself, while more than that is stored so that the part selection can start again. */
let savedByUser: Modifications | null = null

export const hasNewWork = (): boolean =>
  calculation().unsavedModifications &&
  JSON.stringify(controller.retrieveModifications()) !== (savedByUser ? JSON.stringify(savedByUser) : saved)

/** Stores the work for a new start. The user can still give it up. */
export async function saveForRestart(contractId: ContractId): Promise<void> {
  const folder = contractFolder(contractId)
  const before = savedByUser ?? (hasNewWork() ? await loadDataForOffline<Modifications>(folder, 'modifications') : null)
  await controller.saveModificationsForOffline(folder)
  savedByUser = before
}

/** From now on the stored work is what the user has saved. */
export const acceptWork = (): void => void (savedByUser = null)

/** Goes back to what the user has saved. */
export async function giveUpWork(contractId: ContractId): Promise<void> {
  const work = savedByUser
  acceptWork()
  if (work) await saveDataForOffline(contractFolder(contractId), 'modifications', work)
}

export function keepDrafts(text: string): void {
  draftsFollow(text)
  clearInterval(timer)
  timer = setInterval(save, interval)
  document.addEventListener('visibilitychange', save)
}

export function stopDrafts(): void {
  clearInterval(timer)
  timer = undefined
  document.removeEventListener('visibilitychange', save)
}

export const dropDraft = (contractId: ContractId): Promise<void> =>
  saveDataForOffline(contractFolder(contractId), draftFile, null)
