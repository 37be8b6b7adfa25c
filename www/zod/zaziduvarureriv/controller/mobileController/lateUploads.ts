/**
 * An upload to which no answer came may reach the server after the one that took its place. Such uploads are remembered apart from
 * the stored contract, which is gone by then.
 */
import type { ModificationsRecord } from '../../model/records.ts'
import { withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { undoing, type LateUpload } from './reconciling.ts'
import { claimContract } from './repairing.ts'
import { findData, saveDataForOffline, settingsFolder } from './storedFiles.ts'
import { inTurn } from './turns.ts'
import type { ContractId } from './types.ts'

/** Milliseconds after which no request is on its way any more. */
const longestWay = 60 * 60_000

interface Remembered extends LateUpload {
  until: number
}

const fileOf = (contractId: ContractId): string => `lateUploads_${contractId}`
const read = async (contractId: ContractId): Promise<Remembered[]> =>
  (await findData<Remembered[]>(settingsFolder, fileOf(contractId))) ?? []

export const hasLateUploads = async (contractId: ContractId): Promise<boolean> => (await read(contractId)).length > 0

/** The server has confirmed `confirmed`. `lost` went before it, to a contract with the positions numbered `known`. */
export async function noteUpload(
  contractId: ContractId,
  confirmed: ModificationsRecord,
  lost: readonly ModificationsRecord[],
  known: number[],
): Promise<void> {
  const until = Date.now() + longestWay
  const uploads = [...(await read(contractId)), ...lost.map((sent) => ({ sent, known, changedSince: [], until }))]
  if (uploads.length === 0) return
  const noted = uploads.map((upload) => ({ ...upload, changedSince: [...upload.changedSince, ...confirmed.modified] }))
  await saveDataForOffline(settingsFolder, fileOf(contractId), noted)
  controller.device.noteLateUpload(contractId)
}

async function undo(contractId: ContractId): Promise<void> {
  const uploads = await read(contractId)
  const awaited = uploads.filter(({ until }) => until > Date.now())
  const { allPositions } = (await controller.retrieveGlobalData(contractId)).positionsData
  const positionsData = undoing(uploads, allPositions)
  if (controller.hasPositionsData(positionsData)) {
    await controller.invokeService('saveOfflineModifications', {
      locale: { ...controller.locale },
      contractId,
      modifications: { positionsData },
    })
  }
  if (awaited.length > 0) await saveDataForOffline(settingsFolder, fileOf(contractId), awaited)
  else if (uploads.length > 0) await controller.device.files.deleteFile(settingsFolder, `${fileOf(contractId)}.json`)
}

export async function undoLateUploads(contractId: ContractId): Promise<void> {
  if (!(await hasLateUploads(contractId))) return
  await withClaim(claimContract(contractId), () => inTurn(`upload-${contractId}`, () => undo(contractId)))
}
