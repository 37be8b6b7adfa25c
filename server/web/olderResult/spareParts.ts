/*
 * Writes the record of the spare parts, or undefined for a result without part lines. Each line
 * becomes a row on the base of the shared position row, and the rows are then spread by block over
 * the main, maintenance and hail grids. Rows of the main grid that stand for a combination of
 * parts also get a subgrid with its contents. The wear is summed from the lines themselves, not
 * from the rows.
 */
import type {
  SparePartRecord,
  SparePartRow,
} from '../../../www/zod/mervalo/calculationResult/older/chapters/spareParts/records.ts'
import type { Block, CostLine } from '../../calculation/costs.ts'
import { lacksPrice } from '../../calculation/invalidProcesses.ts'
import { sumDeducted } from '../../calculation/lineDeductions.ts'
import { combinationsOf, discountNote, partLinesOf } from '../../calculation/result/positions.ts'
import { isTyre } from '../../calculation/tyres.ts'
import { positionRowOf } from './rows.ts'
import type { ResultView } from './view.ts'

export function sparePartsOf(view: ResultView): SparePartRecord | undefined {
  const { costs, money, number, say } = view
  const parts = partLinesOf(costs)
  if (parts.length === 0) return undefined
  const combinations = combinationsOf(costs, view) ?? {}
  // The key is the process number directly followed by the repair code: 1234 and E look up 1234E.
  // Without an entry the list is empty, so callers can test its length.
  const containedIn = ({ cakpDvn, cakpRc }: SparePartRow) => combinations[`${cakpDvn}${cakpRc}`]?.listData ?? []

  function rowOf(line: CostLine): SparePartRow {
    const row = positionRowOf(line, view, 'part')
    const wear = line.deductions?.find(({ kind }) => kind === 'wear')
    // Without a known price the unit price stays empty and the total says so in words, where an
    // amount of 0 would look like a part that costs nothing.
    const hasPrice = !lacksPrice(line.position, view.contract)
    return {
      ...row,
      cakpBenn: row.cakpBenn + discountNote(line, view),
      capmEt: line.partNumber,
      capmEtSearch: line.partNumber,
      cakpAnz: number(line.quantity),
      cakpBetrEinh: hasPrice ? money(line.unitPrice) : undefined,
      cakpBetrGesK: hasPrice ? money(line.parts) : say('No price', 'Preis fehlt'),
      cakpMass2: wear?.percent,
      cakpMass3: wear?.amount,
      isCakpCombination: containedIn(row).length > 0,
    }
  }
  const rowsOf = (...blocks: Block[]): SparePartRow[] => parts.filter(({ block }) => blocks.includes(block)).map(rowOf)
  const [main, maintenance, hail] = [rowsOf('common', 'goodwill'), rowsOf('maintenance'), rowsOf('hail')]
  const combined = main.filter(({ isCakpCombination }) => isCakpCombination)
  // The contents are written at 0, so the amount stands in the row of the combination alone.
  const containedRows = (row: SparePartRow) =>
    containedIn(row).map(({ processNo, description }) => ({
      cakpDvn: Number(processNo),
      cakpBenn: description,
      cakpBetrGesK: 0,
      isInCadv: true,
    }))
  // Tyres and all other parts exclude each other, so both amounts together make up the whole wear:
  // 30 on a tyre and 50 on a door give 30 and 50.
  const wearOf = (isMeant: (line: CostLine) => boolean): string => money(sumDeducted(parts.filter(isMeant), 'wear'))
  // The subgrids are keyed by the id of their row in the main grid, so the two must be made from
  // the same rows.
  return {
    ...(sumDeducted(parts, 'wear') > 0 && {
      hasWearCalculation: true,
      wearTyre: wearOf(({ position }) => isTyre(position)),
      wearComponent: wearOf(({ position }) => !isTyre(position)),
    }),
    hasSparePart: main.length > 0,
    sparePartData: main,
    hasSparePartForSubgrid: combined.length > 0,
    sparePartDataSubgrid: Object.fromEntries(combined.map((row) => [row.id, containedRows(row)])),
    hasMaintenanceSparePart: maintenance.length > 0,
    maintenanceSparePartData: maintenance,
    hasHailDamageSparePart: hail.length > 0,
    hailDamageSparePartData: hail,
  }
}
