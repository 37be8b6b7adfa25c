/** The boxes by which a row is taken into the calculation or left out of it. Each holds its own state: ids may repeat. */
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'

type OnToggle = (checked: 0 | 1, id: string) => void

export function setToggle(button: HTMLElement, isChecked: boolean): void {
  button.dataset.checked = isChecked ? '1' : '0'
  button.ariaChecked = String(isChecked)
}

const toggle =
  (className: string, titleKey: string) =>
  (element: Element, id: string, isChecked: boolean, onToggle?: OnToggle | null): HTMLElement => {
    const button = createElement(
      markup`<button type="button" role="checkbox" id="${id}" class="${className}" title="${message(titleKey)}"></button>`,
    )
    setToggle(button, isChecked)
    button.addEventListener('click', () => {
      const checked = button.dataset.checked === '1' ? 0 : 1
      setToggle(button, checked === 1)
      onToggle?.(checked, id)
    })
    return element.appendChild(button)
  }

export const createSelCheckbox = toggle('calcResultSelCheckbox', 'vehicleRepair.lbl.select')
export const createDeselCheckbox = toggle('calcResultDeselCheckbox', 'vehicleRepair.lbl.deselect')

export interface RowBox {
  id: string
  /** Else it leaves the row out. */
  takesOver: boolean
  isTicked: boolean
  setTicked(isTicked: boolean): void
}

/** The boxes of one row, which exclude each other. */
export function appendBoxes(cell: Element, boxes: readonly RowBox[], onChange: () => void): void {
  const buttons = boxes.map((own) => {
    const create = own.takesOver ? createSelCheckbox : createDeselCheckbox
    return create(cell, own.id, own.isTicked, (checked) => {
      for (const [index, box] of boxes.entries()) {
        const isTicked = box === own && checked === 1
        box.setTicked(isTicked)
        setToggle(buttons[index]!, isTicked)
      }
      onChange()
    })
  })
}
