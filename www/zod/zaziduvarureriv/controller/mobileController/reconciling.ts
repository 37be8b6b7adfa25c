import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { nameOnSide } from '../../model/commonFieldData/descriptions.ts'
import type { ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { isSameOperation } from '../positionsController/copies.ts'

const partOf = ({ processNumber, processName }: RepairPosition): string => String(processNumber || processName)

const nameOf = ({ processName, processNumber, zodInfo }: RepairPosition): string =>
  nameOnSide(processName ?? String(processNumber ?? ''), zodInfo)

/** These differ between two devices that have entered the same. */
const ownMembers = new Set(['lnr', 'internalId', 'internalState', 'modTs'])

/** They come from lists, also without a number, or with a name that is marked as typed so that it stays. */
const listedTypes: readonly InputType[] = [inputTypes.EXTERNAL, inputTypes.TREATMENT]

/** A name of the catalogue comes in the language of whoever asks for it. */
const isNamedByCatalogue = ({ type, processNumber, processNameTextNumber, isManualName }: RepairPosition): boolean =>
  listedTypes.includes(type) || (!isManualName && Boolean(processNumber || processNameTextNumber))

const textOf = (position: RepairPosition): string =>
  JSON.stringify(position, (name, value: unknown) =>
    ownMembers.has(name) || (name === 'processName' && isNamedByCatalogue(position)) ? undefined : value,
  )

/**
 * The server may have stored an upload to which no answer came, and would add its new positions once more. Those that have appeared
 * there since are changed instead, or removed when the user has removed them.
 */
function takeLost(work: ModificationsRecord, stored: readonly RepairPosition[]): void {
  for (const position of stored) {
    const lnr = position.lnr!
    const index = work.added.findIndex((candidate) => isSameOperation(position, candidate))
    if (index < 0) work.removed.push(lnr)
    else work.modified.push({ ...work.added.splice(index, 1)[0]!, lnr })
  }
}

interface Reconciled {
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
  lost: readonly ModificationsRecord[] = [],
): Reconciled {
  const work = structuredClone(userWork)
  const known = new Map(before.map((position) => [position.lnr, position]))
  const current = new Map(now.map((position) => [position.lnr, position]))
  // Of the uploads without an answer only that is the user's own which stands on the server as it was sent.
  const sent = new Set(lost.flatMap(({ added, modified }) => [...added, ...modified]).map(textOf))
  const sentAsRemoved = new Set(lost.flatMap(({ removed }) => removed))
  const isOwn = (position: RepairPosition): boolean => sent.has(textOf(position))
  const arrived = now.filter(({ lnr }) => !known.has(lnr))
  takeLost(work, arrived.filter(isOwn))

  const changed = before.filter((position) => {
    const stored = current.get(position.lnr)
    return stored ? textOf(stored) !== textOf(position) && !isOwn(stored) : !sentAsRemoved.has(position.lnr!)
  })
  const taken = new Set([...arrived.filter((position) => !isOwn(position)), ...changed].map(partOf))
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

/** An upload without an answer whose place a later one has taken. */
export interface LateUpload {
  sent: ModificationsRecord
  /** Numbers of the positions that were there before it. */
  known: number[]
  /** What the user has changed by later uploads, the latest last. */
  changedSince: RepairPosition[]
}

/** The work that takes back what such uploads have done by arriving late: positions that came twice, and values that were old. */
export function undoing(uploads: readonly LateUpload[], now: readonly RepairPosition[]): ModificationsRecord {
  const doubles = new Set<RepairPosition>()
  const restored = new Map<RepairPosition, RepairPosition>()
  for (const { sent, known, changedSince } of uploads) {
    for (const position of sent.added) {
      const isTwin = (other: RepairPosition): boolean => isSameOperation(other, position)
      const twins = now.filter((stored) => isTwin(stored) && !known.includes(stored.lnr!) && !doubles.has(stored))
      const double = twins.findLast((twin) => textOf(twin) === textOf(position))
      if (double && twins.length > sent.added.filter(isTwin).length) doubles.add(double)
    }
    for (const position of sent.modified) {
      const stored = now.find((candidate) => candidate.lnr === position.lnr && textOf(candidate) === textOf(position))
      const latest = changedSince.findLast(({ lnr }) => lnr === position.lnr)
      if (stored && latest && textOf(latest) !== textOf(stored)) restored.set(stored, latest)
    }
  }
  return {
    removed: [...doubles].map(({ lnr }) => lnr!),
    modified: [...restored.values()],
    added: [],
    italiaOverwritesRemoved: [],
    italiaOverwritesModified: [],
    italiaOverwritesAdded: [],
  }
}
