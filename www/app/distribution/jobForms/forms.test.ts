/*
 * Runs the forms and steps of a distribution job against the server's own handlers, from a stored
 * field to the mail in the outbox. A test opens a job through `openJobs`, changes it by a form or
 * by `saveOf`, and then prepares and finishes it. Both steps return before their work is done, so
 * `until` has to wait for the documents before the job is finished, and for the finished job
 * before its result is read. `control` disturbs answers and counts requests, `dialogs` answers
 * what the user is asked, and `world` gives access to what the server has stored.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { casesOf } from '../../../../server/handlers/cases/access.ts'
import { jobsIn } from '../../../../server/handlers/distribution/jobs.ts'
import { documentTemplates } from '../../../../server/handlers/distribution/templates.ts'
import { timeZone } from '../../../../server/localTime.ts'
import { outboxOf } from '../../../../server/outbox.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import type { CaseRecord as StoredCase } from '../../../../server/samples/caseRecord.ts'
import { caseField } from '../../../../server/textBlocks/caseFields.ts'
import { valueThenMistaken } from '../../../../server/valuation/testing/otherVehicle.ts'
import { keptDamage } from '../../calculation/keptDamage.ts'
import { entryKey, listUnsaved, writeEntry } from '../../fields/keptEntries.ts'
import { keepEntry } from '../../testing/keepEntry.ts'
import type { JobRecord } from '../records.ts'
import { openJobs, templates, until } from '../testing/openJobs.ts'
import { documentActions } from './documentActions.ts'
import { dorozoduForm } from './dorozoduForm.ts'
import { emailForm } from './emailForm.ts'
import { jobSteps, saveOf } from './jobSteps.ts'
import { proceed } from './proceed.ts'

// Takes back the globals of `withoutCursor`; a test that runs the steps of `jobSteps` has to stub
// them for itself.
afterEach(() => void vi.unstubAllGlobals())

/**
 * The request itself succeeds with 200, and it is the status in the body that refuses it.
 */
const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL', data: { state: 'INITIAL' } } } as const
/**
 * Code and value are equal, so the stored option can be compared with the same word. Taken out of
 * an array, each may be undefined to the compiler, hence the `!` further down.
 */
const [hafenstern, birkental, seeadler] = ['hafenstern', 'birkental', 'seeadler'].map((code) => ({ code, value: code }))

/** The test may run over midnight. */
const days = () =>
  [0, 1].map((ahead) => new Date(Date.now() + ahead * 86_400_000).toLocaleDateString('sv', { timeZone }))

/** The steps end the edit under the cursor, and Node has none. */
function withoutCursor(): void {
  // No element has the focus, so there is no edit to end.
  vi.stubGlobal('document', { activeElement: null })
  // Any constructor would do for a type check here, since null is an instance of none.
  vi.stubGlobal('HTMLElement', Map)
}

test('a refused recipient is told and the stored one shows again; an accepted one brings its options', async () => {
  const { services, openJob, control, dialogs } = await openJobs()
  const job = await openJob('DorozOdu')
  const form = dorozoduForm(services, job, () => [hafenstern!, birkental!])
  await form.changeRecipient(birkental!)
  // The test has not set `print_remove_pictures` itself: it came with the accepted recipient.
  expect(job.record).toMatchObject({ distribution_option_value: 'birkental', print_remove_pictures: true })

  // Without a count the disturbance hits one request.
  control.disturb('caseDistributionJobOptions', refusal)
  await form.changeRecipient(hafenstern!)
  // `changeRecipient` has already resolved while its message is still open, so the answer can
  // follow it. Where a step waits for its dialog, the two must run together in `Promise.all`.
  await dialogs.answer()
  expect([form.getRecipient(), services.state.loading]).toEqual([birkental, false])
})

