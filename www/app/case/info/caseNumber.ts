import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import type { PatchOperation } from '../../shell/types.ts'

/** The edits after which the server gives the case a new number. */
export function renumberOperations(prepared: PreparedCase): PatchOperation[] {
  const { office, assessor, claim_type, case_free1, case_free2 } = prepared
  const values: [path: string, value: unknown][] = [
    ['admin_data/office', office.value],
    ['office_id', office.code],
    ['admin_data/assessor', assessor?.value],
    ['admin_data/assessor_id', assessor?.code],
    ['admin_data/claim_type', claim_type?.value],
    ['admin_data/claim_type_code', claim_type?.claim_type_code],
    ['admin_data/claim_type_id', claim_type?.code],
  ]
  if (case_free1) values.push(['admin_data/case_free1', case_free1])
  if (case_free2) values.push(['admin_data/case_free2', case_free2])
  return values.map(([path, value]) => ({ op: 'replace', path, value: value ?? null }))
}
