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

/** How each field was before it was first locked. */
const earlier = new WeakMap<Element, Pick<HTMLInputElement, 'className' | 'disabled'>>()

function toggleFixedPrice(isActive: boolean): void {
  for (const field of wageIds.map((id) => document.getElementById(id))) {
    if (!(field instanceof HTMLInputElement) || isBlocked(field)) continue
    if (!isActive) {
      Object.assign(field, earlier.get(field))
      earlier.delete(field)
      continue
    }
    emptyField(field)
    if (!earlier.has(field)) earlier.set(field, { className: field.className, disabled: field.disabled })
    field.disabled = true
    field.classList.add('disabled', 'readOnly')
    field.classList.remove('mandatory')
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
  follow()
}
