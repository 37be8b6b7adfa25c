/*
 * Puts on-screen keyboards on fields, locks and unlocks controls, and loads the editor of grid
 * rows when it is asked for. The options of a keyboard come from the page's language settings and
 * the field's classes, and those of the caller are spread last, so they win. Locking leaves a
 * class on the controls that it changes, and unlocking looks for that class.
 */
import { load } from '../modules.ts'
import { wrappervirtualkeyboardExtension, type KeyboardOptions } from './virtualKeyboard.ts'
import type { TextField } from './virtualKeyboard/editing.ts'
import type { EditorOptions, RowAction, RowIndex } from '../mervalo/TableEditorDialog/types.ts'

/** How the user gets to type: on-screen keyboards, locked regions, the editor of a grid's rows. */
export interface PageInputs {
  isHideVirtualKeyboardIcons?: boolean | string
  /** Gives every input and text area of class "virtualKeyboard" an on-screen keyboard. */
  prepareVirtualKeyboards(options?: KeyboardOptions): void
  _getOptionsForWrappervirtualkeyboard(input: Element): KeyboardOptions
  /** Locks the controls of class "lockable" below the root. Unlocking releases only those that were locked in this way. */
  _lockUnlockInput(state: unknown, root: string | Element | Iterable<Element>): void
  showTableEditorDialog(action: RowAction, rowIndex: RowIndex, options: EditorOptions, gridId: string): Promise<void>
}

type Control = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement | HTMLButtonElement

/**
 * A control that already has the attribute is passed over and doesn't get the class "locked". So a
 * field that the page itself made read-only stays so when its region is unlocked.
 */
function lock(control: Control, isLocked: boolean): void {
  // Read-only fields can still be focused and are submitted with their form. Other types, such as
  // "number" or "select-one", are disabled and drop out of it.
  const attribute = control.type === 'text' || control.type === 'textarea' ? 'readonly' : 'disabled'
  if (control.hasAttribute(attribute) === isLocked) return
  control.toggleAttribute(attribute, isLocked)
  control.classList.toggle('locked', isLocked)
}

export const pageInputs: PageInputs = {
  prepareVirtualKeyboards(options) {
    for (const input of document.querySelectorAll<TextField>(':is(input, textarea).virtualKeyboard')) {
      wrappervirtualkeyboardExtension(input, { ...zavInstance._getOptionsForWrappervirtualkeyboard(input), ...options })
    }
  },

  _getOptionsForWrappervirtualkeyboard: ({ classList }) => ({
    isoLanguage: zavInstance.languageIso || zavInstance.langID || document.documentElement.lang,
    withWorkaroundForQuorvaneInputmask: classList.contains('hasInputmask'),
    withWorkaroundForDateFields: classList.contains('hasDatepicker'),
    withAutocomplete: classList.contains('ui-autocomplete-input'),
    tabNavigation: true,
    hideIcons: String(zavInstance.isHideVirtualKeyboardIcons) === 'true',
  }),

  _lockUnlockInput(state, root) {
    // A single element is wrapped because the loop needs something iterable. A selector without a
    // match gives an empty list, and nothing happens.
    const roots = typeof root === 'string' ? document.querySelectorAll(root) : root instanceof Element ? [root] : root
    const candidates = `:is(input, textarea, select, button).lockable${state ? '' : '.locked'}`
    for (const region of roots) {
      for (const control of region.querySelectorAll<Control>(candidates)) lock(control, Boolean(state))
    }
  },

  async showTableEditorDialog(...args) {
    const editor = await load('vehicleRepair.TableEditorDialog')
    editor.show(...args)
  },
}
