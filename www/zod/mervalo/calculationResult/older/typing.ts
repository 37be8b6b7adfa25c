/** What the fields have in common into which amounts are typed. */
import { resultData } from './page.ts'

/** With a point and two decimals, or "NaN". */
export const readAmount = (typed: string): string => String(zavInstance.parseNumber(typed))

export function offerKeyboards(): void {
  const { isHasVirtualKeyboard, isHideVirtualKeyboardIcons } = resultData()
  if (!isHasVirtualKeyboard) return
  zavInstance.isHideVirtualKeyboardIcons = isHideVirtualKeyboardIcons
  zavInstance.prepareVirtualKeyboards()
}
