/** What the server tells a web page when it starts. Only types stand here, which page and server share. */

/** The name of an action of the page (see `defineActions`), and its arguments. */
export type Click = readonly [action: string, ...args: (string | number | boolean | null)[]]

/** A message key, or a text that the message table doesn't know. */
export type Caption = string

export interface MenuEntry {
  id: string
  label: Caption
  click?: Click
  isCurrent?: boolean
  submenu?: MenuRecord
}
export interface MenuRecord {
  id: string
  label?: Caption
  entries: MenuEntry[]
}

export interface FooterButton {
  id?: string
  name?: string
  classes?: string
  title: Caption
  click: Click
  /** Counts on the left only. */
  style?: string
}
export interface FooterInfos {
  product?: string
  version?: string
  dataVersion?: string
  customerNumber?: string
  login?: string
  copyRight?: string
}

export interface ChapterRecord {
  id: string
  title?: Caption
  /** Open unless false. */
  open?: boolean
}

/** What the tooltip of the E-code says: kind of vehicle, manufacturer, main type and sub type. */
export interface ECodeDetails {
  typeNames?: { fza?: string; hst?: string; ht?: string; ut?: string }
  equipments?: string[]
}

/** In the data of every page; a page's own data come on top. */
export type PageData = {
  cid: string
  title: Caption
  /** In the user's order. */
  chapters: ChapterRecord[]
  /** A page that is shown inside another one has no menu and no footer. */
  isBare: boolean
  mainMenu?: MenuRecord
  rightMenu?: MenuRecord
  leftButtons: FooterButton[]
  rightButtons: FooterButton[]
  infos?: FooterInfos
  /** The contract that is open, in a few words. */
  openContract?: { id: string; name: string; vehicle: string }
  zavEurocodeValue?: string
  tooltips?: ECodeDetails
  productVariant: string
  /** Pages ask in either spelling. */
  isReadOnly: boolean
  isReadonly: boolean
  /** Why, in the user's language. */
  readOnlyReason?: string
  /** The page's name when it ends the flow of an outside caller, else empty. */
  lastPage: string
  external: boolean
}

/** Where the site that shows the pages in a frame goes on when the user is done. */
export interface LastCallData {
  /** The address of that site's page. */
  clientLocation: string
  /** The number of the contract. */
  caktAz: string
  cid: string
}

export interface PageSettings {
  /** The user has chosen the older pages. */
  isOlder: boolean
  dateFormat: string
  /** Seconds. */
  sessionLength: number
  /** Minutes without activity after which the user is signed out. */
  totalSessionLength: number
  lastPage: string
  external: boolean
  isZelkora: boolean
  /** Only inside another site. */
  lastCallData?: LastCallData
}

export interface PageRecord extends PageSettings {
  serverBasePath: string
  cid: string
  pageComponentName: string
  /** The page's name. */
  callerViewId: string
  langID: string
  /** Names the message table. */
  languageIso: string
  localeLanguage: string
  decimalSeparator: string
  thousandsSeparator: string
  productVariant: string
  licensedCountries: Record<string, string>
  isHasVirtualKeyboard: string
  data: PageData
}
