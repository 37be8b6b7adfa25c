import { layoutData } from '../../model/layoutData.ts'
import type { RepairCode } from '../../model/records.ts'

/** The controls of the multiple-selection window, which another module draws while a selection mode runs. */
const control = (name: string): HTMLElement | null => document.getElementById(`vorAzUveection${name}`)
const isOn = (name: string): boolean => control(name)?.dataset.checked === '1'

export interface Choice {
  repairCode: RepairCode
  left: boolean
  right: boolean
  single: boolean
}

/** What the window says now; the sides are kept for the next time it opens. */
export function readChoice(): Choice {
  const codes = control('Rc')
  const choice = {
    repairCode: codes instanceof HTMLSelectElement && codes.value ? codes.value : 'E',
    left: isOn('Left'),
    right: isOn('Right'),
    single: isOn('Single'),
  }
  layoutData.quickSelLeft = choice.left
  layoutData.quickSelRight = choice.right
  layoutData.quickSelSingle = choice.single
  return choice
}

/** Code and sides can't change under a selection in progress. */
export function enableChoice(isEnabled: boolean): void {
  for (const name of ['Rc', 'Left', 'Right', 'Single']) control(name)?.toggleAttribute('disabled', !isEnabled)
}

export function enableOk(isEnabled: boolean): void {
  const button = control('Ok')
  button?.toggleAttribute('disabled', !isEnabled)
  if (isEnabled) button?.removeAttribute('data-disabled')
  else button?.setAttribute('data-disabled', '1')
}

/** The next selection begins with nothing chosen. */
export function resetWindow(): void {
  const codes = control('Rc')
  if (codes instanceof HTMLSelectElement) codes.value = 'E'
  enableChoice(true)
  enableOk(false)
}

/** The buttons that switch the modes on and off, where the page has them. */
const modeButtons = { square: 'vorAzUveectSquare', poly: 'vorAzUveectPolygon', multi: 'vorAzUveectQuickMulti' }

export function showMode(mode: 'square' | 'poly' | 'multi' | 'multiImg' | null): void {
  const active = mode === 'multiImg' ? 'multi' : mode
  for (const [name, id] of Object.entries(modeButtons))
    document.getElementById(id)?.setAttribute('data-status', name === active ? 'active' : '')
}