// Each row holds a recipient and how many dialogs sending to it opens.
test.each([
  [seeadler!, 1],
  [hafenstern!, 0],
])('after sending to %o there are %i questions about the portal', async (recipient, questions) => {
  const { services, openJob, dialogs } = await openJobs()
  // Keeps the portal from really being opened and records the address asked for.
  const opened = vi.spyOn(services.documentViewer, 'openInAppBrowser').mockReturnValue(false)
  const job = await openJob('DorozOdu', ['alpha'])
  await dorozoduForm(services, job, () => [recipient]).changeRecipient(recipient)
  await job.prepareDistribution()
  await until(() => job.finishEnabled())
  await job.finishDistribution()
  await until(() => job.isReady())

  expect(dialogs.shown).toHaveLength(questions)
  dialogs.shown[0]?.close('USER_OK')
  // The portal opens some time after the dialog is closed, hence the poll. One question gives one
  // call with the portal as its single argument, no question gives no call.
  await expect.poll(() => opened.mock.calls).toEqual(questions ? [[services.config.insurerPortal]] : [])
})

test('without events a mail gets through both steps, with a letter that was changed after it was generated', async () => {
  const { services, openJob, dialogs, world } = await openJobs()
  const job = await openJob('EMail', ['alpha'], true)
  // `bind` keeps the job as `this` once the method is called on its own.
  const refresh = job.refreshJobTill.bind(job)
  // The hooks look the method up on the job when a step is done, so replacing it before the first
  // step is enough. They pass no interval of their own; 5 keeps the reading quick, while the stop
  // condition and `onStop` go through unchanged.
  job.refreshJobTill = (stop, _interval, onStop) => refresh(stop, 5, onStop)
  const form = emailForm(services, job, true)
  await form.storeEmailTo('a@example.org,b@example.org')
  // Commas are accepted on entry, but the addresses are stored with semicolons.
  expect(job.record.email_to).toBe('a@example.org;b@example.org')
  await job.prepareDistribution()
  await until(() => job.finishEnabled())

  documentActions(services, job, job.documents.items[0]!).editFreeEditableDocument()
  // The dialog was opened with a `store` function among its parameters; calling it saves the text
  // as the editor would.
  const { parameters } = await dialogs.answer()
  await (parameters.store as (html: string) => Promise<unknown>)('second thoughts')
  // The changed text makes the letter be generated anew, so finishing has to be waited for a
  // second time.
  await until(() => job.finishEnabled())
  await job.finishDistribution()
  await until(() => job.isReady())

  const [sent] = outboxOf(world.store, 'nordlicht')
  expect(sent!.recipients).toEqual(['a@example.org', 'b@example.org'])
  expect(await readPdf(world.store.getFile(sent!.attachments[0]!.id)!.bytes)).toEqual([
    expect.stringContaining('second thoughts'),
  ])
})

// The columns are the words for the title, whether the user reads the job again instead of sending
// at once, and whether the letters are merged.
test.each([
  ['comes back to the form', true, false],
  ['has it open', false, false],
  ['has them merged', true, true],
])('who mends the case after a look at the documents and %s sends them as they are now', async (_, returns, merge) => {
  const { openJob, world, caseId, dialogs } = await openJobs()
  const letter = documentTemplates.find(({ key }) => key === 'alpha')!
  // The letter prints the plate number from the case, so its PDF shows which state of the case it
  // was generated from.
  letter.sections = ({ record }) => [{ title: 'Letter', content: [String(record.vehicle_data.vehicle_plate_number)] }]
  const job = await openJob('EMail', ['alpha', 'beta'])
  await saveOf(job, 'merge_pdf')(merge)
  // Two letters make one document when merged, so the expected count depends on `merge`.
  const isGenerated = () => job.finishEnabled() && job.documents.items.length === (merge ? 1 : 2)
  await job.prepareDistribution()
  await until(isGenerated)

  // Changes the case straight in the store, so the open job learns nothing of it until it next
  // talks to the server.
  casesOf({ world }).update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_plate_number = 'MENDED'))
  // Holds back the generating; otherwise the documents might be ready again before the state in
  // between can be checked.
  world.lateWork.isPaused = true
  // Either way leads to new documents. With outdated ones, `finishDistribution` sends nothing and
  // has them generated again.
  await (returns ? job.init() : job.finishDistribution())
  expect([job.getDistributionState(), job.finishEnabled()]).toEqual(['PREPARING', false])
  // A message is due when the user pressed send and nothing was sent; coming back to the form
  // shows none.
  const told = returns ? [] : [expect.stringContaining('The documents are new: please look at them and send.')]
  expect(dialogs.shown.map(({ text }) => text)).toEqual(told)
  world.lateWork.isPaused = false
  await world.lateWork.finish()
  await until(isGenerated)
  // This second request sends, because the documents now match the case.
  await job.finishDistribution()
  await until(() => job.isReady())
  const { attachments } = outboxOf(world.store, 'nordlicht')[0]!
  expect(attachments).toHaveLength(merge ? 1 : 2)
  expect((await readPdf(world.store.getFile(attachments[0]!.id)!.bytes)).join(' ')).toContain('MENDED')
})

