import { nameOnSide } from '../../model/commonFieldData/descriptions.ts'
import type { ModificationsRecord, RepairPosition } from '../../model/records.ts'

const isSame = (one: RepairPosition, other: RepairPosition): boolean =>
  one.type === other.type && one.repairCode === other.repairCode && partOf(one) === partOf(other)

const partOf = ({ processNumber, processName }: RepairPosition): string => String(processNumber || processName)

const nameOf = ({ processName, processNumber, zodInfo }: RepairPosition): string =>
  nameOnSide(processName ?? String(processNumber ?? ''), zodInfo)

/** These differ between two devices that have entered the same. */
const ownMembers = new Set(['lnr', 'internalId', 'internalState', 'modTs'])
const textOf = (position: RepairPosition): string =>
  JSON.stringify(position, (name, value: unknown) => (ownMembers.has(name) ? undefined : value))

/**
 * The server may have stored an upload to which no answer came, and would add its new positions once more. Those that have appeared
 * there since are changed instead, or removed when the user has removed them. Leaves those of others in `arrived`.
 */
function takeLost(work: ModificationsRecord, lost: ModificationsRecord, arrived: RepairPosition[]): void {
  for (const position of lost.added) {
    const place = arrived.findIndex((candidate) => isSame(candidate, position))
    if (place < 0) continue
    const { lnr } = arrived.splice(place, 1)[0]!
    const index = work.added.findIndex((candidate) => isSame(candidate, position))
    if (index < 0) work.removed.push(lnr!)
    else work.modified.push({ ...work.added.splice(index, 1)[0]!, lnr })
  }
}

export interface Reconciled {
  work: ModificationsRecord
  /** Names of the parts on which the user's work gives way to that of others. */
  overruled: string[]
}

/**
 * Fits the user's work to positions that have changed on the server since they were stored here. A part that somebody else has worked
 * on stays as it is there: both works together would count it twice, or undo what the other one did.
 */
export function reconcile(
  userWork: ModificationsRecord,
  before: readonly RepairPosition[],
  now: readonly RepairPosition[],
  lost?: ModificationsRecord | null,
): Reconciled {
  const work = structuredClone(userWork)
  const known = new Map(before.map((position) => [position.lnr, position]))
  const current = new Map(now.map((position) => [position.lnr, position]))
  const arrived = now.filter(({ lnr }) => !known.has(lnr))
  if (lost) takeLost(work, lost, arrived)

  const own = new Set([...(lost?.removed ?? []), ...(lost?.modified ?? []).map(({ lnr }) => lnr)])
  const changed = before.filter((position) => {
    const stored = current.get(position.lnr)
    return !own.has(position.lnr!) && (!stored || textOf(stored) !== textOf(position))
  })
  const taken = new Set([...arrived, ...changed].map(partOf))
  const givesWay = (position: RepairPosition | undefined): boolean =>
    position !== undefined && taken.has(partOf(position))
  const texts = new Set(now.map(textOf))

  const edited = [...work.added, ...work.modified].filter(
    (position) => givesWay(position) && !texts.has(textOf(position)),
  )
  const removed = work.removed.flatMap((lnr) => (current.has(lnr) && givesWay(known.get(lnr)) ? known.get(lnr)! : []))
  return {
    work: {
      ...work,
      added: work.added.filter((position) => !givesWay(position)),
      modified: work.modified.filter((position) => !givesWay(position)),
      removed: work.removed.filter((lnr) => !givesWay(known.get(lnr))),
    },
    overruled: [...new Set([...edited, ...removed].map(nameOf))],
  }
}
