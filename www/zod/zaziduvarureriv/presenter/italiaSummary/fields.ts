/** What happens when the user types into the summary. */
import { use } from '../../../modules.ts'
import { keepTyped } from '../../controller/mobileController/typedResult.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { baseOf, recalculate } from './recalculation.ts'
import { editing, typedRates } from './state.ts'
import { converted, type Discount } from './summaryFormula.ts'

const buttonOf = (input: HTMLInputElement): HTMLButtonElement | null => input.parentElement!.querySelector('button')
const isWage = (input: HTMLInputElement): boolean => input.dataset.kind === 'wage'
const numberIn = (input: HTMLInputElement): number | null => formattingHelper.parseFloat(input.value)

/**
 * A field without a button, such as a percentage of the painting time, counts as %.
 */
const discountIn = (input: HTMLInputElement): Discount => ({
  disc: numberIn(input),
  type: buttonOf(input)?.value === '€' ? '€' : '%',
})

/** The cost rates, which keep what is typed here, take no other values either. */
function isInRange(input: HTMLInputElement): boolean {
  // An empty field counts as 0 here and so is in range. The limit of 100 holds where a button
  // shows %; amounts and fields without a button have no upper limit.
  const value = numberIn(input) ?? 0
  return value >= 0 && (value <= 100 || buttonOf(input)?.value !== '%')
}

const isAccepted = (input: HTMLInputElement): boolean =>
  (isWage(input)
    ? formattingHelper.isValidCurrency(input.value.trim())
    : formattingHelper.isValidFloat(input.value.trim(), 2)) && isInRange(input)

/**
 * Has to run before an edit is put into the field, or the edit would pass for the drawn value and
 * no longer count as a change.
 */
export function noteDrawnValue(input: HTMLInputElement): void {
  const identifier = input.dataset.identifier!
  if (isWage(input)) editing.italiaOriWages.set(identifier, numberIn(input))
  else editing.italiaOriDiscounts.set(identifier, discountIn(input))
}

/** Tells whether the value differs from the drawn one. */
function record(input: HTMLInputElement): boolean {
  const identifier = input.dataset.identifier!
  function keep<Value>(changes: Map<string, Value>, value: Value, isDrawn: boolean): boolean {
    // Typing the drawn value again removes the entry, so nothing is left to save.
    if (isDrawn) changes.delete(identifier)
    else changes.set(identifier, value)
    return !isDrawn
  }
  if (isWage(input))
    return keep(editing.italiaModifWages, numberIn(input), numberIn(input) === editing.italiaOriWages.get(identifier))
  const [typed, drawn] = [discountIn(input), editing.italiaOriDiscounts.get(identifier)!]
  // The form is part of the value: 5 % differs from a drawn 5 €. Two empty discounts are equal in
  // either form.
  return keep(
    editing.italiaModifDiscounts,
    typed,
    typed.disc === drawn.disc && (typed.type === drawn.type || typed.disc === null),
  )
}

/** While the text is not accepted, the last accepted one counts. */
export function modify(input: HTMLInputElement): void {
  const isValid = isAccepted(input)
  // Kept by the id of the field and not by the identifier, which the wage and the discount of a
  // row share.
  if (isValid) editing.italiaInvalidInput.delete(input.id)
  else {
    const type = isWage(input) ? undefined : discountIn(input).type
    editing.italiaInvalidInput.set(input.id, {
      identifier: input.dataset.identifier!,
      value: null,
      type,
      refused: input.value,
    })
  }
  // An entry after saving makes all recorded changes count as unsaved again.
  editing.isSaved = false
  // A refused text never reaches record, which is how the last accepted value stays in force. The
  // recording has to come before recalculate, which reads the maps.
  input.classList.toggle('zidAdInputModified', isValid && record(input))
  input.classList.toggle('zidAdInputInvalid', !isValid)
  input.ariaInvalid = isValid ? null : 'true'
  if (isValid) recalculate()
  void keepTyped('rates', typedRates())
  use('zod.controller.mainEventController').updateButtons()
}

export function showType(input: HTMLInputElement, type: Discount['type']): void {
  const button = buttonOf(input)
  if (button) button.value = button.textContent = type
}

/** From a percentage to the amount that it makes, or back. */
export function switchType(input: HTMLInputElement): void {
  // All of this is read before showType, because the button decides both the form and the range.
  const [before, wasAccepted, row] = [discountIn(input), isAccepted(input), input.closest('tr')!]
  const { disc, type } = converted(before, baseOf(input.closest('table')!.id, row.sectionRowIndex))
  showType(input, type)
  if (before.disc === null) return
  // A refused text is not converted but judged anew in the other form: 150 is too much as %, yet
  // allowed as €. An accepted 12,5 % of 200,00 becomes 25,00 €.
  if (wasAccepted) input.value = formattingHelper.formatFloat(disc, 2)
  modify(input)
}
