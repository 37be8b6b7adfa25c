/*
 * Turns the server's answer, in which each position holds its alternatives, into one flat list of
 * table rows. Originals and alternatives share one row type: `kind` tells them apart and `rowNo`
 * ties them together. `rowNo` is the index in the answer, so numbers are left out where a position
 * is skipped. Much of the answer may be null or absent, and the function settles that before a row
 * is made.
 */
import type { Maybe } from '../../../model/records.ts'

export type Availability = 'Available' | 'In order' | 'Unavailable'

interface Part {
  description?: Maybe<string>
  quality?: Maybe<string>
  availability?: Maybe<Availability>
}

export interface AlternativePosition extends Part {
  partID: string | number
  alternativePartNumber: string
  manufacturer?: Maybe<string>
  distributor?: Maybe<string>
  unitPrice?: Maybe<number>
  /** By the server itself. */
  selected?: boolean
  userSelected?: boolean
}

export interface AssessmentPosition extends Part {
  positionOrder?: number
  dvn?: Maybe<number>
  partNumber: string
  price?: Maybe<number>
  alternativePositions?: Maybe<Maybe<AlternativePosition>[]>
}

export interface AlternativesAnswer {
  assessmentPositions?: Maybe<Maybe<AssessmentPosition>[]>
}

/** The chosen alternatives, by the number of the maker's part. */
export type Selection = Record<string, AlternativePosition['partID']>

export const kinds = { original: 0, alternative: 1 } as const

/**
 * `savings` and `originalPartID` are set on alternatives, `noAlternatives` on originals.
 */
export interface PartRow extends Part, Partial<Omit<AlternativePosition, 'alternativePartNumber' | 'unitPrice'>> {
  kind: (typeof kinds)[keyof typeof kinds]
  /** The same for a part and its alternatives. */
  rowNo: number
  dvn?: Maybe<number>
  partNumber: string
  price: number
  savings?: number
  originalPartID?: string
  noAlternatives?: boolean
}

/** Each part that has a price, followed by its alternatives. */
export function normalizePositions(positions: AlternativesAnswer['assessmentPositions']): PartRow[] {
  return (positions ?? []).flatMap((position, rowNo): PartRow[] => {
    // A price of 0 drops the position just as a missing one does, together with its alternatives.
    if (!position?.price) return []
    const { dvn, partNumber, description, quality, availability, price, alternativePositions } = position
    // Savings are measured against the original: at a price of 100, an alternative for 80 saves 20
    // and one for 120 gives -20.
    const alternatives = (alternativePositions ?? [])
      .flatMap((alternative) => alternative ?? [])
      .map(({ alternativePartNumber, unitPrice, ...alternative }) => ({
        ...alternative,
        kind: kinds.alternative,
        rowNo,
        partNumber: alternativePartNumber,
        price: unitPrice ?? 0,
        savings: price - (unitPrice ?? 0),
        originalPartID: partNumber,
      }))
    const original = { kind: kinds.original, rowNo, dvn, partNumber, description, quality, availability, price }
    // The original counts as selected unless the server has marked an alternative. A null or
    // absent list gives `noAlternatives`; an empty one does not.
    const marks = alternativePositions
      ? { selected: !alternatives.some(({ selected }) => selected) }
      : { noAlternatives: true }
    return [{ ...original, manufacturer: 'OEM', ...marks }, ...alternatives]
  })
}
