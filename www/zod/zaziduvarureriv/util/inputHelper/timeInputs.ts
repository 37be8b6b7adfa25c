import { markup, type Markup } from '../../../global/markup.ts'
import type { MessageString } from '../../model/fields.ts'
import type { Maybe } from '../../model/records.ts'
import type { TimeInput } from './controls.ts'
import { formatting } from './elements.ts'
import { endInputRow, startInputRow } from './rows.ts'
import { manufacturerUnits, timePair, wrappedTimeInput, type TimePair } from './timeControls.ts'

/** One time input without a row. */
export const createTimeInputField = (id: string, options: Omit<TimeInput, 'id'> = {}): Markup =>
  wrappedTimeInput({ id, ...options })

export function createExtendedTimeInput(
  id: string,
  label: Maybe<MessageString>,
  options: Omit<TimePair, 'id'> = {},
): Markup {
  const { mandatory, disabled } = options
  const { control, unit, inputId } = timePair({ id, ...options })
  return markup`${startInputRow(id, label, { mandatory, disabled, unit, inputId })}${control}${endInputRow()}`
}

/** The units input in which the user types: writing into it would change the text under the cursor. */
let typedInto: HTMLInputElement | null = null

/** Makes the two inputs of a pair follow each other. With `ownValidators` the caller marks invalid input itself. */
export function addExtendedTimeInputEvents(id: string, lacquer: Maybe<boolean>, ownValidators?: Maybe<boolean>): void {
  const hours = document.getElementById(`${id}Hours`) as HTMLInputElement | null
  if (!hours) return
  const units = document.getElementById(`${id}Units`) as HTMLInputElement | null
  const { decimals } = manufacturerUnits(lacquer)
  // Units are rounded. Only a change of their text may reach the hours, not a key that merely enters the input.
  let settled = units?.value
  for (const event of ['input', 'change', 'keyup']) {
    hours.addEventListener(event, () => {
      onChangeTimeHours(hours, units, lacquer, decimals, ownValidators)
      if (units !== typedInto) settled = units?.value
    })
    units?.addEventListener(event, () => {
      if (event !== 'input' && units.value === settled) return
      typedInto = event === 'change' ? null : units
      onChangeTimeUnits(hours, units, lacquer)
      typedInto = null
    })
  }
}

/** Writes the time typed in hours into the units input. */
export function onChangeTimeHours(
  hoursInput: HTMLInputElement,
  unitsInput: HTMLInputElement | null,
  lacquer: Maybe<boolean>,
  unitsDecimals: number,
  ownValidators?: Maybe<boolean>,
): void {
  const text = hoursInput.value.trim()
  const units = formatting().parseTimeUnits(text, lacquer, 'manufacturer', 'hours')
  // A time may begin so.
  const valid = text === '-' || !Number.isNaN(units)
  if (!ownValidators) {
    for (const input of [hoursInput, unitsInput]) input?.classList.toggle('zidAdInputInvalid', !valid)
  }
  if (!unitsInput || unitsInput === typedInto) return
  if (valid) unitsInput.value = text === '-' ? text : formatting().formatFloat(units, unitsDecimals)
  // A "?" that stands for an unreadable text in units leaves that text for the user to mend.
  else if (text !== '?' || !Number.isNaN(hoursOfUnits(unitsInput, lacquer))) unitsInput.value = '?'
}

const hoursOfUnits = ({ value }: HTMLInputElement, lacquer: Maybe<boolean>): number | null =>
  formatting().parseTimeUnits(value, lacquer, 'hours', 'manufacturer')

/** Writes the time typed in units into the hours input, and tells everybody who listens there. */
export function onChangeTimeUnits(
  hoursInput: HTMLInputElement,
  unitsInput: HTMLInputElement,
  lacquer: Maybe<boolean>,
): void {
  const hours = hoursOfUnits(unitsInput, lacquer)
  if (unitsInput.value.trim() === '-') hoursInput.value = '-'
  else hoursInput.value = Number.isNaN(hours) ? '?' : formatting().formatFloat(hours, 2)
  hoursInput.dispatchEvent(new Event('change', { bubbles: true }))
}
