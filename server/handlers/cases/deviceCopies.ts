import type { Call } from '../../handler.ts'

/** What the server knows of a case that a user has on a device, until the device lets go of it. */
interface DeviceCopy {
  /** Made by the device for each download. It tells the copy from an older one of the same user. */
  transferId?: string
  /** The case as it was handed out, or as the device sent it last. */
  base: object
  /** The case is back; its photos may still be coming. */
  isWritten?: boolean
  /** Rates were taken back. A device that has missed the answer is told again. */
  hasLockedRates?: boolean
}

export function deviceCopyOf({ world, session }: Call, caseId: string, userId = session.userId) {
  const copies = world.store.collection<DeviceCopy>('deviceCopy')
  const key = `${caseId}/${userId}`
  return {
    get: () => copies.get(key),
    set: (copy: DeviceCopy) => void copies.set(key, copy),
    delete: () => void copies.delete(key),
  }
}
