/** How a field is switched on and off by the choice that it belongs to. */
import { selectMenuOf } from '../../../../global/widgets/selectMenu.ts'
import { mandatoryMark } from '../rows/templates.ts'
import { showConvertedWage } from './textChange.ts'

export type Field = HTMLInputElement | HTMLSelectElement

/** No choice empties or opens a field that a rate set has locked. */
export const isBlocked = (field: Element): boolean => field.hasAttribute('blocked')

export function emptyField(field: Field): void {
  field.value = ''
  field.classList.remove('error')
  if (field instanceof HTMLSelectElement) selectMenuOf(field)?.refresh()
  else showConvertedWage(field)
}

/** What fields held before a choice emptied them. */
const heldBefore = new WeakMap<Field, string>()

/** For a field that a choice makes needless: nobody sees what it held, so taking the choice back must not lose it. */
export function setAside(field: Field): void {
  if (field.value) heldBefore.set(field, field.value)
  emptyField(field)
}

export function giveBack(field: Field): void {
  const value = heldBefore.get(field)
  heldBefore.delete(field)
  if (!value || field.value) return
  field.value = value
  if (field instanceof HTMLSelectElement) selectMenuOf(field)?.refresh()
  else showConvertedWage(field)
}

export function setEnabled(field: Field, isEnabled: boolean): void {
  field.disabled = !isEnabled
  selectMenuOf(field)?.toEnable(isEnabled)
}

export function setEditable(field: Field, isEditable: boolean): void {
  field.classList.toggle('readOnly', !isEditable)
  field.toggleAttribute('readonly', !isEditable)
  if (field instanceof HTMLSelectElement) setEnabled(field, isEditable)
}

export function switchOff(field: Field, keepsValue = false): void {
  if (!keepsValue) emptyField(field)
  field.classList.remove('mandatory')
  setEditable(field, false)
}

export function setLabelMandatory(labels: Iterable<Element>, isMandatory: boolean): void {
  for (const label of labels) {
    label.querySelector('.required')?.remove()
    if (isMandatory) label.insertAdjacentHTML('beforeend', mandatoryMark.toString())
  }
}

/** Without those of a discount's modes and of the hierarchy's controls. */
export const labelsIn = (row: Element): Element[] => [...row.querySelectorAll('.rateLabel > label')]

/** The label in front of a field. */
export const labelFinder = (field: Element): Element[] => [
  ...(field.closest('.rateInput')?.previousElementSibling?.querySelectorAll(':scope > label:not(.rateMode)') ?? []),
]
