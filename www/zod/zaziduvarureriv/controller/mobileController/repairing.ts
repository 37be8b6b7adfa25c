/** Puts right what a tab or an earlier run of the app left unfinished. What a living tab works on is left alone. */
import { claimFolder, unlessElsewhere, withClaim, type Claim } from './claims.ts'
import { controller } from './controller.ts'
import { hasModifications } from './modifications.ts'
import {
  contractFolder,
  draftFile,
  findData,
  finishDownload,
  getOfflineDirectories,
  newFolder,
  saveDataForOffline,
  type Draft,
} from './storedFiles.ts'
import type { ContractId, ContractInfo, Modifications } from './types.ts'

const savedWork = (folder: string): Promise<Modifications | undefined> =>
  findData<Modifications>(folder, 'modifications').catch(() => undefined)

async function takeOverDraft(folder: string): Promise<void> {
  const draft = await findData<Draft>(folder, draftFile).catch(() => null)
  if (!draft) return
  const isLatest = JSON.stringify(await savedWork(folder)) === draft.saved
  if (isLatest) await saveDataForOffline(folder, 'modifications', draft.work)
  await saveDataForOffline(folder, draftFile, null)
}

async function repairContract(contractId: ContractId): Promise<void> {
  const folder = contractFolder(contractId)
  const { files } = controller.device
  if (!(await files.listFolders()).includes(folder)) return
  await takeOverDraft(folder)
  const names = await files.listFiles(folder)
  if (names.includes('info.json') && names.includes('modifications.json')) return
  if (!hasModifications((await savedWork(folder)) ?? {})) return files.deleteFolder(folder)
  // Enough to find the work and send it; the next download brings the rest.
  const info: ContractInfo = { contractId, vehicleKey: '', lastChangeGraphics: null, equipments: [], status: 'new' }
  await saveDataForOffline(folder, 'info', info)
}

/** The tab that had the contract before may have died since this one started. */
export const claimContract = (contractId: ContractId): Claim =>
  claimFolder(contractFolder(contractId), () => repairContract(contractId))

const repair = (folder: string, work: () => Promise<void>): Promise<void> =>
  withClaim(claimFolder(folder), work).catch(unlessElsewhere)

export async function repairStore(): Promise<void> {
  const downloads = (await getOfflineDirectories(newFolder(''))).filter((name) => /^(process|graphics)_/.test(name))
  for (const folder of downloads) await repair(folder, () => finishDownload(newFolder(folder)))
  for (const contractId of await getOfflineDirectories(contractFolder(''))) {
    await repair(contractFolder(contractId), () => repairContract(contractId))
  }
}
