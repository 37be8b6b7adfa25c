/** What the page of a case's administrative data holds, and the lists that its fields offer. */
import dayjs from 'dayjs'
import { reactive, shallowReactive } from 'vue'
import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import { readPath } from '../../entities/paths.ts'
import type { Services } from '../../services.ts'
import { isOk, isSuccess, type Option } from '../../shell/types.ts'
import type { VehicleServices } from '../../vehicle/services.ts'
import type { CaseRecord } from '../caseRecord.ts'
import type { ChecklistEntry } from '../caseService/types.ts'
import { isValidDate, readDate } from '../dates.ts'
import { emptyIdentifier, identifierChoices } from './caseIdentifiers.ts'

/**
 * Each service is narrowed to the members that the page's code uses, so a caller may hand in
 * partial objects. A member that is used in addition has to be named here first.
 */
export interface CaseInformationNeeds extends Pick<Services, 'caseErrorHandler'> {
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
export type ListedDocument = ChecklistEntry & { selection: DocumentVersion }

/**
 * The flags are not exclusive, so the order decides: `inavailable` beats `copy`, and `copy` beats
 * `original`. An entry with both `copy` and `original` set is shown as 'copy'; one with no flag
 * gives the empty text.
 */
const versionOf = ({ inavailable, copy, original }: ChecklistEntry): DocumentVersion =>
  inavailable ? 'inavailable' : copy ? 'copy' : original ? 'original' : ''

export interface Lists {
  assessors: Option[]
  claimTypes: (Option & { claim_type_code?: string })[]
  damageDivisionsGDV: Option[]
  claimTypesGDV: Option[]
  orderByList: Option[]
  caseIdentifiers: Option[]
}

/** The fields hold dates as texts; a missing date stays missing. */
export function prepare(record: CaseRecord): CaseRecord {
  // The record is changed in place and handed back, so the caller's object is altered too.
  const { admin_data: admin } = record
  for (const name of ['claim_date', 'case_date_of_order'] as const) {
    // An empty date is skipped, and one for which `readDate` gives nothing stays as it is. One
    // that is read but not valid becomes the empty text.
    const date = admin[name] ? readDate(admin[name]) : null
    if (date) admin[name] = isValidDate(date) ? dayjs(date).format('YYYY-MM-DDTHH:mm:ssZ') : ''
  }
  // A copy, because later edits of the case's identifier would otherwise write into the shared
  // constant.
  if (!readPath(admin, 'case_identifier.code')) admin.case_identifier = { ...emptyIdentifier }
  return record
}

/**
 * Tracking is shallow: assigning a new case or a new array is noticed, but changing something
 * inside them is noticed only if that object is reactive itself.
 */
export const createInfoPage = (caseData: CaseRecord) =>
  shallowReactive({
    case: prepare(caseData),
    officeUsers: [] as Option[],
    documents: [] as ListedDocument[],
    caseNumberLocked: true,
    showClaimNumberNotification: false,
  })
export type InfoPage = ReturnType<typeof createInfoPage>

/** A field without its choices still shows what is stored. */
export const quietly = (request: Promise<unknown>): void =>
  void request.catch((error: unknown) => console.warn('A list could not be loaded', error))

export function caseInfoLists(
  { caseAnywhere, caseService, settingsService }: CaseInformationNeeds,
  caseId: string,
  page: InfoPage,
) {
  // The lists start empty and are replaced whole as their answers arrive, in whatever order that
  // happens.
  const lists = shallowReactive<Lists>({
    assessors: [],
    claimTypes: [],
    damageDivisionsGDV: [],
    claimTypesGDV: [],
    orderByList: [],
    caseIdentifiers: [],
  })

  // Starts all requests side by side and waits for none. Each is caught by itself, so one that
  // fails leaves the others alone. It can run again, as it does after a renumbering.
  function load(): void {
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
    // `Object.entries` widens the keys to plain strings. The cast holds only while the keys of
    // `sources` are also keys of `Lists`.
    for (const [name, id] of Object.entries(sources) as [keyof Lists, string][])
      quietly(
        settingsService.view(id).then(({ settingsDataList: list }) => {
          // Read when the answer arrives and not when the request goes out, so an identifier
          // chosen in between still counts.
          const held = page.case.admin_data.case_identifier as Partial<Option>
          lists[name] = name === 'caseIdentifiers' ? identifierChoices(list, held) : list
        }),
      )
    quietly(loadDocuments())
    quietly(loadOfficeUsers())
  }

  async function loadDocuments(): Promise<void> {
    const answer = await caseService.getDocumentChecklist(caseId)
    // Since the page is shallow, each entry is made reactive by itself; otherwise a changed
    // `selection` would go unnoticed. A success without data empties the list, any other answer
    // leaves it as it was.
    if (isSuccess(answer))
      page.documents = (answer.data ?? []).map((entry) => reactive({ ...entry, selection: versionOf(entry) }))
  }

  async function loadOfficeUsers(): Promise<void> {
    // Remembered before the request, to be compared with the case's office once the answer is
    // there.
    const { office_id } = page.case
    // For an offline case the users are asked for by the id of the case instead of the office.
    const asked = caseAnywhere.toOffline(caseId) ? caseId : office_id
    // A case without an office that is not offline has nobody to ask for; the users shown so far
    // stay.
    if (!asked) return
    const answer = await settingsService.getUsersForOffice(asked)
    // The office may have been changed meanwhile.
    if (isOk(answer) && page.case.office_id === office_id)
      page.officeUsers = answer.content ?? (answer as { data?: Option[] }).data ?? []
  }

  return { lists, load, loadOfficeUsers }
}
