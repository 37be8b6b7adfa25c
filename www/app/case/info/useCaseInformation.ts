/*
 * Sets up the page of one case and returns its state together with the operations that its fields
 * call. Loading starts at once and fills the lists later. Edits of the case become patch
 * operations, while checklist entries and a delay have requests of their own. Everything shares
 * `page`, whose case is replaced after a renumbering, so `page.case` has to be read afresh at each
 * call and not kept from the setup.
 */
import { computed } from 'vue'
import { reasonsProvider } from '../../dashboard/inboxService.ts'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import { savedAlways, type Save } from '../../fields/useEdit.ts'
import { isRefusal } from '../../fields/useSaving.ts'
import type { PageValues } from '../../pageValues.ts'
import { isOk, type Option, type PatchOperation } from '../../shell/types.ts'
import { emptyIdentifier } from './caseIdentifiers.ts'
import {
  caseInfoLists,
  createInfoPage,
  quietly,
  type CaseInformationNeeds,
  type ListedDocument,
  type Lists,
} from './caseInfoPage.ts'
import { caseNumberField } from './caseNumberField.ts'
import { reportDelay } from './reportDelay.ts'

/**
 * JSON drops a property that is undefined, so a cleared value is sent as null.
 */
const replace = (path: string, value: unknown): PatchOperation => ({ op: 'replace', path, value: value ?? null })

/** The administrative data of a case. Each edit is sent at once. */
export function useCaseInformation(
  needs: CaseInformationNeeds,
  caseId: string,
  { caseData, offices }: Pick<PageValues, 'caseData' | 'offices'>,
) {
  const { caseErrorHandler, caseService } = needs
  const page = createInfoPage(caseData)
  const { lists, load, loadOfficeUsers } = caseInfoLists(needs, caseId, page)

  async function patch(operations: PatchOperation[]) {
    try {
      return await caseService.patch(caseId, operations)
    } finally {
      // Also goes out when the patch failed: it tells that the request has ended, not that it
      // worked.
      needs.events.broadcast('save-admin-data:finished')
    }
  }

  /** What else happens after a field was saved, whether or not that worked. */
  const complimentaryOnSaveChecks: Record<string, () => void> = {
    'admin_data/claim_number': () => quietly(checkClaimNumber()),
  }

  async function checkClaimNumber(): Promise<void> {
    // Kept for the comparison below, since the field can change while the check is running.
    const { claim_number } = page.case.admin_data
    if (!claim_number) return
    const service = needs.caseCommissionedVehiclesService
    const { data } = await service.checkVehicleCommissioned(caseId, 'claim_number', claim_number)
    // The answer is about a number that the field no longer holds; the check for the newer one
    // decides.
    if (page.case.admin_data.claim_number !== claim_number) return
    // An answer without a count is taken as no hit.
    page.showClaimNumberNotification = (data?.row_count ?? 0) !== 0
    // It was about the number that the case came with.
    page.case.admin_data.identcheck_hit_claim_number = false
  }

  /** Saves a text each time its field is left; an emptied one is stored as the empty text. */
  const save = (path: string): Save<string> =>
    savedAlways(async (value) => {
      try {
        const answer = await patch([replace(path, value)])
        await caseService.handleDuplicateCaseNumberResponse(answer)
        return answer
      } finally {
        // Runs after a failed save too. Paths without an entry have nothing more to do.
        complimentaryOnSaveChecks[path]?.()
      }
    })

  load()
  return {
    page,
    lists,
    offices,
    save,
    ...caseNumberField(needs, caseId, page, { save: save('admin_data/case_no'), onRenumbered: load }),
    // Takes no argument, so an event passed on by a click is not mistaken for an earlier report.
    reportDelay: () => reportDelay(needs, caseId),

    async patchCase(operations: PatchOperation[]) {
      const { admin_data: admin } = page.case
      // The date that the answer will refer to: the one among the operations or, if they have
      // none, the one in the field now. If 13:00 was sent and the server makes it 00:00, the field
      // takes 00:00 only while it still holds 13:00.
      const sent = operations.find(({ path }) => path === 'admin_data/claim_date')?.value ?? admin.claim_date
      const answer = await patch(operations)
      const claimDate = readPath<string>(answer.casedata, 'admin_data.claim_date')
      // What the user has entered since is newer than the answer.
      if (isOk(answer) && claimDate && admin.claim_date === sent) admin.claim_date = claimDate
      return answer
    },

    async saveOffice(office: DataRecord | undefined) {
      // Name and id go in one patch, so they are not stored apart. Without an office both become
      // null.
      const answer = await patch([replace('admin_data/office', office?.officeName), replace('office_id', office?.id)])
      // After a refusal the page keeps showing the office that it had.
      if (isRefusal(answer)) return answer
      page.case.admin_data.office = String(office?.officeName ?? '')
      quietly(loadOfficeUsers())
      return answer
    },

    saveOrderedBy: savedAlways((orderer: Option | string) =>
      save('admin_data/case_ordered_by')(typeof orderer === 'string' ? orderer : orderer.value),
    ),

    /** Somebody of the office is stored with his id, everybody else by name. */
    saveClerk: savedAlways((clerk: Option | string) => {
      const name = (typeof clerk === 'string' ? clerk : clerk.value).trim()
      // Only the exact name counts, capitals included. The test for an empty `name` keeps an
      // emptied field from matching a user whose value is empty. Without a user the old id is
      // removed, since it would belong to somebody else.
      const user = typeof clerk === 'string' ? page.officeUsers.find(({ value }) => name && value === name) : clerk
      return patch([
        replace('admin_data/clerk', name),
        user ? replace('admin_data/clerk_id', user.code) : { op: 'remove', path: 'admin_data/clerk_id' },
      ])
    }),

    // The three fields describe one choice and change together; undefined clears them all.
    onClaimTypeChange: (type: Lists['claimTypes'][number] | undefined) =>
      patch([
        replace('admin_data/claim_type', type?.value),
        replace('admin_data/claim_type_id', type?.code),
        replace('admin_data/claim_type_code', type?.claim_type_code),
      ]),

    // The default applies to undefined only; null would fail when it is taken apart.
    saveCaseIdentifier: ({ code, value }: Option = emptyIdentifier) =>
      patch([replace('admin_data/case_identifier/code', code), replace('admin_data/case_identifier/value', value)]),

    // At most one flag is true: 'original' gives false, true, false. Sending the other two as well
    // clears an earlier choice.
    updateChecklist: ({ id, selection }: ListedDocument) =>
      caseService.updateDocumentChecklist(
        caseId,
        id,
        (['copy', 'original', 'inavailable'] as const).map((version) => replace(version, selection === version)),
      ),

    openCommissionedVehiclesListModal(): void {
      const { claim_number = '' } = page.case.admin_data
      // The method returns nothing to wait for, so a rejection has to be caught here.
      needs.caseCommissionedVehiclesService.showModal(caseId, 'claim_number', claim_number).catch(caseErrorHandler)
    },

    hasClaimNumberHit: computed(() => {
      // A hit comes either from the mark stored with the case or from the latest check. An empty
      // number rules out both.
      const { claim_number, identcheck_hit_claim_number } = page.case.admin_data
      return Boolean(claim_number && (identcheck_hit_claim_number || page.showClaimNumberNotification))
    }),
    canReportDelay: computed(() => readPath(page.case, 'dorozodu.provider_id') === reasonsProvider),
    isOffline: needs.caseAnywhere.toOffline(caseId),
  }
}