test('a draft goes to the corrected address, and keeps what its user has written', async () => {
  const { openJob, services, world, caseId, participantId } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // Once the user has written a subject, later corrections of the case must leave it alone, while
  // the untouched address follows them.
  await saveOf(job, 'email_subject')('My own words')
  const correct = (right: string) =>
    casesOf({ world }).update(caseId, ({ participants, vehicle_data }) => {
      vehicle_data.vehicle_plate_number = 'MENDED'
      const { address } = participants.participants.find(({ id }) => id === participantId)!
      // Sets the address on the contacts named `E-Mail` of this one participant.
      for (const contact of address.contacts) if (contact.name === 'E-Mail') contact.value = right
    })
  correct('right@example.org')
  // Reading the job is enough to bring the corrected address into the draft.
  await job.init()
  expect(job.record).toMatchObject({ email_to: 'right@example.org', email_subject: 'My own words' })
  // Nobody reads the job before its next step.
  correct('newer@example.org')
  // The service is called directly, so the new address must come from the step itself and not from
  // a reading before it.
  expect((await services.caseDocumentsService.prepareDistribution(...job.getIds())).data).toMatchObject({
    email_to: 'newer@example.org',
    email_subject: 'My own words',
  })
  correct('newest@example.org')
  // The case has changed since the documents were prepared, so the job is back at `PREPARING` with
  // the newest address instead of being sent.
  expect((await services.caseDocumentsService.processDistribution(...job.getIds())).data).toMatchObject({
    state: 'PREPARING',
    email_to: 'newest@example.org',
  })
})

// Each row names the quoted field, a change to the case after which its amount no longer holds,
// and a part of the note expected on the letter.
test.each<[field: string, outdate: (record: StoredCase) => void, note: string]>([
  [
    'repair_net',
    ({ calculations }) => calculations.calculations.forEach(({ repair_wages }) => (repair_wages.carBody1 = 222)),
    'calculation is out of date',
  ],
  ['replacement_value', valueThenMistaken, 'valuation is out of date'],
  [
    'salvage_value',
    (record) => {
      // The salvage price is set to the amount of the selected bid, 900, so the two figures agree;
      // the bid names a vehicle with the code `other`.
      const bid = { id: '1', amount: 900, vehicle: 'Lindqvor Farid', vehicle_code: 'other' }
      Object.assign(record.salvage, { bids: [bid], bids_selected: bid.id })
      record.result.vehicle.price_salvage_gross = bid.amount
      record.entered = { price_salvage: { bidHolds: true } }
    },
    'changed since this was entered: Salvage value',
  ],
])(
  'a letter that quotes an amount which no longer holds says so before it is sent, and so does a mail: %s',
  async (field, outdate, note) => {
    const { openJob, world, caseId } = await openJobs()
    const letter = documentTemplates.find(({ key }) => key === 'alpha')!
    // The free text of `alpha` quotes the amount and `beta` is left as it is, so one of the two
    // letters is expected to carry a note.
    letter.freeText = { en: caseField(`result/${field}`, 'en'), de: '' }
    const job = await openJob('EMail', ['alpha', 'beta'])
    // The mail quotes the same amount, which still holds at this point, so there is no doubt yet.
    await job.storeProperty('email_body', caseField(`result/${field}`, 'en'))
    expect(job.record.doubts).toEqual([])
    casesOf({ world }).update(caseId, outdate)
    await job.prepareDistribution()
    // Preparing checks the mail text against the changed case and brings the doubt back with the
    // record.
    expect(job.record.doubts).toHaveLength(1)
    await until(() => job.finishEnabled())
    const notes = job.getDocumentRecords().map(({ state_description }) => state_description)
    // The notes stand in the order of the documents: `alpha` has one, `beta` an empty text.
    expect(notes).toEqual([expect.stringContaining(note), ''])
    // Without the quotation the doubt is gone although `alpha` still quotes the amount: `doubts`
    // is about the mail, and a letter has its own `state_description`.
    await job.storeProperty('email_body', 'Please find the report enclosed.')
    expect(job.record.doubts).toEqual([])
  },
)

