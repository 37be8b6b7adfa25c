import { filledComponents } from '../../sampleCar/fillings.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, type Component } from '../call.ts'
import { damageReportActions } from './damageReport.ts'

export const graphicalPartSelectionPage: Component = {
  /** The part selection has stored its work by then; the page only learns that the contract is still there. */
  save(call) {
    contractOf(call)
    // The page would show any text as the title of its notice.
    return ''
  },

  readFillQuantities: (call) =>
    filledComponents(call.language, profileOf(contractOf(call)).country.separators.decimalSeparator),
}

/** What the dialogs of the page's menus ask, under another component name than the page itself. */
export const partSelectionTools: Component = {
  ...damageReportActions,
  // A conversation holds no copy that could be out of date.
  reloadAllData: (call) => void contractOf(call),
}
