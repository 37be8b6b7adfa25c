/** Brings a case back. The stored record notes each step that is done and leaves the device last, so another try only does the rest. */
import { tellOfLockedRates } from '../../calculation/lockedRates.ts'
import { askForEquipment } from '../../calculation/openEquipment.ts'
import type { Calculation } from '../../case/calculationsService.ts'
import type { CaseRow } from '../../dashboard/overviewRows.ts'
import type { MediaServices } from '../../media/services.ts'
import { FailedRequest, refusalIn } from '../../shell/serverRequests.ts'
import { isOk, type ResultCodeEnvelope } from '../../shell/types.ts'
import type { OfflineCase } from '../store/types.ts'
import { syncMediaFiles } from './photoUpload.ts'
import { remove, takeOffDevice } from './removal.ts'
import { withRimsInTheirLists } from './rims.ts'
import { contractNumberOf, statusOf, TransferFailure, underDialog, type Transfer } from './transfer.ts'

type CaseAnswer = ResultCodeEnvelope & { hasLockedRates?: boolean }

const longestSilence = 30_000

function storedCase({ services, caseId }: Transfer): OfflineCase {
  const record = services.caseOffline.getCaseById(caseId)
  if (!record) throw new TransferFailure('anywhere.failure.gone', 'anywhere.failure.upload.title')
  return record
}

async function noteDone(transfer: Transfer, step: keyof NonNullable<OfflineCase['uploaded']>): Promise<void> {
  transfer.services.caseOffline.replaceCaseProperty(transfer.caseId, `uploaded.${step}`, true)
  await transfer.save()
}

/** False when the user may no longer work on the case. */
async function update(transfer: Transfer): Promise<boolean> {
  const { services, caseId, signal } = transfer
  if (!storedCase(transfer).uploaded?.begun) await noteDone(transfer, 'begun')
  let sent: OfflineCase
  let answer: CaseAnswer
  do {
    sent = storedCase(transfer)
    const body = withRimsInTheirLists(sent)
    const writing = services.server.put<CaseAnswer>('case', { id: caseId, offline: true }, body, { signal })
    try {
      answer = await transfer.step(writing)
      if (!isOk(answer)) throw refusalIn(answer)
    } catch (error) {
      if (error instanceof FailedRequest && error.status === 403) return false
      throw error
    }
    // Another tab, or a field that was just left, may have written meanwhile.
  } while (JSON.stringify(sent) !== JSON.stringify(storedCase(transfer)))
  await noteDone(transfer, 'written')
  if (answer.hasLockedRates) tellOfLockedRates(services.messageService)
  return true
}

/** Sends the damage that was marked, and takes the contract off the device. */
async function syncAndPurgeProcess(transfer: Transfer, record: OfflineCase): Promise<void> {
  const { i18nService, messageService, outdatedAmounts, zavZidadInstance } = transfer.services
  const contractId = contractNumberOf(record)
  if (!contractId) return
  await transfer.step(zavZidadInstance.initialize(record))
  const api = zavZidadInstance.getApi()
  const hasWork = await transfer.step(api.hasModifications(contractId)).catch(async (error: unknown) => {
    const contracts = await transfer.step(api.getSavedContracts())
    if (contracts.some((stored) => Number(stored.contractId) === contractId)) throw error
  })
  // An earlier try, or the page of the calculation, has taken the contract away.
  if (hasWork === undefined) return

  if (hasWork) outdatedAmounts.add(record.calculations!.selectedCalculation as Calculation)
  const overruled = await transfer.step(api.syncContract(contractId))
  if (overruled.length > 0) {
    const text = `${i18nService.translate('calculation.overruled.Text')}\n\n${overruled.join('\n')}`
    void messageService.confirm('calculation.overruled.Title', text, { onlyOk: true, staysOnPageChange: true })
  }
  await transfer.step(api.purgeContract(contractId))
}

async function sendCase(transfer: Transfer): Promise<'done' | 'refused'> {
  const { services } = transfer
  const { caseAnywhere, events } = services
  const status = statusOf(services)
  events.raise('transfer-casedata:start', { transfers: [transfer], all: 1 })
  if (!storedCase(transfer).uploaded?.written && !(await update(transfer))) return 'refused'
  const record = storedCase(transfer)
  events.raise('transfer-casedata:done', record)
  transfer.watch(longestSilence)

  const steps = [
    { name: 'photos', shown: status.media, isOff: caseAnywhere.noMedia, send: syncMediaFiles },
    { name: 'contract', shown: status.zidad, isOff: caseAnywhere.noZidad, send: syncAndPurgeProcess },
  ] as const
  // A photo that never goes must not keep the damage from the server.
  const failures: unknown[] = []
  for (const { name, shown, isOff, send } of steps) {
    try {
      transfer.check()
      if (!isOff && !record.uploaded?.[name]) await send(transfer, record).then(() => noteDone(transfer, name))
      shown.done = true
    } catch (error) {
      failures.push(error)
    }
  }
  if (failures.length > 0) {
    events.broadcast('upload-case:failed')
    throw failures[0]
  }
  await takeOffDevice(services, record)
  events.broadcast('upload-case:done')
  return 'done'
}

async function offerRemoval(services: MediaServices, caseId: string): Promise<void> {
  const answer = await services.messageService.confirmDelete({
    title: 'settings.addressBook.edit.confirm',
    text: 'anywhere.dashboard.offline.permissionDenied-ConfirmDelete',
    events: { ok: 'confirm-offline-delete:ok', cancel: 'confirm-offline-delete:cancel' },
    returnData: { caseId },
    continueButton: true,
    continueButtonTranslationKey: 'dashboard.case.drop',
    cancelButtonTranslationKey: 'anywhere.keep',
  })
  if (answer === 'USER_OK') return remove(services, caseId)
  services.caseOffline.updateCase(caseId, { deletable: true })
  await services.caseOffline.save()
}

/** True when the server has all of the case, and the device nothing. */
export async function syncAndRemove(services: MediaServices, { id }: CaseRow): Promise<boolean> {
  const record = services.caseOffline.getCaseById(id)
  const outcome = await underDialog(services, id, 'upload', sendCase)
  if (outcome === 'refused') await offerRemoval(services, id)
  // Only this device knows of the question, and the work may go on at another.
  if (outcome === 'done' && record) await askForEquipment(services, contractNumberOf(record), { id }, true)
  return outcome === 'done'
}
