/*
 * Runs the client's job object against the server's own code, so that a test can compare both
 * ends: the record that the job shows, and the cases, files and outbox behind it. `openJobs` sets
 * up the world and `openJob` makes a job in it from template keys. A job is then prepared, which
 * generates its documents, and finished, which sends them. The server goes on working after it has
 * answered either step, so the tests wait for a state before they look. Between the steps they
 * change the case or disturb a request.
 */
import { expect, test, vi } from 'vitest'
import { casesOf } from '../../../../server/handlers/cases/access.ts'
import { jobsIn } from '../../../../server/handlers/distribution/jobs.ts'
import { renewOutdated } from '../../../../server/handlers/distribution/running.ts'
import { templateOf } from '../../../../server/handlers/distribution/templates.ts'
import { addFile } from '../../../../server/media/caseFiles.ts'
import { outboxOf } from '../../../../server/outbox.ts'
import { writePdf } from '../../../../server/pdf/document.ts'
import { formWith, signedField } from '../../../../server/pdf/testing/formPdf.ts'
import { readPdf } from '../../../../server/pdf/testing/readPdf.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { failingAddress } from '../../../../server/samples/recipients.ts'
import { changeCompany } from '../../../../server/testing/changeCompany.ts'
import { caseField } from '../../../../server/textBlocks/caseFields.ts'
import { Document } from '../../entities/document.ts'
import { FileEntry } from '../../entities/fileEntry.ts'
import type { DistributionServices } from '../services.ts'
import { openJobs, templates, until } from '../testing/openJobs.ts'
import type { DistributionJob } from './distributionJob.ts'

const namesIn = (job: DistributionJob) => job.getDocumentRecords().map(({ display_name }) => display_name)
/**
 * A refusal comes with HTTP status 200 and tells of itself in the body alone, so the job has to
 * read the envelope to notice it.
 */
const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL' } } as const

const writePaper = () =>
  writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: 'Paper', content: [] }] })

/**
 * The step resolves while documents are still being made. `finishEnabled` needs the state
 * PREPARING and READY for the whole list, so a job with a failed document would wait here in vain;
 * such tests wait for the document's state instead.
 */
async function generate(job: DistributionJob): Promise<void> {
  await job.prepareDistribution()
  await until(() => job.finishEnabled())
}
/**
 * Marks the documents one after the other and names a recipient too, so that `send` can follow
 * directly.
 */
async function mergeAll(job: DistributionJob, { caseDocumentsService }: DistributionServices): Promise<void> {
  for (const document of job.documents.items)
    await caseDocumentsService.storeDocumentField(job.getIds()[0], document, 'merge', true)
  await job.storeProperties({ merge_pdf: true, merge_pdf_filename: 'All', email_to: 'a@x.example' })
}

/**
 * An error ends the wait as well as success does, so a test has to check for itself which of the
 * two it got.
 */
async function send(job: DistributionJob): Promise<void> {
  await generate(job)
  await job.finishDistribution()
  await until(() => job.isReady() || job.hasError())
}

