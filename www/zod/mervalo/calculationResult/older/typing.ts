/** What the fields have in common into which amounts are typed. */
import { resultData } from './page.ts'

const plainNotation = { decimalSeparator: '.', withGrouping: false }

/** With a point and two decimals, or "NaN". A last point or comma before one or two digits is the decimal mark in any notation. */
export function readAmount(typed: string): string {
  const text = typed.replaceAll(/\s/g, '')
  const [, whole, cents] = /^(.*)[.,](\d\d?)$/.exec(text) ?? []
  if (whole === undefined) return String(zavInstance.parseNumber(text))
  return String(zavInstance.parseNumber(`${whole.replaceAll(/[.,'’]/g, '')}.${cents}`, null, plainNotation))
}

export function offerKeyboards(): void {
  const { isHasVirtualKeyboard, isHideVirtualKeyboardIcons } = resultData()
  if (!isHasVirtualKeyboard) return
  zavInstance.isHideVirtualKeyboardIcons = isHideVirtualKeyboardIcons
  zavInstance.prepareVirtualKeyboards()
}
