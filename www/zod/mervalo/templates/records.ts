import type { Markup } from '../../global/markup.ts'
import type { OptionRecord } from '../../global/templates.ts'

type Text = string | null

/** A page's message function. It gives its texts ready for display: encoded, or as markup. */
export type MessageFunction = (key: string) => string | Markup

export interface ContactNumbers {
  cpkkTelPrivat?: Text
  cpkkTelGesch?: Text
  cpkkTelMobil?: Text
  cpkkTelFax?: Text
  cpkkEMail?: Text
}

/** A party that is only shown. All members are markup, in which the server has encoded what users typed. */
export interface ContactOutput extends ContactNumbers {
  /** The whole address. */
  format?: Text
}

export interface ContactPerson extends ContactNumbers {
  /** The address types. */
  cpkkAnrede?: OptionRecord[]
  cpkkFirma?: Text
  cpkkNameLang?: Text
  /** For an insurer, these two are the additions to its address. */
  cpkkVorname?: Text
  cpkkName?: Text
}

/** A party that can be edited. Its texts are plain. */
export interface ContactRecord {
  zavrcpkk: ContactPerson
  /** The key of the address type, such as "titleMr", "titleMrs" or "titleCompany". */
  titleCpkk?: Text
  titlePrint?: Text
  titlesPrint: Partial<Record<'company' | 'personMr' | 'personMrs', string[]>>
  clientNumber?: Text
  countryItems?: OptionRecord[]
  cbPOBox?: boolean
  cpanStrasse?: Text
  cpanStrNr?: Text
  cpanZusatz?: Text
  cpanPostfach?: Text
  cpanPlzStr?: Text
  cpanPlzPostf?: Text
  cpanOrt?: Text
  cpanOrtPostf?: Text
  registrationNumber?: Text
  /** The question of input tax is then asked by a select of `rbsPreTaxAuthorized`. */
  isVvdEvent?: boolean
  rbsPreTaxAuthorized?: OptionRecord[]
  /** "1" is yes, "2" no. */
  rbsPreTaxAuthorizedFor?: Text
  causerPassport?: Text
  causerPts?: Text
  causerPolis?: Text
}

export interface ContactParams {
  showRegistrationNumber?: boolean
  /** A message key. With it the panel has a heading and a search button. */
  title?: string
}

type TitlesByPrefix = Record<string, string[] | undefined>

/** What a page with editable panels must have. */
export interface ContactPanelHost {
  titlesCompany: TitlesByPrefix
  titlesPersonMr: TitlesByPrefix
  titlesPersonMrs: TitlesByPrefix
  onChangeTitle(prefix: string, selection: string, isManual: boolean, lastValue?: string): void
  onClickPOBox(prefix: string, checkbox: HTMLInputElement | null): void
  onChangeAddressCountry(prefix: string, country: string): void
  cbOnChangeDispatcher(): void
  /** Needed for panels with a heading only. */
  doSearchAddress(prefix: string): void
}
