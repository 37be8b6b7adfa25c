/** Who sends the repair amounts of a case learns that a colleague settles the repair by another result on the web. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { calcTypeIds, costsOfType } from '../../calculation/resultTypes.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { changeContract, recalculateContract } from '../../offlineService/contracts.ts'
import { sampleCase } from '../../testing/sampleCase.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import { beginConversation, chooseResult } from '../../web/conversations.ts'
import { prepareMail } from './testing/prepareMail.ts'

let server: RunningServer
/**
 * Gets a function, not the server itself, which does not exist until `beforeAll` has run.
 */
const samples = sampleCase(() => server)
const { store, contract, edit } = samples
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

const choose = (type: 'common' | 'spo') =>
  chooseResult(
    store(),
    beginConversation(store(), { clientId: 'nordlicht', language: 'en', contractId: contract().id }),
    calcTypeIds[type],
  )

// The last column holds what is expected on paper and in the mail, in this order. The report comes
// with an empty mail text, so only its paper tells of the other result.
test.each([
  ['a report', 'ASSESSMENT', 'assessment-report', '', [true, false]],
  [
    'a letter and a mail with the repair cost',
    'CORRESPONDENCE',
    'cover-letter',
    `<p>${caseField('result/repair_gross', 'en')}</p>`,
    [true, true],
  ],
  ['a letter and a mail without it', 'CORRESPONDENCE', 'cover-letter', '<p>See you on Monday.</p>', [false, false]],
])('who sends %s reads whether another result was chosen', async (_, documentCategory, key, text, expected) => {
  changeContract(store(), contract().id, (own) => {
    // The positions are numbered from 900 on: the first gets 900, the second 901.
    own.positions = newDoor.map((position, index) => ({ ...position, lnr: 900 + index }))
    own.chosenAlternatives = ['RK-50510100']
  })
  // Has to follow the new positions, so that the results chosen and compared below are theirs.
  recalculateContract(store(), contract().id)
  edit({ calculation_values_source: 'ZAV' })
  const read = prepareMail(server, samples, { documentCategory, key, text })
  // Reads anew at each call, so one prepared mail can be asked after every change of the choice.
  async function told(): Promise<boolean[]> {
    const { ofPaper, ofMail } = await read()
    const isSaid = ofPaper.includes('settled by the result “Alternative parts”')
    return [isSaid, ofMail.some(({ kind }) => kind === 'alternativeParts')]
  }
  choose('spo')
  expect(await told()).toEqual(expected)
  choose('common')
  expect(await told(), 'by the standard result').toEqual([false, false])
  choose('spo')
  // The result of type `spo` is still chosen here, but the case now states that result's own gross
  // amount, entered by hand. Nothing differs any more, so neither paper nor mail has something to
  // tell.
  const { gross } = costsOfType(contract(), 'spo')!
  edit({
    calculation_values_source: 'MANUAL',
    'result/calculation/costs_repair_gross': gross,
    'result/calculation/claims_amount_gross': gross,
  })
  expect(await told(), 'with its amounts in the results').toEqual([false, false])
})
