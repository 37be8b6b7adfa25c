import { contractOf, type Component } from '../call.ts'

export const calculationResultRemoteHelper: Component = {
  /** Tells which type of result the user looks at. Every answer holds all types, so there is nothing to keep. */
  changeCalcTypeByName(call) {
    contractOf(call)
    return {}
  },
}
