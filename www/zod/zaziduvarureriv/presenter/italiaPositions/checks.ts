/** Every input is checked as it changes; the worst state of its fields is that of a row. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { isAbsent } from '../../../global/values.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { keepTyped } from '../../controller/mobileController/typedResult.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { updateTitleButtons } from '../calcResultPositions/titleButtons.ts'
import { calcResultPositions, type FieldState } from '../calcResultPositions/types.ts'
import { columns, deliveredText, dvnOf, kindOf, textOf, type Field } from './columns.ts'
import { inputOf, numberFrom, setText, typedNumber, typedText } from './inputs.ts'
import { isPriceField, updatePriceFields, type PriceField } from './priceFields.ts'
import { correctedPrice } from './priceFormula.ts'
import { typedPrice, typedRows } from './typedRows.ts'

/** After every change of the table. */
export function updateItaliaButtons(): void {
  void keepTyped('rows', typedRows())
  updateTitleButtons()
  use('zod.controller.mainEventController').updateButtons()
}

export const getItaliaPositionStates = (index: number): Partial<Record<Field, FieldState>> =>
  (calcResultPositions.table.fieldStates[index] ??= {})

function stateOf(row: ResultRow, field: Field, text: string): FieldState {
  const { kind } = columns[field]
  const delivered = deliveredText(row, field).trim()
  if (kind === 'checkbox') return text === delivered ? 'O' : 'M'
  if (text === '') return isAbsent(row[field]) ? 'O' : 'M'
  if (kind === 'string') return text === delivered ? 'O' : 'M'
  const typed = numberFrom(field, text)
  if (Number.isNaN(typed)) return 'E'
  return typed === (typeof row[field] === 'number' ? row[field] : numberFrom(field, delivered)) ? 'O' : 'M'
}

export function mark(field: Field, index: number, state: FieldState): void {
  const input = inputOf(field, index)
  input.classList.toggle('zidAdInputModified', state === 'M')
  input.classList.toggle('zidAdInputInvalid', state === 'E')
  input.ariaInvalid = state === 'E' ? 'true' : null
}

/** A price and its work are no less than nothing. Only a correction takes time off. */
function isOutOfRange(row: ResultRow, field: Field, index: number): boolean {
  if (!['float', 'time', 'currency'].includes(columns[field].kind)) return false
  const typed = typedNumber(field, index) ?? 0
  if (field === 'discountPercentage') return correctedPrice(100, typed, typedText('discountType', index)) < 0
  return typed < 0 && !(columns[field].kind === 'time' && kindOf(row) === 'C')
}

function checkField(field: Field, index: number): void {
  const row = calcResultPositions.table.rows[index]!
  const state = isOutOfRange(row, field, index) ? 'E' : stateOf(row, field, typedText(field, index))
  getItaliaPositionStates(index)[field] = state
  mark(field, index, state)
}

export const listed = (list: number[], index: number, isListed: boolean): number[] =>
  isListed ? [...new Set([...list, index])] : list.filter((own) => own !== index)

function updateItaliaPositionState(index: number): void {
  const { table } = calcResultPositions
  const states = Object.values(getItaliaPositionStates(index))
  table.withErrors = listed(table.withErrors, index, states.includes('E'))
  if (!states.includes('E')) table.modified = listed(table.modified, index, states.includes('M'))
}

function enterText(field: Field, index: number, text: string): void {
  setText(field, index, text)
  checkField(field, index)
}

/** A part that stays on the car has no price but the one that the user has typed. */
const isOnlyWorkedOn = (row: ResultRow): boolean => dvnOf(row) !== 0 && /^[^E/]+$/.test(textOf(row, 'repairCodes'))

const discountFields = ['discountType', 'discountPercentage', 'discountAsterisk'] as const

function leadPrices(field: PriceField, index: number): void {
  const { table } = calcResultPositions
  const hasNone =
    table.withoutPrice.includes(index) ||
    typedText('partPrice', index) === '' ||
    (isOnlyWorkedOn(table.rows[index]!) && !typedText('discountType', index))
  table.leadingPrices[index] = field
  table.withoutPrice = listed(table.withoutPrice, index, field === 'partPriceCorrected' && hasNone)
  if (field !== 'partPrice') table.formerDiscounts[index] = undefined
  else if (typedNumber(field, index)) {
    for (const [own, text] of table.formerDiscounts[index] ?? []) enterText(own, index, text)
    table.formerDiscounts[index] = undefined
  } else table.formerDiscounts[index] ??= discountFields.map((own) => [own, typedText(own, index)])
}

function followPrice(changed: PriceField, index: number): void {
  const texts = updatePriceFields(changed, (field) => typedPrice(field, index))
  for (const [field, text] of Object.entries(texts) as [Field, string][]) enterText(field, index, text)
  updateItaliaPositionState(index)
}

function showDiscountControls(index: number): void {
  const isHidden = !(Number(typedNumber('partPrice', index)) > 0)
  for (const control of [inputOf('discountType', index), inputOf('discountAsterisk', index).closest('label')])
    control?.toggleAttribute('hidden', isHidden)
}

export function checkModifications(field: Field, index: number): void {
  const { table } = calcResultPositions
  const hadErrors = table.withErrors.includes(index)
  checkField(field, index)
  // More than the whole price can be added, but not taken off.
  if (field === 'discountType') checkField('discountPercentage', index)
  updateItaliaPositionState(index)
  if (isPriceField(field)) leadPrices(field, index)
  // A price that was typed while another field was wrong is followed once that is mended.
  const leading = isPriceField(field) || hadErrors ? table.leadingPrices[index] : undefined
  if (leading && !table.withErrors.includes(index)) followPrice(leading, index)
  showDiscountControls(index)
  updateItaliaButtons()
}

/** Enters again what was typed into a row. All texts stand in it before any of them leads to another. */
export function enterTexts(texts: readonly (readonly [Field, string])[], index: number): void {
  for (const [field, text] of texts) setText(field, index, text)
  for (const [field] of texts) checkField(field, index)
  const last = texts.at(-1)
  if (last) checkModifications(last[0], index)
}

/** One discount for all selected rows; false when there are none. */
export function updateDiscounts(type: string, percentage: Maybe<number>): boolean {
  const { selected } = calcResultPositions.table
  for (const index of selected) {
    setText('discountType', index, type)
    setText('discountPercentage', index, formattingHelper.formatFloat(percentage, 2))
    checkModifications('discountType', index)
    checkModifications('discountPercentage', index)
  }
  return selected.length > 0
}

/** What keeps a row from being saved. The fields concerned are marked. */
export function validateItaliaPosition(index: number): string[] {
  // A part gets its own name back for blanks; a typed line would have none.
  const isPart = dvnOf(calcResultPositions.table.rows[index]!) !== 0
  const description = isPart ? inputOf('description', index).value : typedText('description', index)
  const faults: [isFound: unknown, field: Field, key: string][] = [
    [typedNumber('timeLA', index) && typedNumber('timeME', index), 'timeME', 'vehicleRepair.lbl.italia.errorLaOrMe'],
    [
      typedText('discountType', index) && !typedText('discountPercentage', index),
      'discountPercentage',
      'solvenra.lbl.discountError',
    ],
    [description === '', 'description', 'solvenra.lbl.descriptionError'],
  ]
  for (const [isFound, field] of faults)
    mark(field, index, isFound ? 'E' : (getItaliaPositionStates(index)[field] ?? 'O'))
  return faults.filter(([isFound]) => isFound).map(([, , key]) => message(key))
}
