/*
 * Holds the choices made for a case and turns them into the record that is sent for it. Codes end
 * up in the id fields and shown values in the plain ones.
 */
import type { WorkflowSimple } from '../case/workflowService.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { Option } from '../shell/types.ts'

/** What the user chose for a case, new or existing. */
export interface PreparedCase {
  office: Partial<Option>
  assessor?: Partial<Option>
  claim_type?: Partial<Option> & { claim_type_code?: string }
  case_free1?: string
  case_free2?: string
  workflow?: WorkflowSimple
}

/**
 * An assessor or claim type that is absent leaves out its keys, while one without a code sends
 * null ids.
 */
export function newCaseData({ office, assessor, claim_type, case_free1, case_free2 }: PreparedCase): DataRecord {
  return {
    office_id: office.code ?? '',
    admin_data: {
      office: office.value ?? '',
      ...(assessor && { assessor_id: assessor.code ?? null, assessor: assessor.value }),
      ...(claim_type && {
        claim_type: claim_type.value ?? null,
        claim_type_id: claim_type.code ?? null,
        claim_type_code: claim_type.claim_type_code ?? null,
      }),
      ...(case_free1 && { case_free1 }),
      ...(case_free2 && { case_free2 }),
    },
  }
}
