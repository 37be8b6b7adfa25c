import dayjs from 'dayjs'
import { computed, reactive, shallowReactive } from 'vue'
import { reasonsProvider } from '../../dashboard/inboxService.ts'
import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import { savedAlways, type Save } from '../../fields/useEdit.ts'
import { isRefusal, nothingToSave } from '../../fields/useSaving.ts'
import type { PageValues } from '../../pageValues.ts'
import type { Services } from '../../services.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { isOk, isSuccess, type Option, type PatchOperation } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import type { VehicleServices } from '../../vehicle/services.ts'
import { caseNumbers } from '../caseNumbers.ts'
import type { CaseRecord } from '../caseRecord.ts'
import type { ChecklistEntry } from '../caseService/types.ts'
import { isValidDate, readDate } from '../dates.ts'
import { emptyIdentifier, identifierChoices } from './caseIdentifiers.ts'
import { renumberOperations } from './caseNumber.ts'
import { delayBody, type DelayReport } from './delayReport.ts'

interface CaseInformationNeeds extends Pick<Services, 'caseErrorHandler'> {
  caseAnywhere: Pick<Services['caseAnywhere'], 'toOffline'>
  caseCommissionedVehiclesService: Pick<
    VehicleServices['caseCommissionedVehiclesService'],
    'checkVehicleCommissioned' | 'showModal'
  >
  caseNumberService: Pick<Services['caseNumberService'], 'CONST'>
  caseService: Pick<
    Services['caseService'],
    | 'delay'
    | 'format'
    | 'get'
    | 'getDocumentChecklist'
    | 'getNumberStructureByOffice'
    | 'getPart'
    | 'handleDuplicateCaseNumberResponse'
    | 'patch'
    | 'updateDocumentChecklist'
  >
  events: Pick<Services['events'], 'broadcast'>
  messageService: Pick<Services['messageService'], 'confirm' | 'error' | 'openReportDelayDialog' | 'success'>
  settingsService: Pick<Services['settingsService'], 'CONST' | 'getUsersForOffice' | 'view'>
  state: Pick<Services['state'], 'loading'>
  /** Asks for what a new case number is made of. */
  prepareCase(): Promise<PreparedCase | undefined>
}

/** Whether a document is there: as a copy, as the original, or not to be had; empty while nobody knows. */
type DocumentVersion = 'inavailable' | 'original' | 'copy' | ''
type ListedDocument = ChecklistEntry & { selection: DocumentVersion }

const versionOf = ({ inavailable, copy, original }: ChecklistEntry): DocumentVersion =>
  inavailable ? 'inavailable' : copy ? 'copy' : original ? 'original' : ''

interface Lists {
  assessors: Option[]
  claimTypes: (Option & { claim_type_code?: string })[]
  damageDivisionsGDV: Option[]
  claimTypesGDV: Option[]
  orderByList: Option[]
  caseIdentifiers: Option[]
}

const replace = (path: string, value: unknown): PatchOperation => ({ op: 'replace', path, value: value ?? null })

/** The fields hold dates as texts; a missing date stays missing. */
function prepare(record: CaseRecord): CaseRecord {
  const { admin_data: admin } = record
  for (const name of ['claim_date', 'case_date_of_order'] as const) {
    const date = admin[name] ? readDate(admin[name]) : null
    if (date) admin[name] = isValidDate(date) ? dayjs(date).format('YYYY-MM-DDTHH:mm:ssZ') : ''
  }
  if (!readPath(admin, 'case_identifier.code')) admin.case_identifier = { ...emptyIdentifier }
  return record
}