test('a letter bears the day on which it is generated, unless a user has dated it; so does that of a copy', async () => {
  const { services, openJob, world, caseId, participantId } = await openJobs()
  const job = await openJob('EMail', ['alpha', 'beta'])
  // Dates `beta` as a user does, through the form.
  await documentActions(services, job, job.documents.items[1]!).storeDocumentField('document_date', '2026-02-03')
  // Puts an old day on `alpha` directly in the store, which does not count as dated by a user.
  jobsIn(world).update(job.record.id, ({ documents }) => void (documents[0]!.document_date = '2026-01-02'))
  const datesOf = ({ documents = [] }: Partial<JobRecord> = {}) => documents.map((each) => each.document_date)
  // The pattern is anchored at both ends and accepts the current day or the one after it.
  const today = expect.stringMatching(new RegExp(`^(${days().join('|')})$`))
  await job.prepareDistribution()
  expect(datesOf(job.record)).toEqual([today, '2026-02-03'])
  // Preparing has just renewed this date, so it is set back to show that copying renews it as
  // well.
  jobsIn(world).update(job.record.id, ({ documents }) => void (documents[0]!.document_date = '2026-01-02'))
  const copy = await services.caseDocumentsService.copyDistribution(caseId, participantId, job.record.id)
  expect(datesOf(copy.data)).toEqual([today, '2026-02-03'])
})

test('a step needs a valid form, and a double tap asks for it once', async () => {
  const { services, openJob, control } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  withoutCursor()
  // The form counts as invalid, so the step ends before its request.
  await jobSteps(services, job, () => false).prepareDistribution()
  expect(control.received('caseDistributionPrepare')).toEqual([])
  const steps = jobSteps(services, job)
  // Both calls start before either has finished, as with a double tap.
  await Promise.all([steps.prepareDistribution(), steps.prepareDistribution()])
  expect(control.received('caseDistributionPrepare')).toHaveLength(1)
})

test('entries on other pages of the case and marked damage that the server lacks are named before documents are generated without them', async () => {
  const { services, openJob, control, caseId, dialogs } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  withoutCursor()
  const keep = (page: string, label: string) => keepEntry(services, page, label)
  // These two entries must not hold up the step: one lies on the dispatch page of the same case,
  // the other belongs to another case.
  keep(`/inner/case/edit-documents-data/${caseId}`, 'Of another dispatch')
  keep('/inner/case/edit-calculation/another', 'Of another case')
  const { prepareDistribution } = jobSteps(services, job)
  await prepareDistribution()
  expect(control.received('caseDistributionPrepare')).toHaveLength(1)

  const page = `/inner/case/edit-calculation/${caseId}`
  keep(page, 'Paint rate')
  keptDamage(services, () => ({ id: '1', name: 'Calculation 1', page })).note(700_001)
  // The step waits for the dialog, so both must run together. Answered without `USER_OK`, it sends
  // no request.
  const [, { text }] = await Promise.all([prepareDistribution(), dialogs.answer()])
  // Two matches mean that the paint rate and the marked damage are both named; a mention of `Of
  // another` would make it three.
  expect(text.match(/Paint rate|Marked damage: “Calculation 1”|Of another/g)).toHaveLength(2)
  expect(control.received('caseDistributionPrepare')).toHaveLength(1)
  await Promise.all([prepareDistribution(), dialogs.answer('USER_OK')])
  expect(control.received('caseDistributionPrepare')).toHaveLength(2)
})

test('the page is left only when the job is really deleted', async () => {
  const { services, openJob, control, dialogs } = await openJobs()
  const goBack = vi.spyOn(services.navigation, 'goBack').mockResolvedValue()
  const steps = jobSteps(services, await openJob('EMail'))
  // Cancelled, so no request goes out.
  await Promise.all([steps.deleteDistribution(), dialogs.answer('USER_CANCEL')])
  control.disturb('caseDistributionJobs', refusal)
  await Promise.all([steps.deleteDistribution(), dialogs.answer('USER_OK')])
  // Closes the message about the refused deletion.
  await dialogs.answer()
  expect(goBack).not.toHaveBeenCalled()
  await Promise.all([steps.deleteDistribution(), dialogs.answer('USER_OK')])
  // Two deletions reached the server, the refused and the successful one, and just the latter led
  // back.
  expect([goBack.mock.calls.length, control.received('caseDistributionJobs', 'DELETE').length]).toEqual([1, 2])
})