test('a mail goes out with the marked documents as one PDF, and the others beside it', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  const { caseDocumentsService } = services
  const job = await openJob('EMail', ['alpha', 'beta', 'gamma'])
  const { files = [] } = await caseDocumentsService.getDistributionTemplates(caseId, 'PHOTO')
  const photo = files[0]!.filesMetadata[0]!
  await job.addFilesAndReload({ PHOTO: [new FileEntry(photo, { type: 'PHOTO' })] })
  // Takes alpha out of the merging. Beta and gamma stay marked and become "All", while alpha and
  // the photo travel as attachments of their own.
  await caseDocumentsService.storeDocumentField(caseId, job.documents.items[0]!, 'merge', false)
  // Copied from a letter.
  const email_body = `<p>The repair costs ${caseField('result/repair_gross', 'en')}.</p>`
  const recipients = { email_to: 'a@x.example;b@x.example' }
  await job.storeProperties({ merge_pdf: true, merge_pdf_filename: 'All', ...recipients, email_body })
  await send(job)

  expect(job.record).toMatchObject({ state: 'READY', finished_by: 'Anna Lindner' })
  // The merged PDF stands in the list in place of its parts: beta and gamma are gone from it, and
  // "All" comes before alpha.
  expect(namesIn(job).slice(0, 2)).toEqual(['All', 'alpha'])
  const [mail] = outboxOf(world.store, 'nordlicht')
  expect(mail!.recipients).toEqual(['a@x.example', 'b@x.example'])
  // The field in the text has become an amount by the time the mail goes out, in a form such as
  // "1.234,56 EUR".
  expect(mail!.body).toMatch(/^<p>The repair costs \d[\d.]*,\d\d EUR\.<\/p>$/)
  expect(job.record.email_body).toBe(mail!.body)
  expect(mail!.attachments.map(({ filename }) => filename)).toEqual(['All.pdf', 'alpha.pdf', photo.filename])
  // Turning the sheets into one string lets a single pattern check that beta comes before gamma
  // across pages.
  const merged = JSON.stringify(await readPdf(world.store.getFile(mail!.attachments[0]!.id)!.bytes))
  expect(merged).toMatch(/beta.*gamma/)
  expect(merged).not.toContain('alpha')
  expect((await services.server.getFile(job.record.documents[0]!.link!)).type).toBe('application/pdf')

  // A copy starts from the parts, not from the merged PDF, and its mail text holds the field again
  // instead of the amount. Templates have to be generated anew and are INITIAL; the photo is a
  // finished file and is READY at once.
  const copy = await caseDocumentsService.copyDistribution(...job.getIds())
  expect(copy.data).toMatchObject({ state: 'INITIAL', ...recipients, email_body })
  expect(copy.data!.documents.map(({ key, state }) => `${key} ${state}`)).toEqual([
    'alpha INITIAL',
    'beta INITIAL',
    'gamma INITIAL',
    `${photo.id} READY`,
  ])
})

test('a photo that was deleted from the case holds a mail up before it is sent, and can be taken out', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  const { files = [] } = await services.caseDocumentsService.getDistributionTemplates(caseId, 'PHOTO')
  const photo = files[0]!.filesMetadata[0]!
  await job.addFilesAndReload({ PHOTO: [new FileEntry(photo, { type: 'PHOTO' })] })
  await generate(job)
  // The photo goes after `generate` has seen both documents READY, so the loss can only come to
  // light in the finishing step.
  casesOf({ world }).update(caseId, ({ media }) => {
    media.files = media.files.filter(({ id }) => id !== photo.id)
  })
  await job.finishDistribution()
  const states = () => job.getDocumentRecords().map(({ state }) => state)
  // The error is set on the photo's own document, which tells the user what to take out. Alpha
  // stays READY and need not be generated again by hand.
  await expect.poll(states, { timeout: 15_000 }).toEqual(['READY', 'ERROR'])
  await job.removeTemplateFromDistributionJob(job.documents.items[1]!)
  await job.finishDistribution()
  await until(() => job.isReady())
  expect(outboxOf(world.store, 'nordlicht')[0]!.attachments.map(({ filename }) => filename)).toEqual(['alpha.pdf'])
})

