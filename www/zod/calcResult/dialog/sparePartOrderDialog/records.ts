/** What the server says about an order of all parts of a calculation. Only types stand here. */

export interface DossierPart {
  cakpDvn?: number
  capmEt?: string
  cakpBenn?: string
  /** The process number leads to its drawing. */
  isInCadv?: boolean
}

export interface Dossier {
  /** Only the empty text allows sending. */
  error?: string
  /** Stands in place of the choice of a partner. */
  extCustNoFromUrl?: string
  revudadePartners?: { partnerName: string }[] | null
  /** Says of which result the parts are, where there are several. */
  origin?: string
  sparePartsData?: DossierPart[]
}

export interface DossierReceipt {
  error?: string
  title?: string
  /** The partner's. */
  responseStatus?: number | string
  partnerName?: string
  orderNumber?: string
}
