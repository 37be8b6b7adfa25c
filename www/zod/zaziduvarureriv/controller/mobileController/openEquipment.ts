/**
 * What some parts cost depends on the car's equipment. Who marks them without a connection can't be asked for it, and the question can
 * be left open. Such repairs are remembered apart from the stored contract, which is gone once its work is sent.
 */
import type { EquipmentResult, ProcessKey } from '../calculationController/types.ts'
import type { EquipmentChanges } from '../equipmentController.ts'
import type { EquipmentAnswer, EquipmentEntry } from '../neighbours.ts'
import { controller } from './controller.ts'
import { findData, saveDataForOffline, settingsFolder } from './storedFiles.ts'
import { inTurn } from './turns.ts'
import type { ContractId } from './types.ts'

/** Whether the question for a repair is answered. */
type Questions = Record<ProcessKey, boolean>

const fileOf = (contractId: ContractId): string => `openEquipment_${contractId}`
const read = async (contractId: ContractId): Promise<Questions> =>
  (await findData<Questions>(settingsFolder, fileOf(contractId))) ?? {}

const change = (contractId: ContractId, work: (known: Questions) => Questions): Promise<void> =>
  inTurn(fileOf(contractId), async () => {
    const known = await read(contractId)
    const changed = work(known)
    if (JSON.stringify(changed) === JSON.stringify(known)) return
    if (Object.keys(changed).length > 0) await saveDataForOffline(settingsFolder, fileOf(contractId), changed)
    else await controller.device.files.deleteFile(settingsFolder, `${fileOf(contractId)}.json`)
  })

const questionsFor = (processes: readonly ProcessKey[], isAnswered: boolean): Questions =>
  Object.fromEntries(processes.map((process) => [process, isAnswered]))

/** The part selection has asked for the open contract, or has tried to. */
export const noteEquipment = (processes: readonly ProcessKey[], isAnswered: boolean): Promise<void> =>
  change(controller.contractId, (known) => ({ ...known, ...questionsFor(processes, isAnswered) }))

/** Work reaches the server without the part selection, such as from the sketch. What was asked before counts. */
export const noteUnasked = (contractId: ContractId, processes: readonly ProcessKey[]): Promise<void> =>
  change(contractId, (known) => ({ ...questionsFor(processes, false), ...known }))

const forget = (contractId: ContractId): Promise<void> => change(contractId, () => ({}))

const openIn = (questions: Questions): ProcessKey[] => Object.keys(questions).filter((process) => !questions[process])

/** The server has the work, so its answers are needed no more. */
export const keepOpenQuestions = (contractId: ContractId): Promise<void> =>
  change(contractId, (known) => questionsFor(openIn(known), false))

/** The repairs for which nobody has answered yet. */
export const openRepairs = async (contractId: ContractId): Promise<ProcessKey[]> => openIn(await read(contractId))

export const hasOpenEquipment = async (contractId: ContractId): Promise<boolean> =>
  (await inTurn(fileOf(contractId), () => openRepairs(contractId))).length > 0

const request = (contractId: ContractId) => ({ locale: { ...controller.locale }, contractId })

/** What is to be asked for the repairs that the contract still has. */
export async function findOpenEquipment(contractId: ContractId): Promise<EquipmentEntry[]> {
  const { allPositions } = (await controller.retrieveGlobalData(contractId)).positionsData
  const marked = new Set(
    allPositions.flatMap(({ processNumber, repairCode }) => [`${processNumber}${repairCode}`, `${processNumber}L`]),
  )
  const processes = (await openRepairs(contractId)).filter((process) => marked.has(process))
  const answer =
    processes.length > 0 &&
    (await controller.invokeService<EquipmentAnswer>('checkEquipmentOffline', { ...request(contractId), processes }))
  const entries = (answer && answer.equipmentSelection) || []
  if (entries.length === 0) await forget(contractId)
  return entries
}

export async function answerEquipment(
  contractId: ContractId,
  equipment: EquipmentChanges,
): Promise<EquipmentResult | undefined> {
  const answer = await controller.invokeService<{ equipmentResult?: EquipmentResult }>('updateEquipmentOffline', {
    ...request(contractId),
    dvns: '',
    equipment: JSON.stringify(equipment),
  })
  await forget(contractId)
  return answer.equipmentResult
}
