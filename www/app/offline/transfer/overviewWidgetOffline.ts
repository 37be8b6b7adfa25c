/*
 * Turns the cases stored on the device into rows for the overview, so that they read like those of
 * the server. A table of paths gives the plain cells, and code adds those that need a choice, such
 * as the party shown. The widget then formats the dates and puts the state in words over the raw
 * code.
 */
import { withDatesShown, type CaseRow } from '../../dashboard/overviewRows.ts'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import type { I18nService } from '../../shell/i18nService.ts'
import type { OfflineCase } from '../store/types.ts'

/**
 * For example, "admin_data" with "office" gives { office: "admin_data.office" }.
 */
const inSection = (section: string, names: string): Record<string, string> =>
  Object.fromEntries(names.split(' ').map((name) => [name, `${section}.${name}`]))

/** Where a stored case has the value of each column that is not worked out. */
const overviewWidgetColumnsMap: Record<string, string> = {
  case_state: 'case_state',
  ...inSection('admin_data', 'assessor case_no claim_date claim_number claim_type creation_date office'),
  ...inSection('admin_data', 'case_date_of_order case_date_of_order_usertime distribution_state'),
  ...inSection('vehicle_data', 'vehicle_vin vehicle_plate_number vehicle_type'),
  ...inSection('vehicle_data', 'vehicle_manufacturer vehicle_model vehicle_submodel'),
  salvage_state: 'salvage.state',
  dorozodu_order_state: 'dashboardRow.dorozodu_order_state',
  lock_user_id: 'lock_user_id',
}

export function parseWidgetCaseData(record: OfflineCase): CaseRow {
  // Only a missing value becomes null here; an empty text, 0 or false stays.
  const cells = Object.entries(overviewWidgetColumnsMap).map(([id, path]) => [id, readPath(record, path) ?? null])
  const ofParty = (type: string, path: string): unknown => {
    // The last party of the type wins. Unlike the plain cells, an empty text becomes null here.
    const party = record.participants?.participants?.findLast(
      (one) => Array.isArray(one.type) && one.type.includes(type),
    )
    return readPath(party, path) || null
  }
  // No inspections at all give null, an empty list stays empty.
  const inspections = readPath<DataRecord[]>(record, 'vehicle_data.vehicle_inspection')
  return {
    ...Object.fromEntries(cells),
    id: record.id,
    inspection_date: inspections?.map(({ date }) => date) ?? null,
    customer: ofParty('CU', 'name1'),
    vehicle_owner: ofParty('VO', 'name1'),
    vehicle_owner_city: ofParty('VO', 'address.city'),
    vehicle_owner_street: ofParty('VO', 'address.street'),
    vehicle_foto: null,
    notes_exist: Boolean(record.notes?.length),
  }
}

/** The row that the case was taken from has the state in the user's language. */
export function stateShown({ case_state, case_state_value, dashboardRow }: OfflineCase): unknown {
  // Suppose the row says "Offen" for the code OPEN. While the record has OPEN, "Offen" is shown;
  // once it has CLOSED, the old word would be wrong, and the record's case_state_value or else the
  // code is taken.
  const isUnchanged = dashboardRow?.case_state_code === case_state
  return (isUnchanged && dashboardRow?.case_state) || case_state_value || case_state
}

/** The cases on the device as rows like those of the server's lists. */
export const OverviewWidgetOffline = (
  caseAnywhere: { getOfflineCases(): OfflineCase[] | undefined },
  formats: Pick<I18nService, 'qvDate' | 'qvDateTime'>,
) => ({
  parseWidgetCaseData,
  // The state has to follow the spread, which carries the raw code. The picture is the first photo
  // with an assessment, if there is one.
  getWidgetCaseData: (): CaseRow[] =>
    (caseAnywhere.getOfflineCases() ?? []).map((record) => ({
      ...withDatesShown(parseWidgetCaseData(record), formats),
      case_state: stateShown(record),
      devicePhoto: record.mediaFiles?.PHOTO?.find(({ assessment }) => assessment)?.link,
    })),
})