test('a PDF of the case is merged in its place; a file that cannot be merged goes along by itself and says so', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  const paper = await writePaper()
  const cases = world.store.collection<CaseRecord>('case')
  cases.update(caseId, (record) => {
    // The first 99 bytes of a PDF lack its end, so "torn.pdf" is stored like its neighbour but
    // cannot be read for merging.
    for (const [filename, bytes] of Object.entries({ 'paper.pdf': paper, 'torn.pdf': paper.slice(0, 99) }))
      world.store.setFile(addFile(record, filename, {}).id, 'application/pdf', bytes)
  })
  const job = await openJob('EMail', ['alpha'])
  const { files = [] } = await services.caseDocumentsService.getDistributionTemplates(caseId, 'OTHER')
  // Relies on the listing putting newly added files last: the two at its end are paper and torn.
  const OTHER = files[0]!.filesMetadata.slice(-2).map((file) => new FileEntry(file, { type: 'OTHER' }))
  await job.addFilesAndReload({ OTHER })
  // Beta is added in a second call so that the paper stands between two letters. Additions within
  // one call are started together, and a paper at the end would not show that merging keeps its
  // place.
  await job.addFilesAndReload(templates('beta'))
  await mergeAll(job, services)
  await send(job)

  expect(namesIn(job)).toEqual(['All', 'torn'])
  expect(job.record.documents[1]!.state_description).toContain('cannot be merged')
  const [mail] = outboxOf(world.store, 'nordlicht')
  const merged = await readPdf(world.store.getFile(mail!.attachments[0]!.id)!.bytes)
  // The first word of a sheet tells where it came from; "Paper" is the title of the section that
  // `writePaper` prints.
  expect(merged.map((sheet) => sheet.split(' ')[0])).toEqual(['alpha', 'Paper', 'beta'])
})

test('a signed file, and the second copy of a form with other entries, are not merged: they would not stay what they are', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  // Fields of one name share one value within a PDF form. Both Hansen files can therefore be
  // merged, while Petersen would lose his entry or change theirs. A signature covers the bytes of
  // its file and would not survive merging, but an empty signature field has nothing to lose.
  const files = {
    hansen: '/FT/Tx/T(name)/V(Hansen)',
    'hansen again': '/FT/Tx/T(name)/V(Hansen)',
    petersen: '/FT/Tx/T(name)/V(Petersen)',
    signed: signedField,
    unsigned: '/FT/Sig/T(sign)',
  }
  casesOf({ world }).update(caseId, (record) => {
    for (const [name, field] of Object.entries(files))
      world.store.setFile(addFile(record, `${name}.pdf`, {}).id, 'application/pdf', formWith(field))
  })
  const job = await openJob('EMail')
  const listing = await services.caseDocumentsService.getDistributionTemplates(caseId, 'OTHER')
  // The case may hold other files in this category, so those whose name without ".pdf" is no key
  // of the table are left out.
  const added = listing.files![0]!.filesMetadata.filter(({ filename }) => filename.replace('.pdf', '') in files)
  await job.addFilesAndReload({ OTHER: added.map((file) => new FileEntry(file, { type: 'OTHER' })) })
  await mergeAll(job, services)
  await generate(job)
  // Reading the job anew brings the list as the server holds it: "All" for what was merged, then
  // the two that go by themselves.
  expect(namesIn(await job.init())).toEqual(['All', 'petersen', 'signed'])
})

test('a mail that cannot be delivered fails with its reason, and nothing goes out', async () => {
  const { openJob, world } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // One good address stands before the failing one, which shows that the mail is not sent to part
  // of its recipients.
  await job.storeProperty('email_to', `a@x.example;${failingAddress}`)
  await send(job)
  expect(job.record).toMatchObject({ state: 'ERROR', state_text: expect.stringContaining(failingAddress) })
  expect(outboxOf(world.store, 'nordlicht')).toEqual([])
})

test('a letter names the signs that it could not print, until they are gone from its text', async () => {
  const { openJob, services } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // Looks the document's id up at the time of the call, because a reading of the job replaces its
  // records.
  const write = (content: string) =>
    services.documentsService.saveDistributionTextBlocks(...job.getIds(), job.record.documents[0]!.id, { content })
  await write('a中b')
  await generate(job)
  expect(job.record.documents[0]!.state_description).toBe('These characters cannot be printed: 中')
  // No second prepare is asked for. Saving the text of a generated document is enough to have it
  // printed again, and the new print clears the note.
  await write('ab')
  await until(() => !job.record.documents[0]!.state_description)
})

