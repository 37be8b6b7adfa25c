/*
 * Makes a new case in one of two ways, from prepared choices through a workflow or from an office
 * alone through the case service, and then opens it. Both ways share one guard, so while either is
 * under way a call of the other does nothing. Requests run under the loading state; a failure is
 * told to the user there and comes back as undefined, on which the way ends. Whether the user is
 * still here is tracked from just before the creating request and asked again before the case is
 * opened.
 */
import { stillHere } from '../case/stillHere.ts'
import { WorkflowSimple, type WorkflowService } from '../case/workflowService.ts'
import type { MessageService } from '../dialogs/messageService.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { OfficeService, StoredOffice } from '../session/officeService.ts'
import type { AppState } from '../shell/appState.ts'
import type { DialogKit } from '../shell/dialogKit.ts'
import type { AppEvents } from '../shell/events.ts'
import type { Navigation } from '../shell/navigation.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import { waitFor } from '../shell/waitFor.ts'
import { newCaseData, type PreparedCase } from './newCaseData.ts'

interface NewCaseNeeds {
  state: Pick<AppState, 'loading'>
  events: Pick<AppEvents, 'onAppWide' | 'broadcast'>
  dialogs: Pick<DialogKit, 'open'>
  navigation: Pick<Navigation, 'caseId' | 'current' | 'go'>
  officeService: Pick<OfficeService, 'list'>
  messageService: Pick<MessageService, 'error'>
  caseService: { create(data: DataRecord): Promise<{ casedata?: { id?: string } }> }
  /** Asks for office, assessor and claim type; nothing when the user thinks better of it. */
  prepareCase(): Promise<PreparedCase | undefined>
  workflowService: WorkflowService
}

/** Ways to a new case, which is opened at once for whoever waits for it. */
export function useNewCase(needs: NewCaseNeeds) {
  const { state, events, navigation, messageService } = needs
  // Shared by both ways and held from the first question until the navigation has ended, not only
  // while a request runs.
  let isCreating = false

  /** The loading overlay comes with a delay; a second tap before it must not make a second case. */
  const once = (create: () => Promise<void>) => async (): Promise<void> => {
    if (isCreating) return
    // Set before the first await, so a second call already finds it; that call is dropped, not
    // queued.
    isCreating = true
    try {
      await create()
    } finally {
      // A cancelled dialog or a rejected navigation must free both ways too.
      isCreating = false
    }
  }

  const tellFailure = (error: unknown): Promise<void> =>
    messageService.error('errors.CreateCaseTitle', 'errors.CreateCaseText', error)

  /** Without an answer the case may exist; who is told to try again would make a second one. */
  function tellFailedCreation(error: unknown): Promise<void> {
    // Status 0 stands for no answer. A FailedRequest with 409, say, was answered and is told as a
    // plain failure, like an error of another kind.
    if (!(error instanceof FailedRequest) || error.status !== 0) return tellFailure(error)
    events.broadcast('dashboard.widgets.caseOverview.doSearch')
    return messageService.error('errors.CreateCaseUnanswered.Title', 'errors.CreateCaseUnanswered.Text')
  }

  // The work has already been started by the caller. Undefined means that the failure has been
  // told, so callers just return.
  async function loading<Answer>(work: Promise<Answer>, tell = tellFailure): Promise<Answer | undefined> {
    try {
      return await waitFor(state, () => work)
    } catch (error) {
      await tell(error)
      return undefined
    }
  }

  /** Resolves when the user has closed the warnings. */
  async function tellWarnings(warnings: unknown): Promise<void> {
    if (!Array.isArray(warnings) || warnings.length === 0) return
    await messageService.error('common.Warning', 'case.edit.errors.issues_occured_on_case_creation', warnings)
    // The first cancel event takes its listener off again and lets the creation go on to the
    // navigation.
    await new Promise<void>((resolve) => {
      const stop = events.onAppWide('modal:cancel', () => (stop(), resolve()))
    })
  }

  async function chooseOffice(offices: StoredOffice[]): Promise<StoredOffice | undefined> {
    // No office gives undefined and ends the creation, a single one is taken without asking, and
    // only from two on is the dialog loaded.
    if (offices.length < 2) return offices[0]
    const { default: dialog } = await import('./OfficeSelectDialog.vue')
    return needs.dialogs.open<StoredOffice>(dialog, { title: 'office.Select', offices })
  }

  return {
    createCase2: once(async () => {
      const prepared = await needs.prepareCase()
      if (!prepared?.office) return
      // Without a chosen workflow a plain one with only a target is used, so both cases go through
      // createTarget.
      const workflow = prepared.workflow ?? new WorkflowSimple(needs.workflowService, { target: 'case' })
      const isHere = stillHere(navigation)
      const created = await loading(workflow.createTarget(newCaseData(prepared)), tellFailedCreation)
      if (!created) return
      await tellWarnings(created.warnings)
      // Asked after the warnings are closed, so that leaving while they were open counts as well.
      if (created.id && isHere()) await navigation.go('inner.case-view', { caseId: created.id as string })
    }),

    createCase: once(async () => {
      const answer = await loading(needs.officeService.list())
      const office = answer && (await chooseOffice(answer.offices))
      if (!office) return
      const data = { admin_data: { office: office.officeName }, office_id: office.id }
      const isHere = stillHere(navigation)
      const created = await loading(needs.caseService.create(data), tellFailedCreation)
      if (!created) return
      // An answer without case data has nothing to open and is told as a failure.
      if (!created.casedata) return messageService.error('errors.CreateCaseTitle', 'errors.CreateCaseText')
      if (isHere()) await navigation.go('inner.case-view', { caseId: created.casedata.id })
    }),
  }
}
