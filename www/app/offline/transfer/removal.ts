/** The ways in which a case leaves the device: its download is cancelled, it is dropped, or the server has all of it. */
import type { Calculation } from '../../case/calculationsService.ts'
import type { MediaServices } from '../../media/services.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { OfflineCase } from '../store/types.ts'
import { contractNumberOf, noteContract, statusOf } from './transfer.ts'

const leftOver = (error: unknown): void => console.warn('Something of a case was left on the device', error)

async function deletePhotos({ fileSystem }: MediaServices, caseId: string): Promise<void> {
  if ((await fileSystem.listFolders()).includes(caseId)) await fileSystem.deleteFolder(caseId, true)
}

/**
 * A cancel goes from step to step, backwards. Each stops what it has running and removes what it has stored; that of the contract
 * is with its progress. An upload names no case, and so loses nothing.
 */
export function listenForCancel(services: MediaServices): void {
  const { caseAnywhere, caseOffline, events } = services
  function onCancel(
    step: 'media' | 'casedata' | 'minions',
    drop: (caseId: string) => void,
    next?: 'casedata' | 'zidad',
  ): void {
    events.onAppWide(`transfer-${step}:cancel`, () => {
      const { caseId, [step]: running } = statusOf(services)
      for (const handle of running.transfers) handle.cancel()
      if (caseId) drop(caseId)
      if (next) events.raise(`transfer-${next}:cancel`)
    })
  }
  function dropRecord(caseId: string): void {
    void caseAnywhere.offlineMarks.undownload(caseId, caseOffline.getCaseById(caseId)?.transferId)
    caseOffline.deleteCase(caseId)
  }
  onCancel('media', (caseId) => void deletePhotos(services, caseId).catch(leftOver), 'casedata')
  onCancel('casedata', dropRecord, 'zidad')
  onCancel('minions', (caseId) => caseOffline.removeCaseMinions(caseId))
}

/** The record goes before its photos: a folder without a record is cleared at the next start, but not the other way round. */
export async function takeOffDevice(services: MediaServices, record: OfflineCase): Promise<void> {
  const { caseAnywhere, caseOffline } = services
  const { id, transferId } = record
  noteContract(services, record, false)
  void caseAnywhere.offlineMarks.undownload(id, transferId)
  caseOffline.removeCaseMinions(id)
  caseOffline.deleteCase(id)
  try {
    await caseOffline.save()
    if (!caseAnywhere.noMedia) await deletePhotos(services, id)
  } catch (error) {
    leftOver(error)
  }
}

export async function remove(services: MediaServices, caseId: string): Promise<void> {
  const { caseAnywhere, caseOffline, events, outdatedAmounts, state, zavZidadInstance } = services
  const record = caseOffline.getCaseById(caseId)
  if (!record) throw new Error('The case is not on this device')
  const contractId = caseAnywhere.noZidad ? 0 : contractNumberOf(record)
  const purge = async () => contractId && (await zavZidadInstance.getStored()).purgeContract(contractId)
  await waitFor(state, () => Promise.all([takeOffDevice(services, record), purge().catch(leftOver)]))
  // The amounts on the server never knew the work that is gone with the case.
  for (const calculation of (record.calculations?.calculations ?? []) as Calculation[]) {
    outdatedAmounts.delete(calculation)
    outdatedAmounts.deleteRates(calculation)
  }
  events.raise('drop-case:done')
  events.broadcast('dashboard.widgets.caseOverview.getOfflineCases')
}
