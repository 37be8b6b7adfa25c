import { contractOf, type Component } from '../call.ts'

export const graphicalPartSelectionPage: Component = {
  /** The part selection has stored its work by then; the page only learns that the contract is still there. */
  save(call) {
    contractOf(call)
    // The page would show any text as the title of its notice.
    return ''
  },
}
