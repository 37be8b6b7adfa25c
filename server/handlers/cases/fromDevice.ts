/** Takes a case back from the device on which it was edited. */
import { isDeepStrictEqual } from 'node:util'
import { twinFields } from '../../../www/app/results/resultsFormula.ts'
import { Refusal, unreadable, type Call } from '../../handler.ts'
import { nameKind } from '../../contracts/excess.ts'
import { followOwnersAnswer, partiesOf } from '../../contracts/fromCase.ts'
import { coverOfSelected, useCalculation } from '../../contracts/toCase.ts'
import { isRecord } from '../../records.ts'
import { followResults } from '../../results/follow.ts'
import { isCaseRecord, type CaseRecord } from '../../samples/caseRecord.ts'
import type { Store } from '../../store.ts'
import { followShopRates } from '../calculationRates/bodyShopRates.ts'
import { settleOfDevice } from '../calculationRates/rates.ts'
import { followInContracts } from '../parties/access.ts'
import { differsFromEntry } from '../parties/addressBookLink.ts'
import { noteRent } from '../results/rental.ts'
import { followFavourite } from '../salvage/salvage.ts'
import { followVehicleEdits } from '../vehicle/followEdits.ts'
import { caseOf, storeCase } from './access.ts'
import { deviceCopyOf } from './deviceCopies.ts'
import type { Holder } from './edits.ts'
import { endOffline, renewStateLock } from './locks.ts'

type Amounts = CaseRecord['result']['calculation']

const devicesOwn = ['dashboardRow', 'mediaFiles', 'mediaTrash', 'changes', 'deletable', 'uploaded', 'transferId']
/** Files come by requests of their own; the rest is not the user's to change. */
const serversOwn = ['id', 'client_id', 'pages', 'endpoints', 'doubts', 'media', 'dorozodu', 'inbox']

/** Equipment has a number. Objects would sort that. */
function idOf(entry: unknown): string | undefined {
  if (!isRecord(entry)) return undefined
  if (typeof entry.id === 'string') return entry.id
  return typeof entry.zav_id === 'number' ? `#${entry.zav_id}` : undefined
}
const byId = (list: unknown[]): Holder => Object.fromEntries(list.map((entry) => [idOf(entry), entry]))
const hasIds = (list: unknown): list is unknown[] =>
  Array.isArray(list) &&
  list.every((entry) => idOf(entry) !== undefined) &&
  Object.keys(byId(list)).length === list.length

/** What is stored now, with the changes that lead from `base` to `sent`. Where both have changed one value, the sent one holds. */
function withChanges(now: unknown, base: unknown, sent: unknown): unknown {
  if (isDeepStrictEqual(base, sent)) return now
  // The device keeps the empty text for whatever was removed, also for an amount.
  if (sent === '' && typeof base !== 'string') return null
  if (hasIds(now) && hasIds(base) && hasIds(sent))
    return Object.values(withChanges(byId(now), byId(base), byId(sent)) as Holder)
  if (!isRecord(now) || !isRecord(base) || !isRecord(sent)) return sent
  const members = Object.keys({ ...sent, ...now }).map((name) => [name, withChanges(now[name], base[name], sent[name])])
  return Object.fromEntries(members.filter(([, value]) => value !== undefined))
}

function editablePart(record: object): Holder {
  const part = structuredClone(record) as Holder
  for (const name of [...devicesOwn, ...serversOwn]) delete part[name]
  if (isRecord(part.calculations)) delete part.calculations.selectedCalculation
  return part
}

/** What follows from edits of the results and of what they come from. `there` is the case as the device has it. */
function followAmounts(store: Store, record: CaseRecord, before: CaseRecord, there: CaseRecord): void {
  const [own, old, sent] = [record, before, there].map(({ result }) => result.calculation) as [
    Amounts,
    Amounts,
    Amounts,
  ]
  // Some devices copy the calculated amounts into those by hand, as they were then. Nobody has entered these.
  for (const name of twinFields.filter((each) => sent[each] === sent[`${each}_zav`])) {
    if (name in old) own[name] = old[name]!
    else delete own[name]
  }
  useCalculation(record)
  followResults(store, record, before)
}

/** The kind of claim of the calculation that the device has selected comes first, and then what was entered there. */
function withSelected(store: Store, record: CaseRecord, selected: unknown): CaseRecord {
  const now = structuredClone(record)
  if (selected === now.calculations.selected) return now
  now.calculations.selected = selected as string | null
  nameKind(now, coverOfSelected(store, now))
  return now
}

const changedIn = (now: object, old: object): string[] =>
  Object.keys(now).filter((name) => !isDeepStrictEqual((now as Holder)[name], (old as Holder)[name]))

/** Draws the conclusions that the edits would have had one by one, and which only the server can draw. */
function followEdits(call: Call, record: CaseRecord, before: CaseRecord, there: CaseRecord): void {
  const [now, old] = [record.vehicle_data, before.vehicle_data]
  const paths = changedIn(now, old).map((name) => `vehicle_data/${name}`)
  if (paths.length > 0) followVehicleEdits(call, record, old, paths)
  for (const party of record.participants.participants.filter(({ contact_id }) => contact_id))
    party.modified = differsFromEntry(call, party)
  const entered = changedIn(record.result.vehicle, before.result.vehicle)
  if (!entered.includes('tax_deduction')) followOwnersAnswer(record, before)
  noteRent(call, record, before)
  followAmounts(call.world.store, record, before, there)
  // One that was entered on the device stays.
  if (record.result.vehicle.price_salvage_gross === before.result.vehicle.price_salvage_gross)
    followFavourite(call.world.store, record, before)
}

/**
 * Only what was changed on the device is written. So an order that was revoked meanwhile stays revoked, and a device that has
 * missed the answer can send the case again without undoing what others have done since.
 */
export function takeFromDevice(call: Call): { casedata: CaseRecord; hasLockedRates: boolean } {
  const { store } = call.world
  const before = caseOf(call)
  const sent = call.body as Holder
  const deviceCopy = deviceCopyOf(call, before.id)
  const copy = deviceCopy.get()
  if (!copy || copy.transferId !== sent.transferId)
    throw new Refusal(403, { resultCode: 'CaseNotOffline', message: 'The case was taken away from this device.' })

  const [old, base] = [copy.base, sent].map(editablePart) as [Holder, Holder]
  const selectedIn = ({ calculations }: Holder): unknown => isRecord(calculations) && calculations.selected
  const selected = withChanges(before.calculations.selected, selectedIn(old), selectedIn(base))
  const record = withChanges(withSelected(store, before, selected), old, base)
  if (!isCaseRecord(record)) throw unreadable(call)
  followEdits(call, record, before, base as unknown as CaseRecord)
  const locked = record.calculations.calculations.filter((calculation) => {
    const old = before.calculations.calculations.find(({ id }) => id === calculation.id)
    return old !== undefined && !isDeepStrictEqual(old, calculation) && settleOfDevice(store, record, old, calculation)
  })
  followShopRates(store, record, before)
  const hasLockedRates = locked.length > 0 || copy.hasLockedRates === true
  storeCase(call, record)
  followInContracts(call, record, partiesOf(before))
  if (record.case_state !== before.case_state) renewStateLock(call, record.id)
  deviceCopy.set({ ...copy, base, isWritten: true, hasLockedRates })
  endOffline(call, record.id)
  return { casedata: record, hasLockedRates }
}
