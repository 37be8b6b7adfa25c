import { onTestFinished, vi } from 'vitest'
import { documentTemplates } from '../../../../server/handlers/distribution/templates.ts'
import type { DocumentTemplate } from '../../../../server/documents/template.ts'
import { notice } from '../../../../server/pdf/blocks.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { Document } from '../../entities/document.ts'
import { openOffice } from '../../testing/office.ts'
import type { Channel } from '../codes.ts'
import { useJobPage } from '../jobPage/useJobPage.ts'
import { withDistribution } from '../services.ts'

const oldAmounts = { en: 'The amounts are old.', de: 'Die Beträge sind alt.' }

/** Small templates that print their name, one with a notice, and one that fails: tests of jobs don't depend on what reports say. */
const testTemplates = ['alpha', 'beta', 'gamma', 'doubtful', 'broken'].map((key): DocumentTemplate => ({
  key,
  category: 'CORRESPONDENCE',
  name: { en: key, de: key },
  freeText: { en: 'unedited', de: 'unedited' },
  sections({ freeText }) {
    if (key === 'broken') throw new Error('No paper')
    const notices = key === 'doubtful' ? [notice(oldAmounts.en, { text: oldAmounts })] : []
    return [{ title: key, content: [...notices, freeText] }]
  },
}))

export const templates = (...keys: string[]) => ({
  CORRESPONDENCE: keys.map((key) => new Document({ key }, { type: 'CORRESPONDENCE' })),
})

export const until = (condition: () => unknown) => vi.waitUntil(condition, { timeout: 30_000, interval: 5 })

/** Anna at the insurer of the case HB-2087, on a server that does its late work at once. */
export async function openJobs() {
  documentTemplates.push(...testTemplates)
  onTestFinished(() => void documentTemplates.splice(-testTemplates.length))
  const office = await openOffice()
  office.world.lateWork.longestWait = 0
  const app = await office.signIn()
  const services = withDistribution(app.services)
  const caseId = sampleCaseId(3)
  const { participants = [] } = await services.caseParticipantsService.getParticipants(caseId)
  const participantIds = participants.map(({ id }) => String(id))
  const participantId = String(participants.find(({ type }) => type.includes('IN'))!.id)

  /** A new job with documents of these templates, as its page holds it. */
  async function openJob(channel: Channel, keys: string[] = [], isIOS = false) {
    const { data } = await services.caseDocumentsService.createNewDistribution(caseId, participantId, { channel })
    const { page, loaded } = app.run(() => useJobPage(services, [caseId, participantId, data!.id], isIOS))
    await loaded
    await page.distribution!.addFilesAndReload(templates(...keys))
    return page.distribution!
  }
  return { ...office, ...app, signIn: office.signIn, services, caseId, participantId, participantIds, openJob }
}
