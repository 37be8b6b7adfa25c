/*
 * Follows a condition report from the file picker of a case through a mail job to the PDF in the
 * outbox. The report is put straight into the server's store, then chosen, marked as a copy and
 * sent, and the text of the attachment is read back.
 */
import { expect, test } from 'vitest'
import { newReport, reportsIn } from '../../../server/conditionReport/report.ts'
import { schemes } from '../../../server/conditionReport/schemes.ts'
import { outboxOf } from '../../../server/outbox.ts'
import { readPdf } from '../../../server/pdf/testing/readPdf.ts'
import { CaseFilesPickerModalController } from '../distribution/filesPicker/caseFilesPickerModalController.ts'
import { openJobs, until } from '../distribution/testing/openJobs.ts'

test('a case that has a report offers it for a mail, which prints it by its own template', async () => {
  const { caseId, openJob, services, world } = await openJobs()
  const picker = CaseFilesPickerModalController(services, { caseId })
  async function offered() {
    // Loads anew at each call, so the same picker can show the state before and after the report
    // exists.
    await picker.load()
    const entries = picker.getSections().flatMap(({ category }) => picker.entriesOf(category))
    return entries.filter((entry) => entry.getJSON()?.display_name === 'Condition report')
  }
  expect(await offered()).toEqual([])

  const report = newReport(schemes[1]!, 'en', 50)
  // Only this position gets findings; the others stay as the scheme created them.
  Object.assign(report.positions[1]!, { state: 'RED', comment: { en_GB: 'dented' }, repair_cost_total: 1234.5 })
  // Set for each language, so the template applies whichever one is printed.
  for (const locale of report.locales) locale.template_code = 'condition-report-findings'
  reportsIn(world.store).set(caseId, report)
  for (const entry of await offered()) picker.toggle(entry)
  const job = await openJob('EMail')
  await job.addFilesAndReload(picker.getSelection())
  await services.caseDocumentsService.storeDocumentField(caseId, job.documents.items[0]!, 'copy', true)
  await job.storeProperty('email_to', 'a@x.example')
  await job.prepareDistribution()
  // The job may be finished only once its preparation is through, so the order of these calls
  // matters.
  await until(() => job.finishEnabled())
  await job.finishDistribution()
  await until(() => job.isReady())

  const [attachment] = outboxOf(world.store, 'nordlicht')[0]!.attachments
  const printed = (await readPdf(world.store.getFile(attachment!.id)!.bytes)).join(' ')
  // The separators may be German or English, as in 1.234,50 or 1,234.50. The `s` flag lets the
  // pattern run across line breaks.
  expect(printed).toMatch(/Condition report \(copy\).*Left side\s+Defect: dented.*1[.,]234[.,]50/s)
  // This position has no findings, and the chosen template leaves it out.
  expect(printed).not.toContain('Right side')
})
