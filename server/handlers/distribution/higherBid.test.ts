/** Who sends the salvage value of a lost vehicle learns of a higher bid that came after he had chosen one. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { edits, sampleCase } from '../../testing/sampleCase.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import { prepareMail } from './testing/prepareMail.ts'

let server: RunningServer
const samples = sampleCase(() => server)
const { request, keep, bringBack } = samples
/**
 * The case as `beforeAll` leaves it. It is brought back before each test, so that the bids of one
 * row do not reach the next.
 */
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

/**
 * Gives the new bid's id, which `choose` needs to make it the selected one.
 */
const bid = (amount: number) => {
  const body = { amount, bidder_name: `Buyer at ${amount}` }
  return request<{ content: { id: string } }>('caseSalvageBids', 'POST', { body }).content.id
}
const choose = (bidId: string) => request('caseSalvage', 'PATCH', { body: edits({ bids_selected: bidId }) })

const quoted = `<p>The wreck is worth ${caseField('result/salvage_value', 'en')}.</p>`

// The last column tells whether the paper is expected to mention the higher bid. The mail follows
// it only where it has a text.
test.each([
  ['a report', 'ASSESSMENT', 'assessment-report', '', true],
  ['a letter that quotes the value', 'CORRESPONDENCE', 'cover-letter', quoted, true],
  ['a letter without it', 'CORRESPONDENCE', 'cover-letter', '<p>See you on Monday.</p>', false],
])(
  'whoever sends %s learns of a higher bid if it goes by the salvage value',
  async (_, documentCategory, key, text, isTold) => {
    const chosen = bid(3960)
    await choose(chosen)
    const read = prepareMail(server, samples, { documentCategory, key, text })
    async function told(): Promise<boolean[]> {
      const { ofPaper, ofMail } = await read()
      // `[^.]*` keeps the match within one sentence: the salvage value has to be named before the
      // next full stop.
      const isSaid = /changed since this was entered: [^.]*Salvage value/.test(ofPaper)
      return [isSaid, ofMail.some(({ since }) => since?.figure === 'bestBid')]
    }
    // The chosen bid of 3960 is the highest so far, so there is nothing to tell.
    expect(await told()).toEqual([false, false])
    // Now 4230 stands against the chosen 3960, which stays selected.
    bid(4230)
    // For the report this gives true and false, as its mail text is empty; for the letter that
    // quotes the value, true twice.
    expect(await told()).toEqual([isTold, isTold && text !== ''])
    // The user confirms his value. Both remarks are gone, although the higher bid is still there.
    request('case', 'PATCH', { body: edits({ still_right: 'price_salvage_gross' }) })
    expect(await told()).toEqual([false, false])
  },
)
