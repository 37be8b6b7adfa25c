/** An order of parts as page and server both know it. */

/** What can be done with an order next. */
export const actionModes = { send: 0, takeBack: 1, calculate: 2, delete: 3, checkStatus: 4, unknown: 9999 } as const

export const statuses = { NEW: 0, COMPLETED: 1, TRANSFERRED: 2 } as const

export const isVin = (text: string): boolean => /^[\dA-HJ-NPR-Z]{17}$/.test(text)

export interface OrderPartner {
  value: number
  desc: string
  /** The order goes out as a spreadsheet, and the answer comes back as one. */
  useFile?: boolean
  consentRequired?: boolean
}

export interface OrderItem {
  partNumber: string
  dvn?: number
  description?: string
  quantity?: number | string
  listPrice?: number | string
  isSelected?: boolean
  status?: string
  /** The process number leads to its drawing. */
  isInCadv?: boolean
}

export interface ZavOrderData {
  id: number
  orderNumber?: string
  /** None before it is sent. `desc` is a message key. */
  status?: { value: number; desc: string } | null
  mode?: { value: number }
  partner?: OrderPartner | null
  entered?: string
  changed?: string
  /** What the partner knows it by. */
  externalId?: string
  numberOfItems?: number
  totalSum?: number | string
  vin?: string
  isReadonly?: boolean
  /** Says of which result the parts are, where there are several. */
  origin?: string
  orderItems?: OrderItem[]
  /** A spreadsheet in Base64. */
  dataFile?: string
}

export interface OrdersReply {
  orders?: ZavOrderData[] | null
  partners?: OrderPartner[] | null
  /** What is on order in vain. */
  origin?: string
}

export interface ActionReply {
  zavOrderData?: ZavOrderData
  /** Of an order that was sent: what is on order in vain by now, such as a part that it replaces. */
  origin?: string
  /** A message key or a text. */
  error?: string
  canCalculate?: boolean
  /** What the user should know although it has worked. */
  note?: string
}
