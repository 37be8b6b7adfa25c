/** The error texts of all fields that are stored together; null while nobody collects them. */
let errors: string[] | null = null

export const collectedErrors = (): string[] | null => errors

export function startBatchValidation(): void {
  errors = []
}

/** The errors since the start; empty when every input was valid. */
export function endBatchValidation(): string[] {
  const collected = errors ?? []
  errors = null
  return collected
}
