/*
 * Plays the signing of documents through, from the tab and from the form of a job, against the
 * server's own handlers and records. `openTab` and `openForm` set up an office with a job to sign.
 * The tests then act as the user through `tab`, `job` and `dialogs`, as the signer through
 * `press`, and change stored cases and jobs directly through `casesOf` and `jobsIn`. `control`
 * disturbs requests and tells which were received, while `world.lateWork` can hold back what the
 * server does after its answer. What arrives late is awaited with `until`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { jobsIn } from '../../../../server/handlers/distribution/jobs.ts'
import { casesOf } from '../../../../server/handlers/cases/access.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import type { InSignDistributionJob } from '../job/inSignDistributionJob.ts'
import { useJobPage } from '../jobPage/useJobPage.ts'
import { openJobs, templates, until } from '../testing/openJobs.ts'
import { orderLanguages } from './signingLanguages.ts'
import { openInsignLink } from './signingSession.ts'
import { useInSignForm } from './useInSignForm.ts'
import { useSigningTab } from './useSigningTab.ts'

// Also takes back the shortened `setTimeout`, which would otherwise reach into the next test.
afterEach(() => void vi.restoreAllMocks())

/**
 * A refusal comes with status 200, so only the body tells it from a success.
 */
const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL' } } as const
const declaration = 'Declaration of assignment'
/**
 * Does what the buttons of the signing page do. `sign?told` is what that page offers once it has
 * said that the case was changed.
 */
const press = (job: InSignDistributionJob, action: 'sign' | 'sign?told' | 'expire') =>
  fetch(`${job.getInsignLink()}/${action}`, { method: 'POST' })
const namesIn = (job: InSignDistributionJob) => job.getDocumentRecords().map(({ display_name }) => display_name)

/** Waits of this length pass at once. */
function skipWaitsOf(milliseconds: number): void {
  // Kept before the spy is set; through the global name, the replacement would call itself without
  // end.
  const wait = setTimeout
  const shortened = (work: () => void, time?: number, ...rest: []) =>
    wait(work, time === milliseconds ? 1 : time, ...rest)
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(shortened as typeof setTimeout)
}

async function openTab(isIOS = false) {
  const office = await openJobs()
  const { services, caseId, participantId, participantIds } = office
  // No browser opens, but the calls stay on record, with the link first and the callback for
  // closing second.
  const opened = vi.spyOn(services.documentViewer, 'openInAppBrowser').mockReturnValue(false)
  const tab = office.run(() => useSigningTab(services, caseId, participantIds, isIOS))
  await tab.loaded
  // Two calls at once, as from a double tap, must make one job; the first test counts the
  // requests.
  await Promise.all([tab.createDistribution(participantId), tab.createDistribution(participantId)])
  const job = tab.getActiveJob(participantId)!
  // Toggles, so a document that is already chosen is taken out again.
  function tick(name: string): void {
    const choice = tab.choicesOf(job).find((own) => own.getProperty('display_name') === name)!
    job.toggleTemplateToMappingList(choice.getType()!, choice)
  }
  // The server goes on after `prepareDistribution` has returned, so the link can be used only
  // after the wait.
  async function getToSigning(): Promise<void> {
    tick(declaration)
    await tab.prepareDistribution(job)
    await until(() => job.signAvailable())
  }
  // `active` is a function because the tab may hold another job, or none, by the time it is asked.
  return { ...office, tab, job, tick, opened, getToSigning, active: () => tab.getActiveJob(participantId) }
}

test('what is signed is filed once, as it was read, and takes the place of the job', async () => {
  const { tab, job, getToSigning, active, world, caseId, control } = await openTab()
  expect(control.received('caseDistributionJobs', 'POST')).toHaveLength(1)
  await getToSigning()
  // The documents are made by now, so the new plate must not get into what is read or filed.
  casesOf({ world }).update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_plate_number = 'LATER'))
  const document = `${job.getInsignLink()}/${job.record.documents[0]!.id}.pdf`
  const [read] = await readPdf(await (await fetch(document)).bytes())

  // The page was opened before the change.
  expect(await (await press(job, 'sign')).text()).toMatch(/The case was changed[^]*sign\?told"/)
  // Only the first of these signs. The second press and the attempt to expire the link come too
  // late and must neither file another copy nor undo the signature.
  await press(job, 'sign?told')
  await press(job, 'sign')
  expect(await (await press(job, 'expire')).text()).toContain('The documents are signed.')
  expect((await fetch(document)).status).toBe(404)
  await until(() => !active() && tab.page.signedFiles.length > 0)
  await tab.init()
  expect(tab.page.signedFiles).toMatchObject([{ document_type: 'DECLARATION_OF_ASSIGNMENT' }])
  const [text, sheet] = await readPdf(world.store.getFile(tab.page.signedFiles[0]!.id)!.bytes)
  // The sheet with the signature is added as a page, so the page count is the one difference
  // allowed between what was read and what was filed.
  expect(text).toBe(read!.replace('Page 1 of 1', 'Page 1 of 2'))
  expect(sheet).toContain('Signed by Birkental VVaG')
})

