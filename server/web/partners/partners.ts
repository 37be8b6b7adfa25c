/** The two dealers that parts can be ordered from. Names and prices are made up. */

export interface Partner {
  id: number
  name: string
  url: string
  /** Of the list price: what it asks. */
  share: number
  /** It takes an order as a spreadsheet, and answers in the same. */
  byFile: boolean
}

export const partners: readonly Partner[] = [
  { id: 1, name: 'Teilehaus Elbmarsch', url: 'https://teilehaus-elbmarsch.example', share: 0.92, byFile: false },
  { id: 2, name: 'Karosserieteile Oltmann', url: 'https://oltmann-teile.example', share: 0.88, byFile: true },
]

export const partnerWithId = (id: unknown): Partner | undefined => partners.find((partner) => partner.id === id)

/** By its place in the list, as a request names it. */
export const partnerAt = (place: string | null): Partner | undefined => (place ? partners[Number(place)] : undefined)
