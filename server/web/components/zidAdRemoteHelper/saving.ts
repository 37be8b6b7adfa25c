import { isDeepStrictEqual } from 'node:util'
import { takesPlaceOf } from '../../../../www/zod/zaziduvarureriv/controller/positionsController/conflictsFormula.ts'
import type {
  ItaliaOverwrite,
  ModificationsRecord,
  RepairPosition,
} from '../../../../www/zod/zaziduvarureriv/model/records.ts'
import { changedFacts } from '../../../calculation/contractParts.ts'
import { fromScaleOf } from '../../../calculation/paintLevels.ts'
import { tyresWithoutSize } from '../../../calculation/tyres.ts'
import { paintMethodOf, type CostRates } from '../../../costRates/rates.ts'
import { ratesOfPartSelection } from '../../../offlineService/contractData.ts'
import type { Contract } from '../../../offlineService/contracts.ts'
import { positionsOf } from '../../../offlineService/positionNames.ts'
import { hasLockedRates, isSameWork, saveWork, workIn } from '../../../offlineService/work.ts'
import { isRecord } from '../../../records.ts'
import { contractOf, jsonIn, readOnlyReason, writableContractOf, type WebCall } from '../../call.ts'
import { conversationsIn } from '../../conversations.ts'
import { calculatedNames, listedNames, portalAddress } from '../../outsideSites.ts'
import { selectionResultOf } from '../../resultPage/shownResult.ts'
import { settingsOf } from '../../../offlineService/userSettings.ts'

/** These say one thing together. */
const ofWork: readonly string[] = ['manualWorkTime', 'time', 'workFlatRate', 'supplementDifficulty', 'flatRate']
const ofPart: readonly string[] = ['partNumber', 'partNumberOrigin']
const ofPreviousDamage: readonly string[] = ['preDamage', 'preDamagePercentage', 'preDamageFlatValue']
/** In a row of the Italian result. */
const ofDiscount: readonly string[] = ['discount', 'discountType', 'discountAsterisk']

/** A page sends whole records. What it had not changed itself stays as somebody else has it by now. */
function withValuesOfOthers<Item extends Record<string, unknown>>(
  sent: Item,
  told: Item | undefined,
  stored: Item,
): Item {
  if (!told) return sent
  const isChangedIn = (record: Item, name: string): boolean =>
    !isDeepStrictEqual(record[name] ?? null, told[name] ?? null)
  const togetherWith = (name: string) =>
    [ofWork, ofPart, ofPreviousDamage, ofDiscount].find((names) => names.includes(name)) ?? [name]
  // A dialog writes 0 and false into fields that nobody has filled in.
  const isChangedHere = (name: string): boolean => isChangedIn(sent, name) && Boolean(sent[name] || told[name])
  const names = Object.keys({ ...told, ...stored }).filter(
    (name) => isChangedIn(stored, name) && !togetherWith(name).some(isChangedHere),
  )
  return { ...sent, ...Object.fromEntries(names.map((name) => [name, stored[name]])) }
}

/** Typed values of a row that was emptied elsewhere begin it anew. */
function fittedOverwrites({ italiaOverwrites }: Contract, sent: ModificationsRecord, told: ItaliaOverwrite[] = []) {
  const recordIn = (list: ItaliaOverwrite[], lnr: unknown) => list.find((overwrite) => overwrite.lnr === lnr)
  const { present = [], gone = [] } = Object.groupBy(sent.italiaOverwritesModified, ({ lnr }) =>
    recordIn(italiaOverwrites, lnr) ? 'present' : 'gone',
  )
  return {
    italiaOverwritesModified: present.map((overwrite) =>
      withValuesOfOthers(overwrite, recordIn(told, overwrite.lnr), recordIn(italiaOverwrites, overwrite.lnr)!),
    ),
    italiaOverwritesAdded: [...sent.italiaOverwritesAdded, ...gone],
  }
}

/**
 * The page doesn't know what was saved elsewhere since its last answer. Work that both have marked counts once, with the values of
 * both; a position that was changed here and removed there comes back. Of works that rule each other out the part gets the later one, as
 * in its dialog.
 */
function fitted({ positions }: Contract, sent: ModificationsRecord, told: RepairPosition[] = []): ModificationsRecord {
  const recordIn = (list: RepairPosition[], lnr: unknown) => list.find((position) => position.lnr === lnr)
  const work = {
    ...sent,
    modified: sent.modified.map((position) => {
      const stored = recordIn(positions, position.lnr)
      return stored ? withValuesOfOthers(position, recordIn(told, position.lnr), stored) : position
    }),
  }
  const stored = positions.filter(({ lnr }) => !work.removed.includes(lnr!))
  const isStored = ({ lnr }: RepairPosition): boolean => stored.some((position) => position.lnr === lnr)
  const modified = work.modified.filter(isStored)
  const untouched = stored.filter(({ lnr }) => !modified.some((position) => position.lnr === lnr))
  const added: RepairPosition[] = []
  for (const position of [...work.modified.filter((changed) => !isStored(changed)), ...work.added]) {
    const twin = untouched.find((other) => isSameWork(other, position))
    if (twin) modified.push({ ...twin, ...position, lnr: twin.lnr })
    else added.push(position)
  }
  const replaced = untouched.filter((earlier) => added.some((later) => takesPlaceOf(later, earlier)))
  return { ...work, removed: [...work.removed, ...replaced.map(({ lnr }) => lnr!)], modified, added }
}