// The declaration names the plate but not the place of the claim. Only a change that would alter
// the documents' text may count, or users would be sent to start again for no reason.
test.each<[string, isOutdated: boolean, change: (record: CaseRecord) => void]>([
  ['the plate that they name', true, ({ vehicle_data }) => void (vehicle_data.vehicle_plate_number = 'MENDED')],
  ['what they do not say', false, ({ admin_data }) => void (admin_data.claim_location = 'Kiel')],
])('a change of %s makes documents that wait for a signature outdated: %s', async (_, isOutdated, change) => {
  const { job, getToSigning, world, caseId } = await openTab()
  await getToSigning()
  // The flag is worked out against the case as it is now, so the job has to be read again after
  // the change.
  expect((await job.init()).record.insign_outdated).toBeUndefined()
  casesOf({ world }).update(caseId, change)
  expect(Boolean((await job.init()).record.insign_outdated)).toBe(isOutdated)
  const page = await (await fetch(job.getInsignLink()!)).text()
  expect(page.includes('The case was changed')).toBe(isOutdated)
})

// The report is signed at 4000. At 5200 the remark appears, and back at 4000 it is gone: the
// amounts are compared, not whether the case was touched in between.
test('whoever attaches a signed report is told when it has other amounts than the case by now', async () => {
  const { tick, tab, job, services, world, caseId, participantId, openJob } = await openTab()
  const setSalvageValue = (price_salvage_gross: number) =>
    casesOf({ world }).update(caseId, ({ result }) => void Object.assign(result.vehicle, { price_salvage_gross }))
  setSalvageValue(4000)
  tick('Assessment report')
  await tab.prepareDistribution(job)
  await until(() => job.signAvailable())
  await press(job, 'sign')
  await until(() => tab.page.signedFiles.length > 0)
  const { id } = tab.page.signedFiles[0]!
  const mail = (await openJob('EMail')).record
  // Attaches the signed file to the mail anew with each call, since the remark comes with the
  // answer to the attaching.
  async function told() {
    const { caseDocumentsService } = services
    const ids = [caseId, participantId, mail.id] as const
    const { data } = await caseDocumentsService.addAdditionalDistributionTemplate(...ids, 'OTHER', { id })
    return data![0]!.state_description
  }
  expect(await told()).toBeUndefined()
  setSalvageValue(5200)
  expect(await told()).toMatch(/signed before/)
  setSalvageValue(4000)
  expect(await told()).toBeUndefined()
})

test('who signs reads what he signs, also when the case was changed while the documents were made', async () => {
  const { tick, tab, job, world, caseId } = await openTab()
  tick(declaration)
  // Set before the start, or the server could be done before the test gets to change the case.
  world.lateWork.isPaused = true
  await tab.prepareDistribution(job)
  const stored = () => jobsIn(world).get(job.record.id)!
  // Goes on just until the document is no longer scheduled. The plate changes then, between the
  // making of the document and the request to sign, and the signer must still find the new plate
  // in it.
  while (stored().documents[0]!.state === 'SCHEDULED') await world.lateWork.finish()
  casesOf({ world }).update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_plate_number = 'MENDED'))
  while (stored().insign_state !== 'SIGNING') await world.lateWork.finish()
  const { insign_link, documents } = stored()
  expect((await readPdf(await (await fetch(`${insign_link}/${documents[0]!.id}.pdf`)).bytes())).join()).toContain(
    'MENDED',
  )
})

test('without its only document, a job that was started asks nobody to sign', async () => {
  const { tick, tab, job, world, services } = await openTab()
  tick(declaration)
  world.lateWork.isPaused = true
  await tab.prepareDistribution(job)
  // The document goes while the late work is still held back, so that work finds a job with
  // nothing to sign. It must not go on to ask for a signature.
  await services.caseDocumentsService.deleteDistributionTemplate(...job.getIds(), job.record.documents[0]!.id)
  await world.lateWork.finish()
  expect(jobsIn(world).get(job.record.id)).toMatchObject({ state: 'PREPARING', documents: [] })
})

