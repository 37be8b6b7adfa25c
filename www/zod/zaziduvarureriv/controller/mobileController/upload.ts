import type { InitialData, RepairPosition } from '../../model/records.ts'
import { controller } from './controller.ts'
import { hasModifications, isPresent } from './modifications.ts'
import { changeData, contractFolder, findData, loadDataForOffline, saveDataForOffline } from './storedFiles.ts'
import { inTurn } from './turns.ts'
import type { ContractId, ContractInfo, CostRatesData, Modifications } from './types.ts'

const requestData = async <Reply>(contractId: ContractId, data: string): Promise<Reply> =>
  controller.invokeService<Reply>('getZidAdOfflineData', {
    locale: { ...controller.locale },
    contractId,
    group: 'none',
    data,
  })

export const retrieveGlobalData = async (contractId: ContractId): Promise<InitialData> =>
  (await requestData<{ global: InitialData }>(contractId, 'global,hail')).global

export const retrieveContractData = async (contractId: ContractId): Promise<unknown> =>
  (await requestData<{ contractData: unknown }>(contractId, 'contractData')).contractData

/** A record of empty lists counts too; the server then only learns that the contract was looked through. */
const isEmpty = ({ positionsData, orderComment, processComments, contractInfo }: Modifications): boolean =>
  ![positionsData, orderComment, processComments, contractInfo].some(isPresent)

const isSame = (one: RepairPosition, other: RepairPosition): boolean =>
  one.type === other.type &&
  one.repairCode === other.repairCode &&
  (one.processNumber || one.processName) === (other.processNumber || other.processName)

/** New positions of an upload to which no answer came. */
interface LostUpload {
  added: RepairPosition[]
}

/**
 * The server may have stored a lost upload, and would add its new positions once more. Those that have appeared there since are
 * changed instead, or removed when the user has removed them.
 */
async function withoutLost(contractId: ContractId, content: Modifications, lost: LostUpload): Promise<Modifications> {
  if (!content.positionsData) return content
  const stored = await loadDataForOffline<InitialData>(contractFolder(contractId), 'global')
  const known = new Set(stored.positionsData.allPositions.map(({ lnr }) => lnr))
  const { allPositions } = (await controller.retrieveGlobalData(contractId)).positionsData
  const arrived = allPositions.filter(({ lnr }) => !known.has(lnr))
  const positionsData = structuredClone(content.positionsData)
  for (const position of lost.added) {
    const place = arrived.findIndex((candidate) => isSame(candidate, position))
    if (place < 0) continue
    const { lnr } = arrived.splice(place, 1)[0]!
    const index = positionsData.added.findIndex((candidate) => isSame(candidate, position))
    if (index < 0) positionsData.removed.push(lnr!)
    else positionsData.modified.push({ ...positionsData.added.splice(index, 1)[0]!, lnr })
  }
  return { ...content, positionsData }
}

async function upload(contractId: ContractId): Promise<void> {
  const folder = contractFolder(contractId)
  const content = await loadDataForOffline<Modifications>(folder, 'modifications')
  if (isEmpty(content)) return
  const lost = await findData<LostUpload>(folder, 'lostUpload')
  const modifications = lost?.added.length ? await withoutLost(contractId, content, lost) : content
  await saveDataForOffline(folder, 'lostUpload', { added: modifications.positionsData?.added ?? [] })
  await controller.invokeService('saveOfflineModifications', {
    locale: { ...controller.locale },
    contractId,
    modifications,
  })
  // In one step, or work that the server has would be sent again.
  await saveDataForOffline(folder, 'modifications', { uploaded: modifications })
  await saveDataForOffline(folder, 'lostUpload', { added: [] })
}

/** Two uploads at once would add the new positions twice. */
export const uploadModifications = (contractId: ContractId): Promise<void> =>
  inTurn(`upload-${contractId}`, () => upload(contractId))

/** Brings the stored contract up to date when its last upload could not do that. */
export async function finishSynchronization(contractId: ContractId): Promise<void> {
  const { uploaded } = await loadDataForOffline<Modifications>(contractFolder(contractId), 'modifications')
  if (uploaded) await controller.synchronizeModifications(contractId, uploaded)
}

/** The positions of an open contract know nothing of what happens to the stored ones. */
export function checkNotOpen(contractId: ContractId): void {
  const isOpen = controller.isShown && String(controller.contractId) === String(contractId)
  if (isOpen) throw new Error(`Contract ${contractId} is open`)
}

export const hasUnsentWork = async (contractId: ContractId): Promise<boolean> =>
  hasModifications((await findData<Modifications>(contractFolder(contractId), 'modifications')) ?? {})

export async function submitModifications(contractId: ContractId): Promise<void> {
  checkNotOpen(contractId)
  await controller.uploadModifications(contractId)
  await controller.finishSynchronization(contractId)
}

/** Takes over what the server made of the uploaded work. */
export async function synchronizeModifications(contractId: ContractId, uploaded: Modifications): Promise<void> {
  const folder = contractFolder(contractId)
  const global = await loadDataForOffline<InitialData>(folder, 'global')
  if (isPresent(uploaded.positionsData) || isPresent(uploaded.processComments)) {
    const { positionsData, processCommentData } = await controller.retrieveGlobalData(contractId)
    const { allPositions, italiaOverwrites } = positionsData
    global.positionsData = { ...global.positionsData, allPositions, italiaOverwrites }
    global.processCommentData = { ...global.processCommentData, comments: processCommentData?.comments ?? {} }
  }
  if (isPresent(uploaded.orderComment)) global.cafiComment = uploaded.orderComment
  if (isPresent(uploaded.contractInfo)) {
    await saveDataForOffline(folder, 'contractData', await controller.retrieveContractData(contractId))
  }
  await saveDataForOffline(folder, 'global', global)
  await changeData<ContractInfo>(folder, 'info', (info) => ({ ...info, status: 'synchronized' }))
  await saveDataForOffline(folder, 'modifications', {})
}

export async function saveCostRates(costRatesData: CostRatesData): Promise<void> {
  const { contractId } = controller
  await controller.invokeService('saveZidadOfflineCostRates', {
    locale: { ...controller.locale },
    contractId,
    costRateFactors: JSON.stringify(costRatesData.costRateFactors),
  })
  await saveDataForOffline(contractFolder(contractId), 'costRatesData', costRatesData)
}
