/** What the fields have in common into which amounts are typed. */
import { resultData } from './page.ts'

/** With a point and two decimals, or "NaN". A last point or comma before one or two digits is the decimal mark in any notation. */
export const readAmount = (text: string): string =>
  String(zavInstance.parseNumber(text.trim().replace(/[.,](?=\d\d?$)/, zavInstance.decimalSeparator ?? '.')))

export function offerKeyboards(): void {
  const { isHasVirtualKeyboard, isHideVirtualKeyboardIcons } = resultData()
  if (!isHasVirtualKeyboard) return
  zavInstance.isHideVirtualKeyboardIcons = isHideVirtualKeyboardIcons
  zavInstance.prepareVirtualKeyboards()
}
