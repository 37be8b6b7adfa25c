/*
 * Checks when an amount that somebody typed into a letter or mail is named as old, because the
 * case has changed since. The usual path is to enter amounts, store a text while they still hold,
 * expect no doubt, change an amount and read the doubts of the job again. The text has to be
 * stored before the change, since that is when its amounts are matched with the case. All tests
 * share one server and one sample case, so values that one test enters are still there in the next
 * unless it replaces them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { JobDocumentRecord, JobRecord } from '../../../www/app/distribution/records.ts'
import { costsOfType, type ResultType } from '../../calculation/resultTypes.ts'
import { startServer, type RunningServer } from '../../app.ts'
import type { Call, Method, Operation } from '../../handler.ts'
import { handlers } from '../../handlers.ts'
import { sampleCaseId } from '../../samples/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseField } from '../../textBlocks/caseFields.ts'
import type { Contract } from '../../offlineService/contract.ts'
import { changeContract } from '../../offlineService/contracts.ts'
import { selectedContract } from '../../results/amounts.ts'
import { windscreenDvn } from '../../sampleCar/windscreens.ts'
import { outdatedIn } from '../../textBlocks/typedAmounts.ts'
import { jobsIn } from './jobs.ts'
import { newReport, reportsIn } from '../../conditionReport/report.ts'
import { schemes } from '../../conditionReport/schemes.ts'
import { printDocuments } from './printing.ts'

const caseId = sampleCaseId(1)
let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * A function and not a constant, so that each use sees the case as it is stored at that moment.
 */
const stored = (): CaseRecord => server.world.store.collection<CaseRecord>('case').get(caseId)!
const participantId = (): string => stored().participants.participants[0]!.id

/**
 * Calls a handler directly, without a request over the network. The ids of the case and of its
 * first participant are filled in, and the parameters of the caller are spread last, so they win
 * over these.
 */
async function ask<Answer>(operation: Operation, method: Method, more: Partial<Call> = {}): Promise<Answer> {
  const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
  const call: Call = { world: server.world, query: {}, body: undefined, headers: {}, session, parameters: {}, ...more }
  const parameters = { id: caseId, caseId, participantId: participantId(), ...more.parameters }
  return ((await handlers[operation]![method]!({ ...call, parameters })) as { data: Answer }).data
}

/**
 * The source is set to MANUAL in the same patch as the amount, so the entered value is the one
 * that counts for the case.
 */
const costRepair = (amount: number) =>
  ask('case', 'PATCH', {
    body: [
      { op: 'replace', path: 'calculation_values_source', value: 'MANUAL' },
      { op: 'replace', path: 'result/calculation/costs_repair_gross', value: amount },
    ],
  })

const newJob = (query = {}): Promise<JobRecord> =>
  ask('caseDistributionJobs', 'POST', { body: { channel: 'EMail' }, query })

/** What the user reads beside the letter and the mail of a job. */
async function told({ id }: JobRecord) {
  // The job is read from the store again, because the record that the test holds dates from its
  // creation.
  const [job, record] = [jobsIn(server.world).get(id)!, stored()]
  const participant = record.participants.participants[0]!
  const run = { world: server.world, record, job, participant, userId: '', origin: '' }
  const letter = await printDocuments({ ...run, language: 'en', userLanguage: 'en' }, job.documents)
  const { doubts = [] } = await ask<JobRecord>('caseDistributionJobs', 'GET', { parameters: { jobId: id } })
  // The first answer is for the letter, the second for the mail. The sentence has to begin and end
  // with this one name, so a second amount in it would make the answer false, too.
  return [
    letter.state_description.includes('no longer has: Repair cost, gross.'),
    doubts.some(({ kind }) => kind === 'oldText'),
  ]
}

