/** Puts the parent's values back into the fields of a set that inherits. */
import { activateSection } from '../../../../global/accordion.ts'
import { multipleSelectOf } from '../../../../global/widgets/multipleSelect.ts'
import { selectMenuOf } from '../../../../global/widgets/selectMenu.ts'
import { radiosOf, splitId } from '../names.ts'
import { parentFactor } from '../page/lockTest.ts'
import { ratePage } from '../page/types.ts'
import { sectionValuesOf } from '../rows/templates.ts'
import { getPlainText, getTextValue, isModeValue } from '../values.ts'
import { descriptorOf } from './textChange.ts'

let restoring = false

/** The changes that are raised meanwhile are not the user's. */
export const isRestoring = (): boolean => restoring

function inheritedEntry(id: string): unknown {
  const [factorName, property] = splitId(id)
  return parentFactor(factorName)?.[property]
}

export const inheritedValue = (id: string): unknown => getPlainText(inheritedEntry(id)) ?? undefined

export const radioFor = (id: string, value: unknown): HTMLInputElement | undefined =>
  radiosOf(...splitId(id)).find((radio) => radio.value === String(value))

function writeText(field: HTMLInputElement): void {
  const entry = inheritedEntry(field.id)
  const [prefix, id] = splitId(field.id)
  const { rules, timeSystem } = descriptorOf(field.id) ?? {}
  const mode = isModeValue(entry) ? radioFor(field.id, entry.mode) : undefined
  if (mode) mode.checked = true
  field.value = field.matches('.plainText')
    ? String(getPlainText(entry) ?? '')
    : getTextValue({ value: entry, rules, prefix, id, timeSystem })
}

function writeSelect(select: HTMLSelectElement, value: unknown): void {
  const keys = [value ?? ''].flat().map(String)
  for (const option of select.options) option.selected = keys.includes(option.value)
  selectMenuOf(select)?.refresh()
  multipleSelectOf(select)?.refresh()
}

/** Opening a method's tab chooses it. */
function openLacquerMethod(key: unknown): void {
  const methods = Object.values(ratePage().currentAdditionalData.lacquerMethods ?? {})
  const panel = methods.find(({ intKey }) => intKey === Number(key))?.jsFactor
  document.querySelector<HTMLElement>(`[role="tab"][aria-controls="${panel}"]`)?.click()
}

function _refreshInput(field: HTMLElement): void {
  const value = inheritedValue(field.id)
  if (field.id === 'CalculationFactor_selectedLacquerMethod') openLacquerMethod(value)
  else if (field instanceof HTMLSelectElement) writeSelect(field, value)
  else if (field.matches('.ui-accordion')) activateSection(field, sectionValuesOf(field).indexOf(Number(value)))
  // A table draws its own rows.
  else if (field.matches('table'))
    field.dispatchEvent(new CustomEvent('inheritedRows', { detail: structuredClone(value ?? []) }))
  else if (!(field instanceof HTMLInputElement)) return
  else if (field.type === 'checkbox') field.checked = Number(value) === 1
  else writeText(field)
}

/** Each field raises a change, so that those which depend on it are opened or closed as the inherited value asks. */
export function restoreInherited(ids: readonly string[]): void {
  const fields = ids.flatMap((id) => document.getElementById(id) ?? [])
  const wasRestoring = restoring
  restoring = true
  try {
    // A radio empties the fields of its group, so it comes first.
    for (const id of ids) if (!document.getElementById(id)) radioFor(id, inheritedValue(id))?.click()
    fields.forEach(_refreshInput)
    for (const field of fields) field.dispatchEvent(new Event('change'))
  } finally {
    restoring = wasRestoring
  }
}