/** The administrative data of a case. Each edit is sent at once. */
export function useCaseInformation(
  needs: CaseInformationNeeds,
  caseId: string,
  { caseData, offices }: Pick<PageValues, 'caseData' | 'offices'>,
) {
  const { caseErrorHandler, caseService, messageService, settingsService } = needs
  const page = shallowReactive({
    case: prepare(caseData),
    officeUsers: [] as Option[],
    documents: [] as ListedDocument[],
    caseNumberLocked: true,
    showClaimNumberNotification: false,
  })
  const lists = shallowReactive<Lists>({
    assessors: [],
    claimTypes: [],
    damageDivisionsGDV: [],
    claimTypesGDV: [],
    orderByList: [],
    caseIdentifiers: [],
  })
  const isOffline = (): boolean => needs.caseAnywhere.toOffline(caseId)
  /** A field without its choices still shows what is stored. */
  const quietly = (request: Promise<unknown>): void =>
    void request.catch((error: unknown) => console.warn('A list could not be loaded', error))

  function init(): void {
    const { ASSESSORS, CLAIM_TYPES, DAMAGE_DIVISIONS_GDV, CLAIM_TYPES_GDV, ORDER_TYPES, CASE_IDENTIFIERS } =
      settingsService.CONST
    const sources = {
      assessors: ASSESSORS,
      claimTypes: CLAIM_TYPES,
      damageDivisionsGDV: DAMAGE_DIVISIONS_GDV,
      claimTypesGDV: CLAIM_TYPES_GDV,
      orderByList: ORDER_TYPES,
      caseIdentifiers: CASE_IDENTIFIERS,
    }
    for (const [name, id] of Object.entries(sources) as [keyof Lists, string][])
      quietly(
        settingsService.view(id).then(({ settingsDataList: list }) => {
          const held = page.case.admin_data.case_identifier as Partial<Option>
          lists[name] = name === 'caseIdentifiers' ? identifierChoices(list, held) : list
        }),
      )
    quietly(loadDocuments())
    quietly(loadOfficeUsers())
  }

  async function loadDocuments(): Promise<void> {
    const answer = await caseService.getDocumentChecklist(caseId)
    if (isSuccess(answer))
      page.documents = (answer.data ?? []).map((entry) => reactive({ ...entry, selection: versionOf(entry) }))
  }

  async function loadOfficeUsers(): Promise<void> {
    const { office_id } = page.case
    const asked = isOffline() ? caseId : office_id
    if (!asked) return
    const answer = await settingsService.getUsersForOffice(asked)
    // The office may have been changed meanwhile.
    if (isOk(answer) && page.case.office_id === office_id)
      page.officeUsers = answer.content ?? (answer as { data?: Option[] }).data ?? []
  }

  async function patch(operations: PatchOperation[]) {
    try {
      return await caseService.patch(caseId, operations)
    } finally {
      needs.events.broadcast('save-admin-data:finished')
    }
  }

  /** What else happens after a field was saved, whether or not that worked. */
  const complimentaryOnSaveChecks: Record<string, () => void> = {
    'admin_data/claim_number': () => quietly(checkClaimNumber()),
  }

  async function checkClaimNumber(): Promise<void> {
    const { claim_number } = page.case.admin_data
    if (!claim_number) return
    const service = needs.caseCommissionedVehiclesService
    const { data } = await service.checkVehicleCommissioned(caseId, 'claim_number', claim_number)
    if (page.case.admin_data.claim_number !== claim_number) return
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
        complimentaryOnSaveChecks[path]?.()
      }
    })

  /** A number that another case has was not taken, and no case gives up its number; the field then shows the one that holds. */
  const saveCaseNumber = savedAlways(async (typed: string) => {
    const value = typed.trim()
    page.caseNumberLocked = true
    try {
      const answer = value ? ((await save('admin_data/case_no')(value)) as { resultCode?: string }) : undefined
      if (answer && answer.resultCode !== 'CaseNoDuplicated') {
        if (isRefusal(answer)) page.caseNumberLocked = false
        else caseNumbers[caseId] = value
        return answer
      }
      const { data } = await caseService.getPart(caseId, ['case_no'])
      page.case.admin_data.case_no = String(data?.case_no ?? '')
      return nothingToSave
    } catch (error) {
      page.caseNumberLocked = false
      throw error
    }
  })

  /** Gives the case as the server has it now. When its answer was lost, the case says whether it has a new number. */
  async function renumber(prepared: PreparedCase) {
    const { admin_data } = page.case
    const renumbering = caseService.patch(caseId, renumberOperations(prepared, admin_data), { updateCaseNo: true })
    const failure = await renumbering.then(
      () => undefined,
      (error: unknown) => error,
    )
    if (failure && !isAnswerLost(failure)) throw failure
    const answer = await caseService.get(caseId)
    if (failure && readPath(answer.casedata, 'admin_data.case_no') === admin_data.case_no) throw failure
    return answer
  }

  async function changeCaseNumber(): Promise<void> {
    const { office_id } = page.case
    const { MANUAL } = needs.caseNumberService.CONST.GENERATION_METHOD
    try {
      const structure = office_id ? await caseService.getNumberStructureByOffice(office_id) : undefined
      if (structure && !isSuccess(structure)) return
      if (structure?.data?.generation_method === MANUAL) {
        page.caseNumberLocked = false
        return
      }
      const prepared = await needs.prepareCase()
      if (!prepared) return
      const { casedata } = await waitFor(needs.state, () => renumber(prepared))
      if (!casedata)
        return await messageService.error('errors.UnknownResponseFormatTitle', 'errors.UnknownResponseFormatText')
      page.case = prepare(caseService.format(casedata))
      init()
    } catch (error) {
      caseErrorHandler(error)
    }
  }

  let numbering: Promise<void> | undefined
  /**
   * Lets the user type another number or, where the server makes the numbers, choose what it is made of. A double tap asks only once,
   * since each answer uses up a number.
   */
  const editCaseNumber = (): Promise<void> => (numbering ??= changeCaseNumber().finally(() => (numbering = undefined)))

  /** After a failure the user finds in the dialog what he has typed. */
  async function reportDelay(before?: DelayReport): Promise<void> {
    const report = await messageService.openReportDelayDialog({ okButton: true, report: before })
    if (!report) return
    try {
      await waitFor(needs.state, () => caseService.delay(caseId, delayBody(report)))
    } catch (error) {
      console.warn('The delay was not reported', error)
      const buttons = { ok: { text: 'common.retry' } }
      const answer = await messageService.confirm('case.delay.error.Title', 'case.delay.error.Text', { buttons })
      if (answer === 'USER_OK') await reportDelay(report)
      return
    }
    messageService.success('case.delay.sent.Title', 'case.delay.sent.Text')
  }

  init()
  return {
    page,
    lists,
    offices,
    save,
    saveCaseNumber,
    editCaseNumber,
    reportDelay,

    async patchCase(operations: PatchOperation[]) {
      const { admin_data: admin } = page.case
      const sent = operations.find(({ path }) => path === 'admin_data/claim_date')?.value ?? admin.claim_date
      const answer = await patch(operations)
      const claimDate = readPath<string>(answer.casedata, 'admin_data.claim_date')
      // What the user has entered since is newer than the answer.
      if (isOk(answer) && claimDate && admin.claim_date === sent) admin.claim_date = claimDate
      return answer
    },

    async saveOffice(office: DataRecord | undefined) {
      const answer = await patch([replace('admin_data/office', office?.officeName), replace('office_id', office?.id)])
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
      const user = typeof clerk === 'string' ? page.officeUsers.find(({ value }) => name && value === name) : clerk
      return patch([
        replace('admin_data/clerk', name),
        user ? replace('admin_data/clerk_id', user.code) : { op: 'remove', path: 'admin_data/clerk_id' },
      ])
    }),

    onClaimTypeChange: (type: Lists['claimTypes'][number] | undefined) =>
      patch([
        replace('admin_data/claim_type', type?.value),
        replace('admin_data/claim_type_id', type?.code),
        replace('admin_data/claim_type_code', type?.claim_type_code),
      ]),

    saveCaseIdentifier: ({ code, value }: Option = emptyIdentifier) =>
      patch([replace('admin_data/case_identifier/code', code), replace('admin_data/case_identifier/value', value)]),

    updateChecklist: ({ id, selection }: ListedDocument) =>
      caseService.updateDocumentChecklist(
        caseId,
        id,
        (['copy', 'original', 'inavailable'] as const).map((version) => replace(version, selection === version)),
      ),

    openCommissionedVehiclesListModal(): void {
      const { claim_number = '' } = page.case.admin_data
      needs.caseCommissionedVehiclesService.showModal(caseId, 'claim_number', claim_number).catch(caseErrorHandler)
    },

    hasClaimNumberHit: computed(() => {
      const { claim_number, identcheck_hit_claim_number } = page.case.admin_data
      return Boolean(claim_number && (identcheck_hit_claim_number || page.showClaimNumberNotification))
    }),
    canReportDelay: computed(() => readPath(page.case, 'dorozodu.provider_id') === reasonsProvider),
    isOffline: isOffline(),
  }
}
