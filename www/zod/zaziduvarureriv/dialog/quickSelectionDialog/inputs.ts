/** The one input that a repair code needs. It writes into the working copy with every edit. */
import { markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { isSelected } from '../../controller/positionsController/workingCopies.ts'
import { hasRiskPart } from '../../model/commonFieldData/riskPart.ts'
import { totalTime, workTimeKinds } from '../../model/commonFieldData/workTimeKinds.ts'
import { localizationData } from '../../model/localizationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, Lookup, Maybe, RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { isSet } from '../../util/inputHelper/elements.ts'
import { errorText, limitProblem, missingValue } from '../../util/inputHelper/problems.ts'
import { partOf } from './offer.ts'
import { getCurrentPosition, getPartLabel, hasBox, isChecked, isLocked, positionsOf, sidesOfRow } from './states.ts'
import { dialog, find, type RowSide } from './types.ts'

/**
 * Looked up at each call, not once when the module loads.
 */
const helper = () => use('zod.util.inputHelper')

interface CodeInput {
  /** Message key. */
  label: string
  /**
   * A method and not a fixed text, so that the language, the time unit and the currency are read
   * when the heading is drawn.
   */
  header(): string
  /**
   * Member of the position that holds the entered value. After submit, handleInput reads it to see
   * whether anything is missing.
   */
  field: string
  draw(id: string, position: Maybe<RepairPosition>, dvn: Dvn): Markup | false
  /** Gives the error text. */
  submit(position: RepairPosition, id: string, field: string, label: string): string | null
}

const asMoney = (value: Maybe<number>): string =>
  `${formattingHelper.formatCurrency(value)} ${localizationData.currency}`

const asTime = (value: Maybe<number>): string => formattingHelper.formatTimeUnits(value, false, 'hours', 'default')
/**
 * Keyed by the position members that the work time kinds name, so each kind that is to be shown as
 * text needs its formatter here.
 */
const formats = { time: asTime, supplementDifficulty: asTime, workFlatRate: asMoney, price: asMoney }

/** Work that is entered in another way than as total time is shown only. */
function drawManualTime(position: RepairPosition): Markup | false {
  // The draw method of time calls this only with a manualWorkTime that is set. A kind that the
  // table doesn't know draws nothing.
  const kind = workTimeKinds[position.manualWorkTime!]
  if (!kind) return false
  const text = formats[kind.member](position[kind.member])
  return markup`<span data-title="${message(kind.textKey)}">${kind.symbol} ${text}</span>`
}

const time: CodeInput = {
  label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.time',
  header: () => `${message(time.label)} (${formattingHelper.getDefaultTimeUnitsLabel(false)})`,
  field: 'time',
  // Text instead of an input leaves no element with this id, so updateInput finds nothing there
  // and returns. A manualWorkTime of 0 or none still gets the input.
  draw: (id, position) =>
    position?.manualWorkTime && position.manualWorkTime !== totalTime
      ? drawManualTime(position)
      : helper().createTimeInput(id, null, { value: position?.time }),
  // The helper goes first, because the two steps after it read position.time. An emptied time sets
  // manualWorkTime back to 0, and the limit check then takes it as 0. An error from the helper
  // wins over one from the limit.
  submit(position, id, field, label) {
    const error = helper().submitTimeInput(position, id, field, label, { mandatory: false })
    position.manualWorkTime = isSet(position.time) ? totalTime : 0
    const problem = limitProblem(position.time ?? 0, 0, null)
    return error ?? (problem && errorText(label, problem))
  },
}

const price: CodeInput = {
  label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.price',
  header: () => `${message(price.label)} (${localizationData.currency})`,
  field: 'price',
  draw: (id, position) => helper().createCurrencyInput(id, null, { value: position?.price }),
  // The options follow the four arguments that handleInput passes. An empty price is no error to
  // the helper, as it isn't mandatory; handleInput reports it as missing by itself.
  submit: (...input) => helper().submitCurrencyInput(...input, { mandatory: false, min: 0 }),
}

const spots: CodeInput = {
  label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.count',
  header: () => message(spots.label),
  field: 'countSpotRepair',
  draw: (id, position) => helper().createIntegerInput(id, null, { value: position?.countSpotRepair }),
  submit: (...input) => helper().submitIntegerInput(...input, { mandatory: false, min: 0 }),
}

const lacquerLevel: CodeInput = {
  label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel',
  header: () => message('zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel.short'),
  field: 'lacquerLevel',
  // A part without lacquerPartType gets no selection. An existing position shows its own level,
  // even when that is unset; the default is worked out only while there is no position.
  draw(id, position, dvn) {
    const part = partOf(dvn)
    if (!part?.lacquerPartType) return false
    const level = position ? position.lacquerLevel : helper().getDefaultLacquerLevel(part, positionsOf(dvn))
    return helper().createLacquerLevelSelection(id, null, {
      value: level,
      mandatory: true,
      part,
      cssClass: 'zidAdQuickSelLacquerLevel',
    })
  },
  // "Please select" is no level.
  submit: (...input) => helper().submitIntSel(...input, { mandatory: false }),
}

/** Risk work has the time of the part that it includes. */
const needsTime = (dvn: Dvn): boolean =>
  !hasRiskPart({ processNumber: dvn, ...getCurrentPosition(dvn, 'R') }, partOf(dvn), positionsOf(dvn))
/**
 * Shares heading, field and submit with the plain time and differs only in draw, which leaves out
 * boxes whose time comes from the included part.
 */
const riskTime: CodeInput = { ...time, draw: (id, position, dvn) => needsTime(dvn) && time.draw(id, position, dvn) }
/**
 * One box that needs a time is enough to give the whole table the input; the draw method of
 * riskTime then leaves the others empty.
 */
const isRiskTimeNeeded = (): boolean =>
  dialog.shownEntries.some((_, row) => sidesOfRow(row).some((side) => hasBox(side) && needsTime(side.dvn)))

/**
 * A code that isn't listed, such as E, has no input. R is missing because currentInput has to look
 * at the shown rows for it.
 */
const inputsByCode: Lookup<CodeInput> = { I: time, '/': time, N: price, C: spots, L: lacquerLevel, M: lacquerLevel }

/**
 * Undefined means that the chosen code needs no input. Hail is ruled out first, whatever code is
 * selected.
 */
export function currentInput(): CodeInput | undefined {
  if (dialog.type === 'hail') return undefined
  if (dialog.selectedRc === 'R') return isRiskTimeNeeded() ? riskTime : undefined
  return inputsByCode[dialog.selectedRc]
}

/**
 * The row is part of the id because one part may stand in several rows; handleInput finds the box
 * again by comparing this id.
 */
const idOf = ({ row, dvn }: RowSide): string => `zidAdQuickSelInput${row}_${dvn}`

export const drawInput = (box: RowSide): Markup | false =>
  currentInput()?.draw(idOf(box), getCurrentPosition(box.dvn, dialog.selectedRc), box.dvn) ?? false

export const inputOf = (box: RowSide): HTMLElement | null => find(`#${idOf(box)}`)

/** Lets the user type where the box is ticked, and nowhere else. */
export function updateInput(box: RowSide): void {
  const input = inputOf(box)
  if (!input) return
  // A box that is not ticked or is locked keeps its input, but disabled and not mandatory. Any
  // earlier invalid mark is cleared with each update.
  const isOpen = isChecked(box.dvn) && !isLocked(box.dvn)
  input.ariaLabel = `${message(currentInput()!.label)}${colon()} ${getPartLabel(box)}`
  helper().setInvalid(input.id, false)
  helper().setDisabled(input.id, !isOpen)
  helper().setMandatory(input.id, isOpen)
}

/**
 * Builds a key whose text order is the order in the table, which showErrors relies on when it
 * sorts. Row 4 on the right gives 0042 and row 12 on the left 0121; without the padding, row 12
 * would come before row 4. A part that stands in two rows takes the key of its first box, so it
 * has one error at most. The part must be among the boxes of the dialog.
 */
function errorKeyOf(dvn: Dvn): string {
  const { row, side } = dialog.boxes.find((box) => box.dvn === dvn)!
  return `${String(row).padStart(3, '0')}${side === 'Right' ? 2 : 1}`
}

export function forgetError(dvn: Dvn): void {
  delete dialog.errors[errorKeyOf(dvn)]
}

/**
 * The working copies have to be made before the position is read from them. Null means that the
 * code isn't ticked for this part, and the edit is then dropped. The state changes with each edit,
 * even one whose value turns out invalid: a position with an internalId becomes modified, one
 * without becomes new.
 */
function positionForModification(dvn: Dvn): RepairPosition | null {
  use('zod.controller.positionsController').createTemporaryPartPosition(dialog.positions, dvn)
  const position = getCurrentPosition(dvn, dialog.selectedRc)
  if (!isSelected(position)) return null
  position.internalState = isSet(position.internalId) ? positionsData.STATE_MODIFIED : positionsData.STATE_NEW
  return position
}

/**
 * Keeps two things apart. Only an invalid value marks the input, while a value that is still
 * missing merely adds an error to dialog.errors, which stops the save. So clearing a field doesn't
 * colour it, yet saveChanges refuses until it is filled or the error is forgotten.
 */
export function handleInput(input: HTMLElement): void {
  const box = dialog.boxes.find((each) => idOf(each) === input.id)
  const position = box && positionForModification(box.dvn)
  if (!box || !position) return
  // Submit is taken off its object and called alone, so no CodeInput may use this in its submit
  // method.
  const { submit, field, label } = currentInput()!
  const invalid = submit(position, input.id, field, label)
  const error = invalid ?? (isSet(position[field]) ? null : errorText(label, missingValue))
  helper().setInvalid(input.id, Boolean(invalid))
  if (error) dialog.errors[errorKeyOf(box.dvn)] = `${getPartLabel(box)} - ${error}`
  else forgetError(box.dvn)
}
