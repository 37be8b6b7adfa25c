import { keptFiles, type KeptFile } from './keptFiles.ts'

export type KeptCopy = ReturnType<typeof keepCopy>

/** The copy of a new file on the device, until `end` is called. With an id it is there already. */
export function keepCopy(read: () => Promise<KeptFile>, id?: number) {
  const { promise: ended, resolve } = Promise.withResolvers<void>()
  let noted: Partial<KeptFile> = {}
  let isOver = false

  async function put(before?: IDBValidKey): Promise<IDBValidKey | undefined> {
    if (isOver) return before
    try {
      const here = before === undefined ? {} : { id: Number(before) }
      const now = await keptFiles.keep({ ...(await read()), ...noted, ...here })
      if (before === undefined) void keptFiles.hold(now, ended)
      return now ?? before
    } catch (error) {
      console.warn('No copy of a new file could be kept', error)
      return before
    }
  }
  let last = id === undefined ? put() : Promise.resolve<IDBValidKey | undefined>(id)

  return {
    ended,
    /** Whether the device has it. Where there was no room before, it tries again. */
    async isKept(): Promise<boolean> {
      last = last.then((before) => before ?? put())
      return (await last) !== undefined
    },
    /** How the file fares, for a restart. */
    async note(changes: Pick<KeptFile, 'isUnreadable' | 'isOnItsWay'>): Promise<void> {
      noted = changes
      last = last.then(put)
      await last
    },
    async end(): Promise<void> {
      isOver = true
      resolve()
      await keptFiles.forget(await last)
    },
  }
}
