/** Takes a case onto the device. Its record is stored last, so that a case is there whole or not at all. */
import type { CaseRow } from '../../dashboard/overviewRows.ts'
import { readPath } from '../../entities/paths.ts'
import type { MediaServices } from '../../media/services.ts'
import { Config } from '../../shell/config.ts'
import { areAppFilesKept } from '../keepAppFiles.ts'
import { askService } from '../store/askService.ts'
import { plainCopy } from '../store/merging.ts'
import type { OfflineCase } from '../store/types.ts'
import { downloadMedia, getMediaFiles } from './photoDownload.ts'
import { contractNumberOf, noteContract, statusOf, TransferFailure, underDialog, type Transfer } from './transfer.ts'

const noAudatex = 'case.overview.download.error.no_audatex_download'
const noContract = 'case.overview.calculations.error.Retrieve'

/** The lists that the pages of the case ask for, by their type. */
async function retrieveCaseMinions(transfer: Transfer): Promise<Record<string, unknown>> {
  const { services, caseId } = transfer
  const answers = Config.offlineResources.minions.map(async (resource) => {
    const answer = await transfer.step(askService(services, resource, caseId))
    services.events.raise('download-minions:progress')
    return [resource.key, resource.dataSource ? readPath(answer, resource.dataSource) : answer] as const
  })
  services.events.raise('transfer-minions:start', { transfers: [transfer], all: answers.length })
  const minions = Object.fromEntries(await Promise.all(answers))
  services.events.raise('transfer-minions:done')
  return minions
}

/** Whoever is told that the case is here leaves the network, and its pages must open then. */
async function waitForAppFiles(transfer: Transfer): Promise<void> {
  if (!(await transfer.step(areAppFilesKept()))) throw new TransferFailure('anywhere.failure.appFiles')
}

async function readCase(transfer: Transfer, parameters?: Record<string, unknown>): Promise<OfflineCase> {
  const { services, caseId, signal } = transfer
  const { casedata } = await transfer.step(services.caseService.get(caseId, parameters, signal))
  if (!casedata) throw new TransferFailure('errors.UnknownResponseFormatText', 'errors.UnknownResponseFormatTitle')
  return plainCopy(casedata) as OfflineCase
}

/** Brings the contract of the selected calculation, with the drawings of its vehicle. */
async function downloadZidadFile(transfer: Transfer): Promise<void> {
  const { services, caseId } = transfer
  const { events, zavApiService, zavZidadInstance } = services
  const { exchange_format, calculations } = await readCase(transfer)
  if (exchange_format === 'SAXIF') throw new TransferFailure(`${noAudatex}.text`, `${noAudatex}.title`)
  if (!calculations?.selected) return

  const answer = await transfer.step(zavApiService.$initZAVContract(caseId, calculations.selected))
  if (answer.responseStatus !== 200) throw new TransferFailure(`${noContract}.Text`, `${noContract}.Title`)
  await transfer.step(zavZidadInstance.initialize({ id: caseId }))
  const api = zavZidadInstance.getApi()
  const contractId = Number.parseInt(String(answer.zavContractNumber), 10)
  events.raise('transfer-zidad:start', { api, total: '100%' })
  statusOf(services).zidad.contractId = contractId
  const saving = api.saveContract(contractId).catch((error: unknown) => {
    const text = zavZidadInstance.refusalText(error)
    throw text ? new TransferFailure(text, 'anywhere.failure.download.title') : error
  })
  await transfer.step(saving)
  events.raise('transfer-zidad:done', api)
}

/** With this read the server marks the case as offline. */
async function download(transfer: Transfer): Promise<OfflineCase> {
  const { caseAnywhere, events } = transfer.services
  events.raise('transfer-casedata:start', { transfers: [transfer], all: 1 })
  const transferId = await transfer.step(caseAnywhere.offlineMarks.expect(transfer.caseId))
  const record = await readCase(transfer, { offline: true, additional_sections: 'pages', transferId })
  const { calculations } = record
  if (calculations)
    calculations.selectedCalculation = calculations.calculations?.find(({ id }) => id === calculations.selected)
  events.raise('transfer-casedata:done', record)
  return { ...record, transferId }
}

async function fullCaseData(transfer: Transfer) {
  const { caseAnywhere } = transfer.services
  if (!caseAnywhere.noZidad) await downloadZidadFile(transfer)
  statusOf(transfer.services).zidad.done = true
  const record = await download(transfer)
  record.mediaFiles = await getMediaFiles(transfer)
  const missingPhotos = caseAnywhere.noMedia ? 0 : await downloadMedia(transfer, record.mediaFiles.PHOTO ?? [])
  return { record, missingPhotos }
}

/** Gives the number of photos that did not come. */
async function takeCase(transfer: Transfer, row: CaseRow): Promise<number> {
  const { services, caseId } = transfer
  const { caseAnywhere, caseOffline, events } = services
  const status = statusOf(services)
  // Another tab may have taken it since the last try.
  if (caseOffline.isOfflineId(caseId)) return 0
  try {
    const minions = await retrieveCaseMinions(transfer)
    await waitForAppFiles(transfer)
    const { record, missingPhotos } = await fullCaseData(transfer)
    transfer.check()
    caseOffline.removeCaseMinions(caseId)
    for (const [type, data] of Object.entries(minions)) caseOffline.addCaseMinion(caseId, type, data)
    // The row has the state in the user's words; its code tells whether these still hold.
    const dashboardRow = { ...row, case_offline: 'true', case_state_code: record.case_state }
    caseOffline.addCase({ ...record, dashboardRow })
    await transfer.step(transfer.save())
    caseAnywhere.offlineMarks.forget(caseId)
    noteContract(services, record, true)
    row.case_offline = 'true'
    events.broadcast('download-case:done')
    return missingPhotos
  } catch (error) {
    // A failure leaves as little behind as a cancel does. The record may be another transfer's by now.
    if (!status.cancel && transfer.hasStore && status === statusOf(services)) events.raise('transfer-media:cancel')
    delete status.caseId
    events.raise('download-case:failed', { error })
    throw error
  }
}

/** Damage can be marked only in a calculation that came along. */
function lacksCalculation({ caseOffline }: MediaServices, caseId: string): boolean {
  const record = caseOffline.getCaseById(caseId)
  const pages = (record?.pages ?? []) as { id: string; enabled?: boolean }[]
  const mayCalculate = pages.some(({ id, enabled }) => id === 'calculation' && enabled)
  return record !== null && mayCalculate && !contractNumberOf(record)
}

/** True when the case is on the device. */
export async function makeAvailableOffline(services: MediaServices, row: CaseRow): Promise<boolean> {
  const count = await underDialog(services, row.id, 'download', (transfer) => takeCase(transfer, row))
  if (count) {
    const text = services.i18nService.translate('anywhere.photosMissing.text', { count })
    await services.messageService.error('anywhere.photosMissing.title', text)
  }
  if (count !== undefined && lacksCalculation(services, row.id))
    await services.messageService.error('anywhere.noCalculation.title', 'anywhere.noCalculation.text')
  return count !== undefined
}
