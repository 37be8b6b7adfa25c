import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { CaseRecord } from '../caseRecord.ts'

/** The edits after which the server gives the case a new number. `held` is what the case has had so far. */
export function renumberOperations(prepared: PreparedCase, held: CaseRecord['admin_data']): PatchOperation[] {
  const { office, assessor, claim_type } = prepared
  const values: [path: string, value: unknown][] = [
    ['admin_data/office', office.value],
    ['office_id', office.code],
    ['admin_data/assessor', assessor?.value],
    ['admin_data/assessor_id', assessor?.code],
    ['admin_data/claim_type', claim_type?.value],
    ['admin_data/claim_type_code', claim_type?.claim_type_code],
    ['admin_data/claim_type_id', claim_type?.code],
  ]
  // A free text that the case never had needs no edit; an emptied one does.
  for (const name of ['case_free1', 'case_free2'] as const)
    if (prepared[name] || held[name]) values.push([`admin_data/${name}`, prepared[name] ?? ''])
  return values.map(([path, value]) => ({ op: 'replace', path, value: value ?? null }))
}
