import type { LocaleSettings } from '../../fields/dateFormats.ts'
import type { CaseSalvage } from '../entities/caseSalvage.ts'
import type { SalvageMarket } from '../entities/salvageMarket.ts'
import type { SalvageMarketBid } from '../entities/salvageMarketBid.ts'
import type { SalvageRecord } from '../records.ts'

export interface BidDialogParameters {
  /** A new bid or a copy; the dialog edits it. */
  bid: SalvageMarketBid
  salvage: CaseSalvage
  salvageData: SalvageRecord
  locale?: LocaleSettings
  currency: string
  /** The tick as the user had set it, when the dialog opens again after a failed save. */
  favorite?: boolean
}
export interface EnteredBid {
  bid: SalvageMarketBid
  favorite: boolean
}

export interface MailDialogParameters {
  regionalMarket: SalvageMarket
  salvageData: SalvageRecord
  /** Stores the body at once; rejects when that fails. */
  saveFn: (body: string) => Promise<unknown>
}
export type EnteredMail = Record<'cc' | 'bcc' | 'subject' | 'body', string>

/** What the tab needs of its screen. */
export interface SalvageSteps {
  askForBid: (parameters: BidDialogParameters) => Promise<EnteredBid | undefined>
  askForMail: (parameters: MailDialogParameters) => Promise<EnteredMail | undefined>
  /** Waits for the saves of the fields, and tells whether the server has all of them. */
  areEntriesSaved: () => Promise<boolean>
}
