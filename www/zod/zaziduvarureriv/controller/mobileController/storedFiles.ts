import type { Maybe } from '../../model/records.ts'
import { claimFolder, withClaim } from './claims.ts'
import { controller } from './controller.ts'
import { inTurn, together } from './turns.ts'
import type { ContractId, Modifications } from './types.ts'

export const contractFolder = (contractId: ContractId): string => `process_${contractId}`
export const graphicsFolder = (graphicsId: string): string => `graphics_${graphicsId}`
export const settingsFolder = 'tamberilGlobal'
/** Work on a contract that was not saved yet. */
export const draftFile = 'draft'
export interface Draft {
  /** The text of the work that was saved last; a later save makes the draft worthless. */
  saved: string
  work: Modifications
}
/** Holds a download until it is complete. */
export const newFolder = (folder: string): string => `new_${folder}`

/** Contract numbers, vehicle keys and languages come from the server and the app and become names of files. */
function checkName(name: string): string {
  if (!/^[\w-]+$/.test(name)) throw new Error(`"${name}" can't be the name of a stored file`)
  return name
}

const files = () => controller.device.files
const subjectOf = (folder: string, name: string): string => `${checkName(folder)}/${checkName(name)}`

async function read(folder: string, name: string): Promise<unknown> {
  const text = await files().read(folder, `${name}.json`)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    throw 'Error parsing JSON'
  }
}

/** Undefined when there is no such file. */
export const findData = async <Data>(folder: string, name: string): Promise<Data | undefined> =>
  inTurn(subjectOf(folder, name), () => read(folder, name) as Promise<Data | undefined>)

export async function loadDataForOffline<Data>(folder: string, name: string): Promise<Data> {
  const data = await findData<Data>(folder, name)
  if (data === undefined) throw new Error(`${folder} has no file ${name}`)
  return data
}

/** Writes the data as they are at the moment of the call. */
export async function saveDataForOffline(folder: string, name: string, data: unknown): Promise<void> {
  const text = JSON.stringify(data)
  await inTurn(subjectOf(folder, name), () => files().write(folder, `${name}.json`, text))
}

/** Reads, changes and writes a file without anybody else getting in between. */
export const changeData = async <Data>(folder: string, name: string, change: (data: Data) => Data): Promise<void> =>
  inTurn(subjectOf(folder, name), async () => {
    const data = await read(folder, name)
    if (data === undefined) throw new Error(`${folder} has no file ${name}`)
    await files().write(folder, `${name}.json`, JSON.stringify(change(data as Data)))
  })

export const getGlobalData = <Data>(name: string): Promise<Data> =>
  loadDataForOffline(contractFolder(controller.contractId), name)

/** What follows the prefix in the names of the folders that begin with it. */
export async function getOfflineDirectories(prefix: string): Promise<string[]> {
  const folders = await files().listFolders()
  return folders.filter((name) => name.startsWith(prefix)).map((name) => name.slice(prefix.length))
}

/** Written into a folder that is being moved; tells where to. */
const journal = 'moving'

async function finishMoving(from: string, to: string): Promise<void> {
  async function copy(file: string): Promise<void> {
    const text = await files().read(from, file)
    if (text !== null) await files().write(to, file, text)
  }
  const names = await files().listFiles(from)
  await together(names.filter((file) => file !== `${journal}.json`).map(copy))
  await files().deleteFolder(from)
}

/**
 * Gives a folder another name. When there is a folder of that name, its files give way to new ones of the same name and the others
 * stay. A move that was cut short is finished when the store is opened again.
 */
export async function renameOfflineDirectory(from: string, to: string): Promise<void> {
  checkName(from)
  checkName(to)
  if (!(await files().listFolders()).includes(from)) throw new Error(`There is no folder ${from}`)
  await saveDataForOffline(from, journal, { to })
  await finishMoving(from, to)
}

async function deleteFolder(folder: string): Promise<void> {
  if (!(await files().listFolders()).includes(folder)) return
  try {
    // Without it a contract counts as incomplete and holds no work, should the app be killed now.
    const work = 'modifications.json'
    if ((await files().listFiles(folder)).includes(work)) await files().deleteFile(folder, work)
    await files().deleteFolder(folder)
  } catch (error) {
    console.error(error)
    throw "Couldn't delete directory"
  }
}

export const deleteFilesForOffline = async (folder: string): Promise<void> =>
  withClaim(claimFolder(checkName(folder)), () => inTurn(folder, () => deleteFolder(folder)))

/** Completes a download that was being moved to its place, and drops any other. */
export async function finishDownload(folder: string): Promise<void> {
  const move = await findData<{ to: string }>(folder, journal).catch(() => undefined)
  if (move) await finishMoving(folder, checkName(move.to))
  else await files().deleteFolder(folder)
}

const keyOf = (graphicsId: string): string => `zidadGraphics_${graphicsId}`

/** Which drawings are stored, and in which version. */
export const db_localStorage = {
  db_loadItem(graphicsId: string): GraphicsRecord {
    return JSON.parse(controller.device.keyValues.getItem(keyOf(graphicsId)) ?? '{}') as GraphicsRecord
  },
  db_addItem(graphicsId: string, record: GraphicsRecord): void {
    controller.device.keyValues.setItem(keyOf(graphicsId), JSON.stringify(record))
  },
  db_updateItem: (graphicsId: string, record: GraphicsRecord): void => db_localStorage.db_addItem(graphicsId, record),
  db_removeItem: (graphicsId: string): void => controller.device.keyValues.removeItem(keyOf(graphicsId)),
}
interface GraphicsRecord {
  lastChangeGraphics?: Maybe<string | number>
}
