import type { LocaleSettings } from '../../fields/dateFormats.ts'
import type { KeptDraft } from '../../fields/keptDraft.ts'
import type { CaseSalvage } from '../entities/caseSalvage.ts'
import type { SalvageMarket } from '../entities/salvageMarket.ts'
import type { SalvageMarketBid } from '../entities/salvageMarketBid.ts'
import type { BidRecord, SalvageRecord } from '../records.ts'

export interface BidDialogParameters {
  /** A new bid or a copy; the dialog edits it. */
  bid: SalvageMarketBid
  salvage: CaseSalvage
  salvageData: SalvageRecord
  locale?: LocaleSettings
  currency: string
  /** The tick as the user had set it, when the dialog opens again after a failed save. */
  favorite?: boolean
  kept: KeptDraft<BidDraft>
}
export interface BidDraft {
  members: BidRecord
  favorite: boolean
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
  /** The editor keeps the body itself. */
  kept: KeptDraft<MailHead>
}
export type MailHead = Record<'cc' | 'bcc' | 'subject', string>
export type EnteredMail = MailHead & { body: string }

/** What the tab needs of its screen. */
export interface SalvageSteps {
  askForBid: (parameters: BidDialogParameters) => Promise<EnteredBid | undefined>
  askForMail: (parameters: MailDialogParameters) => Promise<EnteredMail | undefined>
  /** Waits for the saves of the fields, and tells whether the server has all of them. */
  areEntriesSaved: () => Promise<boolean>
}
