/*
 * Brings the edits held in damageScope.modifiedPositions into the positions controller, drops
 * them, or deletes the selected rows. Saving runs in a fixed order: submit the edited fields, stop
 * at the first sign of an error, commit the copies, then empty the edit state and tell the
 * coordinator. That report goes through reportInput, which holds back redraws until it is over.
 * Deleting first demands that no edits are open, because it works on the stored positions and not
 * on the copies.
 */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { tellUser } from '../../controller/neighbours.ts'
import { rememberOrigin, storedPositionOf } from '../../controller/positionsController/copies.ts'
import { endInResult } from '../../controller/positionsController/italiaOverwrites.ts'
import { watchBalancing } from '../../controller/positionsController/leftBalancing.ts'
import { refuseDeletedPaint, watchIncludedPaint } from '../../controller/positionsController/paintInDialogs.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import type { FieldName } from '../../model/fields.ts'
import { ownDiscountOf } from '../../model/ownDiscount.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { EditablePosition, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { nameWithSide } from '../invalidProcesses/conversion.ts'
import { areNewTwins, isOnPage, isWritten } from './editing.ts'
import { endFiltering, showAllRows } from './filtering.ts'
import { unlistedPaintOf } from './hailRows.ts'
import { forgetInput } from './keptInput.ts'
import { watchPaint } from './leftPaint.ts'
import { noEdits, reportInput } from './showing.ts'
import { damageScope, type DamageScope, type WorkingRow } from './types.ts'

const controller = () => use('zod.controller.positionsController')
const coordinator = () => use('zod.controller.mainEventController')

interface Edit {
  row: WorkingRow
  copy: EditablePosition
}

/** In the order of the store. */
const edits = (): Edit[] =>
  damageScope.positions.flatMap((row) => {
    // Copies are keyed by internalId, while contexts and selection go by _index. A row without a
    // copy adds nothing to the result.
    const copy = damageScope.modifiedPositions[row.internalId!]
    return copy ? { row, copy } : []
  })

/**
 * Stores again what was changed: it may have been changed back since. All other fields are only checked, because what they show may be
 * rounded. Answers what is wrong.
 */
function submitAll({ row, copy }: Edit): string[] {
  // A row that has no contexts yields no fields and so no errors.
  const contexts = Object.values(damageScope.rowContexts[row._index] ?? {})
  const errors = contexts.flatMap(({ prefix, fields, part, relatedPos }) =>
    fields
      .filter((field) => isOnPage(prefix + field))
      .map((field) =>
        inputHelper.submitField(field, prefix, isWritten(copy, field) ? copy : copy.toSimpleObject(), {
          part,
          relatedPositions: relatedPos,
        }),
      ),
  )
  // submitField answers null for a field that is in order.
  return errors.filter((error) => error !== null)
}

/**
 * Twins and known input errors are asked first. Only when there are none are the edits submitted,
 * which also writes into the copies that commit() takes later.
 */
function isValid(): boolean {
  const hasTwins = Object.values(damageScope.manualDescriptions).some(areNewTwins)
  return !hasTwins && !damageScope.hasInputErrors() && edits().flatMap(submitAll).length === 0
}

/** A row's name and what is wrong in it; nothing for one without errors. */
function describeErrors(row: WorkingRow): string[] {
  // A row can have an error state without a copy, so both sources are looked at.
  const copy = damageScope.modifiedPositions[row.internalId!]
  const states = Object.values(damageScope.fieldStates[row.internalId!] ?? {})
  // The state carries its message behind the mark: 'E|Too long' becomes 'Too long'.
  const errors = states.filter((state) => state.startsWith('E|')).map((state) => state.slice(2))
  // The set shows a message once when the kept state and the new submission both report it.
  const all = new Set([...errors, ...(copy ? submitAll({ row, copy }) : [])])
  return all.size > 0 ? [[nameWithSide(row), ...all].join('\n')] : []
}

const listErrors = (): string[] => damageScope.positions.flatMap(describeErrors)

function showErrors(): void {
  // Takes the first marked input in page order. If none is marked, nothing scrolls and the message
  // still appears.
  damageScope.element!.querySelector('.zidAdInputInvalid, .zidAdInputInvalidName')?.scrollIntoView({ block: 'center' })
  tellUser(`*${[message('vehicleRepair.lbl.positions.errors'), ...listErrors()].join('\n\n')}`)
}

/** The description is a manual position's identity. */
const isRenamed = ({ copy }: Edit): boolean =>
  copy.type === inputTypes.MANUAL && copy.processName !== storedPositionOf(copy)?.processName

const work = {
  // Compared as one text, in which a manual time of 0 equals none: 0 with time 1.5 and null with
  // time 1.5 both give ' 1.5'. A time of 0 stays different from a missing one.
  value: ({ manualWorkTime, time }: RepairPosition) => `${manualWorkTime || ''} ${time ?? ''}`,
  members: ['manualWorkTime', 'time', 'italiaTime'],
}

/** What the list shows as it counts in the Italian result. */
const shownAsItCounts: { field: FieldName; value(position: RepairPosition): unknown; members: string[] }[] = [
  { field: 'price', value: ({ price }) => price, members: ['price'] },
  { field: 'discount', value: ownDiscountOf, members: ['discountPercentage', 'discountType'] },
  { field: 'partNumber', value: ({ partNumber }) => partNumber, members: ['partNumber', 'partNumberOrigin'] },
  { field: 'workTime', ...work },
  { field: 'lacquerTime', ...work },
]

/**
 * What was typed over a part in the Italian result ends with another entry here, be it the position's own price. An entry that was taken
 * back leaves both as they are.
 */
