/*
 * Builds the requests that concern a case as a whole. Plain ones come from a table that names, for
 * each argument in turn, the parameter it fills; the rest are written out because they reshape
 * their arguments or act on the answer. Methods that need a sibling call it on the passed
 * `service`, not on the object returned here. A patch waits for its turn by case id, may then warn
 * about a duplicate case number, and hands a successful answer on together with its operations.
 */
import type { CaseAnswer } from '../../entities/case.ts'
import { deepMerge } from '../../entities/paths.ts'
import { createTurns } from '../../shell/turns.ts'
import { isOk, type PatchOperation } from '../../shell/types.ts'
import { noteUnstored } from '../../shell/unstored.ts'
import { inOrder } from '../order.ts'
import { requestOperations } from '../requestTable.ts'
import {
  caseSummaryBlock,
  type CaseRequests,
  type CaseService,
  type CaseServiceNeeds,
  type SimpleCaseRequests,
} from './types.ts'

/**
 * Lives at module level, so all services built here share the same turns. The axle and inspection
 * requests in vehicle.ts wait in turns of their own.
 */
const inTurn = createTurns()

export function caseRequests(
  service: CaseService,
  { server, navigation, messageService }: CaseServiceNeeds,
): CaseRequests {
  return {
    caseSummaryBlock,

    ...requestOperations<SimpleCaseRequests>(server, {
      create: { method: 'POST', resource: 'case', takes: ['body'] },
      update: { method: 'PUT', resource: 'case', takes: ['id', 'body'] },
      deleteCase: { method: 'DELETE', resource: 'case', takes: ['id'] },
      getMemo: { method: 'GET', resource: 'caseMemo', takes: ['id'] },
      getNumberStructureByOffice: { method: 'GET', resource: 'caseNumberStructure', takes: ['office_id'] },
      calculateResultBlock: {
        method: 'POST',
        resource: 'resultVatCalculation',
        takes: ['caseId', 'resultBlock', 'taxType'],
      },
      getDocumentChecklist: { method: 'GET', resource: 'caseChecklist', takes: ['id'] },
      updateDocumentChecklist: { method: 'PATCH', resource: 'caseChecklist', takes: ['id', 'docId', 'body'] },
      getClientAssignees: { method: 'GET', resource: 'clientAssignees' },
      getClientInsuranceCompanies: { method: 'GET', resource: 'clientInsuranceCompanies' },
      getVehicleNotes: { method: 'GET', resource: 'vehicleNotes', takes: ['vehicleId'] },
      addVehicleNote: { method: 'POST', resource: 'vehicleNotes', takes: ['vehicleId', 'body'] },
      deleteVehicleNote: { method: 'DELETE', resource: 'vehicleNotes', takes: ['vehicleId', 'noteId'] },
      delay: { method: 'POST', resource: 'dorozoduDelay', takes: ['caseId', 'body'] },
      getLockData: { method: 'GET', resource: 'caseLock', takes: ['id'] },
      lock: { method: 'PUT', resource: 'caseLock', takes: ['id'] },
      forceLock: { method: 'PUT', resource: 'caseLockForced', takes: ['id'] },
      unlock: { method: 'PUT', resource: 'caseUnlock', takes: ['id'] },
      forceProcessThisCase: { method: 'DELETE', resource: 'caseForceProcessing', takes: ['caseId'] },
    }),

    get: (caseId, parameters, signal) => server.get('case', deepMerge({ id: caseId }, parameters), { signal }),

    // The parts travel as one comma-separated parameter: ['id', 'case_state'] is sent as
    // "id,case_state".
    getPart: (caseId, parts) => server.get('casePart', { id: caseId, fieldsToReturn: parts.join(',') }),

    async pingExistenceAndViewCase(caseId) {
      // Asking for the id alone is enough to learn whether the case still exists.
      const { status, additional_code } = await service.getPart(caseId, ['id'])
      if (status === 'SUCCESS') return navigation.go('inner.case-view', { caseId })
      // Only a deleted case is explained to the user here. Any other failure rejects without a
      // message, so the caller has to report it; without a code the rejection value is an empty
      // string.
      if (additional_code === 'case.not.found')
        await messageService.error('common.Error', 'errors.CaseHasBeenDeletedText')
      // oxlint-disable-next-line typescript/only-throw-error -- callers look for the code
      throw additional_code ?? ''
    },

    getSummary: (caseId, blocks) => server.get('caseSummary', { id: caseId, blocks: blocks ?? '' }),

    async patch(caseId, operations, options) {
      // The options come last and so override these defaults, even with an explicit undefined.
      const query = { updateCaseNo: false, forceCalculationDeletion: false, storeZAVFields: true, ...options }
      // The id is set after the spread, so no option can redirect the patch to another case. Only
      // the request itself takes up the turn; the warning below does not hold back the next patch.
      const answer = await inTurn(caseId, () =>
        server.put<CaseAnswer>('casePatch', { ...query, id: caseId }, operations),
      )
      if (query.updateCaseNo) await service.handleDuplicateCaseNumberResponse(answer)
      // A refused patch is returned, not thrown, so callers have to check the answer themselves,
      // as `patchCaseStateControl` does.
      return isOk(answer) ? noteUnstored(answer, answer.casedata, operations) : answer
    },

    copy: (caseId) => server.put('caseCopy', { id: caseId }, { copy_admin_data: true, copy_vehicle_data: true }),

    // The query names no case, because each operation carries its own in `from`: ['a', 'b']
    // becomes two copy operations in one request.
    massCopy: (caseIds) =>
      server.put(
        'casePatch',
        {},
        caseIds.map((from): PatchOperation => ({ op: 'copy', from, value: 'copy_admin_data, copy_vehicle_data' })),
      ),

    massDelete: (caseIds) =>
      server.put(
        'casePatch',
        {},
        caseIds.map((from): PatchOperation => ({ op: 'remove', from })),
      ),

    exportCase: (caseId, usecase) => server.get('caseExportXML', { id: caseId, usecase }, { answer: 'response' }),

    updateVehicleNote: (vehicleId, note) => server.put('vehicleNotes', { vehicleId, noteId: note.id }, note),

    async handleDuplicateCaseNumberResponse(answer) {
      // An undefined answer or any other result code passes silently.
      if (answer?.resultCode === 'CaseNoDuplicated') await messageService.error('common.Warning', answer.message ?? '')
    },

    sortCalculations(calculations) {
      const list = Array.isArray(calculations) ? calculations : Object.values(calculations)
      // A list of none or one needs no sorting; an array argument then comes back as the same
      // object, not as a copy.
      return list.length < 2 ? list : inOrder(list)
    },

    // The comparison is strict, so the number 7 does not find the id "7".
    getSelectedCalculation: (calculations, selectedId) => calculations.find(({ id }) => id === selectedId),

    async getSelectedCaseCalculationId(caseId) {
      const { data } = await service.getPart(caseId, ['calculations_selected'])
      // Missing data, a missing member and null all become an empty string.
      return (data?.calculations_selected as string | null | undefined) ?? ''
    },
  }
}
