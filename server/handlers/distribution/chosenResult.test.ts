/** Who sends the repair amounts of a case learns that a colleague settles the repair by another result on the web. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { JobRecord } from '../../../www/app/distribution/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { calcTypeIds, costsOfType } from '../../calculation/resultTypes.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { changeContract, recalculateContract } from '../../offlineService/contracts.ts'
import { edits, sampleCase } from '../../testing/sampleCase.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import { beginConversation, chooseResult } from '../../web/conversations.ts'
import { jobsIn } from './jobs.ts'
import { printDocuments } from './printing.ts'

let server: RunningServer
const { stored, store, contract, request, edit } = sampleCase(() => server)
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const choose = (type: 'common' | 'spo') =>
  chooseResult(
    store(),
    beginConversation(store(), { clientId: 'nordlicht', language: 'en', contractId: contract().id }),
    calcTypeIds[type],
  )

test.each([
  ['a report', 'ASSESSMENT', 'assessment-report', '', [true, false]],
  [
    'a letter and a mail with the repair cost',
    'CORRESPONDENCE',
    'cover-letter',
    caseField('result/repair_gross', 'en'),
    [true, true],
  ],
  ['a letter and a mail without it', 'CORRESPONDENCE', 'cover-letter', 'See you on Monday.', [false, false]],
])('who sends %s reads whether another result was chosen', async (_, documentCategory, key, text, expected) => {
  changeContract(store(), contract().id, (own) => {
    own.positions = newDoor.map((position, index) => ({ ...position, lnr: 900 + index }))
    own.chosenAlternatives = ['RK-50510100']
  })
  recalculateContract(store(), contract().id)
  edit({ calculation_values_source: 'ZAV' })
  const participantId = stored().participants.participants[0]!.id
  const jobs = request<{ data: JobRecord }>('caseDistributionJobs', 'POST', {
    parameters: { participantId },
    body: { channel: 'EMail' },
  })
  const parameters = { participantId, jobId: jobs.data.id }
  request('caseDistributionJobDocsAdd', 'POST', { parameters: { ...parameters, documentCategory }, body: { key } })
  const job = () => jobsIn(server.world).get(parameters.jobId)!
  if (text) {
    const [content, documentId] = [`<p>${text}</p>`, job().documents[0]!.id]
    request('distributionTextBlocks', 'PUT', { parameters: { ...parameters, documentId }, body: { content } })
    request('caseDistributionJobs', 'PATCH', { parameters, body: edits({ email_body: content }) })
  }
  async function told(): Promise<boolean[]> {
    const participant = stored().participants.participants[0]!
    const run = { world: server.world, record: stored(), job: job(), participant, userId: '', origin: '' }
    const paper = await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, job().documents)
    const { data } = await request<Promise<{ data: JobRecord }>>('caseDistributionJobs', 'GET', { parameters })
    const ofMail = data.doubts?.some(({ kind }) => kind === 'alternativeParts') ?? false
    return [paper.state_description.includes('settled by the result “Alternative parts”'), ofMail]
  }
  choose('spo')
  expect(await told()).toEqual(expected)
  choose('common')
  expect(await told(), 'by the standard result').toEqual([false, false])
  choose('spo')
  const { gross } = costsOfType(contract(), 'spo')!
  edit({
    calculation_values_source: 'MANUAL',
    'result/calculation/costs_repair_gross': gross,
    'result/calculation/claims_amount_gross': gross,
  })
  expect(await told(), 'with its amounts in the results').toEqual([false, false])
})
