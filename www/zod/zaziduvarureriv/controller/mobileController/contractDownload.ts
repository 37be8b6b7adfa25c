import { RequestFailure } from '../../../global/requests.ts'
import type { InitialData, Maybe } from '../../model/records.ts'
import { withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { getGraphicsId, getLanguageCode } from './language.ts'
import { claimContract } from './repairing.ts'
import {
  contractFolder,
  deleteFilesForOffline,
  newFolder,
  renameOfflineDirectory,
  saveDataForOffline,
} from './storedFiles.ts'
import { progressOf, taskRegistration } from './transfers.ts'
import { inTurn, together } from './turns.ts'
import type { ContractId, ContractInfo, CostRatesData } from './types.ts'
import { checkNotOpen, hasUnsentWork } from './upload.ts'
import { vehicleFile } from './vehicleGraphics.ts'

interface ContractAnswer {
  info: Omit<ContractInfo, 'equipments' | 'status'> & { equipments?: Maybe<string> }
  global: InitialData
  costRatesData: CostRatesData
  contractData?: unknown
}

const equipmentNumbers = (text: Maybe<string>): number[] => (text ? text.split(',').map(Number) : [])

async function saveAnswer(folder: string, answer: ContractAnswer): Promise<void> {
  const { info, costRatesData, contractData } = answer
  const languageCode = getLanguageCode()
  const global: InitialData = { ...answer.global, ...info }
  if (global.graphicsData) global.graphicsData = { ...global.graphicsData, loader: undefined }
  const files = {
    global,
    info: { ...info, equipments: equipmentNumbers(info.equipments), status: 'new', language: languageCode },
    [vehicleFile(languageCode)]: global.vehicleDependentData,
    costRatesData,
    modifications: {},
    ...(Boolean(contractData) && { contractData }),
  }
  await together(Object.entries(files).map(([name, data]) => saveDataForOffline(folder, name, data)))
}

async function replaceStored(contractId: ContractId): Promise<void> {
  const folder = contractFolder(contractId)
  checkNotOpen(contractId)
  if (await hasUnsentWork(contractId)) throw new Error(`Contract ${contractId} has new work`)
  await renameOfflineDirectory(newFolder(folder), folder)
}

async function download(contractId: ContractId, vehicleKeys: string[], task: AbortSignal): Promise<void> {
  const folder = contractFolder(contractId)
  checkNotOpen(contractId)
  if (await hasUnsentWork(contractId)) await controller.uploadModifications(contractId)
  await controller.undoLateUploads(contractId)
  const answer = await controller.invokeService<ContractAnswer>(
    'getZidAdOfflineData',
    { locale: { ...controller.locale }, contractId, group: 'none', data: 'global,hail,costRates,info,contractData' },
    undefined,
    progressOf('processProgress', contractId),
    taskOf(contractId),
  )
  const { vehicleKey, lastChangeGraphics } = answer.info
  if (!controller.isShown) controller.vehicleKey = vehicleKey
  const steps: Promise<void>[] = []
  if (!answer.global.configurationData.manualMode && !vehicleKeys.includes(vehicleKey)) {
    vehicleKeys.push(vehicleKey)
    steps.push(
      controller.saveVehicleGraphicsForOffline(contractId, getGraphicsId(vehicleKey), false, lastChangeGraphics),
    )
  }
  await together([...steps, saveAnswer(newFolder(folder), answer)])
  await inTurn(folder, async () => {
    if (task.aborted) throw new RequestFailure(0, 'abort')
    await replaceStored(contractId)
  })
}

const taskOf = (contractId: ContractId): string => `downloadProcess-${contractId}`

/** The contract takes the place of an older copy only once it is complete, and never that of unsent work. */
export async function saveContractForOffline(contractId: ContractId, vehicleKeys: string[]): Promise<void> {
  const folder = newFolder(contractFolder(contractId))
  const task = new AbortController()
  taskRegistration.addTask(taskOf(contractId), task)
  const downloadOrDrop = async (): Promise<void> => {
    try {
      await download(contractId, vehicleKeys, task.signal)
    } catch (failure) {
      await deleteFilesForOffline(folder).catch(console.error)
      throw failure
    }
  }
  await inTurn(taskOf(contractId), () => withClaim(claimContract(contractId), downloadOrDrop)).finally(() =>
    taskRegistration.removeTask(taskOf(contractId), task),
  )
}