test('what is wrong with a document is told in the language of the user, though none is written in it', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  services.storage.getStorage().language = 'fr'
  const job = await openJob('EMail', ['alpha'])
  await job.addFilesAndReload({ ASSESSMENT: [new Document({ key: 'assessment-report' }, { type: 'ASSESSMENT' })] })
  casesOf({ world }).update(caseId, (record) => {
    record.vehicle_data = {} as CaseRecord['vehicle_data']
    record.calculations.calculations[0]!.lacks_amounts = true
  })
  // Gives the letter two things to complain of: a sign that cannot be printed and an amount that
  // the calculation lacks.
  const content = `a中b ${caseField('result/repair_net', 'en')}`
  await services.documentsService.saveDistributionTextBlocks(...job.getIds(), job.record.documents[0]!.id, { content })
  await job.prepareDistribution()
  // `generate` would not end here, because the report fails for want of a vehicle and
  // `finishEnabled` then stays false.
  await until(() => job.record.documents[1]!.state === 'ERROR')
  // Both complaints about the letter share one description, the amounts first and the signs last.
  // They follow the user's French, although the field was made for an English text.
  expect(job.record.documents.map(({ state_description }) => state_description)).toEqual([
    expect.stringMatching(/^Les montants de réparation ne comprennent pas .* Ces caractères ne peuvent pas être .*中$/),
    expect.stringContaining('Le dossier n’a pas encore de véhicule.'),
  ])
})

test('what a report says against its amounts, its sender reads before, once and in his language', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  services.storage.getStorage().language = 'fr'
  casesOf({ world }).update(caseId, (record) => {
    record.calculations.calculations[0]!.lacks_amounts = true
  })
  const job = await openJob('EMail')
  await job.addFilesAndReload({ ASSESSMENT: [new Document({ key: 'assessment-report' }, { type: 'ASSESSMENT' })] })
  await generate(job)
  const [report] = job.record.documents
  // With the flag g, `match` returns the list of occurrences, so a length of one proves that the
  // sentence is not repeated.
  expect(report!.state_description!.match(/Les montants de réparation ne comprennent pas/g)).toHaveLength(1)
  const sheets = await readPdf(world.store.getFile(report!.id)!.bytes)
  // The sheet itself stays English. Only the note to the sender follows the language in his
  // storage.
  expect(sheets[0]).toContain('The repair amounts lack')
})

test('figures that have changed since something was entered are named once to the sender, though several places of a merged PDF tell of them', async () => {
  const { openJob, services, world, caseId } = await openJobs()
  const paper = await writePaper()
  casesOf({ world }).update(caseId, (record) => {
    // The figures count as entered for 99 working days and rental class 99, which is not what the
    // case holds now. Both are therefore reported as resting on changed details.
    Object.assign(record.result.vehicle, { duration_repair: 99, costs_rental_car: 99 })
    record.entered = { duration_repair: { workingDays: 99 }, costs_rental_car: { rentalClass: 99 } }
    world.store.setFile(addFile(record, 'paper.pdf', {}).id, 'application/pdf', paper)
  })
  const job = await openJob('EMail')
  const report = () => new Document({ key: 'assessment-report' }, { type: 'ASSESSMENT' })
  const listing = await services.caseDocumentsService.getDistributionTemplates(caseId, 'OTHER')
  const OTHER = [new FileEntry(listing.files![0]!.filesMetadata.at(-1)!, { type: 'OTHER' })]
  // One call after the other fixes the order report, paper, report. The same warning thus arises
  // in two places of the merged PDF that do not adjoin.
  for (const picked of [{ ASSESSMENT: [report()] }, { OTHER }, { ASSESSMENT: [report()] }])
    await job.addFilesAndReload(picked)
  await mergeAll(job, services)
  await generate(job)
  const [merged] = (await job.init()).record.documents
  // Anchored at both ends, the pattern leaves no room for a second telling: two reports with two
  // figures give two names, not four.
  expect(merged!.state_description).toMatch(
    /^Details have changed [^:]+: Duration of the repair, Rental car per day\.$/,
  )
})

