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

/**
 * For the dialog's OK, its biggest button. Who has typed something new and presses it wants that position, so it presses the tab's own
 * button instead, but once only: who has seen the fields and turned them down may leave. `typed` is null when there is nothing new.
 */
export function submitTyped(typed: () => string | null, ...buttons: HTMLButtonElement[]): () => boolean {
  let pressedFor: string | null = null
  for (const button of buttons) button.addEventListener('click', () => (pressedFor = typed()))
  return () => {
    const text = typed()
    const button = buttons.find(({ disabled }) => !disabled)
    if (!button || text === null || text === pressedFor) return true
    button.click()
    return false
  }
}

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