test('an amount of the case that was typed into a letter or mail is named once the case has another', async () => {
  await costRepair(3516.19)
  const job = await newJob()
  // Puts the same text into the letter and the mail, so that both are judged by the same words.
  // The job needs its document by then, as the letter is written into the first one.
  const write = async (text: string, { id: jobId } = job) => {
    const documentId = jobsIn(server.world).get(jobId)!.documents[0]!.id
    await ask('distributionTextBlocks', 'PUT', { parameters: { jobId, documentId }, body: { content: text } })
    const body = [{ op: 'replace', path: 'email_body', value: text }]
    await ask('caseDistributionJobs', 'PATCH', { parameters: { jobId }, body })
  }
  await ask<JobDocumentRecord>('caseDistributionJobDocsAdd', 'POST', {
    parameters: { jobId: job.id, documentCategory: 'CORRESPONDENCE' },
    body: { key: 'cover-letter' },
  })
  await write('<p>The repair costs 3.516,19&nbsp;€.</p>')
  expect(await told(job)).toEqual([false, false])

  await costRepair(4102.5)
  expect(await told(job)).toEqual([true, true])
  // The copy is made after the change and has never held a text of its own, yet it is warned
  // about: what was known of the typed amounts comes along with the texts.
  expect(await told(await newJob({ copy_from: job.id }))).toEqual([true, true])
  // Also when something else in the text was corrected.
  await write('<p>Dear Ms Brandt, the repair costs 3.516,19&nbsp;€.</p>')
  expect(await told(job)).toEqual([true, true])
  // The old amount may stay where the present one is typed as well: 4.102,50 is what the case has
  // now, so 3.516,19 beside it raises no doubt.
  await write('<p>The repair costs 4.102,50 € in place of 3.516,19 €.</p>')
  expect(await told(job)).toEqual([false, false])

  // The case really has 100 as its repair cost while this is stored, so the number would match. As
  // a percentage it is no amount and must not be named after the change.
  await costRepair(100)
  await write('<p>The insurer pays 100 % of the repair.</p>')
  await costRepair(4102.5)
  expect(await told(job)).toEqual([false, false])

  // The data field stands for the present repair cost, but does not excuse the typed 4102.50 next
  // to it. With 3900 in the case the number is old, and with 4102.5 it holds again.
  await write(`<p>The repair costs 4102.50, that is ${caseField('result/repair_gross', 'en')}.</p>`)
  await costRepair(3900)
  expect(await told(job)).toEqual([true, true])
  await costRepair(4102.5)
  expect(await told(job)).toEqual([false, false])
})

// Amounts of the condition report can be old as well, both its sums and those of a single
// position.
test('so is what the condition report comes to, for which there is no data field', async () => {
  const report = newReport(schemes[0]!, 'en', 50)
  reportsIn(server.world.store).set(caseId, report)
  const enter = (key: string, path: string, value: number) =>
    ask('caseStateAssessmentItem', 'PATCH', {
      parameters: { itemId: report.positions.find((position) => position.key === key)!.id },
      body: [{ op: 'replace', path, value }],
    })
  // The two positions come to 238 + 240 = 478 as loss of value, and to 238 + 480 = 718 as repair,
  // which is 854.42 with 19 % tax.
  await enter('keys', 'repair_cost_total', 238)
  await enter('keys', 'value_red_there_of_above_average', 238)
  await enter('front', 'repair_cost_total', 480)
  await enter('front', 'value_red_there_of_above_average', 240)

  const job = await newJob()
  const body = [{ op: 'replace', path: 'email_body', value: '<p>Please pay 478,00 € for the loss of value.</p>' }]
  await ask('caseDistributionJobs', 'PATCH', { parameters: { jobId: job.id }, body })
  const doubts = async () =>
    (await ask<JobRecord>('caseDistributionJobs', 'GET', { parameters: { jobId: job.id } })).doubts
  // Other kinds of doubt may be there, so the test looks for this kind alone.
  expect(await doubts()).not.toContainEqual(expect.objectContaining({ kind: 'oldText' }))
  // The loss of value is now 189 + 240 = 429, so the 478 in the mail is old.
  await enter('keys', 'value_red_there_of_above_average', 189)
  expect(await doubts()).toContainEqual({ kind: 'oldText', amounts: ['value_red_there_of_above_average'] })

  const oldIn = await mailWith('The repair would cost 854,42 EUR with tax.')
  expect(await oldIn()).toBeUndefined()
  // These two mails quote one position each and not a sum: 189 is the loss of value of the keys,
  // 480 the repair cost of the front.
  const oldOfKeys = await mailWith('We charge 189,00 EUR for the missing key.')
  const oldOfBumper = await mailWith('Painting the bumper costs 480 EUR.')
  // Changes the front alone. The sum of the repairs and the mail about the bumper become old,
  // while the mail about the key stays as it is.
  await enter('front', 'repair_cost_total', 410)
  expect(await oldIn()).toEqual(['repair_cost_total'])
  expect([await oldOfKeys(), await oldOfBumper()]).toEqual([undefined, ['repair_cost_total']])
})

