/** What the server tells the pages around the repair calculation. Only types stand here. */

/** Without `companies` the user is signed in; with them, one has to be chosen. */
export interface SignInAnswer {
  companies?: { id: string; name: string }[]
}

export interface ContractRow {
  id: string
  name: string
  /** By which the app, too, names this calculation of its case; absent without a case. */
  calculationNumber?: number
  /** Country or edition. */
  kind: string
  vehicle: string
  plate: string
  positions: number
  /** With tax. */
  total: number
  currency: string
  /** Of the contract's country: a list can hold several. */
  separators: { decimalSeparator: string; thousandsSeparator: string }
  modified: string
  readOnlyReason?: string
}
export type ContractFilter = 'all' | 'today' | 'withCase' | 'withoutCase' | 'withoutPositions' | 'readOnly'
export type ContractListData = { favoriteFilters: ContractFilter[]; contracts: ContractRow[]; hasOlderPages: boolean }

/** Something that would have left the server. */
export interface SentItem {
  id: string
  sent: string
  /** Such as "E-mail" or the name of a portal. */
  channel: string
  recipients: string[]
  subject: string
  /** Markup from outside; the page cleans it. */
  body: string
  /** `id` is that among the store's files. */
  attachments: { id: string; filename: string }[]
}
export type OutboxData = { items: SentItem[] }

export interface Rim {
  /** Its equipment number. */
  id: number
  name: string
}

/** A line without a part that a company needs often. */
export interface PredefinedPosition {
  desc: string
  rc: 'A' | 'I' | 'L'
  /** Hours. */
  time: number
  /** The paint material of one that is painted. */
  priceLacquer?: number
}

/** The contract that the other site shows. */
export type OutsideData = { contractId: string; contractName: string }

export interface EquipmentItem {
  id: number
  name: string
  isFitted?: boolean
  /** Of a package. */
  holds?: EquipmentItem[]
}

export interface EquipmentGroup {
  /** Also that of its chapter. */
  id: string
  /** How many of its items the user can choose. */
  choice: 'none' | 'one' | 'any'
  items: EquipmentItem[]
}
export type EquipmentData = { groups: EquipmentGroup[] }

/** How a calculation is printed. */
export interface PrintLayout {
  key: string
  name: string
  withPartNumbers: boolean
}

export interface LayoutAdminData {
  printProducts: { lnr: number; name: string; isPreset: boolean }[]
  printLayouts: PrintLayout[]
}
