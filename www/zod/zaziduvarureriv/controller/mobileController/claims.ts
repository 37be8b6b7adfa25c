/** All tabs of a browser share the stored files. One tab at a time works on a folder; within that tab anybody may. */
import { controller } from './controller.ts'
import { inTurn } from './turns.ts'

/** What a call rejects with while another tab has the folder. */
export const openElsewhere = 'tamberil.openElsewhere'

export interface Claim {
  /** Rejects when the folder can't be had. */
  granted: Promise<void>
  /** To be called once, also when the claim was not granted. */
  end(): Promise<void>
}

const held = new Map<string, { users: number; granted: Promise<void>; release?: () => Promise<void> }>()

/** `onTaken` runs when the folder comes to this tab, before anybody here works on it. */
export function claimFolder(folder: string, onTaken?: () => Promise<void>): Claim {
  const subject = `claim-${folder}`
  async function take(): Promise<void> {
    hold.release = await controller.device.lock(folder)
    if (!hold.release) throw openElsewhere
    await onTaken?.()
  }
  const hold = held.get(folder) ?? { users: 0, granted: inTurn(subject, take) }
  held.set(folder, hold)
  hold.users += 1
  return {
    granted: hold.granted,
    async end() {
      hold.users -= 1
      if (hold.users > 0) return
      held.delete(folder)
      await inTurn(subject, async () => hold.release?.())
    },
  }
}

export async function withClaim<Result>(claim: Claim, work: () => Promise<Result>): Promise<Result> {
  try {
    await claim.granted
    return await work()
  } finally {
    await claim.end()
  }
}

/** For work that is left to the tab that has the folder. */
export function unlessElsewhere(failure: unknown): void {
  if (failure !== openElsewhere) throw failure
}