test('a link whose time is up signs nothing; its job shows as expired until it is removed', async () => {
  const { tab, job, getToSigning, active, world } = await openTab()
  await getToSigning()
  // Moves the end of the session into the past instead of waiting for it.
  jobsIn(world).update(job.record.id, (stored) => void (stored.insign_session_valid_until = '2000-01-01T00:00:00Z'))
  await press(job, 'sign')
  await until(() => job.isExpired())
  await tab.init()
  // The expired job survives a fresh read, so the user learns why nothing was signed; it leaves
  // only through `removeDistribution`.
  expect([active(), tab.page.signedFiles]).toEqual([job, []])
  await tab.removeDistribution(job)
  await tab.init()
  expect(active()).toBeUndefined()
})

test('a job leaves the page only when the server has deleted it, and its link with it', async () => {
  const { tab, job, getToSigning, active, control, dialogs } = await openTab()
  await getToSigning()
  // The deletion waits for the user's answer, so both have to run together; awaiting the deletion
  // first would hang.
  const withdraw = (answer: string) => Promise.all([tab.deleteDistribution(job), dialogs.answer(answer)])
  await withdraw('USER_CANCEL')
  control.disturb('caseDistributionJobs', refusal)
  await withdraw('USER_OK')
  // Closes the message about the refusal, which would otherwise stand in the way of the next
  // question.
  await dialogs.answer()
  // One request after two attempts: the cancelled one sent none, and the refused one left the job
  // in place.
  expect([active(), control.received('caseDistributionJobs', 'DELETE').length]).toEqual([job, 1])
  await withdraw('USER_OK')
  expect(active()).toBeUndefined()
  expect((await fetch(job.getInsignLink()!)).status).toBe(404)
})

test.each([
  ['caseDistributionJobDocs', refusal],
  ['caseDistributionJobDocsAdd', refusal],
  ['caseDistributionJobDocsAdd', { kind: 'break', after: true }],
] as const)('only what is ticked is prepared, also when %s meets %o', async (operation, fault) => {
  const { tab, job, tick, control, dialogs } = await openTab()
  // Both files belong to the job and count as ticked after `initTemplateMappings`. Ticking `alpha`
  // below therefore removes it, while the other two are added, which leaves `beta`, the
  // declaration and the report.
  await job.addFilesAndReload(templates('alpha', 'beta'))
  job.initTemplateMappings()
  for (const name of ['alpha', declaration, 'Assessment report']) tick(name)
  // A fresh read must not lose ticks that are not stored yet.
  await tab.init()

  control.disturb(operation, fault)
  await Promise.all([tab.prepareDistribution(job), dialogs.answer()])
  // If storing the choice fails, the job must not be prepared with the wrong documents. The second
  // attempt stores what is left, and the names below show that it adds nothing twice.
  expect(control.received('caseDistributionPrepare')).toEqual([])
  await tab.prepareDistribution(job)
  expect(job.prepareAvailable()).toBe(false)
  expect(namesIn(job)).toEqual(['beta', declaration, 'Assessment report'])
})

test('on iOS the tab polls through a failed read, and learns of the signature when the browser closes', async () => {
  const { tab, job, tick, active, opened, control, world } = await openTab(true)
  // Has to come before the polling starts, since a timer that is already running keeps its full
  // length.
  skipWaitsOf(3000)
  world.lateWork.isPaused = true
  tick(declaration)
  await tab.prepareDistribution(job)
  // Two failed reads in a row stay below `failuresAllowed`, which is 3, so the polling must go on.
  control.disturb('caseDistributionJobs', { kind: 'fail', status: 503 }, 2)
  await world.lateWork.finish()
  await until(() => job.finishEnabled())
  // The server gets ahead of the tap.
  await world.lateWork.finish()
  await tab.finishDistribution(job)

  tab.signDistribution(job)
  await press(job, 'sign')
  // On iOS no event tells the tab of the signature, so it still shows the job.
  expect(active()).toBe(job)
  // Calls the callback that was handed over with the link, as the browser does when it is closed.
  // The tab reads again because of it.
  opened.mock.calls[0]![1]!()
  await until(() => !active() && tab.page.signedFiles.length === 1)
})

test('a tab that is opened while the server is at work follows the job also without events', async () => {
  const { job, world, run, services, caseId, participantId } = await openTab(true)
  await job.addFilesAndReload(templates('alpha'))
  world.lateWork.isPaused = true
  // Started through the job and not through a tab, so the tab opened next has to notice by itself
  // that work is under way.
  await job.prepareDistribution()
  const tab = run(() => useSigningTab(services, caseId, [participantId], true, 10))
  await tab.loaded
  await world.lateWork.finish()
  await until(() => tab.getActiveJob(participantId)!.allDocumentsHaveState('READY'))
})

