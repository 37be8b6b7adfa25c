/** A set with fixed prices has no wages: their fields are emptied and locked. Without fixed prices they are as they were. */
import { emptyField, isBlocked } from '../base/events/fieldState.ts'
import { showConvertedWage } from '../base/events/textChange.ts'
import { tabBuilt } from '../costratesBase.ts'

const wageIds = [
  ...['Euro', 'Manufacturer', 'Azt'].map((method) => `${method}LacquerFactor_wage`),
  ...['mechanic', 'body', 'electric'].flatMap((kind) =>
    [1, 2, 3, 4].map((level) => `LabourCostFactor_${kind}Wage${level}`),
  ),
  'LabourCostFactor_dentWage',
]

interface Earlier {
  value: string
  isWrong: boolean
  disabled: boolean
  readOnly: boolean
  isMandatory: boolean
}

/** Of the fields that are locked here. */
const earlier = new WeakMap<Element, Earlier>()

function stateOf(field: HTMLInputElement): Earlier {
  const { value, disabled, readOnly } = field
  return { value, disabled, readOnly, isWrong: field.matches('.error'), isMandatory: field.matches('.mandatory') }
}

function lock(field: HTMLInputElement): void {
  const now = stateOf(field)
  const before = earlier.get(field) ?? now
  const { value, isWrong } = now.value ? now : before
  earlier.set(field, { ...before, value, isWrong, isMandatory: before.isMandatory || now.isMandatory })
  emptyField(field)
  field.disabled = true
  field.classList.add('disabled', 'readOnly')
  field.classList.remove('mandatory')
}

/** A lacquer wage is read-only and empty while another option of its tab is chosen, which may have changed meanwhile. */
function unlock(field: HTMLInputElement): void {
  const before = earlier.get(field)
  if (!before) return
  earlier.delete(field)
  field.disabled = before.disabled
  field.classList.remove('disabled')
  field.classList.toggle('readOnly', field.readOnly)
  field.classList.toggle('mandatory', before.isMandatory && !field.readOnly)
  if (field.readOnly && !before.readOnly) return
  field.value = before.value
  field.classList.toggle('error', before.isWrong)
  showConvertedWage(field)
}

function toggleFixedPrice(isActive: boolean): void {
  for (const field of wageIds.map((id) => document.getElementById(id))) {
    if (!(field instanceof HTMLInputElement) || isBlocked(field)) continue
    if (isActive) lock(field)
    else unlock(field)
  }
}

let wiring: AbortController | undefined

export function wireFixedPrice(box: HTMLInputElement | null): void {
  wiring?.abort()
  if (!box) return
  wiring = new AbortController()
  const follow = (): unknown => box.isConnected && toggleFixedPrice(box.checked)
  box.addEventListener('change', follow)
  // Chapters further down and lacquer tabs come later, and go on with their own wiring once they are built.
  document.addEventListener(tabBuilt, () => queueMicrotask(follow), { signal: wiring.signal })
  // The radio of a lacquer wage asks for its value again.
  document.addEventListener('click', follow, { signal: wiring.signal })
  follow()
}