test('reading the job again leaves what its fields hold and the server has refused', async () => {
  const { services, openJob, control } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  const { storeEmailTo } = emailForm(services, job)
  await storeEmailTo('old@x.example,new@x.example')
  // Two refusals, one for each of the fields stored next.
  control.disturb('caseDistributionJobs', refusal, 2)
  // The field already shows the new value when it is stored, so it is assigned within the call.
  await expect(storeEmailTo((job.email_to = 'new@x.example'))).rejects.toThrow()
  await expect(saveOf(job, 'email_subject')((job.record.email_subject = 'Typed'))).rejects.toThrow()
  // Adding files reads the job again, and the stored record still has the old address and subject.
  await job.addFilesAndReload(templates('beta'))
  expect([job.email_to, job.record.email_subject]).toEqual(['new@x.example', 'Typed'])

  // Once accepted, the subject is no longer protected, and the next reading may replace it. The
  // address is still refused and stays.
  await saveOf(job, 'email_subject')('Typed')
  await job.init({ ...job.record, email_subject: 'From elsewhere' })
  expect([job.email_to, job.record.email_subject]).toEqual(['new@x.example', 'From elsewhere'])
  // For a job that is `READY` the record wins, even over a refused entry: it tells where the mail
  // went.
  await job.init({ ...job.record, state: 'READY', email_to: 'sent@x.example' })
  expect(job.email_to).toBe('sent@x.example')
})

test('what was deleted although the answer got lost goes at the next try, with its texts on the device', async () => {
  const { services, openJob, control, dialogs } = await openJobs()
  const goBack = vi.spyOn(services.navigation, 'goBack').mockResolvedValue()
  const job = await openJob('EMail', ['alpha', 'beta'])
  const stored = services.storage.getStorage()
  const draft = { value: 'a', text: 'a', replaces: '', at: 0 }
  // Leaves an unsaved text on the device for each document, labelled with the document's name.
  for (const { id, name = '' } of job.record.documents)
    writeEntry(stored, entryKey(stored, `/job/${job.record.id}`, `richText|${id}`), {
      label: name,
      draft,
      unanswered: [],
    })
  // Lists the labels of what is still kept; an empty text means that nothing is left.
  const keptTexts = () => listUnsaved(stored, (key, values) => String(values?.label ?? key))

  // With `after` the server carries out the request and then the answer is lost.
  control.disturb('caseDistributionJobDocs', { kind: 'break', after: true })
  const [alpha] = job.documents.items
  await Promise.all([job.removeTemplateFromDistributionJob(alpha!), dialogs.answer()])
  // The document is already gone on the server, so this try must count as success and clear the
  // kept text too.
  await job.removeTemplateFromDistributionJob(alpha!)
  expect([job.documents.items.length, keptTexts()]).toEqual([1, 'beta'])

  const steps = jobSteps(services, job)
  control.disturb('caseDistributionJobs', { kind: 'break', after: true })
  await Promise.all([steps.deleteDistribution(), dialogs.answer('USER_OK')])
  await dialogs.answer()
  // The same for the whole job: the second try finds nothing to delete, yet leads back and clears
  // the text of `beta`.
  await Promise.all([steps.deleteDistribution(), dialogs.answer('USER_OK')])
  expect([goBack.mock.calls.length, keptTexts()]).toEqual([1, ''])
  // A refused field tries again when its page is left.
  await expect(saveOf(job, 'email_subject')('Late')).resolves.toBeUndefined()
})

test('the control button asks for the next step and follows it; a job that is being sent has none', async () => {
  const { services, openJob, control } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // `PROCESSING` has no following step, so this call must add nothing to the counts below.
  await proceed(services.caseDocumentsService, job.getIds(), 'PROCESSING')
  const poller = await proceed(services.caseDocumentsService, job.getIds(), 'INITIAL')
  await until(() => !poller!.active)
  expect([
    poller!.counter,
    control.received('caseDistributionPrepare').length,
    control.received('caseDistributionProcess').length,
  ]).toEqual([1, 1, 0])
})
