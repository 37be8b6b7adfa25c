import type { GroupKey, Lookup, Maybe, SelectablePart } from '../../model/records.ts'
import { claimFolder, withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { getGraphicsId, getLanguageCode } from './language.ts'
import {
  contractFolder,
  db_localStorage,
  deleteFilesForOffline,
  findData,
  getOfflineDirectories,
  graphicsFolder,
  loadDataForOffline,
  newFolder,
  renameOfflineDirectory,
  saveDataForOffline,
} from './storedFiles.ts'
import { progressOf, taskRegistration } from './transfers.ts'
import { inTurn, together } from './turns.ts'
import type { ContractId, FoundPart, GraphicsVersion, StoredGroup } from './types.ts'

interface GraphicsAnswer {
  byGroup?: Maybe<Lookup<StoredGroup>>
  vehicleDependentData?: Maybe<Record<string, unknown>>
}

const downloadTask = (contractId: ContractId): string => `downloadGraphics-${contractId}`
export const vehicleFile = (languageCode: string): string => `vehicleDependentData_${languageCode}`

const searchEntry = ({ desc, dvnLeft, dvnRight, constGrp }: SelectablePart): FoundPart => ({
  desc,
  dvnLeft,
  dvnRight,
  group: constGrp,
})

/** Downloads the drawings and parts of all construction groups into a folder. */
export async function saveGroupsForOffline(
  contractId: ContractId,
  folder: string,
  request: Record<string, unknown>,
): Promise<void> {
  const languageCode = getLanguageCode()
  const { byGroup, vehicleDependentData } = await controller.invokeService<GraphicsAnswer>(
    'getZidAdOfflineData',
    request,
    undefined,
    progressOf('graphicsProgress', contractId),
    downloadTask(contractId),
  )
  // An empty answer would count as drawings, and nobody would ask for them again.
  if (!byGroup && !vehicleDependentData) throw new Error(`The server has sent no drawings for contract ${contractId}`)
  const groups = Object.entries(byGroup ?? {})
  await together(groups.map(([key, group]) => saveDataForOffline(folder, `group_${key}`, group)))
  if (vehicleDependentData) {
    await saveDataForOffline(contractFolder(contractId), vehicleFile(languageCode), vehicleDependentData)
  }
  const parts = groups.flatMap(([, group]) => (group?.parts ?? []).map(searchEntry))
  await saveDataForOffline(folder, 'selectableParts', parts)
}

async function askUser(contractId: ContractId): Promise<boolean> {
  const question = new AbortController()
  const { signal } = question
  const cancelled = new Promise<false>((resolve) => signal.addEventListener('abort', () => resolve(false)))
  taskRegistration.addTask(downloadTask(contractId), question)
  try {
    return await Promise.race([controller.device.askForNewGraphics(signal), cancelled])
  } finally {
    taskRegistration.removeTask(downloadTask(contractId), question)
  }
}

/** Undefined when there are none, or not all of them: the version is noted last. */
export const storedVersion = async (graphicsId: string): Promise<GraphicsVersion | undefined> =>
  (await getOfflineDirectories(graphicsFolder(''))).includes(graphicsId)
    ? db_localStorage.db_loadItem(graphicsId).lastChangeGraphics
    : undefined

/** Makes sure that the drawings are stored; all contracts of a vehicle share them. */
export function saveVehicleGraphicsForOffline(
  contractId: ContractId,
  graphicsId: string,
  withVehicleData: boolean,
  lastChange: GraphicsVersion,
): Promise<void> {
  const folder = graphicsFolder(graphicsId)
  const request = {
    locale: { ...controller.locale },
    contractId,
    group: 'all',
    data: withVehicleData ? 'vehicledata' : 'none',
  }
  const languageCode = getLanguageCode()
  return inTurn(folder, async () => {
    const lastChangeGraphics = await storedVersion(graphicsId)
    const isVehicleMissing = withVehicleData && !(await findData(contractFolder(contractId), vehicleFile(languageCode)))
    if (lastChangeGraphics === undefined || isVehicleMissing) {
      await saveGroupsForOffline(contractId, folder, request)
      db_localStorage.db_addItem(graphicsId, { lastChangeGraphics: lastChange })
    } else if ((lastChange ?? 0) > (lastChangeGraphics ?? 0) && (await askUser(contractId))) {
      await withClaim(claimFolder(folder), () => replaceGraphics(contractId, graphicsId, request, lastChange))
    }
  })
}

async function replaceGraphics(
  contractId: ContractId,
  graphicsId: string,
  request: Record<string, unknown>,
  lastChange: GraphicsVersion,
): Promise<void> {
  const folder = graphicsFolder(graphicsId)
  try {
    await saveGroupsForOffline(contractId, newFolder(folder), request)
  } catch (failure) {
    await deleteFilesForOffline(newFolder(folder))
    throw failure
  }
  // Without a version the drawings are fetched again, should the app be killed before all are in place.
  db_localStorage.db_removeItem(graphicsId)
  await renameOfflineDirectory(newFolder(folder), folder)
  db_localStorage.db_updateItem(graphicsId, { lastChangeGraphics: lastChange })
}

const coming = new Map<string, Promise<void>>()

/** For a contract that is shown: all who need its drawings wait for the same download, and hear of its failure together. */
export function bringGraphics(contractId: ContractId, graphicsId: string, lastChange: GraphicsVersion): Promise<void> {
  const running = coming.get(graphicsId)
  if (running) return running
  const download = saveVehicleGraphicsForOffline(contractId, graphicsId, false, lastChange).finally(() =>
    coming.delete(graphicsId),
  )
  coming.set(graphicsId, download)
  return download
}

export const whenGraphicsCame = (): Promise<void> =>
  inTurn(graphicsFolder(getGraphicsId(controller.vehicleKey)), async () => {})

/** Reads from the drawings of the open contract. They may still be on their way, or have failed to come: then they are asked for anew. */
export async function readGraphics<Data>(folder: string, name: string): Promise<Data> {
  const stored = await findData<Data>(folder, name)
  if (stored !== undefined) return stored
  const { contractId, vehicleKey, info } = controller
  const graphicsId = getGraphicsId(vehicleKey)
  if (info && (await storedVersion(graphicsId)) === undefined)
    await bringGraphics(contractId, graphicsId, info.lastChangeGraphics)
  if (folder !== graphicsFolder(getGraphicsId(controller.vehicleKey))) throw new Error('Another vehicle was opened')
  return loadDataForOffline<Data>(folder, name)
}

/** All contracts of a vehicle share these files, which know nothing of the open one's equipment. */
export async function getGroupData(folder: string, group: GroupKey): Promise<StoredGroup> {
  const stored = await readGraphics<StoredGroup>(folder, `group_${group}`)
  const factsOf = ({ dvnLeft, dvnRight }: SelectablePart) => controller.partFacts[dvnLeft || dvnRight || '']
  return { ...stored, parts: stored.parts?.map((part) => ({ ...part, ...factsOf(part) })) }
}
