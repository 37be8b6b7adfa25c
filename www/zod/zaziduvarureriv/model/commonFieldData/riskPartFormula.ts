/** Work that only counts if a part turns out to be damaged may include the new part. Nobody has to say so, and then this holds. */
import type { Maybe } from '../records.ts'

/** `codes` are those of the other work that is wanted for the part. */
export function includesPart(withPart: Maybe<boolean>, codes: readonly string[]): boolean {
  if (codes.includes('E')) return false
  return withPart ?? !['I', '/'].some((code) => codes.includes(code))
}
