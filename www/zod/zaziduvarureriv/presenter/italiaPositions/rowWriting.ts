/**
 * Writes the edits of a row into the store. What the Italian data or the calculation made gets an overwrite record. Typed lines, and
 * parts that the Italian data don't include, are their repair positions.
 */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { isAbsent } from '../../../global/values.ts'
import { positionsController } from '../../controller/positionsController.ts'
import { inPlaceOfFlatAmount } from '../../controller/positionsController/italiaOverwrites.ts'
import { changePosition } from '../../controller/positionsController/store.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { partOrigins } from '../../model/partOriginsFormula.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairCode, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { dvnOf, kindOf, textOf } from './columns.ts'
import type { RowEdits } from './edits.ts'
import { typedNumber } from './inputs.ts'
import { findOrCreateOverwrite, findOverwrite } from './overwrites.ts'

type StoredPositions = Record<RepairCode, RepairPosition | undefined>
type Change = Partial<RepairPosition>

const workTypes = { mechanics: 1, body: 2 }
const byHand = 1

/** Those that the row was made of. */
export function storedPositionsOf(row: ResultRow): StoredPositions {
  // Parts are looked up by process number, typed lines by description. A position whose code is
  // not among the row's repair codes is left out, so edits and removal don't touch it.
  const { positionsByProcessNumber, getManPositionsByDesc } = positionsData
  const stored = dvnOf(row) ? positionsByProcessNumber[dvnOf(row)] : getManPositionsByDesc(row.description)
  const isOwn = ({ type, repairCode }: RepairPosition): boolean =>
    type !== inputTypes.HAIL_DAMAGE && type !== inputTypes.EXTERNAL && textOf(row, 'repairCodes').includes(repairCode!)
  return Object.fromEntries(Object.entries(stored ?? {}).filter(([, position]) => isOwn(position!)))
}

/**
 * Undefined means that the user did not edit the value. Null and 0 are edits and are kept.
 */
const given = (change: Change): Change =>
  Object.fromEntries(Object.entries(change).filter(([, value]) => value !== undefined))

/** One change for each repair code that the edits concern. */
function changesOf(index: number, edits: RowEdits, stored: StoredPositions): Map<RepairCode, Change> {
  const changes = new Map<RepairCode, Change>()
  function add(code: RepairCode, change: Change): void {
    // Merges with what the code already has: later values win, others stay. A change without any
    // given value makes no entry, so no position is touched for it.
    if (Object.keys(given(change)).length > 0) changes.set(code, { ...changes.get(code), ...given(change) })
  }
  const { partNumber, amount, partPrice: price, discount: discountPercentage, discountType, discountAsterisk } = edits
  // Number, amount and price go to "/" only if that is stored and "E" is not. A new line therefore
  // becomes an "E".
  const goods = !stored.E && stored['/'] ? '/' : 'E'
  add(goods, { partNumber, amount, price, discountPercentage, discountType, discountAsterisk })
  add('A', { italiaTime: edits.timeSR })
  add(stored.M ? 'M' : 'L', { italiaTime: edits.timeVE })
  // Both times share one position, and its work type tells them apart. They are read from the
  // inputs, since the edits hold only the one that changed.
  if ((edits.timeLA ?? edits.timeME) !== undefined) {
    const mechanics = typedNumber('timeME', index)
    const work = stored.I ? 'I' : goods
    for (const code of ['E', '/']) if (stored[code]) add(code, { italiaTime: 0 })
    add(work, {
      italiaTime: mechanics || (typedNumber('timeLA', index) ?? 0),
      workType: mechanics ? workTypes.mechanics : workTypes.body,
    })
  }
  if (edits.description !== undefined) {
    // A new name has to reach each stored position. Empty changes are enough here, because
    // saveItaliaPosition adds the name to every change it writes. If nothing is stored or changed
    // yet, the description alone creates the goods position.
    const codes = Object.keys(stored).length + changes.size > 0 ? Object.keys(stored) : [goods]
    for (const code of codes) changes.set(code, changes.get(code) ?? {})
  }
  return changes
}

function nameFor(row: ResultRow, description: string | undefined): Change {
  // A typed line gets its name even if the description was not edited, so that a position created
  // for another code of the line carries it too.
  if (!dvnOf(row))
    return description === undefined
      ? { processName: row.description }
      : { processName: description, processNameTextNumber: null, isManualName: true }
  if (description === undefined) return {}
  // Relies on the part being known, which fitsPositions has checked before.
  const { desc, descId } = selectablePartsData.partsByDvn[dvnOf(row)]!
  // A "#" marks a name typed for a part. One already there is replaced, so "#Door" and "Door" both
  // become "# Door". An emptied description brings back the catalogue name and its text number.
  return description
    ? { processName: `# ${description.replace(/^#\s*/, '')}`, processNameTextNumber: null, isManualName: true }
    : { processName: desc, processNameTextNumber: descId, isManualName: null }
}