/**
 * Like costRepair, but for several results at once. The names are paths below result.
 */
const enter = (results: Record<string, unknown>) => {
  const edits = Object.entries(results).map(([name, value]) => ({ op: 'replace', path: `result/${name}`, value }))
  return ask('case', 'PATCH', {
    body: [{ op: 'replace', path: 'calculation_values_source', value: 'MANUAL' }, ...edits],
  })
}

/** Gives what is old in it by now. */
async function mailWith(text: string) {
  // Each mail gets a job of its own, so several can be watched side by side while the case
  // changes.
  const { id: jobId } = await newJob()
  const write = (own: string) => {
    const body = [{ op: 'replace', path: 'email_body', value: `<p>${own}</p>` }]
    return ask('caseDistributionJobs', 'PATCH', { parameters: { jobId }, body })
  }
  await write(text)
  // Gives undefined, and not an empty list, when there is no doubt of this kind. The tests tell by
  // that whether a text still holds.
  const oldIn = async () => {
    const { doubts = [] } = await ask<JobRecord>('caseDistributionJobs', 'GET', { parameters: { jobId } })
    return doubts.find(({ kind }) => kind === 'oldText')?.amounts
  }
  // The result is called to read the doubts, and its write stores another text in the same job,
  // which keeps what was known of the text before.
  return Object.assign(oldIn, { write })
}

// Each row has the results to enter, a text that is right for them, one change, and the name under
// which the amount is then old. The sums in the texts are worked out from the results: 2479.29 +
// 350 + 3 × 113.96 = 3171.17. Without tax the claim is 2083.44 and the rent 287.29, while the 350
// stays whole, which makes 2720.73. An excess stays whole, too: 2962.93 is 2489.86 without tax,
// and less 300 that is 2189.86.
test.each<[string, Record<string, unknown>, string, [path: string, value: unknown], string]>([
  [
    'what is left of the vehicle’s value without its salvage value',
    { 'valuation/replacement_value_gross': 6650, 'vehicle/price_salvage_gross': 640 },
    'You are paid 6.010 EUR.',
    ['vehicle/price_salvage_gross', 540],
    'payable_loss',
  ],
  [
    'what is left of a claim after the excess',
    { 'calculation/claims_amount_gross': 2962.93, 'vehicle/deductible_fullcoverage': 300 },
    'We pay 2.662,93 EUR, or 2.189,86 EUR without tax.',
    ['vehicle/deductible_fullcoverage', 500],
    'payable_rest',
  ],
  [
    'a claim with the diminution and the rent',
    {
      'calculation/claims_amount_gross': 2479.29,
      'calculation/reduced_market_value': 350,
      'vehicle/costs_rental_car': 113.96,
      'vehicle/duration_repair': 3,
    },
    'Please pay 3.171,17 EUR.',
    ['vehicle/duration_repair', 2],
    'payable_total',
  ],
  [
    'a claim with the diminution and the rent, all without tax',
    {
      'calculation/claims_amount_gross': 2479.29,
      'calculation/reduced_market_value': 350,
      'vehicle/costs_rental_car': 113.96,
      'vehicle/duration_repair': 3,
    },
    'Please pay 2.720,73 EUR.',
    ['calculation/claims_amount_gross', 3104.6],
    'payable_total',
  ],
  [
    'what an excess leaves of a lost vehicle',
    {
      'valuation/replacement_value_gross': 17_550,
      'vehicle/price_salvage_gross': 2200,
      'vehicle/deductible_fullcoverage': 500,
    },
    'You are paid 14.850 EUR.',
    ['vehicle/price_salvage_gross', 2010],
    'payable_rest',
  ],
  [
    'a lost vehicle with the loss of use until there is another',
    {
      'valuation/replacement_value_gross': 10_050,
      'vehicle/price_salvage_gross': 2350,
      'vehicle/costs_downtime': 38,
      'vehicle/duration_replacement': 14,
    },
    'Please pay 8.232 EUR.',
    ['vehicle/price_salvage_gross', 2600],
    'payable_total',
  ],
  [
    'the loss of use until there is another vehicle',
    { 'vehicle/costs_downtime': 38, 'vehicle/duration_replacement': 14 },
    'The loss of use is 532 EUR.',
    ['vehicle/duration_replacement', 21],
    'payable_mobility',
  ],
  [
    'what is taken off for earlier damage',
    { 'calculation/costs_repair_gross': 2545.79, 'calculation/costs_previous_damage': 420.13 },
    'For earlier damage we take off 420,13 EUR.',
    ['calculation/costs_previous_damage', 280.09],
    'payable_off',
  ],
  [
    'what the owner has to pay of the repair himself',
    {
      'calculation/costs_repair_gross': 1694.13,
      'calculation/claims_amount_gross': 1233.26,
      'vehicle/deductible_fullcoverage': 300,
    },
    'Of the repair you pay 760,87 EUR yourself.',
    ['calculation/claims_amount_gross', 926.01],
    'payable_off',
  ],
  [
    'what a company has to pay itself, which is the tax, too',
    {
      'calculation/costs_repair_gross': 1536.24,
      'calculation/claims_amount_gross': 1236.24,
      'calculation/claims_amount_net': 990.96,
    },
    'Of the repair you pay 545,28 EUR yourself.',
    ['calculation/claims_amount_net', 790.96],
    'payable_off',
  ],
  [
    'the tax that a company has to pay itself',
    { 'calculation/costs_repair_gross': 1536.24 },
    'Please pay the tax of 245,28 EUR.',
    ['calculation/costs_repair_gross', 1645.96],
    'payable_vat',
  ],
  [
    'what a dealer pays for the vehicle',
    { 'valuation/purchase_price_gross': 22_968.95 },
    'We buy your car for 22.968,95 EUR.',
    ['valuation/purchase_price_gross', 22_689.12],
    'purchase_price_gross',
  ],
  [
    'the salvage value without tax',
    { 'vehicle/price_salvage_net': 3327.73 },
    'A buyer pays 3.327,73 EUR without tax.',
    ['vehicle/price_salvage_net', 3554.62],
    'price_salvage_gross',
  ],
])('so is %s, for which there is no data field', async (_, results, text, [path, value], amount) => {
  await enter(results)
  const oldIn = await mailWith(text)
  expect(await oldIn()).toBeUndefined()
  await enter({ [path]: value })
  expect(await oldIn()).toEqual([amount])
  // Finds the job by its text, so no two rows may have the same one. The amounts recorded with the
  // mail are then judged directly, without the doubts in between.
  const typed = jobsIn(server.world)
    .all()
    .find(({ email_body }) => email_body?.includes(text))!.typed_amounts!.email_body
  // A letter says the names as they are.
  expect(outdatedIn(text, server.world.store, stored(), typed)).toHaveLength(1)
})

