/** Only types stand here, which page and server share. */
import type { Caption, ChapterRecord } from '../../global/pageRecord.ts'
import type { ColumnRecord } from '../../global/templates/chapterCol.ts'
import type { OptionRecord } from '../../global/templates/select.ts'
import type { OfflineEvent } from './offlineEventsFormula.ts'

export interface SettingsChapter {
  id: string
  body: { chapterCol: ColumnRecord }
}

export interface ZidAdChapterData {
  chapters: SettingsChapter[]
  settings: {
    /** The Italian edition. */
    isSolvenra: boolean
    /** The user may choose the display style. */
    isZavInternal: boolean
    isCustomerBrenna: boolean
    isZelkora: boolean
  }
}

/** They hold for the whole company, and an administrator can keep them from the other users. */
export type CustomerChapterId = 'customer_generalPanel' | 'customer_lacquerPanel' | 'customer_offLineClientPanel'

interface CountryRow {
  countryName: string
  countryCode: string
}

export interface LacquerMethodRow extends CountryRow {
  lacquerMethod: number | string
  /** Names by key. */
  lacquerMethods: Record<string, Caption>
}

export interface VatRow extends CountryRow {
  /** Of the maker's data. */
  vatCurrent: number
  vatUser?: number | string
  /** The first is shown in place of `vatCurrent`. */
  prices?: number[]
}

/** Under a chapter's id stands whether only administrators may change it. */
export interface PageSettingValues extends Partial<Record<CustomerChapterId | `offlineEvent${OfflineEvent}`, boolean>> {
  isAdmin: boolean
  lacquerMethodData: LacquerMethodRow[]
  vatData: VatRow[]
  printHeaderContent: string
  printFooterContent: string
  isHasVirtualKeyboard: boolean
  isHideVirtualKeyboardIcons: boolean
  offLineClientZelkoraUrl: string
  optionsOfflineClientPollingTime: OptionRecord[]
}

export interface SettingsPageData {
  tabs: { id: string; desc: Caption; chapters: (SettingsChapter & ChapterRecord)[] }[]
  isCommunicationClientActive: boolean
  /** The code of the country whose data are in use. */
  activeCountry?: string
  settings: PageSettingValues
}
