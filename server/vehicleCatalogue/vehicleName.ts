import { joined } from '../joined.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'

/** As a case names its vehicle. */
export const vehicleName = ({ vehicle_data: vehicle }: CaseRecord): string =>
  joined([vehicle.vehicle_manufacturer, vehicle.vehicle_model, vehicle.vehicle_submodel])
