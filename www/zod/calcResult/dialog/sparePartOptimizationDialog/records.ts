/** What the optimisation of parts and its server tell each other. Only types stand here. */

/** Names by id. */
export type Profiles = Record<string, string>

export interface AlternativePart {
  partID: string | number
  amNumber?: string
  description?: string
  manufacturer?: string
  distributor?: string
  unitPrice?: number
  quality?: string
  /** The server's own choice. */
  selected?: boolean
  /** The user chose it the last time. */
  isUsersChoice?: boolean
  /** The code of the reason why the profile doesn't choose it. */
  suppressed?: string
  /** Its number supersedes another. */
  changed?: boolean
  partPicture?: string
  spDate?: string
  dataSource?: string
}

/** A part of the vehicle's maker. */
export interface OePart {
  oePart: string
  price?: number
  amount?: number
  dvn?: number
  description?: string
  /** The user kept it the last time. */
  isUsersChoice?: boolean
  amParts?: AlternativePart[]
}

export interface SpoParts {
  parts?: OePart[]
}

/** The maker's part or an alternative to it. */
export interface SpoRow extends Omit<OePart, 'amParts'>, Partial<AlternativePart> {
  oe?: 1
  /** The same for a part and its alternatives. */
  rid: number
  savings?: number
}

export interface SpoRows {
  parts: SpoRow[]
}

/** The chosen alternative by the maker's part number. */
export type SpoSelection = Record<string, string | number>
