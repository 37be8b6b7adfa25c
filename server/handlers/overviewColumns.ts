/*
 * Defines how each column of the case lists gets its label, type and text from a case record. The
 * lists look columns up by id, call valueOf for a cell, and use isSearched to decide where free
 * text is looked for and emphasised. A helper builds every column, so all of them treat empty
 * values alike. Some values depend on the call as well, such as the wording of a state or the lock
 * of a case.
 */
import { languageOf, type Call } from '../handler.ts'
import { partyIn } from '../contracts/fromCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { caseStateOf } from '../samples/caseStates.ts'
import { lockDataOf } from './cases/locks.ts'

/**
 * A column's contract with the lists. Cells are text or null whatever the type says.
 */
export interface Column {
  /**
   * Empty for columns that carry data without a heading, such as the lock's user.
   */
  label: string
  /**
   * The type only tells the reader how to understand the text: a list of inspection dates is still
   * sent as one JSON string.
   */
  type: 'class java.lang.String' | 'class java.util.Date' | 'interface java.util.List'
  /** Typed text is looked for here. */
  isSearched?: boolean
  /**
   * Null stands for a cell without content, never an empty string.
   */
  valueOf(record: CaseRecord, call: Call): string | null
}

/**
 * Wraps a getter that may return anything. Options are spread after the default type, so a column
 * is text unless it says otherwise.
 */
const column = (
  label: string,
  valueOf: (record: CaseRecord, call: Call) => unknown,
  options: Partial<Pick<Column, 'type' | 'isSearched'>> = {},
): Column => ({
  label,
  type: 'class java.lang.String',
  ...options,
  valueOf: (record, call) => {
    const value = valueOf(record, call)
    // Only undefined, null and the empty string become null. A plain falsy test would also lose
    // false and 0: a case without notes must give "false", not an empty cell.
    return value === undefined || value === null || value === '' ? null : String(value)
  },
})
/**
 * Columns without this option can still be searched by a tag that names them, but free text passes
 * them by.
 */
const searched = { isSearched: true }
/**
 * The const assertion keeps the literal type; as a plain string it would not fit the union that
 * Column allows.
 */
const date = { type: 'class java.util.Date' } as const

/** Everything that the case lists can show, by the id of its column. */
export const overviewColumns: Record<string, Column> = {
  case_no: column('Case', ({ admin_data }) => admin_data.case_no, searched),
  case_state: column(
    'State',
    ({ case_state, case_state_value }, call) =>
      caseStateOf(case_state, languageOf(call))?.state_value ?? case_state_value,
  ),
  assessor: column('Assessor', ({ admin_data }) => admin_data.assessor, searched),
  office: column('Office', ({ admin_data }) => admin_data.office),
  claim_number: column('Claim number', ({ admin_data }) => admin_data.claim_number, searched),
  claim_type: column('Claim type', ({ admin_data }) => admin_data.claim_type),
  claim_date: column('Claim date', ({ admin_data }) => admin_data.claim_date, date),
  creation_date: column('Created', ({ admin_data }) => admin_data.creation_date, date),
  case_date_of_order: column('Ordered', ({ admin_data }) => admin_data.case_date_of_order, date),
  case_date_of_order_usertime: column('', ({ admin_data }) => admin_data.case_date_of_order_usertime ?? false),
  vehicle_plate_number: column('Plate', ({ vehicle_data }) => vehicle_data.vehicle_plate_number, searched),
  vehicle_vin: column('VIN', ({ vehicle_data }) => vehicle_data.vehicle_vin, searched),
  vehicle_type: column('Vehicle type', ({ vehicle_data }) => vehicle_data.vehicle_type),
  vehicle_manufacturer: column('Make', ({ vehicle_data }) => vehicle_data.vehicle_manufacturer, searched),
  vehicle_model: column('Model', ({ vehicle_data }) => vehicle_data.vehicle_model, searched),
  vehicle_submodel: column('Version', ({ vehicle_data }) => vehicle_data.vehicle_submodel),
  vehicle_foto: column('Photo', ({ vehicle_data }) => vehicle_data.vehicle_foto),
  vehicle_owner: column('Owner', (record) => partyIn(record, 'VO')?.name1, searched),
  vehicle_owner_city: column('City', (record) => partyIn(record, 'VO')?.address?.city, searched),
  vehicle_owner_street: column('Street', (record) => partyIn(record, 'VO')?.address?.street),
  customer: column('Customer', (record) => partyIn(record, 'CU')?.name1, searched),
  inspection_date: column(
    'Inspected',
    ({ vehicle_data }) =>
      JSON.stringify(vehicle_data.vehicle_inspection.flatMap((inspection) => inspection.date ?? [])),
    { type: 'interface java.util.List' },
  ),
  notes_exist: column('Notes', ({ notes }) => notes.length > 0),
  dorozodu_order_state: column('Order state', ({ dorozodu }) => dorozodu.order_state),
  lock_user_id: column('', (record, call) => lockDataOf(call, record).lock_user_id),
  case_offline: column('', (record, call) => lockDataOf(call, record).case_offline),
  case_offline_user_name: column('', (record, call) => lockDataOf(call, record).case_offline_user_name),
  calculations_selected: column('', ({ calculations }) => calculations.selected),
}
