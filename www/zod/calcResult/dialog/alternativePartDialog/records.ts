/** What the server tells of other parts. Only types stand here. */
export interface Alternative {
  partNo?: string | null
  desc?: string | null
  /** A text has "." as its decimal point. */
  price?: number | string | null
}

export interface PartData {
  defaultPartNo: string | null
  defaultDesc: string | null
  defaultPrice: number | null
  partsData: Alternative[]
}

export interface SearchHit {
  etn?: string | null
  desc?: string | null
  prices?: number[] | null
}
