/** The page's on-screen keyboards for the fields of the component. Each works on an input of the page, which stands in for the field. */
import { keyboardOf, wrappervirtualkeyboardExtension, type KeyboardOptions } from '../../../global/virtualKeyboard.ts'
import { readJson } from './calculation.ts'
import { selectionPage as page } from './types.ts'

interface KeyboardRequest {
  oValue?: string | number | null
  /** Pixels within the component. */
  mouseX: number
  mouseY: number
}

/** Pixels between the point and the keyboard, beside the gap that every floating element keeps. */
const offset = 11
/** The field ends at the point. A keyboard without room below it goes above, and must not hide what is typed. */
const fieldHeight = 44

function placeOf({ mouseX, mouseY }: KeyboardRequest): KeyboardOptions['position'] {
  const isCorn = !page().isOlder && page().productVariant === 'quintaro'
  const panel = document.getElementById(isCorn ? 'pnlCornFlex' : 'pnlFlex')
  return {
    getBoundingClientRect() {
      const { left, top } = panel?.getBoundingClientRect() ?? new DOMRect()
      return new DOMRect(left + Number(mouseX), top + Number(mouseY) - fieldHeight, 0, fieldHeight + offset)
    },
  }
}

/** One function for all openings, so that an input never gets it twice. */
function _onKeyboardChange(event: Event): void {
  // A key of the on-screen keyboard also comes as an event of its own.
  if (event.type === 'input' && !event.isTrusted) return
  const input = event.currentTarget as HTMLInputElement
  page().sendKeyToFlex(keyboardOf(input)?.lastKey ?? '', input.value)
}

function open(inputId: string, requestText: string, isNumeric: boolean): void {
  const request = readJson<KeyboardRequest>(requestText)
  const input = document.getElementById(inputId) as HTMLInputElement | null
  if (!request || !input) return
  keyboardOf(input)?.destroy()
  input.value = String(request.oValue ?? '')
  const options = page()._getOptionsForFlexWrappervirtualkeyboard(input, request, isNumeric)
  const keyboard = wrappervirtualkeyboardExtension(input, options)
  // The input has the focus, so it also gets what is typed on real keys.
  for (const name of ['keyboardChange', 'canceled', 'input']) input.addEventListener(name, _onKeyboardChange)
  keyboard.onIconClickVirtualKeyboard(isNumeric ? {} : { isoLanguageCustom: page().langID })
}

export const valueInput = {
  showCalculator: (requestText: string): void => open('inputResultFlexCalculator', requestText, true),
  showKeypad: (requestText: string): void => open('inputResultFlexKeyboard', requestText, false),
  _onKeyboardChange,

  _getOptionsForFlexWrappervirtualkeyboard(
    input: HTMLInputElement,
    request: KeyboardRequest,
    isNumeric: boolean,
  ): KeyboardOptions {
    input.dataset.keyboardLayout = isNumeric ? 'custom-float' : ''
    return {
      ...zavInstance._getOptionsForWrappervirtualkeyboard(input),
      isoLanguage: zavInstance.langID,
      position: placeOf(request),
      fromFlex: true,
      'on-keyboard-beforeClose': (_, keyboard) => keyboard.destroy(),
    }
  },
}
