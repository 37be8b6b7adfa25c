/** Takes a case back from the device on which it was edited. */
import { isDeepStrictEqual } from 'node:util'
import { memberOf, twinFields } from '../../../www/app/results/resultsFormula.ts'
import { withAmountsOf } from '../../../www/app/results/repairAmountsFormula.ts'
import { rememberShops } from '../../costRates/formerShop.ts'
import { rememberTypedRates } from '../../costRates/typedRates.ts'
import { Refusal, unreadable, type Call } from '../../handler.ts'
import { followOwnersAnswer, partiesOf } from '../../offlineService/fromCase.ts'
import { existingContract, useCalculation } from '../../offlineService/toCase.ts'
import { isRecord } from '../../records.ts'
import { isByHand } from '../../results/amounts.ts'
import { forgetUnseenBids, notePassedBids } from '../../results/estimatedSalvage.ts'
import { followResults } from '../../results/follow.ts'
import { claimNames, endByHand } from '../../results/repairByHand.ts'
import { takeCalculation } from '../../results/takeCalculation.ts'
import { isCaseRecord, type CaseRecord } from '../../samples/caseRecord.ts'
import type { Store } from '../../store.ts'
import { followShopRates } from '../calculationRates/correctedShop.ts'
import { followFormer } from '../calculationRates/methodOfVehicle.ts'
import { keepToLocks, settleWages } from '../calculationRates/rates.ts'
import { followInContracts } from '../parties/access.ts'
import { differsFromEntry } from '../parties/addressBookLink.ts'
import { noteTyped } from '../results/rental.ts'
import { favouriteOf } from '../../results/bids.ts'
import { followFavourite } from '../salvage/salvage.ts'
import { followVehicleEdits } from '../vehicle/followEdits.ts'
import { caseOf, storeCase } from './access.ts'
import { deviceCopyOf } from './deviceCopies.ts'
import type { Holder } from './edits.ts'
import { endOffline, renewStateLock } from './locks.ts'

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

/** The case before the amounts of its repair were edited: whose amounts count was chosen first, and they start from the calculated ones. */
function withChoices(store: Store, record: CaseRecord, before: CaseRecord): CaseRecord {
  const { calculation_values_source, calculations } = record
  if (calculation_values_source === before.calculation_values_source) return before
  const chosen = { ...structuredClone(before), calculation_values_source, calculations }
  useCalculation(chosen)
  followResults(store, chosen, before)
  return chosen
}

/** The device leaves net and gross of the repair amounts to the server. Of two that were entered there only the last one counts. */
function dropFormerSides({ result, entered_amounts }: CaseRecord, before: CaseRecord): void {
  for (const block of ['costs_repair', 'claims_amount'] as const) {
    const { side, amount } = entered_amounts?.[block] ?? {}
    if (!side || result.calculation[memberOf(block, side)] !== amount) continue
    const other = memberOf(block, side === 'net' ? 'gross' : 'net')
    // One that was emptied stays so.
    if ((result.calculation[other] ?? null) !== null)
      result.calculation[other] = before.result.calculation[other] ?? null
  }
}

/** A claim goes with the repair cost that was entered beside it, and what was entered for the claim itself counts after that. */
function followRepairFirst(store: Store, record: CaseRecord, before: CaseRecord): void {
  const [own, old] = [record.result.calculation, before.result.calculation]
  const entered = claimNames.flatMap((name) =>
    (own[name] ?? null) === (old[name] ?? null) ? [] : [[name, own[name]] as const],
  )
  for (const [name] of entered) own[name] = old[name] ?? null
  followResults(store, record, before)
  if (entered.length === 0) return
  const between = structuredClone(record)
  Object.assign(record.result.calculation, Object.fromEntries(entered))
  followResults(store, record, between)
}

/**
 * The calculations as they were when somebody has begun his own amounts on the device. He can have selected another one after that: what he has
 * left as it was tells by which he began.
 */
function asBegun(there: CaseRecord['calculations'], { result }: CaseRecord): CaseRecord['calculations'] {
  const leftFrom = (selected: unknown): number => {
    const amounts = withAmountsOf(
      there.calculations.find(({ id }) => id === selected),
      {},
    )
    return twinFields.filter((name) => result.calculation[name] === amounts[`${name}_zav`]).length
  }
  const selected = there.calculations
    .map(({ id }) => id)
    .reduce((best, id) => (leftFrom(id) > leftFrom(best) ? id : best), there.selected)
  return { ...there, selected }
}

