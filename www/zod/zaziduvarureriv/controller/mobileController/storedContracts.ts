import type { Maybe } from '../../model/records.ts'
import { controller } from './controller.ts'
import { hasModifications } from './modifications.ts'
import {
  contractFolder,
  db_localStorage,
  deleteFilesForOffline,
  getOfflineDirectories,
  graphicsFolder,
} from './storedFiles.ts'
import type { ContractInfo, ContractRestriction, GraphicsVersion, Modifications, OnlineContract } from './types.ts'

/** Notes what failed; the caller tells the user. */
async function reported<Result>(text: string, work: Promise<Result>): Promise<Result> {
  try {
    return await work
  } catch (error) {
    console.error(text, error)
    throw error
  }
}

async function readInfo(contractId: string, checkModifications: boolean): Promise<ContractInfo> {
  const folder = contractFolder(contractId)
  const info = await controller.loadDataForOffline<ContractInfo>(folder, 'info')
  if (!checkModifications) return info
  const content = await controller.loadDataForOffline<Modifications>(folder, 'modifications')
  return hasModifications(content) ? { ...info, status: 'modified' } : info
}

const savedContracts = async (checkModifications: boolean): Promise<ContractInfo[]> => {
  const contractIds = await getOfflineDirectories(contractFolder(''))
  return Promise.all(contractIds.map((contractId) => readInfo(contractId, checkModifications)))
}

export const getSavedContractsInfo = (checkModifications: boolean): Promise<ContractInfo[]> =>
  reported('Error getting saved contracts Info.', savedContracts(checkModifications))

export async function getOnlineContractsInfo(
  entriesPerPage: number,
  page: number,
  restriction: Maybe<ContractRestriction>,
  includeOfflineContracts: boolean,
): Promise<OnlineContract[]> {
  const { statusesId, contractTypes, networkTypes, partnersToRetrieve, folderId } = restriction ?? {}
  const request = {
    statusesId,
    contractTypes,
    networkTypes,
    partnersToRetrieve,
    folderId,
    restriction: restriction ?? {},
    settings: {
      numberOfContractsReturned: entriesPerPage,
      offset: page,
      returnLanguage: controller.locale.language,
    },
  }
  const contracts = await reported(
    'Error receiving contract info list from server.',
    controller.invokeService<OnlineContract[]>('getContractInfoList', { request }),
  )
  const stored = await reported(
    'Error receiving offline contracts to them from the online list.',
    getOfflineDirectories(contractFolder('')),
  )
  return contracts
    .map((contract) => ({ ...contract, isOffline: stored.includes(String(contract.contractId)) }))
    .filter(({ isOffline }) => includeOfflineContracts || !isOffline)
}

export async function removeGraphics(graphicsId: string): Promise<boolean> {
  const contracts = await controller.getSavedContractsInfo(false)
  if (contracts.some(({ vehicleKey }) => vehicleKey && graphicsId.startsWith(vehicleKey))) return false
  await deleteGraphics(graphicsId)
  return true
}

async function deleteGraphics(graphicsId: string): Promise<void> {
  db_localStorage.db_removeItem(graphicsId)
  await deleteFilesForOffline(graphicsFolder(graphicsId))
}

/** Removes every contract, or all drawings. */
export const deleteOfflineFolder = (prefix: string): Promise<void> =>
  reported(
    'Error deleting all contracts. ',
    getOfflineDirectories(prefix).then(async (names) => {
      const isGraphics = prefix === graphicsFolder('')
      await Promise.all(names.map((name) => (isGraphics ? deleteGraphics(name) : deleteFilesForOffline(prefix + name))))
    }),
  )

export const getLastGraphicsUpdate = (graphicsId: string): GraphicsVersion | undefined =>
  db_localStorage.db_loadItem(graphicsId).lastChangeGraphics