// The total is 1999.99 + 612 + 25 = 2636.99, and the case knows just the first part. That part is
// a data field and no typed number, so the parts have to be added up from both.
test('so is a total with costs that only the letter knows, as soon as its parts no longer come to it', async () => {
  const letter = (total: string) =>
    `The repair costs ${caseField('result/repair_gross', 'en')}, our report 612,00 EUR and expenses 25 EUR. Please pay ${total} EUR.`
  await enter({ 'calculation/costs_repair_gross': 1999.99 })
  const oldIn = await mailWith(letter('2.636,99'))
  expect(await oldIn()).toBeUndefined()
  await enter({ 'calculation/costs_repair_gross': 2105.65 })
  expect(await oldIn()).toEqual(['payable_total'])
  // The parts now come to 2105.65 + 590 + 25 = 2720.65. Correcting another part does not settle
  // the doubt as long as the total is still the old one.
  await oldIn.write(letter('2.636,99').replace('612', '590'))
  expect(await oldIn()).toEqual(['payable_total'])
  // Whoever leaves out the parts has nothing that it could be checked against.
  await oldIn.write('Please pay 2.636,99 EUR.')
  expect(await oldIn()).toBeUndefined()
  // Here the total stands before its parts, and 2105.65 + 612 + 25 = 2742.65 is right. It becomes
  // old again once the repair goes back to 1999.99.
  await oldIn.write(`Please pay 2.742,65 EUR. ${letter('that')}`)
  expect(await oldIn()).toBeUndefined()
  await enter({ 'calculation/costs_repair_gross': 1999.99 })
  expect(await oldIn()).toEqual(['payable_total'])
})

