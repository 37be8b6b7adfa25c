import type { CaseRecord } from '../../samples/caseRecord.ts'
import { applyEdits } from '../cases/edits.ts'
import { bodyShopEdits } from './bodyShopRates.ts'

/** A device can't work out what a body shop's rates mean for the selected calculation, so it takes that along. */
export function addCalculationMappings(record: CaseRecord): void {
  const { calculations, selected } = record.calculations
  const calculation = calculations.find(({ id }) => id === selected)
  if (!calculation) return
  // The wages are in this one, and the device may give them to a calculation that has the other by then.
  const value = calculation.repair_parameters.timeUnitsOfManufacturer === true
  const timeSystem = { op: 'replace', path: 'repair_parameters/timeUnitsOfManufacturer', value } as const
  for (const party of record.participants.participants)
    for (const shop of party.bodyshop_details) {
      const choice = { bodyshop_id: party.id, bodyshop_detail_id: shop.id }
      shop.calculation_mappings = applyEdits({}, [...bodyShopEdits(record, { ...calculation, ...choice }), timeSystem])
    }
}
