/** Turns the rows that the user has ticked in a result into changes of the positions. Sent twice, they change nothing more. */
import { isTimedFor } from '../../../www/zod/zaziduvarureriv/controller/positionsController/italianReplacementFormula.ts'
import { endTyped, endWork, overwriteOf } from '../../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import { inAllLanguages } from '../../language.ts'
import type { ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import type { PartOverwrite, Selections } from '../../../www/zod/mervalo/calcResultMain/records.ts'
import { partOrigins } from '../../../www/zod/zaziduvarureriv/model/partOriginsFormula.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import { extensionMerge, replacementOf } from '../../../www/zod/zaziduvarureriv/presenter/calcResult/mergesFormula.ts'
import { isItalian } from '../../calculation/calculate.ts'
import { nameOf } from '../../calculation/catalogue.ts'
import {
  changeAlternative,
  endAlternative,
  losesAlternative,
  takeDiscountOf,
} from '../../calculation/chosenAlternatives.ts'
import { partFor } from '../../calculation/contractParts.ts'
import { inputTypes } from '../../inputTypes.ts'
import { catalogueLevelOf, onScaleOf } from '../../calculation/paintLevels.ts'
import { impliedPositions, optionalPositions, suggestedPositions } from '../../calculation/relatedWork.ts'
import type { Contract } from '../../offlineService/contracts.ts'
import { isRecord } from '../../records.ts'
import { paintLevels } from '../../sampleCar/records.ts'
import { carWork } from '../../sampleCar/sampleCar.ts'
import { jsonIn, type WebCall } from '../call.ts'
import { compact } from '../components/alternativePartRemoteHelper.ts'
import { refusal } from '../../refusals.ts'
import { shownResultOf } from './shownResult.ts'

const { GRAPHICAL, REMOVED, PM_NOTALLOWED, MAINTENANCE, OPEL_GOODWILL } = inputTypes

/**
 * An entry of type REMOVED is a mark that something was left out, and it stays in the same list as
 * the work. Each search for real work has to pass this test first, or it would take such a mark
 * for the work itself.
 */
export const isEntered = ({ type }: RepairPosition): boolean => type !== REMOVED && type !== PM_NOTALLOWED

/**
 * Numbers are converted on both sides because a row comes from JSON and may hold its number as
 * text: '1234' and 1234 match. The code is compared strictly.
 */
const isAt = (position: RepairPosition, dvn: unknown, code: unknown): boolean =>
  Number(position.processNumber) === Number(dvn) && position.repairCode === code

/**
 * The check of the number comes first because Number(null) is 0, which would match a position that
 * has no process number.
 */
const enteredAt = ({ positions }: Contract, dvn: unknown, code: unknown): RepairPosition | undefined =>
  dvn ? positions.find((position) => isEntered(position) && isAt(position, dvn, code)) : undefined

/**
 * A position that brings its own processName keeps it, since it is spread after the catalogue's
 * name. The lnr comes last and is new each time: with lastNumber at 7 the position gets 8. Taking
 * a position out does not lower lastNumber, so no number is given twice here.
 */
function add(contract: Contract, position: RepairPosition): void {
  const processName = nameOf(position).en
  contract.positions.push({ processName, ...position, lnr: (contract.lastNumber += 1) })
}

/**
 * Compares the object itself, not its number and code, so a twin stays. With undefined nothing
 * goes. The list is replaced by a new one, so an array read from the contract earlier is out of
 * date afterwards.
 */
function remove(contract: Contract, position: RepairPosition | undefined): void {
  contract.positions = contract.positions.filter((other) => other !== position)
}

/** Only what the calculation has added by itself can be left out. */
function leaveOut(contract: Contract, { processNoInternal: dvn, repairCodeInternal: code }: ResultRow): void {
  // The row only serves to find the implied position, whose own number and code go into the mark.
  // A row that matches none changes nothing.
  const implied = impliedPositions(contract).find((position) => isAt(position, dvn, code))
  if (implied) add(contract, { type: REMOVED, processNumber: implied.processNumber, repairCode: implied.repairCode })
}

const suggestedAt = ({ positions }: Contract, { processNo, repairCode }: ResultRow): number | undefined =>
  suggestedPositions(positions).find((position) => isAt(position, processNo, repairCode))?.processNumber ?? undefined

/** With the code that the part selection gives it, too. */
function leaveOutExtension(contract: Contract, row: ResultRow): void {
  const processNumber = suggestedAt(contract, row)
  if (processNumber) add(contract, { type: REMOVED, processNumber, repairCode: 'R' })
}

/** Their codes say nothing about a damage. */
const besideRepairs: readonly unknown[] = [MAINTENANCE, OPEL_GOODWILL]
const repairs: unknown[] = ['I', '/']
/** Cavity protection and underbody coating. No dialog shows them for a part that is not repaired. */
const protection: unknown[] = ['O', 'B']

/** A part that is replaced after all is no longer repaired, and painted as a new one. */
function giveUpRepair(contract: Contract, dvn: unknown): void {
  // The type counts as well as the code: an entry of maintenance or goodwill with the code 'I' is
  // kept.
  const isWork = (position: RepairPosition, codes: unknown[]): boolean =>
    isEntered(position) &&
    !besideRepairs.includes(position.type) &&
    Number(position.processNumber) === Number(dvn) &&
    codes.includes(position.repairCode)
  // The repair decides about the protection, too. A part with 'O' but neither 'I' nor '/' keeps
  // its 'O'.
  const repair = contract.positions.find((position) => isWork(position, repairs))
  if (repair) {
    const typed = overwriteOf(repair, contract)
    if (typed) endWork(typed, repair.repairCode!, true)
    contract.positions = contract.positions.filter((position) => !isWork(position, [...repairs, ...protection]))
  }
  const removal = enteredAt(contract, dvn, 'A')
  if (removal && isTimedFor('repair', removal)) remove(contract, removal)
  // A code without an entered position yields an empty list, which flatMap drops, so the loop runs
  // for none, one or both of them.
  for (const paint of ['L', 'M'].flatMap((code) => enteredAt(contract, dvn, code) ?? [])) {
    if (isTimedFor('repair', paint)) Object.assign(paint, { italiaTime: null, italiaWorkLevel: null })
    const level = catalogueLevelOf(paint, contract)
    // Paint that has reached the level E already is left as it is, and so is its parent code. This
    // lets the function run again without further effect.
    if (!level || level >= paintLevels.E) continue
    Object.assign(paint, onScaleOf(contract, { ...paint, lacquerLevel: paintLevels.E }))
    if (paint.parentRepairCode === 'I') paint.parentRepairCode = 'E'
  }
}

/**
 * There are two ways. A suggestion becomes a new position; otherwise the row must belong to a
 * position that is entered already, which is changed in place.
 */
function takeExtension(contract: Contract, row: ResultRow): void {
  const { processNo, repairCode, desc } = row
  const suggested = suggestedAt(contract, row)
  if (suggested) {
    if (repairCode === 'E') giveUpRepair(contract, suggested)
    const constructionGroupKey = carWork.get(suggested)?.group
    return add(contract, { type: GRAPHICAL, processNumber: suggested, repairCode, constructionGroupKey })
  }
  const changeOf = (position: RepairPosition) =>
    position.isExtensionPos ? { isExtensionPos: false } : extensionMerge(position)
  // A row without a number is recognised by its code and its text. The names in all languages are
  // compared, because the text may have been shown in another one than now.
  const isBehindRow = (position: RepairPosition): boolean =>
    processNo
      ? isAt(position, processNo, repairCode)
      : !position.processNumber &&
        position.repairCode === repairCode &&
        inAllLanguages(nameOf(position)).includes(desc!)
  // A position for which changeOf yields nothing is passed over, so the search goes on to a later
  // one that fits the row.
  const position = contract.positions.find((own) => isEntered(own) && isBehindRow(own) && changeOf(own))
  if (!position) return
  // The flag must be read before the next line, which clears it.
  if (position.isExtensionPos && repairCode === 'E') giveUpRepair(contract, processNo)
  Object.assign(position, changeOf(position))
}

/**
 * Turns the entered 'R' into an 'E'. Without an 'R', or with an 'E' already there, nothing
 * happens, so a second call finds nothing to do. What replacementOf returns is spread last and
 * wins over the fields before it.
 */
function takeRiskPart(contract: Contract, { processNoInternal: dvn }: ResultRow): void {
  const risk = enteredAt(contract, dvn, 'R')
  if (!risk || enteredAt(contract, dvn, 'E')) return
  giveUpRepair(contract, dvn)
  add(contract, { type: GRAPHICAL, processNumber: risk.processNumber, repairCode: 'E', ...replacementOf(risk) })
  remove(contract, risk)
}

function takeOptional(contract: Contract, { parentProcessNo, descId }: ResultRow): void {
  const offered = optionalPositions(contract.positions).find(
    (position) =>
      position.parentProcessNumber === Number(parentProcessNo) && position.processNameTextNumber === Number(descId),
  )
  if (offered) add(contract, offered)
}

/**
 * The keys are also the names of the parameters in the call, and their order here is the order in
 * which the lists are applied.
 */
export const appliers: Record<keyof Selections, (contract: Contract, row: ResultRow) => void> = {
  posToRemove: leaveOut,
  lacquerPosToRemove: leaveOut,
  extPosToAdd: takeExtension,
  extPosToRemove: leaveOutExtension,
  partPosToAdd: takeRiskPart,
  optPosToAdd: takeOptional,
}

/**
 * Null stands for the number or the price of the catalogue. Alternatives that were chosen for an Italian contract count in its one result,
 * so that the part takes their place.
 */
export function setPart(
  contract: Contract,
  position: RepairPosition,
  partNumber: string | null,
  price: number | null,
): void {
  // The alternative and the discount are dealt with before the new number and price are written,
  // while the position still holds the old ones.
  if (isItalian(contract) || losesAlternative(contract, position, partNumber)) endAlternative(contract, position)
  takeDiscountOf(partNumber, position, contract, price)
  const partNumberOrigin = partNumber === null ? partOrigins.catalogue : partOrigins.chosen
  Object.assign(position, { partNumber, price, partNumberOrigin })
}

/**
 * Concerns only a part entered with 'E'. When the alternative result is shown and
 * changeAlternative accepts the change, the position itself is not touched here.
 */
function overwritePart(contract: Contract, { dvn, partNo, price }: PartOverwrite, isAlternative: boolean): void {
  const position = enteredAt(contract, dvn, 'E')
  if (!position || (isAlternative && changeAlternative(contract, position, partNo, price))) return
  endTyped(position, ['price', 'partNumber'], contract)
  // The maker's part at its price follows the catalogue, also when its number was typed.
  const part = carWork.get(dvn)
  // With a catalogue price of 80, the maker's number sent at 80 stores null for both, and sent at
  // 75 it stores null and 75. Another number is stored as it came, even at 80.
  const own = part && partFor(contract, part)
  if (own && partNo !== null && compact(partNo) === compact(own.partNumber))
    setPart(contract, position, null, price === own.price ? null : price)
  else setPart(contract, position, partNo, price)
}

/**
 * Both partNo and price must be present, if only as null: a missing one is undefined and fails. A
 * dvn sent as text fails, too.
 */
const isOverwrite = (item: unknown): boolean =>
  isRecord(item) &&
  Number.isInteger(item.dvn) &&
  (item.partNo === null || typeof item.partNo === 'string') &&
  (item.price === null || Number.isFinite(item.price))

/**
 * A parameter that is absent counts as an empty list. One bad item refuses the whole list before
 * any of it is applied.
 */
function listIn<Item>(call: WebCall, name: string, isItem: (item: unknown) => boolean): Item[] {
  const list = jsonIn<unknown>(call, name) ?? []
  if (!Array.isArray(list) || !list.every(isItem)) throw refusal('unreadable', call.language)
  return list as Item[]
}

/**
 * The rows come before the overwrites, so that a price can be set for a part whose 'E' was added
 * by the same call.
 */
export function applySelections(call: WebCall, contract: Contract): void {
  for (const [name, apply] of Object.entries(appliers))
    for (const row of listIn<ResultRow>(call, name, isRecord)) apply(contract, row)
  if (call.parameters.get('isPartOverwriteStored') === 'true') return
  // Asked once, after the rows have changed the positions, so that all overwrites of a call go to
  // the same result.
  const isAlternative = shownResultOf(call)?.type === 'spo'
  for (const overwrite of listIn<PartOverwrite>(call, 'partOverwrite', isOverwrite))
    overwritePart(contract, overwrite, isAlternative)
}