test('a total of typed amounts is old when all but itself was corrected, but not in a reminder without its parts', async () => {
  const repair = caseField('result/repair_gross', 'en')
  // Full of numbers that are no amounts, such as an account and a date. They must not be taken for
  // parts of a total.
  const sender = `IBAN DE12 2009 9900 4711 0008 15, 12 January 2027. You have claimed ${repair}.`
  const first = `Our report costs 650,00 EUR and 123,50 EUR of tax, that is 773,50 EUR. ${sender}`
  const oldIn = await mailWith(first)
  // The parts are now 690 + 131.10 = 821.10, but the text still says 773.50. In the next step just
  // one of them is corrected, which makes 813.50 and is no better.
  await oldIn.write(first.replace('650,00', '690,00').replace('123,50', '131,10'))
  expect(await oldIn()).toEqual(['payable_total'])
  await oldIn.write(first.replace('650,00', '690,00'))
  expect(await oldIn()).toEqual(['payable_total'])
  // The complete letter is stored again before each reminder, so that each is judged as a change
  // of a letter whose total was right.
  await oldIn.write(first)
  for (const text of [
    'We ask once more for the 773,50 EUR, and for 5,00 EUR of expenses.',
    'The 773,50 EUR have 123,50 EUR of tax in them. With 5,00 EUR of expenses it is 778,50 EUR.',
  ]) {
    // Neither reminder has both parts of the 773.50, so there is nothing to call it old by. The
    // 5.00 of expenses is no part of it, but of the 778.50 in the second text.
    await oldIn.write(`${text} ${sender}`)
    expect(await oldIn()).toBeUndefined()
    await oldIn.write(first)
  }
})

test.each([
  ['the tax', 'The tax of 561,41 EUR is paid once you send the invoice.', 'payable_vat'],
  ['a deduction with its tax', 'For the worn tyres you pay 140,42 EUR yourself.', 'payable_off'],
  ['all deductions with their tax', 'Of this you pay 591,02 EUR yourself.', 'payable_off'],
])('so is %s of a calculated repair', async (_, text, amount) => {
  // Writes straight into the store, past the handlers. The calculation and the vehicle are
  // replaced as a whole, so nothing that earlier tests entered can match a typed amount. The
  // values get the ending _zav, which goes with the source that is set here.
  const calculated = (values: Record<string, number>) =>
    server.world.store.collection<CaseRecord>('case').update(caseId, (record) => {
      const named = Object.entries(values).map(([name, value]) => [`${name}_zav`, value])
      Object.assign(record, { calculation_values_source: 'ZAV' })
      Object.assign(record.result, { calculation: Object.fromEntries(named), vehicle: { tax_percentage: 19 } })
    })
  const claimed = { claims_amount_net: 2954.78, claims_amount_gross: 3516.19 }
  // The deductions are 118 + 378.66 = 496.66, but the net claim is 646.66 below the repair, so an
  // excess of 150 is in it. With tax the gap is 741.02, and less the 150 that leaves 591.02 for
  // both deductions. The first one alone is 118 × 1.19 = 140.42.
  const afterDeductions = {
    ...{ costs_appreciation: 118, costs_previous_damage: 378.66 },
    // An excess is off, too.
    ...{ claims_amount_net: 2308.12, claims_amount_gross: 2775.17 },
  }
  calculated({
    ...{ costs_repair_net: 2954.78, costs_repair_tax: 561.41, costs_repair_gross: 3516.19 },
    ...(amount === 'payable_off' ? afterDeductions : claimed),
  })
  const oldIn = await mailWith(text)
  expect(await oldIn()).toBeUndefined()
  // A smaller repair that is claimed in full: the tax is another one and the deductions are gone,
  // so each of the three texts is old.
  calculated({
    ...{ costs_repair_net: 2614.94, costs_repair_tax: 496.84, costs_repair_gross: 3111.78 },
    ...{ claims_amount_net: 2614.94, claims_amount_gross: 3111.78 },
  })
  expect(await oldIn()).toEqual([amount])
})

/**
 * Replaces the whole list of positions when it is assigned to a contract, so a part that is not
 * named again is taken out.
 */
const replace = (...parts: number[]): Partial<Contract> => ({
  positions: parts.map((processNumber, lnr) => ({ type: 1, processNumber, repairCode: 'E', lnr })),
})
const [bumper, headlamp] = [1010, 2010]

