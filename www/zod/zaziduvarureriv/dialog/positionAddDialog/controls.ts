/** What the tabs share of their inputs and buttons. */
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { withModule } from '../../../modules.ts'
import type { RepairPosition } from '../../model/records.ts'
import type { EditCallback } from '../positionEditDialog/types.ts'
import { warnOfConflicts } from './conflicts.ts'

export const openEditDialog = (position: RepairPosition, afterOk: EditCallback): void =>
  withModule('zod.dialog.positionEditDialog', (editDialog) => {
    editDialog.showDialog(position, afterOk)
    if (editDialog.$dialog && editDialog.newPosition) warnOfConflicts(position, editDialog.$dialog)
  })

export const createButton = (id: string, label: string, isMain = false): Markup =>
  markup`<button type="button" id="${id}" class="zidAdExtSelBtn${isMain && ' zidAdMainBtn'}" disabled>${message(label)}</button>`

/** Enter in the control presses the first of the buttons that can be pressed, and never the dialog's OK. */
export function pressByEnter(control: HTMLElement, ...buttons: HTMLButtonElement[]): void {
  control.classList.add('zidAdHandleReturn')
  control.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' || event.isComposing) return
    event.preventDefault()
    event.stopPropagation()
    buttons.find(({ disabled, hidden }) => !disabled && !hidden)?.click()
  })
}
