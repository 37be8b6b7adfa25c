/** An order that waits to become a case. Its members are the columns of the inbox and the lines of its preview. */
export interface InboxOrder {
  id: string
  client_id: string
  /** Only this colleague sees the order once it was forwarded. */
  assignee?: string
  order_state: 'RECEIVED' | 'REVOKED'
  provider: string
  order_date: string
  order_no: string
  customer: string
  plate_number: string
  /**
   * An empty string when no VIN is given, as in the revoked order; the member itself is required.
   */
  vin: string
  claim_type_gdv: string
  inspection_location: string
  insurance: string
  claim_number: string
  phone: string
  memo: string
}

/**
 * Counts back in steps of exactly 24 hours and gives the time in UTC, so the local clock time can
 * differ by an hour across a daylight saving change.
 */
const daysAgo = (days: number): string => new Date(Date.now() - days * 86_400_000).toISOString()

/**
 * The dates are worked out once, when the module loads. On a server that keeps running, the order
 * dated zero days ago therefore grows older, and later calls of createInboxOrders repeat the same
 * dates.
 */
const orders: Omit<InboxOrder, 'id' | 'client_id'>[] = [
  {
    order_state: 'RECEIVED',
    provider: 'nvubiduf4A',
    order_date: daysAgo(0),
    order_no: 'DO-558201',
    customer: 'Marlene Struck',
    plate_number: 'HH-MS 821',
    vin: 'WNVAL15C3P2111821',
    claim_type_gdv: 'Third-party liability',
    inspection_location: 'Eppendorfer Weg 60, 20259 Hamburg',
    insurance: 'Hafenstern Versicherung',
    claim_number: 'HS-26-118377',
    phone: '+49 176 04069 821',
    memo: 'Heckklappe eingedrückt. Das Auto steht ab 15 Uhr beim Halter; bitte vorher anrufen.',
  },
  {
    order_state: 'RECEIVED',
    provider: 'nvubiduf4A',
    order_date: daysAgo(1),
    order_no: 'DO-558114',
    customer: 'Nordheide Pflegedienst gGmbH',
    plate_number: 'WL-NP 12',
    vin: 'TSRLM15E5P4450012',
    claim_type_gdv: 'Comprehensive',
    inspection_location: 'Karosserie Hahn, Gewerbering 18, 22525 Hamburg',
    insurance: 'Seeadler Direkt',
    claim_number: 'SD-9941-02',
    phone: '+49 4171 5550 12',
    memo: '',
  },
  {
    order_state: 'REVOKED',
    provider: 'nvubiduf4A',
    order_date: daysAgo(3),
    order_no: 'DO-557930',
    customer: 'Lars Ohlsen',
    plate_number: 'PI-LO 404',
    vin: '',
    claim_type_gdv: 'Partial cover',
    inspection_location: 'Pinneberg',
    insurance: 'Birkental VVaG',
    claim_number: 'BK-2026-0040209',
    phone: '',
    memo: 'Von der Versicherung zurückgezogen: Der Kunde lässt das Auto auf eigene Kosten reparieren.',
  },
]

/**
 * Each call makes new objects, so changing a returned order leaves the templates as they were. The
 * id ends in the position counted from 1 and padded to twelve digits, so the first ends in
 * 000000000001 and stays the same from call to call.
 */
export const createInboxOrders = (): InboxOrder[] =>
  orders.map((order, index) => ({
    ...order,
    id: `5a3c0de0-0007-4000-8000-${String(index + 1).padStart(12, '0')}`,
    client_id: 'nordlicht',
  }))