test('a link that nobody has followed expires all the same', async () => {
  const { job, getToSigning, world } = await openTab()
  await getToSigning()
  jobsIn(world).update(job.record.id, (stored) => void (stored.insign_session_valid_until = '2000-01-01T00:00:00Z'))
  // Reading the job is enough; the signing page is not fetched here at all.
  expect((await job.init()).isExpired()).toBe(true)
})

/**
 * The job page loads a job object of its own for the same ids, and it replaces the tab's in what
 * is returned. The form hangs its steps on that object, so it must exist before
 * `prepareDistribution` is called.
 */
async function openForm(key: string, isIOS = false, patience?: number) {
  const office = await openTab(true)
  const { page, loaded } = office.run(() => useJobPage(office.services, office.job.getIds(), isIOS))
  await loaded
  const job = page.distribution as InSignDistributionJob
  await job.addFilesAndReload(templates(key))
  return { ...office, job, form: office.run(() => useInSignForm(office.services, job, isIOS, patience)) }
}

test.each([
  ['alpha', false, 'READY', 1],
  ['alpha', true, 'READY', 1],
  // The paper itself says what speaks against its amounts.
  ['doubtful', false, 'READY', 1],
  ['broken', false, 'ERROR', 0],
  ['broken', true, 'ERROR', 0],
])('the start with %s (iOS: %s) lasts until it is %s, and opens %i pages', async (key, isIOS, state, pages) => {
  const { job, opened } = await openForm(key, isIOS)
  skipWaitsOf(3000)
  // Returns only when the job is settled, hence the checks without `until`. The 60 seconds of
  // patience are not shortened, as only waits of 3000 are.
  await job.prepareDistribution()
  expect(job.record.state).toBe(state)
  expect(opened).toHaveBeenCalledTimes(pages)
})

test('the form stops waiting for a silent server, and follows only the signing of its own job', async () => {
  // With a patience of 0 the form reads once more and gives up waiting. The page has not been
  // opened by then, so it may still open when the server is done.
  const { job, world, opened, services } = await openForm('alpha', false, 0)
  world.lateWork.isPaused = true
  await job.prepareDistribution()
  expect(opened).not.toHaveBeenCalled()
  await world.lateWork.finish()
  await world.lateWork.finish()
  await until(() => opened.mock.calls.length === 1)

  // Signing events reach the form for other jobs as well; without the comparison of ids, this one
  // would end the wrong job.
  const data = { id: 'other', insign_state: 'FINISHED' } as const
  services.events.broadcast('socket:participant.distribution.signing.finished', { data })
  expect(job.signAvailable()).toBe(true)
  await press(job, 'expire')
  await until(() => job.isExpired())
})

test('the language is stored and removed with its name, and a refusal is not taken for a store', async () => {
  const { job, form, control } = await openForm('alpha')
  await form.changeInsignLanguage({ code: 'fr', value: 'French' })
  control.disturb('caseDistributionJobs', refusal)
  // The rejection comes before the form touches its record, so the language and its name both
  // stay.
  await expect(form.changeInsignLanguage(undefined)).rejects.toBeDefined()
  expect((await job.init()).record).toMatchObject({ insign_language: 'fr', insign_language_value: 'French' })
  await form.changeInsignLanguage(undefined)
  expect(control.received('caseDistributionJobs', 'PATCH').at(-1)!.body).toMatchObject([
    { op: 'remove', path: 'insign_language' },
    { op: 'remove', path: 'insign_language_value' },
  ])
})

// Sorted by name, English comes before French whatever order the company's locales have. The line
// takes number 3 and German moves to 4. Italian is not on offer, so the second case has no line.
test.each([
  [['fr', 'en'], '1 en, 2 fr, 3 SEPARATOR, 4 de, 5 cs'],
  [['it'], '1 en, 2 fr, 3 de, 4 cs'],
])('a company that works in %o is offered %s', (codes, order) => {
  const names = { cs: 'Čeština', de: 'German', fr: 'French', en: 'English' }
  const ordered = orderLanguages(
    Object.entries(names).map(([code, value]) => ({ code, value })),
    codes.map((language) => ({ language })),
  )
  expect(ordered.map(({ sortOrder, code }) => `${sortOrder} ${code}`).join(', ')).toBe(order)
})

// Plain http passes for the device itself only, and the whole host name has to match, not just its
// beginning.
test('only secure links are opened', async () => {
  const { services, opened } = await openTab()
  const secure = ['https://sign.example/a', 'http://localhost:1/a']
  for (const link of [...secure, '', 'http://sign.example/a', 'http://localhost.example', 'javascript:alert(1)'])
    openInsignLink(services, link, () => {})
  expect(opened.mock.calls.map(([link]) => link)).toEqual(secure)
})
