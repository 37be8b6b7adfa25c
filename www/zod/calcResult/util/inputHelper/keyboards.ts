import { loaded } from '../../../modules.ts'
import { classOf } from './commonFields.ts'
import { settings } from './settings.ts'

export { updateInputHelpers } from '../../../global/inputFields/elements.ts'

/** By kind of field; without a layout it is the keyboard for text. */
const layouts = {
  ExtSelFloat: 'custom-float',
  ExtSelPercentage: 'custom-float',
  ExtSelCurrency: 'custom-float',
  ExtSelTime: 'custom-float',
  ExtSelInteger: 'custom-integer',
  ExtSelText: null,
}

/** A page without the part selection has the user's setting in its own data. */
const areKeyboardsWanted = (): boolean =>
  Boolean(loaded('zod.model.configurationData')?.useCalculatorsOnInputFields ?? zavInstance.data?.isHasVirtualKeyboard)

/** Gives the fields of a form an on-screen keyboard, for users who want one. */
export function addInputHelpers(element: ParentNode): void {
  if (!areKeyboardsWanted()) return
  for (const [kind, layout] of Object.entries(layouts)) {
    for (const input of element.querySelectorAll<HTMLElement>(`.${classOf(kind)}`)) {
      if (layout) input.dataset.keyboardLayout = layout
      input.classList.add('virtualKeyboard')
    }
  }
  zavInstance.prepareVirtualKeyboards({ decimalSeparator: settings.decimalSeparator })
  for (const button of element.querySelectorAll<HTMLElement>('.btnVirtualKeyboard')) {
    button.classList.replace('btnVirtualKeyboard', classOf('BtnVirtualKeyboard'))
    button.tabIndex = -1
  }
}
