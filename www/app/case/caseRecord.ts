import type { Doubt } from '../calculation/doubts.ts'
import type { CaseData } from '../entities/case.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { TaxedCase } from '../results/taxationFormula.ts'
import type { Inspection } from './caseService/vehicle.ts'
import type { WorkflowVisibilityItemCollection } from './workflowItems.ts'

/** The dates of a case by section. An unreadable one is an invalid date; null stands for none. */
export interface CaseDates<Value> {
  admin_data: {
    creation_date: Value
    case_last_modification_date: Value
    claim_date?: Value
    case_date_of_order?: Value
  }
  vehicle_data: { vehicle_last_modification_date: Value; vehicle_first_registration: Value | null }
  participants: { participants_last_modification_date: Value }
  calculations: { last_modification_date: Value }
  valuation: { last_modification_date: Value | null }
  media: { last_modification_date: Value | null }
}

interface AdminData extends DataRecord {
  case_no?: string
  office?: string
  assessor?: string
  assessor_id?: string | null
  claim_date?: Date | string | null
  case_date_of_order?: Date | string | null
  claim_date_usertime?: boolean
  case_date_of_order_usertime?: boolean
  claim_number?: string
  case_comment?: string
}

interface VehicleData extends DataRecord {
  vehicle_vin: string
  vehicle_foto: string
  vehicle_plate_number?: string
  vehicle_manufacturer?: string
  vehicle_model?: string
  vehicle_submodel?: string
  vehicle_inspection?: Inspection[]
  vehicle_mileage_read?: number | null
  vehicle_mileage_specified?: number | null
  vehicle_mileage_estimated?: number | null
}

/** A case as all pages read it, after `CaseService.format`. Members that are not named here are as the server sent them. */
export interface CaseRecord extends CaseData {
  id: string
  client_id?: string
  locale?: DataRecord
  office_id?: string
  workflow_id?: string
  case_state?: string
  case_state_value?: string
  calculation_values_source?: string
  admin_data: AdminData
  vehicle_data: VehicleData
  participants: DataRecord
  calculations: DataRecord & { selected?: string | null }
  valuation?: DataRecord
  media?: DataRecord
  result?: Partial<Record<'calculation' | 'valuation' | 'vehicle', DataRecord>>
  /** What speaks against members of the result: those that the valuation has found, or that were looked up. */
  doubts?: Doubt[]
  /** Figures of the results that the user has had looked up, as they were found. */
  /** What somebody has entered of the results. All else was worked out. */
  entered?: DataRecord
  /** Which of net and gross was typed, so that the other one follows. */
  entered_amounts?: TaxedCase['entered_amounts']
  pages?: WorkflowVisibilityItemCollection

  dates: CaseDates<Date>
  /** The same dates as they are shown, and the age of the case in words. */
  formatted: CaseDates<string> & { admin_data: { estimated_time: string } }
  /** The VIN sign by sign, empty texts to its full length. */
  vin: string[]
  vinCheckDigit: string
}