test('a document is printed again when the case has changed while it was printed', async () => {
  const { openJob, world, caseId } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // The replacement serves the first printing alone. It changes the case in the middle of it and
  // reports the change, as another request could. Later calls reach the real template, so the last
  // call shows which record the second printing was given.
  const printing = vi.spyOn(templateOf('alpha')!, 'sections').mockImplementationOnce(() => {
    world.store.collection<CaseRecord>('case').update(caseId, ({ admin_data }) => (admin_data.case_no = 'HB-1'))
    renewOutdated(world, job.record.id)
    return []
  })
  await generate(job)
  expect(printing.mock.lastCall![0].record.admin_data.case_no).toBe('HB-1')
})

test('documents that wait to be sent get the new name of their company', async () => {
  const { openJob, world, caseId } = await openJobs()
  const job = await openJob('EMail', ['cover-letter'])
  await generate(job)
  changeCompany(world.store, casesOf({ world }).get(caseId)!.client_id, { txtNameShort: 'Südlicht' })
  // Reads the job before waiting. The record at hand still shows the documents as READY from the
  // first printing, and `finishEnabled` would hold at once for the old letter.
  await job.init()
  await until(() => job.finishEnabled())
  const [letter] = await readPdf(world.store.getFile(job.record.documents[0]!.id)!.bytes)
  expect(letter).toContain('Südlicht')
})

test('a letter whose text was changed while it was printed is printed with the new one', async () => {
  const { openJob, world } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  const { id, documents } = job.record
  // Changes the stored text from within the first printing, which has already been given the old
  // one. The last call must therefore be a second printing that carries the new text.
  const printing = vi.spyOn(templateOf('alpha')!, 'sections').mockImplementationOnce(() => {
    jobsIn(world).update(id, (stored) => void (stored.texts = { [documents[0]!.id]: 'second thoughts' }))
    return []
  })
  await generate(job)
  expect(JSON.stringify(printing.mock.lastCall![0].freeText)).toContain('second thoughts')
})

test('a failed document holds the job up until it is taken out', async () => {
  const { openJob, dialogs } = await openJobs()
  const job = await openJob('EMail', ['alpha', 'broken'])
  await job.storeProperty('merge_pdf', true)
  await job.prepareDistribution()
  await until(() => job.record.documents[1]!.state === 'ERROR')
  // Alpha is printed but stays MERGING, since the merged PDF cannot be made while one of its parts
  // has failed.
  expect(job.record.documents).toMatchObject([{ state: 'MERGING' }, { state_description: 'No paper' }])

  // The refusal does not reject. `runStep` shows the text that belongs to its code and resolves
  // with nothing.
  expect(await job.finishDistribution()).toBeUndefined()
  expect((await dialogs.answer()).text).toContain('could not be generated')
  await job.removeTemplateFromDistributionJob(job.documents.items[1]!)
  await until(() => job.finishEnabled())
  expect(namesIn(job)).toEqual(['HB-2087'])
})

