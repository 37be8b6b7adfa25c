import { createTurns } from '../../shell/turns.ts'
import type { UploadMetadata } from '../store/types.ts'

export interface KeptFile {
  id?: number
  /** Names the user and the case. */
  owner: string
  file: File
  metadata: UploadMetadata & { order: number }
  /** Only its name is still of use: the user must find and convert it, maybe after a restart. */
  isUnreadable?: boolean
  /** After a restart it is sent by itself. One that the server has refused, or that the user has not sent yet, waits for a tap. */
  isOnItsWay?: boolean
}

/** Where the photo belongs that the camera is about to take. */
export type PhotoPlace = Pick<KeptFile, 'owner' | 'metadata'>

let database: Promise<IDBDatabase> | undefined

function open(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('unsentFiles', 1)
    opening.addEventListener('upgradeneeded', () =>
      opening.result.createObjectStore('files', { keyPath: 'id', autoIncrement: true }).createIndex('owner', 'owner'),
    )
    opening.addEventListener('success', () => resolve(opening.result))
    opening.addEventListener('error', () => reject(opening.error))
  })
}

/** Gives nothing where the device has no store or no room: the file is sent all the same. */
async function inStore<Result>(mode: IDBTransactionMode, ask: (store: IDBObjectStore) => IDBRequest<Result>) {
  if (!globalThis.indexedDB) return undefined
  try {
    const transaction = (await (database ??= open())).transaction('files', mode)
    const request = ask(transaction.objectStore('files'))
    return await new Promise<Result>((resolve, reject) => {
      transaction.addEventListener('complete', () => resolve(request.result))
      transaction.addEventListener('abort', () => reject(transaction.error))
    })
  } catch (error) {
    database = undefined
    console.warn('The unsent files on the device are out of reach', error)
    return undefined
  }
}

const inTurn = createTurns()

const lockOf = (id: IDBValidKey): string => `unsentFile/${String(id)}`

/** New files stay on the device until the server has them, so that they outlast a restart. */
export const keptFiles = {
  /** With an id it takes the place of what was kept under it. One at a time, since twenty at once would hold up the page. */
  keep: (kept: KeptFile) => inTurn('keep', () => inStore('readwrite', (store) => store.put(kept))),
  of: async (owner: string): Promise<KeptFile[]> =>
    (await inStore<KeptFile[]>('readonly', (store) => store.index('owner').getAll(owner))) ?? [],
  /** The owners of files whose names begin like this. */
  async ownersFrom(start: string): Promise<string[]> {
    const kept = await inStore<KeptFile[]>('readonly', (store) =>
      store.index('owner').getAll(IDBKeyRange.bound(start, `${start}\uffff`)),
    )
    return (kept ?? []).map(({ owner }) => owner)
  },
  async forget(id: IDBValidKey | undefined): Promise<void> {
    if (id !== undefined) await inStore('readwrite', (store) => store.delete(id))
  },
  /** Until `ended` other tabs know that this one sees to the file. Tells whether none of them did before. */
  hold(id: IDBValidKey | undefined, ended: Promise<void>): Promise<boolean> {
    return new Promise((tell) => {
      // Only pages without https have no locks.
      if (id === undefined || !navigator.locks) return tell(true)
      const holding = navigator.locks.request(lockOf(id), { ifAvailable: true }, (lock) => {
        tell(lock !== null)
        return lock ? ended : undefined
      })
      holding.catch((error: unknown) => {
        console.warn('Other tabs cannot be told about a file', error)
        tell(true)
      })
    })
  },
}
