/** The component's fields. Where the user wants on-screen keyboards, a tap asks the page for one. */
import { isEquipmentChecked } from '../../zaziduvarureriv/controller/calculationController/handling.ts'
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

/** The page is covered while it asks what a new part depends on. Who ticks or types on meanwhile need not wait. */
function passOn({ target, clientX, clientY }: MouseEvent): void {
  if (!isEquipmentChecked() || !(target as Element).matches('.busyOverlay')) return
  const beneath = document.elementsFromPoint(clientX, clientY)[1]
  const field =
    beneath?.closest<HTMLLabelElement>('#componentCards label')?.control ?? beneath?.closest('.componentTime')
  if (!(field instanceof HTMLInputElement)) return
  field.focus()
  field.click()
}

export function serveFields(frame: HTMLElement): void {
  document.addEventListener('click', passOn)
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
