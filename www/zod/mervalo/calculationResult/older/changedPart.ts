/** The part whose number or price the user has changed, so that it can be found again after the recalculation. */
import type { SparePartRow } from './chapters/spareParts/records.ts'
import { formatters } from './formatters.ts'
import { resultGridOf, rowElementId } from './resultGrid.ts'

interface ChangedPart {
  /** The id of the row's element. */
  currRowId: string
}

let changed: ChangedPart | undefined

/** An empty part number leaves the old one. */
export function fillChangedValues(
  rowIndex: number | string,
  partNumber: string | null | undefined,
  price: number | string | null | undefined,
  tableId = 'tblSparePartMain',
): void {
  const [grid, index] = [resultGridOf<SparePartRow>(tableId), Number(rowIndex)]
  const row = grid?.rows[index]
  if (!grid || !row) return
  const { decimalSeparator, thousandsSeparator } = zavInstance
  const amount = formatters.numberFormatterOutTable(price, 2, decimalSeparator, thousandsSeparator)
  grid.setRow(index, { ...row, capmEt: partNumber || row.capmEt, cakpBetrEinh: amount || row.cakpBetrEinh })
  changed = { currRowId: rowElementId(tableId, row, index) }
}

export const getSparePartInfoByPartNumberChanged = (): ChangedPart | undefined => changed

/** What the chapters above the parts take. */
const heights = { pnlContract: 200, pnlVehicle: 150, pnlInsurance: 300, pnlEquipment: 20 }

export function pointOut(part: ChangedPart): void {
  if (changed === part) changed = undefined
  const above = Object.entries(heights).filter(([id]) => document.getElementById(id))
  scrollTo({ top: above.reduce((top, [, height]) => top + height, 500) })
  const row = document.getElementById(part.currRowId)
  // Those heights are a guess, and the list of parts may be long.
  row?.scrollIntoView({ block: 'nearest' })
  row?.classList.add('ui-state-highlight')
  setTimeout(() => row?.classList.remove('ui-state-highlight'), 3000)
}
