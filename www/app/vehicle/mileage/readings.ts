import type { DataRecord } from '../../entities/paths.ts'
import { readingsOf, type MileageSource } from './readingsFormula.ts'

export * from './readingsFormula.ts'

/** Message keys. */
export const sourceTitles: Record<MileageSource, string> = {
  read: 'case.state.static_line1',
  specified: 'case.state.static_line2',
  estimated: 'case.state.static_line3',
}

/** A vehicle can't be valued without a mileage. */
export const mileagePrerequisitesMissing = (casedata: { vehicle_data?: DataRecord }): boolean =>
  readingsOf(casedata.vehicle_data).length === 0