test('what is taken out is not sent, though it was merged a moment before; nor does it come back in a copy', async () => {
  const { openJob, services, world } = await openJobs()
  // Gamma is there twice, and the next line unmarks the second one. After merging, the list is the
  // merged PDF of alpha, beta and gamma, followed by the single gamma.
  const job = await openJob('EMail', ['alpha', 'beta', 'gamma', 'gamma'])
  await services.caseDocumentsService.storeDocumentField(job.getIds()[0], job.documents.items[3]!, 'merge', false)
  await job.storeProperties({ merge_pdf: true, email_to: 'a@x.example' })
  // Keeps hold of beta before the merging, which takes the parts out of the list. Its id still
  // works afterwards and removes it from inside the merged PDF.
  const [, beta] = job.documents.items
  await generate(job)
  await job.removeTemplateFromDistributionJob(beta!)
  await until(() => job.finishEnabled())
  // Position 1 is the single gamma by now, so the gamma in the merged PDF stays and is sent.
  await job.removeTemplateFromDistributionJob(job.documents.items[1]!)
  expect(namesIn(job)).toEqual(['HB-2087'])
  await job.finishDistribution()
  await until(() => job.isReady())

  const [mail] = outboxOf(world.store, 'nordlicht')
  const sheets = await readPdf(world.store.getFile(mail!.attachments[0]!.id)!.bytes)
  expect(sheets.map((sheet) => sheet.split(' ')[0])).toEqual(['alpha', 'gamma'])
  const copy = await services.caseDocumentsService.copyDistribution(...job.getIds())
  expect(copy.data!.documents.map(({ key }) => key)).toEqual(['alpha', 'gamma'])
})

test('a merged PDF stays where it was moved to, and the parts of a copy where they were', async () => {
  const { openJob, services, caseId } = await openJobs()
  const job = await openJob('EMail', ['alpha', 'beta', 'gamma'])
  await services.caseDocumentsService.storeDocumentField(caseId, job.documents.items[0]!, 'merge', false)
  await job.storeProperty('merge_pdf', true)
  await generate(job)
  expect(namesIn(await job.init())).toEqual(['HB-2087', 'alpha'])
  // Position 0 is the merged PDF here, not alpha. Storing 1 as its place puts alpha before it, and
  // the next reading has to keep that.
  await services.caseDocumentsService.storeDocumentField(caseId, job.documents.items[0]!, 'sort_order', 1)
  expect(namesIn(await job.init())).toEqual(['alpha', 'HB-2087'])
  const { data } = await services.caseDocumentsService.copyDistribution(...job.getIds())
  // Moving the merged PDF has not touched its parts: the copy has them at 0, 1 and 2 as they were
  // first added.
  expect(data!.documents.map(({ key, sort_order }) => [key, sort_order])).toEqual([
    ['alpha', 0],
    ['beta', 1],
    ['gamma', 2],
  ])
})

test('a refused step is told in words, or with its code where there are none', async () => {
  const { openJob, dialogs, control } = await openJobs()
  const job = await openJob('DorozOdu', ['alpha'])
  const afterwards = (job.$distributionPostPrepare = vi.fn<() => void>())
  await job.prepareDistribution()
  // The job is INITIAL again because `handleBackendError` takes over the state that the refusal
  // brings with it. The disturbed answer further down brings none, and the job falls to ERROR.
  expect([(await dialogs.answer()).text, job.record.state]).toEqual(['Enter a recipient first.', 'INITIAL'])

  // There is no text for the code x.9. `translate` then gives back the key itself, and the user
  // gets the general message with the code in it.
  control.disturb('caseDistributionPrepare', { ...refusal, body: { status: 'FAIL', additional_code: 'x.9' } })
  await job.prepareDistribution()
  expect([(await dialogs.answer()).text, job.record.state]).toEqual([expect.stringContaining('(x.9)'), 'ERROR'])
  expect(afterwards).not.toHaveBeenCalled()
})

test('a recipient of the order network decides about the pictures; a refused one changes nothing', async () => {
  const { openJob, world } = await openJobs()
  const job = await openJob('DorozOdu', ['alpha'])
  await job.updateDistributionOption('birkental')
  // `accepted` throws before the record is touched, so the choice made one line earlier and what
  // followed from it stay in place.
  await expect(job.updateDistributionOption('unknown')).rejects.toThrow()
  expect(job.record).toMatchObject({ distribution_option: 'birkental', merge_pdf: true, print_remove_pictures: true })
  await send(job)
  const [order] = outboxOf(world.store, 'nordlicht')
  expect(order!.recipients).toEqual(['Birkental VVaG'])
  // The pictures taken out of the PDF go along as files of their own after it, which is what the
  // recipient's settings ask for.
  expect(order!.attachments.map(({ filename }) => filename).join()).toMatch(/^HB-2087\.pdf,.*\.jpg$/)
})