/** A page sends all rates that it knows, of which it has changed a few. The others stay as somebody else has them by now. */
const changedRates = (sent: Record<string, unknown>, told: CostRates = {}): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(sent).map(([name, factor]) => {
      const isChanged = ([rate, value]: [string, unknown]): boolean => !isDeepStrictEqual(value, told[name]?.[rate])
      return [name, isRecord(factor) ? Object.fromEntries(Object.entries(factor).filter(isChanged)) : factor]
    }),
  )

/** Also those that its own page of cost rates has saved or chosen. */
export function noteToldRates({ store, conversation }: WebCall, { costRateFactors: toldRates }: Contract): void {
  conversationsIn(store).update(conversation.cid, (stored) => Object.assign(stored, { toldRates }))
}

/** It comes with every call, also from a page that may only look, and is empty while that page knows of no choice. */
function goodwillIn(call: WebCall, contract: Contract): object | null {
  const selection = jsonIn<unknown>(call, 'goodwillData')
  return isRecord(selection) && isRecord(selection.dvnMap) && !readOnlyReason(call, contract) ? selection : null
}

export function noteToldPositions({ store, conversation }: WebCall, contract: Contract): void {
  const told = { toldPositions: contract.positions, toldOverwrites: contract.italiaOverwrites }
  conversationsIn(store).update(conversation.cid, (stored) => Object.assign(stored, told))
}

/** Positions and equipment may have been changed on another page since the last answer. */
export function noteToldParts(call: WebCall, contract: Contract): void {
  const { equipment, costRateFactors, created, tires } = contract
  const { SparePartFactor } = costRateFactors
  const toldParts = { equipment, costRateFactors: { SparePartFactor }, created, tires }
  conversationsIn(call.store).update(call.conversation.cid, (stored) => Object.assign(stored, { toldParts }))
  noteToldPositions(call, contract)
}

/** What the page wants to look up in the portal: the parts of the dialog in which it was asked for, or those of the calculation. */
function namesForPortal({ parameters, language }: WebCall, dialogParts: unknown, contract: Contract): string[] | null {
  const isTrue = (name: string): boolean => parameters.get(name) === 'true'
  if (isTrue('zavodiDudezClickedExtendedSelection')) return listedNames(dialogParts, language)
  return isTrue('zavodiDudezClicked') ? calculatedNames(contract, language) : null
}

/** Changes are stored whatever `saveToDb` says: the page sends each of them once, and there is no other place to keep them. */
export function saveAndRecalculate(call: WebCall): object {
  const work = workIn(call.parameters)
  if (work.activityRelatedData)
    work.activityRelatedData = changedRates(work.activityRelatedData, call.conversation.toldRates)
  const dialogParts = jsonIn<unknown>(call, 'zavodidudezSelectedData')
  const before = Object.values(work).some((sent) => sent !== null) ? writableContractOf(call) : contractOf(call)
  const isCalculated = call.parameters.get('recalculation') === 'true'
  const method = call.parameters.get('lacquerMethod')
  const sent = work.positionsData && fromScaleOf(method, before, work.positionsData)
  const { toldPositions, toldOverwrites } = call.conversation
  const positionsData = sent && {
    ...fitted(before, sent, toldPositions),
    ...fittedOverwrites(before, sent, toldOverwrites),
  }
  const recalculate = isCalculated && !readOnlyReason(call, before)
  // Refusing the whole call would keep the positions from ever being saved: the page sends the same rates again.
  const costRatesLocked = hasLockedRates(before, work)
  const activityRelatedData = costRatesLocked ? null : work.activityRelatedData
  const accepted = {
    ...work,
    positionsData,
    lacquerMethod: paintMethodOf(before.costRateFactors),
    activityRelatedData,
    goodwillSelection: goodwillIn(call, before),
    lacquerAutomatics: settingsOf(call).chkLacquerAutomatics,
  }
  const contract = saveWork(call.store, before.id, accepted, { recalculate })
  const portalNames = namesForPortal(call, dialogParts, contract)
  const extendedPartInformation = changedFacts(contract, call.conversation.toldParts ?? before)
  noteToldParts(call, contract)
  const areRatesTold = work.activityRelatedData || (method && method !== paintMethodOf(contract.costRateFactors))
  if (areRatesTold) noteToldRates(call, contract)
  return {
    ...(portalNames && { zavodiDudezEasySearchUrl: portalAddress(portalNames, call.origin!, call.language) }),
    positionsSaved: true,
    positionsData: positionsOf(contract, call.language),
    extendedPartInformation,
    ...(work.lacquerExtWorkNumber !== null && { lacquerExtWorkNumber: contract.lacquerExtWorkNumber }),
    ...(areRatesTold && {
      activityRelatedData: ratesOfPartSelection(contract),
      costRatesLocked,
    }),
    // Other rims have other tyres.
    ...((work.tiresData || work.equipmentData) && {
      tiresData: { axles: contract.tires, tireDvnsWithNoData: tyresWithoutSize(contract) },
    }),
    ...(isCalculated && { calculationResultData: selectionResultOf(call) }),
  }
}
