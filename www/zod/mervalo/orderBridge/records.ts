/** What the parts basket and its server tell each other. Only types stand here. */

export interface BasketPartner {
  shopName: string
  url: string
  active?: string | boolean
}

export interface BasketPart {
  /** The process number. */
  workPosition?: number
  isInCadv?: boolean
  partNumber?: string
  description?: string
  quantity?: number | string
  listPrice?: number | string
  isSelected?: boolean
  /** These two come from the partner. */
  onStock?: boolean | string
  pricePerUnit?: number | string
}

export interface Basket {
  error?: string
  /** Where the server names it, it counts before the one that the page remembers. */
  mode?: number
  partners?: BasketPartner[]
  /** Says of which result the parts are, where there are several. */
  origin?: string
  /** What is to be ordered. */
  partsItems?: BasketPart[]
  /** What the partner has answered. */
  linkPartsData?: BasketPart[]
  /** It is there while the order is with the partner. */
  accessToken?: string
  isReadonly?: boolean
  isReadOnly?: boolean
}

export interface StageReply {
  /** An empty record is none. */
  error?: string | object | null
  accessToken?: string
  mode?: number
  completedOrder?: { partsItems?: BasketPart[] }
  canCalculate?: boolean
  /** What the user should know although it has worked. */
  note?: string
}
