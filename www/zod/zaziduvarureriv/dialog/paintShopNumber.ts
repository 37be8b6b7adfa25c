/** The outside paint shop's number holds for the whole calculation, but a panel writes it while its dialog is still open. */
import { configurationData } from '../model/configurationData.ts'

let before: string | null = null

export function rememberPaintShopNumber(): void {
  before = configurationData.lacquerExtWorkNumber
}

/** What was entered is confirmed with the dialog. */
export function keepPaintShopNumber(): void {
  before = null
}

export function restorePaintShopNumber(): void {
  if (before !== null) configurationData.lacquerExtWorkNumber = before
  before = null
}
