export interface FoundPart {
  /** Part number. */
  etn: string
  /** Make. */
  merk?: string
  desc?: string
  stnr?: string
  price?: number | null
  /** The first one holds over `price`. */
  prices?: number[]
}

/** A position as it is after a change. */
export interface ChangedPrice {
  etn: string
  price: number
}