// Here the repair cost comes from the contract of the case and depends on the type of result. Each
// edit builds on the one before it. For the glass result a bumper that is added changes nothing,
// while taking out the windscreen does.
test.each<[string, ResultType, Partial<Contract>, [edit: Partial<Contract>, isOld: boolean][]]>([
  [
    'with alternative parts',
    'spo',
    { ...replace(bumper, headlamp), chosenAlternatives: ['TW-50110100', 'TW-50210100'] },
    [
      [{ chosenAlternatives: ['TW-50110100'] }, true],
      [{ chosenAlternatives: [] }, true],
    ],
  ],
  [
    'for its glass alone',
    'glass',
    replace(windscreenDvn, headlamp),
    [
      [replace(windscreenDvn, headlamp, bumper), false],
      [replace(headlamp), true],
    ],
  ],
])('so is what a repair comes to %s', async (_, type, repair, changes) => {
  const { id } = selectedContract(server.world.store, stored())!
  const change = (edit: Partial<Contract>) => changeContract(server.world.store, id, (own) => Object.assign(own, edit))
  // The amount is calculated and not written down, so the test does not depend on the prices of
  // the sample car.
  const { gross } = costsOfType(change(repair), type)!
  const oldIn = await mailWith(`The repair costs ${gross.toFixed(2)} EUR.`)
  expect(await oldIn()).toBeUndefined()
  for (const [edit, isOld] of changes) {
    change(edit)
    expect(await oldIn()).toEqual(isOld ? ['costs_repair_gross'] : undefined)
  }
})

// The records are given by hand, as a stored letter has them, with no more than an amount and its
// paths. The amounts hold for the entered values: 14 × 38 = 532, and 2479.29 without tax is
// 2083.44, which with 5 × 38 makes 2273.44.
test('a letter that was stored by an earlier version goes by the same amounts', async () => {
  await enter({
    'calculation/claims_amount_gross': 2479.29,
    'vehicle/costs_downtime': 38,
    'vehicle/duration_repair': 5,
    'vehicle/duration_replacement': 14,
  })
  const lossOfUse = { amount: 532, paths: ['payable/mobility/3'] }
  const total = { amount: 2273.44, paths: ['payable/total/8'] }
  expect(
    outdatedIn('The loss of use is 532 EUR. We pay 2.273,44 EUR.', server.world.store, stored(), [lossOfUse, total]),
  ).toEqual([])
})

// The diminution and the excess are both 300 at first, so the typed 300 fits either of them.
test('an old amount is named once with its tax and without, and none that the case still has under another name', async () => {
  await enter({
    'calculation/costs_repair_gross': 3516.19,
    'calculation/reduced_market_value': 300,
    'vehicle/deductible_fullcoverage': 300,
  })
  const net = String(stored().result.calculation.costs_repair_net)
  const oldIn = await mailWith(`The repair costs ${net} EUR, or 3516.19 EUR with tax. Your excess is 300 EUR.`)
  // The diminution moves on to 450, but the excess is still 300, so the number in the text is not
  // old.
  await enter({ 'calculation/reduced_market_value': 450 })
  expect(await oldIn()).toBeUndefined()
  // Net and gross both change with this one entry, and the answer still has a single name.
  await enter({ 'calculation/costs_repair_gross': 4102.5 })
  expect(await oldIn()).toEqual(['costs_repair_gross'])
})

test('the excess of a calculation is not called old because the vehicle is lost', async () => {
  // Clears the diminution and the excess that the test before has entered. The excess is then to
  // be seen just as the gap between repair and claim: 3516.19 − 3316.19 = 200.
  const change = (claim: number, total_loss_code = 'NONE') =>
    server.world.store.collection<CaseRecord>('case').update(caseId, (record) => {
      const { calculation, vehicle } = record.result
      record.calculation_values_source = 'ZAV'
      Object.assign(calculation, { costs_repair_gross_zav: 3516.19, claims_amount_gross_zav: claim })
      Object.assign(calculation, { reduced_market_value: null })
      Object.assign(vehicle, { total_loss_code, deductible_fullcoverage: null })
    })
  change(3316.19)
  const oldIn = await mailWith('Your excess is 200 EUR.')
  // The amounts are the same and just the vehicle counts as lost now, so the 200 still holds. With
  // a claim of 3016.19 the gap is 500, and then it is old.
  change(3316.19, 'ECONOMIC')
  expect(await oldIn()).toBeUndefined()
  change(3016.19, 'ECONOMIC')
  expect(await oldIn()).toEqual(['payable_off'])
})
