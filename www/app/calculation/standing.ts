/** What is known of a calculation. */
export interface Standing {
  hasResult: boolean
  identificationRequired: boolean
  /** Damage was marked that no amounts include. */
  isMarked: boolean
  /** It waits on the device, and has a notice of its own. */
  isUnsent: boolean
  /** Parts on the sketch that could not be saved. */
  unsavedParts: number
}

/** Message key of what the user has to do before there are amounts for the vehicle. */
export function adviceOn({ hasResult, isMarked, isUnsent, ...standing }: Standing): string | undefined {
  if (standing.identificationRequired) return 'calculation.notIdentified'
  if (hasResult || isUnsent) return undefined
  return `calculation.notCalculated.${isMarked && standing.unsavedParts === 0 ? 'Marked' : 'Text'}`
}