/** What follows from edits of the results and of what they come from. `there` are the calculations as the device has them. */
function followAmounts(store: Store, record: CaseRecord, before: CaseRecord, there: CaseRecord['calculations']): void {
  const { calculation_values_source, entered_amounts } = record
  const [own, old] = [record.result.calculation, before.result.calculation]
  // Amounts that somebody has entered follow each other also if he has gone back to those of the calculation.
  const isEdited = twinFields.some((name) => (own[name] ?? null) !== (old[name] ?? null))
  if (isEdited) record.calculation_values_source = 'MANUAL'
  // Whoever begins his own amounts there copies those of the calculation as it was then. Here it can have others by now.
  const { calculations } = record
  const isBegunThere = isByHand(record) && !isByHand(before)
  const { selected } = before.calculations
  const isOnlySelected = isByHand(before) && !isEdited && calculations.selected !== selected
  if (isBegunThere) record.calculations = asBegun(there, record)
  else if (isOnlySelected) record.calculations = { ...calculations, selected }
  const chosen = withChoices(store, record, before)
  if (isBegunThere || calculations.selected !== selected) useCalculation(record)
  record.by_hand = chosen.by_hand
  dropFormerSides(record, chosen)
  followRepairFirst(store, record, chosen)
  if (isBegunThere || isOnlySelected) {
    record.calculations = calculations
    takeCalculation(store, record)
  }
  // Only the device has seen which of net and gross was entered, and which followed.
  Object.assign(record, { calculation_values_source, entered_amounts })
  if (!isByHand(record)) endByHand(record)
}

const changedIn = (now: object, old: object): string[] =>
  Object.keys(now).filter((name) => !isDeepStrictEqual((now as Holder)[name], (old as Holder)[name]))

/** Draws the conclusions that the edits would have had one by one, and which only the server can draw. */
function followEdits(call: Call, record: CaseRecord, before: CaseRecord, there: CaseRecord['calculations']): void {
  const [now, old] = [record.vehicle_data, before.vehicle_data]
  const paths = changedIn(now, old).map((name) => `vehicle_data/${name}`)
  if (paths.length > 0) followVehicleEdits(call, record, old, paths)
  for (const party of record.participants.participants.filter(({ contact_id }) => contact_id))
    party.modified = differsFromEntry(call, party)
  const entered = changedIn(record.result.vehicle, before.result.vehicle)
  if (!entered.includes('tax_deduction')) followOwnersAnswer(record, before)
  noteTyped(call, record, before, entered, true)
  followAmounts(call.world.store, record, before, there)
  // One that was entered on the device stays.
  if (record.result.vehicle.price_salvage_gross === before.result.vehicle.price_salvage_gross)
    followFavourite(record, favouriteOf(before))
  if (record.salvage.bids_selected !== before.salvage.bids_selected) notePassedBids(record, favouriteOf(record)?.amount)
}

/**
 * Only what was changed on the device is written. So an order that was revoked meanwhile stays revoked, and a device that has
 * missed the answer can send the case again without undoing what others have done since.
 */
export function takeFromDevice(call: Call): { casedata: CaseRecord; hasLockedRates: boolean } {
  const before = caseOf(call)
  const sent = call.body as Holder
  const deviceCopy = deviceCopyOf(call, before.id)
  const copy = deviceCopy.get()
  if (!copy || copy.transferId !== sent.transferId)
    throw new Refusal(403, { resultCode: 'CaseNotOffline', message: 'The case was taken away from this device.' })

  const base = editablePart(sent)
  const record = withChanges(structuredClone(before), editablePart(copy.base), base)
  if (!isCaseRecord(record)) throw unreadable(call)
  followEdits(call, record, before, base.calculations as CaseRecord['calculations'])
  forgetUnseenBids(record, before, base.salvage as CaseRecord['salvage'])
  rememberShops(record, before)
  const locked = record.calculations.calculations.filter((calculation) => {
    const old = before.calculations.calculations.find(({ id }) => id === calculation.id)
    if (isDeepStrictEqual(old, calculation)) return false
    if (old) {
      rememberTypedRates(record, old, calculation, existingContract(call.world.store, calculation))
      settleWages(call, record, old, calculation)
      followFormer(call, record, old, calculation)
    }
    return keepToLocks(call, record, calculation)
  })
  followShopRates(call, record, before)
  const hasLockedRates = locked.length > 0 || copy.hasLockedRates === true
  storeCase(call, record)
  followInContracts(call, record, partiesOf(before))
  if (record.case_state !== before.case_state) renewStateLock(call, record.id)
  deviceCopy.set({ ...copy, base, isWritten: true, hasLockedRates })
  endOffline(call, record.id)
  return { casedata: record, hasLockedRates }
}
