/*
 * Turns the additional costs of a calculation into the rows of their chapter on the older result
 * page. Cost lines with an additional amount are split into maintenance and the rest, and the flat
 * amounts follow the rest as rows with just a name and a sum. With neither lines nor flat amounts
 * there is no chapter.
 */
import type {
  AdditionalCostRow,
  AdditionalCostsRecord,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/records.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { discountNote } from '../../calculation/result/positions.ts'
import { positionRowOf, unlessEmpty } from './rows.ts'
import { flatAmountsOn } from './surcharges.ts'
import type { ResultView } from './view.ts'

export function additionalCostsOf(view: ResultView): AdditionalCostsRecord | undefined {
  const { costs, money, number } = view
  // Starts from the row common to all positions and overrides what differs here.
  function rowOf(line: CostLine): AdditionalCostRow {
    const row = positionRowOf(line, view, 'additional')
    return {
      ...row,
      cakpBenn: row.cakpBenn + discountNote(line, view),
      capmEt: line.partNumber,
      cakpAnz: number(line.quantity),
      // The amount of an outside firm may be its work alone.
      cakpBetrEinh: line.unitPrice ? money(line.unitPrice) : undefined,
      cakpBetrGes: money(line.additional),
    }
  }
  // Negative amounts stay in; only zero drops out.
  const lines = costs.lines.filter(({ additional }) => additional !== 0)
  const { maintenance = [], other = [] } = Object.groupBy(lines, ({ block }) =>
    block === 'maintenance' ? block : 'other',
  )
  const flat = flatAmountsOn(view, 'additional').map(({ name, amount }) => ({ cakpBenn: name, cakpBetrGes: amount }))
  if (lines.length + flat.length === 0) return undefined
  return {
    additionalCostsData: unlessEmpty([...other.map(rowOf), ...flat]),
    maintenanceAdditionalCostsData: unlessEmpty(maintenance.map(rowOf)),
  }
}
