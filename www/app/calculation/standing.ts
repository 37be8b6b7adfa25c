/** What bears on whether the amounts on the page still hold. */
export interface Standing {
  hasResult: boolean
  identificationRequired: boolean
  /** Damage was marked after the calculation. */
  isResultOutdated: boolean
  /** Marked damage waits on the device. */
  isUnsent: boolean
  haveRatesChanged: boolean
  /** Parts on the sketch that could not be saved. */
  unsavedParts: number
}

export const isOutdated = ({ isResultOutdated, isUnsent, haveRatesChanged }: Standing): boolean =>
  isResultOutdated || isUnsent || haveRatesChanged

/** Message key of what the user can do about amounts that are missing or no longer hold. Unsent damage has a notice of its own. */
export function adviceOn(standing: Standing): string | undefined {
  const { hasResult, isResultOutdated, unsavedParts } = standing
  if (standing.identificationRequired) return 'calculation.notIdentified'
  if (standing.isUnsent) return undefined
  if (standing.haveRatesChanged) return 'calculation.ratesChanged'
  if (hasResult) return isResultOutdated ? 'calculation.outdated' : undefined
  return `calculation.notCalculated.${isResultOutdated && unsavedParts === 0 ? 'Marked' : 'Text'}`
}
