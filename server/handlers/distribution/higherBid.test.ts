/** Who sends the salvage value of a lost vehicle learns of a higher bid that came after he had chosen one. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { JobRecord } from '../../../www/app/distribution/records.ts'
import { startServer, type RunningServer } from '../../app.ts'
import { edits, sampleCase } from '../../testing/sampleCase.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import { printDocuments } from './printing.ts'
import { jobsIn } from './jobs.ts'

let server: RunningServer
const { stored, request, keep, bringBack } = sampleCase(() => server)
let untouched: ReturnType<typeof keep>
beforeAll(async () => {
  server = await startServer()
  const known = {
    'result/valuation/replacement_value_gross': 17_550,
    'result/vehicle/deductible_fullcoverage': 300,
    'result/vehicle/total_loss_code': 'ECONOMIC',
    calculation_values_source: 'MANUAL',
    'result/calculation/claims_amount_gross': 13_590,
  }
  request('case', 'PATCH', { body: edits(known) })
  untouched = keep()
})
beforeEach(() => bringBack(untouched))
afterAll(() => server.close())

const bid = (amount: number) => {
  const body = { amount, bidder_name: `Buyer at ${amount}` }
  return request<{ content: { id: string } }>('caseSalvageBids', 'POST', { body }).content.id
}
const choose = (bidId: string) => request('caseSalvage', 'PATCH', { body: edits({ bids_selected: bidId }) })

const quoted = `<p>The wreck is worth ${caseField('result/salvage_value', 'en')}.</p>`
const claimed = `<p>You are paid ${caseField('result/claim_gross', 'en')}.</p>`

test.each([
  ['a report', 'ASSESSMENT', 'assessment-report', '', true],
  ['a letter that quotes the value', 'CORRESPONDENCE', 'cover-letter', quoted, true],
  ['a letter that quotes the claim for the loss', 'CORRESPONDENCE', 'cover-letter', claimed, true],
  ['a letter with the typed value', 'CORRESPONDENCE', 'cover-letter', '<p>A buyer pays 3.960 EUR.</p>', true],
  ['a letter to a company', 'CORRESPONDENCE', 'cover-letter', '<p>A buyer pays 3.327,73 EUR without tax.</p>', true],
  ['a letter with the typed loss', 'CORRESPONDENCE', 'cover-letter', '<p>You are paid 13.590,00 EUR.</p>', true],
  ['a letter with what the excess leaves', 'CORRESPONDENCE', 'cover-letter', '<p>You get 13.290 EUR.</p>', true],
  ['a letter without it', 'CORRESPONDENCE', 'cover-letter', '<p>See you on Monday.</p>', false],
])(
  'whoever sends %s learns of a higher bid if it goes by the salvage value',
  async (_, documentCategory, key, text, isTold) => {
    const chosen = bid(3960)
    await choose(chosen)
    const participantId = stored().participants.participants[0]!.id
    const jobs = request<{ data: JobRecord }>('caseDistributionJobs', 'POST', {
      parameters: { participantId },
      body: { channel: 'EMail' },
    })
    const parameters = { participantId, jobId: jobs.data.id }
    request('caseDistributionJobDocsAdd', 'POST', { parameters: { ...parameters, documentCategory }, body: { key } })
    const job = () => jobsIn(server.world).get(parameters.jobId)!
    if (text) {
      const documentId = job().documents[0]!.id
      request('distributionTextBlocks', 'PUT', { parameters: { ...parameters, documentId }, body: { content: text } })
      request('caseDistributionJobs', 'PATCH', { parameters, body: edits({ email_body: text }) })
    }
    async function told(): Promise<boolean[]> {
      const participant = stored().participants.participants[0]!
      const run = { world: server.world, record: stored(), job: job(), participant, userId: '', origin: '' }
      const paper = await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, job().documents)
      const { data } = await request<Promise<{ data: JobRecord }>>('caseDistributionJobs', 'GET', { parameters })
      const ofMail = data.doubts?.some(({ amounts }) => amounts?.includes('higher_bid')) ?? false
      return [paper.state_description.includes('there is a higher bid by now'), ofMail]
    }
    expect(await told()).toEqual([false, false])
    bid(4230)
    expect(await told()).toEqual([isTold, isTold && text !== ''])
    await choose(chosen)
    expect(await told()).toEqual([false, false])
  },
)