function updateItaliaPos(row: ResultRow, code: RepairCode, values: Change, stored: RepairPosition | undefined): void {
  const [dvn, change] = [dvnOf(row), { ...values }]
  const part = selectablePartsData.partsByDvn[dvn]
  if (change.partNumber !== undefined) {
    // The number is compared with that of the row's own side, falling back to the number without a
    // side. Typing the catalogue number again therefore makes its origin the catalogue.
    const own = Number(part?.dvnRight) === dvn ? part?.partNoRight : (part?.partNoLeft ?? part?.partNo)
    change.partNumberOrigin = change.partNumber === own ? partOrigins.catalogue : partOrigins.typed
  }
  // A stored level of "5" or "05" gives "05", and no level gives "0".
  if (change.italiaTime !== undefined) {
    // The "0" tells the calculation to keep this time; the level stays on record behind it.
    change.italiaWorkLevel = `0${stored?.italiaWorkLevel?.replace(/^0/, '') ?? ''}`
    // A typed line has only one time, which the table of manual positions shows too; so has a part whose time was entered.
    if (!dvn || stored?.manualWorkTime === byHand)
      Object.assign(change, { time: change.italiaTime, manualWorkTime: byHand })
  }
  // An existing position is changed in place. Only a code without one goes on to create it.
  if (stored) return changePosition(stored, change)
  const position = dvn
    ? positionsController.createNewDefaultPosition(part, dvn, code)
    : positionsController.createNewManualPosition(code)
  // The part's data are filled in before the change is assigned, so that a typed name or number
  // wins.
  if (part) positionsController.updatePartNameAndZodInfo(position, null, null, null, part)
  positionsController.addPosition(Object.assign(position, change), true)
}

/** A part gets no work that the user has not chosen for it, other than painting; and a sum of several times can't be split. */
function fitsPositions(row: ResultRow, changes: Map<RepairCode, Change>, stored: StoredPositions): boolean {
  if (row.partNoItalia || !['E', 'M', '/'].includes(kindOf(row))) return false
  if (!dvnOf(row)) return true
  const record = findOverwrite(row)
  // An overwrite record in force keeps the row with overwrites. Otherwise each repair code must be
  // E, I, A or L and have its stored position, and the edits may add no code but L. So E and L,
  // both stored, fit, while a row with an M goes to an overwrite record.
  return (
    (!record || record.internalState === positionsData.STATE_REMOVED) &&
    selectablePartsData.partsByDvn[dvnOf(row)] !== undefined &&
    [...textOf(row, 'repairCodes')].every((code) => 'EIAL'.includes(code) && stored[code]) &&
    [...changes.keys()].every((code) => code === 'L' || stored[code])
  )
}

/**
 * Needs the stored positions as they were before any row of the table was written. The edits end
 * up either in the repair positions or in an overwrite record.
 */
export function saveItaliaPosition(row: ResultRow, index: number, edits: RowEdits, stored: StoredPositions): void {
  const changes = changesOf(index, edits, stored)
  if (!fitsPositions(row, changes, stored)) {
    // In this branch the stored positions get only the edited times; the record takes all the
    // edits.
    for (const [code, change] of changes)
      if (stored[code] && !isAbsent(change.italiaTime))
        changePosition(stored[code], inPlaceOfFlatAmount(stored[code], change))
    Object.assign(findOrCreateOverwrite(row), edits)
    // One that was entered for the position itself would come back.
    if (edits.partPrice === null && stored.E) changePosition(stored.E, { price: null })
    return
  }
  const isEmptied = (code: RepairCode): boolean => 'AL'.includes(code) && changes.get(code)?.italiaTime === 0
  // A time of 0 for A or L removes that position, unless the row would be left with none. With E
  // and A stored, A goes; with A alone, it stays and has the time 0.
  const keepsPosition = [...Object.keys(stored), ...changes.keys()].some((code) => !isEmptied(code))
  for (const [code, change] of changes) {
    if (isEmptied(code) && keepsPosition) positionsController.removePosition(stored[code]?.internalId, true)
    else updateItaliaPos(row, code, { ...change, ...nameFor(row, edits.description) }, stored[code])
  }
}
