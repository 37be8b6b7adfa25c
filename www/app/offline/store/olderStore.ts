import { ownerOf, type DeviceStorage } from '../../shell/storageService.ts'
import { folderOfOwner, photoFolder, type OfflineDevice } from './device.ts'

const clientOf = (text: string): string | undefined => {
  try {
    return (JSON.parse(text) as { client_id?: string }).client_id
  } catch {
    return undefined
  }
}

/**
 * Earlier versions kept all cases of a user together. This gives each to the company that it names, at the server of that time. What a kill
 * of the app has left undone is done at the next opening, and nothing that stands at the new place is overwritten.
 */
export async function sortOlderStore(device: OfflineDevice, stored: DeviceStorage, userId: string): Promise<void> {
  const { records, photos } = device
  const older = folderOfOwner(userId)
  if (!(await records.listFolders()).includes(older)) return
  const { selectedApiDomain, firstServer = selectedApiDomain, client } = stored
  const files = await records.listFiles(older)

  async function move(file: string, folder: string): Promise<void> {
    const text = files.includes(file) ? await records.read(older, file) : null
    if (text !== null && (await records.read(folder, file)) === null) await records.write(folder, file, text)
  }
  /** The lists of the first sign-in serve until the company has fetched its own. */
  const moveLists = (folder: string): Promise<void> => move('general.all.json', folder)

  if (selectedApiDomain === firstServer) await moveLists(folderOfOwner(ownerOf(stored, userId)))
  // Also damaged ones, which have a longer name.
  for (const file of files.filter((name) => name.startsWith('cases.'))) {
    const caseId = file.split('.')[1]!
    const id = (client?.id && clientOf((await records.read(older, file)) ?? '')) || client?.id
    const home = folderOfOwner(ownerOf({ selectedApiDomain: firstServer, client: { id } }, userId))
    await moveLists(home)
    const [from, to] = [older, home].map((folder) => `${photoFolder(folder)}/${caseId}`)
    if (await photos.exists(from!)) await photos.moveFolder(from!, to!)
    await move(`cases-minions.${caseId}.json`, home)
    await move(file, home)
    // A second round must not bring back what has left the device since.
    await records.deleteFile(older, file)
  }
  // What is left there came with downloads that were cut off.
  if (await photos.exists(photoFolder(older))) await photos.deleteFolder(photoFolder(older), true)
  await records.deleteFolder(older)
}
