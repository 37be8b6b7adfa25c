/*
 * Downloads a contract from the server and stores it with its vehicle's drawings. A call first
 * queues behind other downloads of the same contract and holds the claim on it until everything
 * has settled. Inside that, unsent work goes up, the answer is requested, the drawings are fetched
 * or left to follow, and the contract's own files are written last. An error at any earlier step
 * therefore leaves an older stored copy as it was.
 */
import { RequestFailure } from '../../../global/requests.ts'
import type { InitialData, Maybe } from '../../model/records.ts'
import { withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { getGraphicsId, getLanguageCode } from './language.ts'
import { claimContract } from './repairing.ts'
import {
  contractFolder,
  deleteFilesForOffline,
  getOfflineDirectories,
  graphicsFolder,
  newFolder,
  renameOfflineDirectory,
  saveDataForOffline,
} from './storedFiles.ts'
import { progressOf, taskRegistration } from './transfers.ts'
import { inTurn, together } from './turns.ts'
import type { ContractId, ContractInfo, CostRatesData } from './types.ts'
import { checkNotOpen, hasUnsentWork } from './upload.ts'
import { bringGraphics, storedVersion, vehicleFile } from './vehicleGraphics.ts'

interface ContractAnswer {
  info: Omit<ContractInfo, 'equipments' | 'status'> & { equipments?: Maybe<string> }
  global: InitialData
  costRatesData: CostRatesData
  contractData?: unknown
}

/**
 * Turns "12,40" into [12, 40]. Missing or empty text has to be caught first, since splitting an
 * empty text would give [0] instead of no numbers.
 */
const equipmentNumbers = (text: Maybe<string>): number[] => (text ? text.split(',').map(Number) : [])

/** The file of the work comes last: without it a contract counts as incomplete, should the app be killed now. */
async function saveAnswer(folder: string, answer: ContractAnswer): Promise<void> {
  const { info, costRatesData, contractData } = answer
  const languageCode = getLanguageCode()
  // Fields of info win over those of the same name in global. Here the equipments stay the text
  // that the server sent; only the info file gets them as numbers.
  const global: InitialData = { ...answer.global, ...info }
  if (global.graphicsData) global.graphicsData = { ...global.graphicsData, loader: undefined }
  const files = {
    global,
    info: { ...info, equipments: equipmentNumbers(info.equipments), status: 'new', language: languageCode },
    [vehicleFile(languageCode)]: global.vehicleDependentData,
    costRatesData,
    ...(Boolean(contractData) && { contractData }),
  }
  await together(Object.entries(files).map(([name, data]) => saveDataForOffline(folder, name, data)))
  await saveDataForOffline(folder, 'modifications', {})
}

async function replaceStored(contractId: ContractId): Promise<void> {
  const folder = contractFolder(contractId)
  // Both checks were made before the request too, but the user may have opened or changed the
  // contract since. When one of them throws, the rename is not reached, and the caller deletes the
  // new copy.
  checkNotOpen(contractId)
  if (await hasUnsentWork(contractId)) throw new Error(`Contract ${contractId} has new work`)
  await renameOfflineDirectory(newFolder(folder), folder)
}

/** Beside an older copy, which then gives its place to the complete one. */
async function store(contractId: ContractId, answer: ContractAnswer, task: AbortSignal): Promise<void> {
  const folder = contractFolder(contractId)
  const hasOlder = (await getOfflineDirectories('')).includes(folder)
  const place = hasOlder ? newFolder(folder) : folder
  try {
    await inTurn(folder, async () => {
      // The wait for the turn may have been long, so a cancellation is looked for once more. Past
      // this point the signal is not consulted, and writing runs to its end.
      if (task.aborted) throw new RequestFailure(0, 'abort')
      await saveAnswer(place, answer)
      if (hasOlder) await replaceStored(contractId)
    })
  } catch (failure) {
    // With an older copy present, this removes only the new folder beside it; otherwise it removes
    // the half-written contract itself. A failing deletion is just logged, so that the caller gets
    // the original failure.
    await deleteFilesForOffline(place).catch(console.error)
    throw failure
  }
}

async function download(
  contractId: ContractId,
  vehicleKeys: string[],
  isShownNext: boolean,
  task: AbortSignal,
): Promise<void> {
  checkNotOpen(contractId)
  // Drawings that came behind an earlier visit have left theirs.
  controller.resetGraphicsProgress(contractId, 0)
  // Has to come before the request: if the upload throws, nothing is downloaded and the unsent
  // work stays stored.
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
  // While a contract is shown, the key must remain that of its vehicle, because the part search
  // finds its drawings folder by it.
  if (!controller.isShown) controller.vehicleKey = vehicleKey
  // The caller's list is changed in place, so contracts that share a vehicle and the same list
  // fetch its drawings once. Manual mode needs none.
  if (!answer.global.configurationData.manualMode && !vehicleKeys.includes(vehicleKey)) {
    vehicleKeys.push(vehicleKey)
    const graphicsId = getGraphicsId(vehicleKey)
    // What is marked already is described with the drawings.
    const comeBehind = isShownNext && answer.global.positionsData.allPositions.length === 0
    // Only drawings that aren't stored at all may follow later; their failure is logged and the
    // contract is stored regardless. In the other branch a failure ends the download before the
    // contract is stored.
    if (comeBehind && (await storedVersion(graphicsId)) === undefined)
      bringGraphics(contractId, graphicsId, lastChangeGraphics).catch(console.warn)
    else {
      // Those of an earlier visit may still be on their way. Who has given up meanwhile needs no others.
      await inTurn(graphicsFolder(graphicsId), async () => task.throwIfAborted())
      await controller.saveVehicleGraphicsForOffline(contractId, graphicsId, false, lastChangeGraphics)
    }
  }
  await store(contractId, answer, task)
}

/**
 * One name for three things: the queue of downloads, the registered abort controller and the
 * server request.
 */
const taskOf = (contractId: ContractId): string => `downloadProcess-${contractId}`

/** The contract takes the place of an older copy only once it is complete, and never that of unsent work. */
export async function saveContractForOffline(
  contractId: ContractId,
  vehicleKeys: string[],
  isShownNext = false,
): Promise<void> {
  const task = new AbortController()
  // Registered before the turn comes, so a download that is still waiting can be cancelled too.
  // Calls for one contract share the name, which is why removal also passes the controller.
  taskRegistration.addTask(taskOf(contractId), task)
  await inTurn(taskOf(contractId), () =>
    withClaim(claimContract(contractId), () => download(contractId, vehicleKeys, isShownNext, task.signal)),
  ).finally(() => taskRegistration.removeTask(taskOf(contractId), task))
}
