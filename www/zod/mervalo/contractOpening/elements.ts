/** The elements of the contract page. */
import { selectMenuOf } from '../../global/widgets/selectMenu.ts'

export const all = <Found extends HTMLElement = HTMLInputElement>(selector: string): Found[] => [
  ...document.querySelectorAll<Found>(selector),
]

export const byId = <Found extends HTMLElement = HTMLInputElement>(id: string) =>
  document.getElementById(id) as Found | null

/** One that its chapter always draws. */
export const selectById = (id: string): HTMLSelectElement => byId<HTMLSelectElement>(id)!

export const radiosOf = (name: string): HTMLInputElement[] => all(`[type="radio"][name="${name}"]`)

export const checkedOf = (name: string): HTMLInputElement | undefined => radiosOf(name).find(({ checked }) => checked)

/** Checks the radio button whose id is the stem with the value, if there is one. Raises no event. */
export function check(stem: string, value: string | number | null | undefined): void {
  const radio = value === null || value === undefined ? null : byId(stem + value)
  if (radio?.type === 'radio') radio.checked = true
}

export function onChoice(name: string, handler: (radio: HTMLInputElement) => void): void {
  for (const radio of radiosOf(name)) radio.addEventListener('change', () => handler(radio))
}

/** A select that has a button in its place is marked together with it. */
export function markField(field: HTMLElement, isValid: boolean): void {
  for (const element of [field, byId(`${field.id}-button`)]) {
    element?.classList.toggle('valid', isValid)
    element?.classList.toggle('error', !isValid)
  }
}

export function show(selector: string, isShown: boolean): void {
  for (const element of all(selector)) element.hidden = !isShown
}

/** Not what the user has only folded away. */
export const isHiddenByRule = (field: Element): boolean => field.closest('[hidden]:not(.chapterBody)') !== null

export function enable(selector: string, isEnabled: boolean): void {
  for (const field of all(selector)) field.disabled = !isEnabled
}

export function markValid(selector: string): void {
  for (const field of all(selector)) {
    markField(field, true)
    field.ariaInvalid = null
  }
}

/** Of a text field or a select, if the page has it. Raises no event. */
export function setValue(id: string, value: string): void {
  const field = byId(id)
  if (!field) return
  field.value = value
  selectMenuOf(field)?.refresh()
}
