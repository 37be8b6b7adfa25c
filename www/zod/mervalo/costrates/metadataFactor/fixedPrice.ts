/** A set with fixed prices has no wages: their fields are emptied and locked. */
import { emptyField, isBlocked } from '../base/events/fieldState.ts'
import { tabBuilt } from '../costratesBase.ts'

const wageIds = [
  ...['Euro', 'Manufacturer', 'Azt'].map((method) => `${method}LacquerFactor_wage`),
  ...['mechanic', 'body', 'electric'].flatMap((kind) =>
    [1, 2, 3, 4].map((level) => `LabourCostFactor_${kind}Wage${level}`),
  ),
  'LabourCostFactor_dentWage',
]

/** Of the fields that are locked here. */
const earlier = new WeakMap<Element, { disabled: boolean; isMandatory: boolean }>()

function lock(field: HTMLInputElement): void {
  const { disabled, isMandatory } = earlier.get(field) ?? { disabled: field.disabled, isMandatory: false }
  earlier.set(field, { disabled, isMandatory: isMandatory || field.matches('.mandatory') })
  emptyField(field)
  field.disabled = true
  field.classList.add('disabled', 'readOnly')
  field.classList.remove('mandatory')
}

/** A lacquer wage is read-only while another option of its tab is chosen, which may have changed meanwhile. */
function unlock(field: HTMLInputElement): void {
  const before = earlier.get(field)
  if (!before) return
  earlier.delete(field)
  field.disabled = before.disabled
  field.classList.remove('disabled')
  field.classList.toggle('readOnly', field.readOnly)
  field.classList.toggle('mandatory', before.isMandatory && !field.readOnly)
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
