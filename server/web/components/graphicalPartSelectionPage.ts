import { filledComponents, fillQuantityEntries } from '../../sampleCar/fillings.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, jsonIn, type Component } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { damageReportActions } from './damageReport.ts'
import { dentHelpActions } from './dentHelp.ts'
import { readItaliaPositionDetails } from './zidAdRemoteHelper/italy.ts'
import { partPricesOf } from './zidAdRemoteHelper/processInfo.ts'

export const graphicalPartSelectionPage: Component = {
  ...dentHelpActions,

  /** The part selection has stored its work by then; the page only learns that the contract is still there. */
  save(call) {
    contractOf(call)
    // The page would show any text as the title of its notice.
    return ''
  },

  readFillQuantities(call) {
    const { decimalSeparator } = profileOf(contractOf(call)).country.separators
    const read = call.parameters.get('showDialog') === 'true' ? fillQuantityEntries : filledComponents
    return read(call.language, decimalSeparator)
  },

  readPartPrice(call) {
    const dvns = jsonIn<unknown>(call, 'dvns')
    if (!Array.isArray(dvns)) throw refusal('unreadable', call.language)
    const prices = dvns.flatMap((dvn) => partPricesOf(call, Number(dvn)))
    return prices.length > 0 ? { prices } : { warning: 'vehicleRepair.message.noPartPrice' }
  },

  readNotIncludedDetails: readItaliaPositionDetails,
}

/** What the dialogs of the page's menus ask, under another component name than the page itself. */
export const partSelectionTools: Component = {
  ...damageReportActions,
  // A conversation holds no copy that could be out of date.
  reloadAllData: (call) => void contractOf(call),
}
