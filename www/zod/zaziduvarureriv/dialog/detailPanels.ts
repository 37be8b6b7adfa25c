/** The panels that dialogs for repair positions show. They draw themselves at once, so their modules are loaded with the dialog. */
import { reportFailure } from '../../global/reportFailure.ts'
import { loadAll, loaded, type DetailPanelName } from '../../modules.ts'

/** What the panel of a position from a list may change, and how its price is stored; all have a meaning when absent. */
export interface SimpleDetailOptions {
  savedPrice?: 'unit' | 'total'
  multiplyWork?: boolean
  /** Per unit, for a position that has none. */
  time?: number
  amountMandatory?: boolean
  totalPriceEdit?: boolean
  totalTimeEdit?: boolean
}

const idOf = <Name extends DetailPanelName>(name: Name) => `zod.presenter.positionDetails.${name}` as const

/** Absent until it is loaded. */
export const findPanel = <Name extends DetailPanelName>(name: Name) => loaded(idOf(name))

/** Goes on at once when the panels are there; else `wait` runs first. */
export function withPanels(names: readonly DetailPanelName[], go: () => void, wait: () => void): void {
  const missing = names.map(idOf).filter((id) => !loaded(id))
  if (missing.length === 0) return go()
  wait()
  loadAll(missing).then(go).catch(reportFailure)
}
