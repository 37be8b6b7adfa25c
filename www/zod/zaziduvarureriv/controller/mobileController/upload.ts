import { newId } from '../../../global/requests.ts'
import { factorsOfPartSelection, type activityRelatedData } from '../../model/activityRelatedData.ts'
import type { InitialData, Maybe, ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { applyPositions } from '../calculationController/answer.ts'
import { unlessElsewhere, withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { dropDraft } from './draft.ts'
import { noteUpload } from './lateUploads.ts'
import { hasModifications, hasMoreThanPositions, hasPositionsData, isPresent } from './modifications.ts'
import { keepOpenQuestions, noteUnasked, openRepairs } from './openEquipment.ts'
import { keepPartFacts } from './partFacts.ts'
import { reconcile } from './reconciling.ts'
import { claimContract } from './repairing.ts'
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
const isEmpty = (work: Modifications): boolean => !isPresent(work.positionsData) && !hasMoreThanPositions(work)

/** The server's time of the last change; undefined when it does not tell that by itself. */
async function changeOf(contractId: ContractId): Promise<Maybe<string>> {
  const answer = await requestData<{ info?: Maybe<ContractInfo> }>(contractId, 'info').catch(() => null)
  return answer?.info?.modified
}

const storedGlobal = (contractId: ContractId) => findData<InitialData>(contractFolder(contractId), 'global')

const paintMethodIn = ({ activityRelatedData: rates }: InitialData): unknown =>
  (rates as Partial<typeof activityRelatedData>).CalculationFactor?.selectedLacquerMethod

/** Another paint method has numbered the levels anew. That is nobody's work on the parts. */
const withoutPaintLevel = (position: RepairPosition): RepairPosition => ({
  ...position,
  lacquerLevel: undefined,
  piezasOP: undefined,
  formerPaintLevel: undefined,
})

interface Fitted {
  content: Modifications
  overruled: string[]
  /** The positions to which the work fits; absent where there is no work on positions. */
  seen?: readonly RepairPosition[]
}

/** Looks for what the server has that the stored contract lacks, and fits the work to it. */
async function fitted(
  contractId: ContractId,
  content: Modifications,
  lost: readonly ModificationsRecord[],
): Promise<Fitted> {
  const { positionsData: work } = content
  if (!work || ![work, ...lost].some(hasPositionsData)) return { content, overruled: [] }
  const { modified } = await loadDataForOffline<ContractInfo>(contractFolder(contractId), 'info')
  const stored = await storedGlobal(contractId)
  if (lost.length === 0 && modified && modified === (await changeOf(contractId)))
    return { content, overruled: [], seen: stored?.positionsData.allPositions }
  const present = await controller.retrieveGlobalData(contractId)
  const now = present.positionsData.allPositions
  // Where only the work is left of a stored contract, all that it doesn't name counts as the work of others.
  const named = new Set([...work.removed, ...work.modified.map(({ lnr }) => lnr)])
  const before = stored?.positionsData.allPositions ?? now.filter(({ lnr }) => named.has(lnr))
  const hasOtherMethod = stored && paintMethodIn(stored) !== paintMethodIn(present)
  const compared = (list: readonly RepairPosition[]) => (hasOtherMethod ? list.map(withoutPaintLevel) : list)
  const { work: positionsData, overruled } = reconcile(
    work,
    compared(before),
    compared(now),
    lost.map((own) => ({ ...own, added: [...compared(own.added)], modified: [...compared(own.modified)] })),
  )
  return { content: { ...content, positionsData }, overruled, seen: now }
}

const isOpen = (contractId: ContractId): boolean =>
  controller.isShown && String(controller.contractId) === String(contractId)

const processOf = ({ processNumber, repairCode }: RepairPosition): string[] =>
  processNumber ? [`${processNumber}${repairCode}`] : []

/** Holds what was sent without an answer since the stored contract was fetched. Earlier versions kept one record, or null. */
const lostFile = 'lostUpload'

/**
 * Each upload has all work that the server has not confirmed, so it takes the place of those before. By its number the server can tell
 * when an earlier one arrives after it, and by the last position seen whether one has arrived just before.
 */
async function nextUpload(folder: string, seen: Fitted['seen']): Promise<string> {
  const before = (await findData<{ copy: string; upload: number }>(folder, 'uploads')) ?? { copy: newId(), upload: 0 }
  const next = { ...before, upload: before.upload + 1 }
  await saveDataForOffline(folder, 'uploads', next)
  const last = seen && Math.max(0, ...seen.map(({ lnr }) => lnr ?? 0))
  return `copy=${next.copy}&upload=${next.upload}${last === undefined ? '' : `&seen=${last}`}`
}

async function upload(contractId: ContractId): Promise<string[]> {
  const folder = contractFolder(contractId)
  const content = await loadDataForOffline<Modifications>(folder, 'modifications')
  if (isEmpty(content)) return []
  const lost = [(await findData<ModificationsRecord[]>(folder, lostFile)) ?? []].flat()
  const { content: modifications, overruled, seen } = await fitted(contractId, content, lost)
  const { positionsData: work } = modifications
  if (work && !isOpen(contractId)) await noteUnasked(contractId, work.added.flatMap(processOf)).catch(console.error)
  if (work) await saveDataForOffline(folder, lostFile, [...lost, work])
  // It is older than the work, and would pass for new once that is gone from the device.
  await dropDraft(contractId)
  await controller.invokeService(`saveOfflineModifications?${await nextUpload(folder, seen)}`, {
    locale: { ...controller.locale },
    contractId,
    // Others may calculate before anybody answers here.
    modifications: work ? { ...modifications, unaskedRepairs: await openRepairs(contractId) } : modifications,
  })
  await keepOpenQuestions(contractId).catch(console.error)
  const known = lost.length > 0 ? (await storedGlobal(contractId))?.positionsData.allPositions : undefined
  if (work) await noteUpload(contractId, work, lost, known?.map(({ lnr }) => lnr!) ?? [])
  // In one step, or work that the server has would be sent again.
  await saveDataForOffline(folder, 'modifications', { uploaded: modifications })
  await saveDataForOffline(folder, lostFile, [])
  return overruled
}

/** Two uploads at once would add the new positions twice. */
export const uploadModifications = (contractId: ContractId): Promise<string[]> =>
  inTurn(`upload-${contractId}`, () => upload(contractId))

/** Brings the stored contract up to date when its last upload could not do that. */
export async function finishSynchronization(contractId: ContractId): Promise<void> {
  const { uploaded } = await loadDataForOffline<Modifications>(contractFolder(contractId), 'modifications')
  if (uploaded) await controller.synchronizeModifications(contractId, uploaded)
}

/** The positions of an open contract know nothing of what happens to the stored ones. */
export function checkNotOpen(contractId: ContractId): void {
  if (isOpen(contractId)) throw new Error(`Contract ${contractId} is open`)
}

export const hasUnsentWork = async (contractId: ContractId): Promise<boolean> =>
  hasModifications((await findData<Modifications>(contractFolder(contractId), 'modifications')) ?? {})

export async function findUnsentWork(contractId: ContractId): Promise<boolean> {
  // Taking the contract brings in the draft of a tab that has died.
  await withClaim(claimContract(contractId), async () => {}).catch(unlessElsewhere)
  return hasModifications(await loadDataForOffline<Modifications>(contractFolder(contractId), 'modifications'))
}

export async function submitModifications(contractId: ContractId): Promise<string[]> {
  checkNotOpen(contractId)
  return withClaim(claimContract(contractId), async () => {
    const overruled = await controller.uploadModifications(contractId)
    await controller.finishSynchronization(contractId)
    return overruled
  })
}

/** Takes over what the server made of the uploaded work. */
export async function synchronizeModifications(contractId: ContractId, uploaded: Modifications): Promise<void> {
  const folder = contractFolder(contractId)
  const global = await findData<InitialData>(folder, 'global')
  if (!global) return saveDataForOffline(folder, 'modifications', {})
  if (isPresent(uploaded.positionsData) || isPresent(uploaded.processComments)) {
    const { positionsData, processCommentData, extendedPartInformation } =
      await controller.retrieveGlobalData(contractId)
    const { allPositions, italiaOverwrites } = positionsData
    global.positionsData = { ...global.positionsData, allPositions, italiaOverwrites }
    global.extendedPartInformation = extendedPartInformation
    global.processCommentData = { ...global.processCommentData, comments: processCommentData?.comments ?? {} }
  }
  if (isPresent(uploaded.orderComment)) global.cafiComment = uploaded.orderComment
  const { lacquerExtWorkNumber } = uploaded
  if (isPresent(lacquerExtWorkNumber)) {
    Object.assign(global.configurationData, { lacquerExtWorkNumber, lacquerExtWorkNumberSaved: lacquerExtWorkNumber })
  }
  if (isPresent(uploaded.contractInfo)) {
    await saveDataForOffline(folder, 'contractData', await controller.retrieveContractData(contractId))
  }
  await saveDataForOffline(folder, 'global', global)
  await changeData<ContractInfo>(folder, 'info', (info) => ({ ...info, status: 'synchronized' }))
  await saveDataForOffline(folder, 'modifications', {})
}

export async function saveCostRates(costRatesData: CostRatesData): Promise<void> {
  const { contractId } = controller
  const answer = await controller.invokeService<Maybe<InitialData>>('saveZidadOfflineCostRates', {
    locale: { ...controller.locale },
    contractId,
    costRateFactors: JSON.stringify(costRatesData.costRateFactors),
  })
  const { positionsData, vehicleDependentData, configurationData } = answer ?? {}
  if (contractId === controller.contractId) {
    selectablePartsData.mergeExtendedPartInformation(answer?.extendedPartInformation)
    // Work that is not sent yet joins the open positions, and not what the server has.
    if (positionsData) applyPositions(structuredClone(positionsData))
  }
  await keepPartFacts(contractId, answer?.extendedPartInformation)
  await saveDataForOffline(contractFolder(contractId), 'costRatesData', costRatesData)
  // The contract may be opened next without a connection.
  const saved = factorsOfPartSelection(costRatesData.costRateFactors)
  await changeData<InitialData>(contractFolder(contractId), 'global', (global) => ({
    ...global,
    activityRelatedData: { ...global.activityRelatedData, ...saved },
    // Under another paint method the levels have other numbers.
    positionsData: { ...global.positionsData, ...positionsData },
    vehicleDependentData: { ...global.vehicleDependentData, ...vehicleDependentData },
    configurationData: { ...global.configurationData, ...configurationData },
  }))
  await changeData<ContractInfo>(contractFolder(contractId), 'info', (info) => ({ ...info, status: 'synchronized' }))
}