function endOthers({ row, copy }: Edit): void {
  const stored = storedPositionOf(copy)
  // Without a stored position there is nothing that could be ended or put back.
  if (!stored) return
  for (const { field, value, members } of shownAsItCounts) {
    if (!isWritten(copy, field)) continue
    // The copy is compared with the row, that is with what the list showed, and null counts like
    // undefined. Say the row shows 120 from the Italian result over a stored price of 100. Typing
    // 120 again puts 100 back into the copy, while typing 100 ends the entry in the result.
    if ((value(copy) ?? null) === (value(row) ?? null)) {
      for (const member of members) copy[member] = stored[member]
      continue
    }
    endInResult(stored, members)
    // Only the work entries list italiaTime. A stored null is not finite, so the chosen time and
    // its level are cleared together only where a time was there.
    const hadChosenTime = members.includes('italiaTime') && Number.isFinite(stored.italiaTime)
    if (hadChosenTime) Object.assign(copy, { italiaTime: null, italiaWorkLevel: null })
  }
}

function commit(all: Edit[]): void {
  // Comes before anything is stored, since it compares with the stored positions and still changes
  // the copies.
  all.forEach(endOthers)
  // Settled before the first removal, because isRenamed looks up the stored position. If A becomes
  // B and B becomes A, both are removed first and both added at the end, so neither meets the
  // other's old name.
  const renamed = all.filter(isRenamed)
  // All old names are free before a new one is taken.
  for (const { copy } of renamed) controller().removePosition(storedPositionOf(copy)?.internalId, true)
  for (const edit of all) if (!renamed.includes(edit)) controller().modifyPosition(edit.copy, true)
  for (const { row, copy } of renamed) {
    const record = copy.toSimpleObject()
    controller().addPosition(record, true)
    // The row is tied to the very record that was added, as the removed one no longer stands for
    // it.
    rememberOrigin(row, record)
  }
}

/** A repair whose price can be compared with that of a new part. */
function isComparable({
  repairCode,
  internalState,
  modified,
  processNumber,
  manualWorkTime,
}: EditablePosition): boolean {
  const isRepair = repairCode === 'I' || repairCode === '/'
  const isChanged = modified || internalState === positionsData.STATE_NEW
  const part = processNumber ? selectablePartsData.partsByDvn[processNumber] : undefined
  // A manual time of 0 counts as entered. A part that is not in the catalogue data gives
  // undefined, which is not false, so it is not compared.
  return isRepair && isChanged && (manualWorkTime ?? null) !== null && part?.noDefPrice === false
}

async function warnOfCosts(positions: RepairPosition[]): Promise<void> {
  const warning = await inputHelper.checkRepairCostsMulti(positions)
  if (warning) tellUser(`*${warning}`, 'zozavarudu.lbl.warning')
}

export const saving = {
  listErrors,

  // True means that the caller may go on. In mobile mode the coordinator's submission decides;
  // otherwise the user is told and the caller has to stop.
  isSettled() {
    if (!damageScope.hasModifications()) return true
    if (browserData.mobileMode) return coordinator().submitModifications()
    tellUser('vehicleRepair.lbl.positions.modifications', 'vehicleRepair.lbl.information')
    return false
  },

  saveModifications() {
    // Comes before the check, because submitAll passes over fields that are not on the page.
    if (damageScope.isUndoPossible()) showAllRows()
    if (!isValid()) {
      endFiltering()
      showErrors()
      return false
    }
    // Edits and repairs are collected before noEdits() empties modifiedPositions, from which
    // edits() reads.
    const all = edits()
    const repairs = all.map(({ copy }) => copy).filter(isComparable)
    commit(all)
    forgetInput()
    // Has to precede noEdits(): that empties selectedPositions, and with an empty selection
    // removeSelection() returns at once and would leave the boxes ticked.
    damageScope.removeSelection()
    Object.assign(damageScope, noEdits())
    if (all.length > 0) reportInput(() => coordinator().positionsModified(true))
    // Not awaited: saving is already done, and a failed comparison is logged without changing the
    // answer.
    warnOfCosts(repairs).catch((error: unknown) => console.error('The costs were not compared', error))
    return true
  },

  undoModifications() {
    showAllRows()
    // Input is forgotten before updatePositions(), which keeps and restores input around its
    // redraw. That call also empties the edit state.
    forgetInput()
    damageScope.updatePositions()
  },

  deleteSelected() {
    // Resolved before isSettled(), which may submit edits in mobile mode; saving clears the
    // selection.
    const rows = damageScope.selectedPositions.map((index) => damageScope.positions[index]!)
    if (!damageScope.isSettled()) return false
    if (rows.length === 0) return true
    // The watchers start before anything is removed. The functions they return run after the
    // removal, these two only once the coordinator has been told.
    const nameLeft = [watchPaint(), watchBalancing()]
    const fitIncludedPaint = watchIncludedPaint(rows.map(({ processNumber }) => Number(processNumber)))
    for (const { internalId } of rows.flatMap(unlistedPaintOf)) controller().removePosition(internalId, true)
    const deleted = rows.flatMap((row) => {
      if (row.type === inputTypes.MAINTENANCE) return []
      // A removal that answers nothing adds nothing to the deleted positions. Maintenance rows are
      // passed over and stay.
      return controller().removePosition(storedPositionOf(row)?.internalId, true) || []
    })
    refuseDeletedPaint(deleted)
    fitIncludedPaint()
    coordinator().positionsModified(true)
    for (const name of nameLeft) name()
    return true
  },
} satisfies Partial<DamageScope>
