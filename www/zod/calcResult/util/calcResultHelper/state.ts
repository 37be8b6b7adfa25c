import type { BlanketValues, ResultRow, SelectionKind } from '../../model/records.ts'

/** What a host sets. A hook is called only while it is set. */
interface RendererState {
  /** Without it no process number is a link. */
  dvnLinkFunction: ((dvn: number) => void) | null
  dvnLinkCheckFunction: ((dvn: number) => boolean) | null
  /** Without it no part number is a link. */
  partNoLinkFunction: ((row: ResultRow) => void) | null
  partNoLinkCheckFunction: ((row: ResultRow) => boolean) | null
  /** Fills the first cell of a row. Without it the tables have no such column. */
  posSelRenderer: ((cell: HTMLElement, kind: SelectionKind, row: ResultRow) => void) | null
  saveBlanketCalculation: ((amounts: BlanketValues, errors: string[]) => void) | null
  /** Takes what a host shows beside the result, once the user has chosen its type. */
  typeChosenFunction?: ((amounts: object) => void) | null
  messageTargetFunction?: ((target: string) => void) | null
  /** Inside the app, where a result shows no messages. */
  mobileMode: boolean
  isReadOnly: boolean
  /** The totals stand above the blocks too, for a host that shows them nowhere else. */
  hasTotalsFirst: boolean
  /** Chooses the blocks where a caller names none. */
  currentFilter: string | null
}

/** The renderer itself: its functions are added to this record, so that all of them see what a host sets. */
export const renderer: RendererState = {
  dvnLinkFunction: null,
  dvnLinkCheckFunction: null,
  partNoLinkFunction: null,
  partNoLinkCheckFunction: null,
  posSelRenderer: null,
  saveBlanketCalculation: null,
  mobileMode: false,
  isReadOnly: false,
  hasTotalsFirst: false,
  currentFilter: null,
}
