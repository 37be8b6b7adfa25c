/*
 * Turns the equipment entries of a result into two chapter records: the equipment split by type,
 * and the vehicle's record with two flags taken from the same entries. Without entries the first
 * record is left out, while the second is still made, with both flags false.
 */
import type { EquipmentRow } from '../../../www/zod/mervalo/calculationResult/older/chapters/records.ts'
import type { ChapterRecords } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { equipmentListOf } from '../../calculation/result/equipment.ts'
import { vehicleRecordOf } from '../contactRecords.ts'
import type { ResultView } from './view.ts'

export function equipmentRecordOf(view: ResultView): ChapterRecords['equipment'] {
  const entries = equipmentListOf(view)
  if (entries.length === 0) return undefined
  // Entries of a type other than S or X appear in neither list. A type without entries gives
  // undefined, not an empty list.
  function listOf(type: string): EquipmentRow[] | undefined {
    const rows = entries.filter((entry) => entry.type === type).map(({ av, desc }) => ({ caavAv: av, desc }))
    return rows.length > 0 ? rows : undefined
  }
  return {
    standardOrOptional: 'vehicleRepair.lbl.calculationResultPageStandardEquipment',
    listStandardEquipments: listOf('S'),
    listSpecialEquipments: listOf('X'),
  }
}

/** The vehicle's record also says where its equipment comes from. */
export function vehicleWithOriginOf(view: ResultView): ChapterRecords['vehicle'] {
  const entries = equipmentListOf(view)
  return {
    ...vehicleRecordOf(view),
    showTipZavEquipments: entries.some(({ manChange }) => manChange),
    isVinRequest: entries.some(({ vin }) => vin),
  }
}