test('a step does not overtake the store of a field', async () => {
  const { openJob, control } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // Holds the store of the field back for 200 ms. If requests did not take turns, the prepare
  // started beside it would reach the server first.
  control.disturb('caseDistributionJobs', { kind: 'delay', milliseconds: 200 })
  const [stored] = await Promise.all([job.storeProperty('exclude_calculation', true), job.prepareDistribution()])
  expect(stored).toMatchObject({ status: 'SUCCESS' })
  expect(job.record).toMatchObject({ state: 'PREPARING', exclude_calculation: true })
})

test('an answer that comes after the event does not turn the job back', async () => {
  const { openJob, services } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  // Takes the real function before the spy replaces it, so that the replacement can call it.
  const { processDistribution } = services.caseDocumentsService
  vi.spyOn(services.caseDocumentsService, 'processDistribution').mockImplementation(async (...ids) => {
    const answer = await processDistribution(...ids)
    // Keeps the answer back until events have brought the job to READY. `runStep` then finds that
    // the count of events has moved and reads the job again, instead of applying an answer from
    // before the sending.
    await until(() => job.isReady())
    return answer
  })
  await send(job)
  expect(job.record.state).toBe('READY')
})

test('a step whose answer is lost counts when the server has taken it, and fails when not', async () => {
  const { openJob, control } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  const afterwards = (job.$distributionPostPrepare = vi.fn<() => void>())
  // Without `after` the request breaks before the server acts. The job reads itself again, finds
  // its state unchanged and passes the failure on.
  control.disturb('caseDistributionPrepare', { kind: 'break' })
  await expect(job.prepareDistribution()).rejects.toThrow()

  // With `after` the server has done the work and just the answer is lost. The state read
  // afterwards differs from the one before, so the step counts as done and its hook runs; the
  // failed attempt above did not run it, hence one call.
  control.disturb('caseDistributionPrepare', { kind: 'break', after: true })
  control.disturb('caseDistributionProcess', { kind: 'break', after: true })
  await send(job)
  expect([job.record.state, afterwards.mock.calls.length]).toEqual(['READY', 1])
})

test('a step that arrives twice is done once, and not refused', async () => {
  const { openJob, world, dialogs } = await openJobs()
  const job = await openJob('EMail', ['alpha'])
  await job.prepareDistribution()
  // Prepares a second time inside `generate`, and the line after finishes a job that is READY.
  // Neither repetition may bring up a dialog or a second mail.
  await send(job)
  await job.finishDistribution()
  expect([dialogs.shown.length, job.record.state, outboxOf(world.store, 'nordlicht').length]).toEqual([0, 'READY', 1])
})

test('an addition that fails is told, and the others arrive', async () => {
  const { openJob, dialogs } = await openJobs()
  const job = await openJob('EMail')
  // The unknown template stands in the middle to show that its failure does not stop the one after
  // it. `changeDocuments` catches the failure of a single addition and tells the user, so the
  // joint wait does not reject.
  await job.addFilesAndReload(templates('beta', 'unknown', 'alpha'))
  expect((await dialogs.answer()).title).toBe('The documents were not changed')
  expect(namesIn(job)).toEqual(['beta', 'alpha'])
})

