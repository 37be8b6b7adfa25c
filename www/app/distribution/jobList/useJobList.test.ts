/*
 * Drives the job list against a test office whose requests can be recorded or disturbed and whose
 * dialogs the tests answer. Each test starts with `openList`, which goes to a participant's
 * address first, because the list takes the panel to open from there. An action that waits for a
 * dialog runs in one `Promise.all` with its answer, since awaiting the action alone would never
 * end. What counts afterwards is the list as loaded again, the address, or the requests received.
 */
import { expect, test, vi } from 'vitest'
import type { PageValues } from '../../pageValues.ts'
import { usePageData } from '../../shell/navigation.ts'
import { openJobs, until } from '../testing/openJobs.ts'
import {
  canCopyFailedDistribution,
  canCopyWorkflowDistribution,
  groupOf,
  isAvailable,
  useJobList,
} from './useJobList.ts'

/** The list as it is after a visit to a job of the insurer. */
async function openList() {
  // The navigation has to come before `useJobList`, which looks at the `participant` in the query
  // just once, while it is being set up.
  const office = await openJobs()
  const { services, caseId, participantId, participantIds } = office
  await services.navigation.go('inner.case-edit-documents-data-participants', { caseId, participant: participantId })
  const { caseData } = usePageData<PageValues>()
  const list = office.run(() => useJobList(services, caseData, participantIds))
  // Looks into the map at each call, since every load puts a new collection there. Before the
  // first load the collection is `false`, which gives an empty list here.
  const jobs = (id = participantId) => (list.participantJobs.get(id)?.collection || undefined)?.getJobs() ?? []
  // The list opens its first panel without handing out a promise, so the jobs themselves are the
  // sign that it is ready.
  await until(() => jobs().length)
  return { ...office, caseData, list, jobs, route: services.navigation.router.currentRoute }
}

test('one participant is open at a time, and the address remembers which', async () => {
  const { list, jobs, route, participantIds } = await openList()
  expect(jobs().map((job) => [job.getChannel(), isAvailable(job), canCopyWorkflowDistribution(job)])).toEqual([
    ['EMail', true, true],
    ['EMail', true, false],
    ['Connect', false, false],
  ])
  const owner = participantIds[0]!
  await list.toggleParticipantPanel(owner)
  expect(list.accordion.shownGroups).toEqual([groupOf(owner)])
  expect(route.value.query).toEqual({ participant: owner })
  expect(jobs(owner).map((job) => job.getChannel())).toEqual(['Print'])
})

test('a new signing job starts at once and is opened; no channel makes no job', async () => {
  const { list, dialogs, control, route, participantId } = await openList()
  const create = (channel?: object) =>
    Promise.all([list.openCreateNewDocumentConfigurationModal({ participantId }), dialogs.answer(channel)])
  // No channel is chosen here, so nothing may be sent: the single POST expected below belongs to
  // the second call.
  await create()
  await create({ code: 'inSign', trans: 'Signature' })
  expect(control.received('caseDistributionJobs', 'POST').map(({ body }) => body)).toEqual([
    { channel: 'inSign', channel_value: 'Signature', insign_send_now: true },
  ])
  expect(route.value.name).toBe('inner.case-edit-documents-data-participant-distribution')
})

test('a new job opens for nobody who has gone elsewhere before it was there', async () => {
  const { services, list, jobs, dialogs, caseId } = await openList()
  // Taken before the spy replaces it, because the mock still has to make a real job.
  const { createNewDistribution } = services.caseDocumentsService
  vi.spyOn(services.caseDocumentsService, 'createNewDistribution').mockImplementationOnce(async (...job) => {
    const answer = await createNewDistribution(...job)
    // The move falls between the making of the job and the moment `make` gets its answer, so the
    // id must be dropped and the page stay where the user went.
    await services.navigation.go('inner.case-view', { caseId })
    return answer
  })
  const { participant_id: participantId } = jobs()[0]!.record
  const creating = list.openCreateNewDocumentConfigurationModal({ participantId })
  await Promise.all([creating, dialogs.answer({ code: 'Print', trans: 'Print' })])
  expect(services.navigation.current).toBe('inner.case-view')
})

test('a copy that is not opened is listed, also one whose answer was lost', async () => {
  const { list, jobs, dialogs, control } = await openList()
  const original = jobs()[0]!
  // The answer declines only the opening. The copy exists by then, and the list is loaded again
  // with the copy in first place.
  await Promise.all([list.copyWorkflowDistribution(original), dialogs.answer('USER_CANCEL')])
  expect(jobs()[0]!.record).toMatchObject({ state: 'INITIAL', email_to: original.record.email_to })
  expect(canCopyWorkflowDistribution(jobs()[0]!)).toBe(false)

  // The request is carried out and only its answer gets lost. The list therefore grows from three
  // jobs to four with the first copy, and to five with this one, although an error is told.
  control.disturb('caseDistributionJobs', { kind: 'break', after: true })
  // This can be awaited before the dialog is answered, as `make` doesn't wait for its error
  // message to be closed.
  await list.copyWorkflowDistribution(original)
  expect((await dialogs.answer()).title).toBe('The dispatch could not be created')
  expect(jobs()).toHaveLength(5)
})

test('a dispatch that has failed can be copied with its text, recipients and documents', async () => {
  const { list, jobs, dialogs } = await openList()
  expect(jobs().map(canCopyFailedDistribution)).toEqual([false, true, false])
  const { email_to, email_subject, documents } = jobs()[1]!.record
  expect(documents).not.toEqual([])
  await Promise.all([list.copyWorkflowDistribution(jobs()[1]!), dialogs.answer('USER_CANCEL')])
  expect(jobs()[0]!.record).toMatchObject({
    state: 'INITIAL',
    email_to,
    email_subject,
    documents: documents.map(({ key }) => ({ key })),
  })
})

test('a job is deleted only after the question, and a refusal is told', async () => {
  const { list, jobs, dialogs, control } = await openList()
  const remove = (answer: string) => Promise.all([list.deleteJob(jobs()[1]!), dialogs.answer(answer)])
  await remove('USER_CANCEL')
  // The refusal comes with status 200, so only the `status` in the body gives it away.
  control.disturb('caseDistributionJobs', { kind: 'fail', status: 200, body: { status: 'FAIL' } })
  await remove('USER_OK')
  // Closes the message about the refusal. Neither the cancelled nor the refused attempt may have
  // taken a job from the list, hence still three.
  await dialogs.answer()
  expect(jobs()).toHaveLength(3)
  await remove('USER_OK')
  expect(jobs().map((job) => job.record.state)).toEqual(['READY', 'READY'])
})

test('the workflow blocks new jobs only in a case that has one', async () => {
  const { services, caseData } = await openList()
  services.disabledByWorkflowService.setCaseEndPointItemCollection(caseData.id, [
    { id: 'CASE_DISTRIBUTION_JOB_ADD', treatment: 'BLOCKED' },
  ])
  // The block applies to the same case id in both calls and just `workflow_id` differs. Without
  // participants no panel is opened.
  const isBlocked = (workflow_id?: string) =>
    useJobList(services, { ...caseData, workflow_id }, []).createJobDisabledByWorkflow
  expect([isBlocked(), isBlocked('workflow-standard')]).toEqual([false, true])
})
