/** The goodwill panel sets the paint material of the whole calculation while the dialog is still open. */
import { use } from '../../../modules.ts'
import { activityRelatedData, type LacquerFactor } from '../../model/activityRelatedData.ts'

const members = ['calculationType', 'materialMode', 'materialOpelManufStxPrice', 'beforeGoodwill'] as const
let before: Partial<LacquerFactor> | null = null

const current = (): Partial<LacquerFactor> =>
  structuredClone(
    Object.fromEntries(members.map((name) => [name, activityRelatedData.ManufacturerLacquerFactor?.[name]])),
  )

export function rememberCostRates(): void {
  before ??= current()
}

/** What was set is confirmed with the dialog. */
export function keepCostRates(): void {
  before = null
}

export function restoreCostRates(): void {
  const former = before
  before = null
  const factor = activityRelatedData.ManufacturerLacquerFactor
  if (!former || !factor || JSON.stringify(former) === JSON.stringify(current())) return
  Object.assign(factor, former)
  use('zod.controller.mainEventController').activityRelatedDataModified()
}