test('a moved document keeps its place, also after a deletion, and goes back when the server refuses', async () => {
  const { openJob, services, control, caseId } = await openJobs()
  const job = await openJob('EMail', ['broken', 'alpha', 'beta', 'gamma'])
  const { documents } = job
  const { onMove } = services.caseDocumentsService.getSortableDocumentOptions(caseId, documents)
  // Does what a sortable list does: it puts the item in its new place first and reports the move
  // afterwards. `from` lets a refused move be taken back.
  const move = (from: number, to: number) => {
    const item = documents.items[from]!
    documents.items = documents.items.toSpliced(from, 1).toSpliced(to, 0, item)
    return onMove({ item, from })
  }
  await job.removeTemplateFromDistributionJob(documents.items[0]!)
  await move(0, 1)
  // Removing the first of four documents leaves a gap in the numbering; after the move the places
  // run from 0 without one.
  expect(job.getDocumentRecords().map(({ sort_order }) => sort_order)).toEqual([0, 1, 2])
  control.disturb('caseDistributionJobDocs', refusal)
  // Gamma is already at the front when the server refuses. The list has to return to beta, alpha,
  // gamma, and the reading below confirms that the server holds the same order.
  await expect(move(2, 0)).rejects.toThrow()
  expect(namesIn(job)).toEqual(['beta', 'alpha', 'gamma'])
  expect(namesIn(await job.init())).toEqual(['beta', 'alpha', 'gamma'])
})

test('polling ends when its test holds, when the job can go no further, and when the page is left', async () => {
  const { openJob } = await openJobs()
  const job = await openJob('EMail', ['alpha'], true)
  const onStop = vi.fn()
  await job.prepareDistribution()
  await job.refreshJobTill((own) => own.finishEnabled(), 5, onStop)
  await job.finishDistribution()
  // This test does not hold at any time, so polling ends because the job is READY, and it ends
  // without `onStop`.
  await job.refreshJobTill(() => false, 5, onStop)
  expect(job.record.state).toBe('READY')
  const polling = job.refreshJobTill(() => true, 5, onStop)
  // The page is left during the first pause. Polling then stops before it reads, although its test
  // would hold, and the one call of `onStop` remains the one from the first polling.
  job.leave()
  await polling
  expect(onStop).toHaveBeenCalledOnce()
})

test('a job is reached only through its own case and participant, and changed only by who may edit the case', async () => {
  const { openJob, services, signIn, caseId, participantIds } = await openJobs()
  const job = await openJob('EMail')
  // The job exists, but under another participant. The answer is 404, as for a job that does not
  // exist.
  await expect(
    services.caseDocumentsService.getDistribution(caseId, participantIds[0]!, job.record.id),
  ).rejects.toMatchObject({ status: 404 })
  // Once the second user has entered the case, the first may no longer change it. Storing a field
  // and deleting the job are both answered with 423, the status for something locked.
  await (await signIn('ben@example.org')).services.caseService.enterCase(caseId)
  await expect(job.storeProperty('email_subject', 'Mine')).rejects.toMatchObject({ status: 423 })
  await expect(job.delete()).rejects.toMatchObject({ status: 423 })
})

test('the workflow prevents additions only to its own jobs, and only when it blocks every kind', async () => {
  const { openJob, services, caseId } = await openJobs()
  const job = await openJob('EMail')
  const isPrevented = (kinds: string[]): boolean => {
    const blocked = kinds.map((kind) => ({ id: `CASE_DISTRIBUTION_JOB_DOCUMENT_ADD_${kind}`, treatment: 'BLOCKED' }))
    services.disabledByWorkflowService.setCaseEndPointItemCollection(caseId, blocked)
    return services.caseDocumentsService.workflowPreventsAnyDocumentsToBeAdded(job)
  }
  const all = ['MAIN', 'CORRESPONDENCE', 'ADDITIONAL', 'INVOICE', 'DUNNING', 'IMAGE']
  // The whole set is blocked, but the job has no workflow id yet, so the block does not concern
  // it.
  expect(isPrevented(all)).toBe(false)
  job.setProperty('distribution_job_wf_id', 'w')
  // Without its first entry the set leaves MAIN open, and one open kind is enough for additions to
  // stay possible.
  expect([isPrevented(all), isPrevented(all.slice(1))]).toEqual([true, false])
})
