/** The component's fields. Where the user wants on-screen keyboards, a tap asks the page for one. */
import { olderPage as page } from '../../zaziduvarureriv/page/zaziduvarureriv.ts'
import { drawPositions, takeTime } from './positionTable.ts'

/** The field that has asked for a keyboard. */
let served: HTMLInputElement | null = null

const fieldOf = ({ target }: Event): HTMLInputElement | null =>
  target instanceof HTMLInputElement && target.matches('.componentTime, #componentSearch') ? target : null

const take = (field: HTMLInputElement): void => (field.matches('.componentTime') ? takeTime(field) : drawPositions())

export function fillTextInputValue(value: string): void {
  if (!served?.isConnected) return
  served.value = value
  take(served)
}

function askForKeyboard(field: HTMLInputElement, frame: HTMLElement): void {
  const [own, around] = [field.getBoundingClientRect(), frame.getBoundingClientRect()]
  const request = JSON.stringify({
    oValue: field.value,
    mouseX: own.left - around.left,
    mouseY: own.bottom - around.top,
  })
  served = field
  // The device must not put its own keyboard over the page's.
  field.inputMode = 'none'
  if (field.matches('.componentTime')) page().showCalculator(request)
  else page().showKeypad(request)
}

export function serveFields(frame: HTMLElement): void {
  // With every key, as the on-screen keyboard does: nothing typed waits for the field to be left.
  frame.addEventListener('input', (event) => {
    const field = fieldOf(event)
    if (field) take(field)
  })
  if (page().isHasVirtualKeyboard !== 'true') return
  frame.addEventListener('click', (event) => {
    const field = fieldOf(event)
    if (field && !field.readOnly) askForKeyboard(field, frame)
  })
}
