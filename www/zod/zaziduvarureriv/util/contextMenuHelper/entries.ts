import { markup, type Markup } from '../../../global/markup.ts'
import type { ModuleId, Modules } from '../../../modules.ts'
import { formattingHelper } from '../formattingHelper.ts'

/** One line of a context menu. It does something, or opens a sub menu, or only stands there. */
export interface ContextMenuEntry {
  /** Message string of the text. */
  message?: string
  /** The text itself, for entries without a message. */
  label?: Markup | string
  /** "title" for a heading. */
  type?: string
  function?(controller: Modules['zod.controller.mainEventController' & ModuleId], entry: ContextMenuEntry): unknown
  /** Names an operation of the event coordinator, for menus that are written as a list. */
  action?: string
  submenu?: ContextMenuEntry[]
  /** Shows a box before the text, ticked or not. */
  checked?: boolean
  /** A double click on the object does the same. */
  dblClickDefault?: boolean
}

export const textOf = ({ message, label }: ContextMenuEntry): Markup | string =>
  message ? formattingHelper.formatMessageEscaped(message) : (label ?? 'missing label!')

export function drawEntry(entry: ContextMenuEntry, level: number, index: number): Markup {
  const { type, checked, dblClickDefault, submenu } = entry
  const checkbox = markup`<span class="zidAdContextMenuItemSubmenuCheckbox${checked && 'Checked'}"></span> `
  return markup`<div id="zidAdContextMenuItem_${level}_${index}" tabindex="0" role="menuitem"
    class="zidAdContextMenuItem${type === 'title' && ' zidAdContextMenuItemTitle'}"><span
    class="zidAdContextMenuItemText${dblClickDefault && 'DblClick'}">${checked !== undefined && checkbox}${textOf(
      entry,
    )}</span>${submenu && markup`<span class="zidAdContextMenuItemArrow">►</span>`}</div>`
}
