/*
 * Checks how an open job follows the server's work. The first tests broadcast frames themselves
 * and look at the record right after, as the handlers change it synchronously. The last two set up
 * a page with `useJobPage` and make it depend on reading: after a failed request, after a new
 * connection, and with the socket closed.
 */
import { expect, test, vi } from 'vitest'
import { openJobs, until } from '../testing/openJobs.ts'
import { useJobPage } from './useJobPage.ts'

async function openPage(isIOS = false) {
  const office = await openJobs()
  const job = await office.openJob('EMail', ['alpha', 'beta', 'gamma'], isIOS)
  // Bound, because the tests call it detached from `events`.
  const tell = office.services.events.broadcast.bind(office.services.events)
  return { ...office, job, tell, states: () => job.getDocumentRecords().map(({ state }) => state) }
}

test('a processed document waits for the merge, unless it is the merged file; those of others are ignored', async () => {
  const { job, tell, states } = await openPage()
  await job.storeProperties({ merge_pdf: true, merge_pdf_filename: 'beta' })
  const [alpha, beta, gamma] = job.getDocumentRecords()
  // The last two frames must change nothing: one names another job, the other a document that this
  // job lacks. That is why the third state stays INITIAL.
  for (const data of [alpha, beta, { ...gamma!, job_id: 'other' }, { ...gamma!, id: 'other' }])
    tell('socket:participant.document.processed', { data: { ...data!, state: 'READY' } })
  // A frame without data names no job and is passed over.
  tell('socket:participant.document.processed', {})
  expect(states()).toEqual(['MERGING', 'READY', 'INITIAL'])
})

test('the outcome changes documents by their ids, and runs the hook of the form', async () => {
  const { job, tell, states } = await openPage()
  const hook = (job.$distributionPostFinish = vi.fn<() => void>())
  // Holds the third document only, so the first two have to keep their state.
  const documents = [{ ...job.record.documents[2]!, state: 'READY' as const }]
  tell('socket:participant.distribution.processed', { message: 'success', data: { id: 'other', state: 'ERROR' } })
  tell('socket:participant.distribution.processed', {
    message: 'success',
    data: { id: job.record.id, state: 'READY', documents },
  })
  expect([job.record.state, ...states()]).toEqual(['READY', 'INITIAL', 'INITIAL', 'READY'])
  expect(hook).toHaveBeenCalledOnce()
})

test('a failure that names no job counts for this one only until it has been read again', async () => {
  const { job, tell, services } = await openPage()
  // Stands for a step of the form that is still waiting; the failure has to release it.
  services.state.loading = true
  tell('socket:participant.distribution.processed', { message: 'error' })
  expect([job.record.state, services.state.loading]).toEqual(['ERROR', false])
  // A frame without data makes the page read the job again, and the server's answer replaces the
  // ERROR.
  await until(() => job.prepareAvailable())
})

test('on iOS only the merge is taken from the events', async () => {
  const { job, tell } = await openPage(true)
  const [alpha, beta] = job.getDocumentRecords()
  // Without this, `takeMerged` would drop the document as a part of the merged file.
  beta!.merge = false
  // This frame and the next would each set ERROR if they were listened to; both states must still
  // be INITIAL below.
  tell('socket:participant.document.processed', { data: { ...beta!, state: 'ERROR' } })
  tell('socket:participant.distribution.processed', { message: 'error' })
  tell('socket:participant.documents.merged', { data: { ...alpha!, id: 'merged', name: 'All', merge: false } })
  expect(job.record).toMatchObject({
    state: 'INITIAL',
    documents: [{ name: 'All' }, { name: 'beta', state: 'INITIAL' }],
  })
})

test('a page that could not load tries again, and catches up in the same job after a lost connection', async () => {
  const { job, control, run, services } = await openPage()
  control.disturb('caseDistributionJobs', { kind: 'fail', status: 503 })
  const { page, init, loaded } = run(() => useJobPage(services, job.getIds()))
  await loaded
  expect(page.state).toBe('failed')
  await init()
  // Kept to show that the later read fills this same object and doesn't put another in its place.
  const shown = page.distribution!
  expect(page.participant?.getProperty('name1')).toBe('Birkental VVaG')
  expect(page.availableRecipients).toContainEqual({ code: 'birkental', value: 'Birkental VVaG' })

  // Stored through the other job object, so the page can learn of it only by reading.
  await job.storeProperty('email_subject', 'Meanwhile')
  services.events.broadcast('socket:connect')
  await until(() => shown.record.email_subject === 'Meanwhile')
})

test('a running job that nothing is heard of is read until it waits for the user', async () => {
  const { openJob, control, run, services, world } = await openJobs()
  // With no events coming in, the reads are the only way for the page to hear of progress.
  services.controlEventsSocket.close()
  // Holds the work back until `finish` is called, so that the page loads a job that is still
  // running.
  world.lateWork.isPaused = true
  const started = await openJob('EMail', ['alpha'])
  await started.prepareDistribution()
  const { page, loaded } = run(() => useJobPage(services, started.getIds(), false, 5))
  await loaded
  const job = page.distribution!
  // Failed reads must not end the waiting: a later one still has to bring the prepared job.
  control.disturb('caseDistributionJobs', { kind: 'fail', status: 503 }, 2)
  await world.lateWork.finish()
  await until(() => job.finishEnabled())

  // Sending is a second stretch of work, through which the same page has to read on until the job
  // is ready.
  await job.finishDistribution()
  await world.lateWork.finish()
  await until(() => job.isReady())
})
