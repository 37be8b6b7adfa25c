/*
 * Drives the results tab against the offline service and its store, and compares what the page
 * holds, what the case has stored and which requests went out. openResults opens a case that
 * `prepare` may change beforehand; a test then acts as the user through the tab, or as somebody
 * else by changing the store behind its back. A method that asks a question waits for the answer,
 * so the call and dialogs.answer run together in one Promise.all. Some tests also read the doubts
 * or the printed results of the server, which have to agree with the page.
 */
import { describe, expect, test, vi } from 'vitest'
import { door } from '../../../../server/calculation/testing/testContract.ts'
import { resultsOf } from '../../../../server/documents/results.ts'
import type { PrintOrder } from '../../../../server/documents/template.ts'
import { changeContract, recalculateContract } from '../../../../server/offlineService/contracts.ts'
import { selectedContract } from '../../../../server/results/amounts.ts'
import { doubtsAboutTold } from '../../../../server/results/doubts.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { insure } from '../../../../server/testing/editCase.ts'
import { newBody } from '../../../../server/vehicleCatalogue/bodies.ts'
import { lorry } from '../../../../server/vehicleCatalogue/vehicles.ts'
import { nameVehicle } from '../../../../server/vehicleCatalogue/identify.ts'
import { faridBusiness } from '../../../../server/vehicleCatalogue/vehicles.ts'
import { estimate, leftOutOfValue, writeCaseResults } from '../../../../server/valuation/caseResults.ts'
import { valueThenMistaken } from '../../../../server/valuation/testing/otherVehicle.ts'
import { valuate } from '../../../../server/valuation/valuate.ts'
import { beginConversation, chooseResult } from '../../../../server/web/conversations.ts'
import type { Doubt } from '../../calculation/doubts.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { keepEntry } from '../../testing/keepEntry.ts'
import { flagOf, printFlags, type ResultBlock, type TaxType } from '../resultsFormula.ts'
import { openResults } from '../testing/openResults.ts'
import { allGroups } from './layout.ts'

/**
 * Makes a `prepare` that merges amounts into the blocks of the result. Object.assign passes over
 * an undefined source, so a test names just the blocks it needs, and the other amounts of the
 * sample stay.
 */
const holding = (values: Partial<CaseRecord['result']>) => (record: CaseRecord) => {
  for (const part of ['calculation', 'valuation', 'vehicle'] as const) Object.assign(record.result[part], values[part])
}

test('an emptied text is removed, and an emptied amount is replaced', async () => {
  const { tab, patches } = await openResults()
  const path = 'result/vehicle/price_salvage_text'
  for (const value of ['', undefined, null, 'null', 0]) await tab.patch(path, value)
  // In turn: '' and undefined remove the member, null and the text 'null' replace it by null, and
  // 0 replaces it by 0. Zero must not pass for empty.
  const [removed, replaced] = [{ op: 'remove', path }, (value: unknown) => ({ op: 'replace', path, value })]
  expect(patches().flat()).toEqual([removed, removed, replaced(null), replaced(null), replaced(0)])
})

test('an amount takes the two that belong to it along, also where the server leaves that to its calculators', async () => {
  const { tab, services, stored, control } = await openResults()
  await tab.patch('result/valuation/replacement_value_gross', 16_100)
  await tab.patch('result/valuation/replacement_value_tax_type', 'regular')
  // With 19 percent, 16,100 / 1.19 = 13,529.41, and the remaining 2,570.59 is the tax. The page
  // and the case must both have it, without a request to a calculator.
  const regular = { replacement_value_net: 13_529.41, replacement_value_tax: 2570.59, replacement_value_gross: 16_100 }
  expect([tab.results.valuation, stored().valuation]).toEqual([1, 2].map(() => expect.objectContaining(regular)))
  expect(control.received('resultVatCalculation')).toEqual([])

  // Taken out before the spy takes its place, or the mock below would call itself.
  const { patch } = services.caseService
  // Still stores the amount but answers with an empty case, as a server does that leaves the block
  // to its calculators. The page then has to ask for the other two itself.
  vi.spyOn(services.caseService, 'patch').mockImplementation(async (id, operations) => {
    await patch(id, operations)
    return { resultCode: 'OK', casedata: {} }
  })
  // Of the three patches from here on, one asks a calculator: the same 100 again needs none, and
  // neither does null, which leaves nothing to work from.
  for (const amount of [100, 100]) await tab.patch('result/vehicle/costs_disposal_net', amount)
  expect(tab.results.vehicle).toMatchObject({ costs_disposal_tax: 19, costs_disposal_gross: 119 })
  await tab.patch('result/vehicle/costs_disposal_net', null)
  expect(control.received('resultVatCalculation').length).toBe(1)
})

test('without a connection, too, an amount takes the two that belong to it along, and the server then finds the same', async () => {
  const { tab, control } = await openResults()
  await tab.switchData('MANUAL')
  // Saved while there is a connection and before the rate changes. It is not among the entries,
  // yet its gross has to become 107 with them.
  await tab.patch('result/vehicle/costs_conversion_net', 100)
  const entries: [part: 'calculation' | 'valuation' | 'vehicle', name: string, value: unknown][] = [
    ['vehicle', 'price_salvage_gross', 5950],
    ['vehicle', 'costs_disposal_net', 100],
    ['vehicle', 'tax_percentage', 7],
    ['valuation', 'replacement_value_gross', 16_050],
    ['valuation', 'replacement_value_tax_type', 'regular'],
    ['calculation', 'costs_repair_gross', 2140],
    ['calculation', 'claims_amount_gross', 2000],
  ]
  // Puts the value on the page before sending it, as typing does, since a failed patch brings no
  // answer that would set it.
  function save([part, name, value]: (typeof entries)[number]) {
    tab.results[part][name] = value
    return tab.patch(`result/${part}/${name}`, value)
  }
  for (const entry of entries) {
    control.disturb('casePatch', { kind: 'break' })
    await expect(save(entry)).rejects.toBeInstanceOf(Error)
  }
  const awaited = Object.fromEntries(tab.awaited)
  // All go by the new rate of 7 percent, also those entered before it: 5,950 / 1.07 = 5,560.75,
  // 100 × 1.07 = 107, and 16,050 / 1.07 = 15,000. The net claim is null, which means that the page
  // does not know it without the server.
  expect(awaited).toMatchObject({
    price_salvage_net: 5560.75,
    costs_conversion_gross: 107,
    costs_disposal_gross: 107,
    replacement_value_net: 15_000,
    claims_amount_net: null,
  })
  for (const entry of entries) await save(entry)
  // A null promises nothing, so it is left out of the comparison. What the page did work out has
  // to be what the server finds once the entries arrive, and then nothing may be left waiting.
  const known = Object.fromEntries(Object.entries(awaited).filter(([, amount]) => amount !== null))
  expect({ ...tab.results.calculation, ...tab.results.valuation, ...tab.results.vehicle }).toMatchObject(known)
  expect(tab.awaited.size).toBe(0)
})

test('what only an owner who deducts tax needs to read goes by the party and the answer in the results', async () => {
  const { tab } = await openResults({
    prepare: ({ participants }) =>
      Object.assign(
        participants.participants.find(({ type }) => type.includes('VO'))!,
        { tax_deduction: true },
      ),
  })
  expect(tab.deductsTax.value).toBe(true)
  // The answer in the results goes before that of the party, which still says true.
  tab.results.vehicle.tax_deduction = false
  expect(tab.deductsTax.value).toBe(false)
})

test('every flag that chooses a result has its toggle', () => {
  const toggles = allGroups.flatMap(({ fields }) => fields.map(({ name }) => flagOf(name)))
  // Goes the other way than the layout test, from the flags to the fields. A new flag that no
  // field of the slides prints appears here by its name.
  expect(printFlags.filter((flag) => !toggles.includes(flag) && !flag.startsWith('print_all_'))).toEqual([
    'print_ctc_market_value',
  ])
})

describe('the calculators', () => {
  // The second column is the amount wanted, the third what the case holds. 100.05 × 0.19 is
  // 19.0095, rounded to 19.01. The market price has another rate than the case: 10,200 / 1.02 =
  // 10,000. A rate of 0 is a rate, so gross equals net. The tax type of the last row takes 2.4
  // percent: 10,240 / 1.024 = 10,000.
  test.each<[ResultBlock, TaxType, Partial<CaseRecord['result']>, object]>([
    [
      'costs_disposal',
      'gross',
      { vehicle: { costs_disposal_net: 100.05 } },
      { vehicle: { costs_disposal_tax: 19.01, costs_disposal_gross: 119.06 } },
    ],
    [
      'price_market',
      'net',
      { vehicle: { price_market_gross: 10_200 } },
      { vehicle: { price_market_nett: 10_000, price_market_tax: 200 } },
    ],
    [
      'price_salvage',
      'gross',
      { vehicle: { price_salvage_net: 50, tax_percentage: 0 } },
      { vehicle: { price_salvage_tax: 0, price_salvage_gross: 50 } },
    ],
    [
      'replacement_value',
      'net',
      { valuation: { replacement_value_gross: 10_240, replacement_value_tax_type: 'differential24' } },
      { valuation: { replacement_value_net: 10_000, replacement_value_tax: 240 } },
    ],
  ])('complete %s to %s, on the page and in the case', async (block, taxType, held, completed) => {
    const { tab, stored } = await openResults({ prepare: holding(held) })
    await tab.calculateResultBlock(block, taxType)
    expect(tab.results).toMatchObject(completed)
    expect(stored()).toMatchObject(completed)
  })

  test('are not used for an amount whose tax was taken out when the tax rate is corrected', async () => {
    const { tab, stored } = await openResults({
      prepare: ({ result }) => void Object.assign(result, { vehicle: { tax_percentage: 19 }, valuation: {} }),
    })
    await tab.switchData('MANUAL')
    await tab.patch('result/calculation/costs_repair_net', 2000)
    // A tax of zero set by hand makes the gross equal to the net. The later rate of 20 must keep
    // it so, and not make 2,400 of it.
    await tab.patch('result/calculation/costs_repair_tax', 0)
    await tab.patch('result/vehicle/tax_percentage', 20)
    const amounts = { costs_repair_net: 2000, costs_repair_gross: 2000 }
    expect([tab.results.calculation, stored().calculation]).toMatchObject([amounts, amounts])
  })

  test('take the claim along with the repair cost that it follows', async () => {
    const { tab, stored } = await openResults()
    await tab.switchData('MANUAL')
    await tab.patch('result/calculation/costs_repair_net', 1000)
    // This tax does not fit the rate, and the calculator puts it right: 1,000 × 1.19 = 1,190. The
    // claim, which nobody has entered, follows. The block then goes by the rate again, so 20
    // percent makes 1,200, unlike after the tax of zero in the test before.
    await tab.patch('result/calculation/costs_repair_tax', 100)
    await tab.calculateResultBlock('costs_repair', 'gross')
    const amounts = { costs_repair_gross: 1190, claims_amount_gross: 1190 }
    expect([tab.results.calculation, stored().calculation]).toMatchObject([amounts, amounts])
    await tab.patch('result/vehicle/tax_percentage', 20)
    expect(tab.results.calculation).toMatchObject({ costs_repair_net: 1000, costs_repair_gross: 1200 })
  })

  test.each(['gross', 'net'] as const)('give a claim its tax back that was paid without: %s', async (wanted) => {
    const { tab, stored } = await openResults()
    await tab.switchData('MANUAL')
    await tab.patch('result/calculation/costs_repair_net', 1000)
    await tab.patch('result/calculation/claims_amount_tax', 0)
    // Whichever amount is wanted, the tax comes back: 1,000 net and 1,190 gross. The claim has to
    // go on following the repair cost afterwards, which the 2,000 and 2,380 show.
    await tab.calculateResultBlock('claims_amount', wanted)
    expect(stored().calculation).toMatchObject({ claims_amount_net: 1000, claims_amount_gross: 1190 })
    await tab.patch('result/calculation/costs_repair_net', 2000)
    expect(stored().calculation).toMatchObject({ claims_amount_net: 2000, claims_amount_gross: 2380 })
  })

  test('take no tax off an excess, which is the same with tax and without', async () => {
    const { tab, stored, world, caseId } = await openResults()
    const record = world.store.collection<CaseRecord>('case').get(caseId)!
    // Writes an excess of 300 into the contract. The recalculation has to come after it, so that
    // it works with the excess.
    const { id } = changeContract(world.store, selectedContract(world.store, record)!.id, ({ insurance }) =>
      Object.assign(insurance, { coverType: '2', deductible: { amount: 300 } }),
    )
    recalculateContract(world.store, id)
    await tab.switchData('MANUAL')
    await tab.patch('result/calculation/costs_repair_gross', 1190)
    // 1,190 is 1,000 without tax, and the excess comes off both in full: 700 and 890. The tax
    // stays at 190; worked out from the 700 it would be 133, as if the excess had tax in it.
    const claim = { claims_amount_net: 700, claims_amount_gross: 890 }
    for (const wanted of ['gross', 'net'] as const) {
      await tab.calculateResultBlock('claims_amount', wanted)
      expect(stored().calculation).toMatchObject(claim)
    }
    await tab.patch('result/calculation/claims_amount_gross', null)
    expect(stored().calculation, 'emptied, it is worked out again').toMatchObject(claim)
    // 2,380 is 2,000 without tax, less 300 each: 1,700 and 2,080.
    await tab.patch('result/calculation/costs_repair_gross', 2380)
    expect(stored().calculation).toMatchObject({ claims_amount_net: 1700, claims_amount_gross: 2080 })
    // From the net claim the excess is added first and taken off again at the end: (800 + 300) ×
    // 1.19 − 300 = 1,009.
    await tab.patch('result/calculation/claims_amount_net', 800)
    expect(stored().calculation).toMatchObject({ claims_amount_net: 800, claims_amount_gross: 1009 })
  })

  test('are off without a tax rate or an amount, and on with zero', async () => {
    const { tab, control } = await openResults({ prepare: holding({ vehicle: { tax_percentage: null } }) })
    await tab.calculateResultBlock('replacement_value', 'net')
    expect(control.received('resultVatCalculation')).toEqual([])
    expect(tab.disableCalcBtn(5)).toBe(true)
    tab.results.vehicle.tax_percentage = 0
    // Zero counts as a rate and as an amount, while null and undefined are missing. The method is
    // handed to map unbound, so it must do without `this`, and map also passes it an index.
    expect([5, 0, null, undefined].map(tab.disableCalcBtn)).toEqual([false, false, true, true])
  })

  test('do not work from an amount that the server has not got', async () => {
    // The entries of this page have not been stored, so a calculator on the server would start
    // from another amount than the one shown. The user is told instead, and no request goes out.
    const { tab, control, dialogs } = await openResults({ areEntriesSaved: false })
    await tab.calculateResultBlock('replacement_value', 'net')
    expect((await dialogs.answer()).text).toContain('has not reached the server')
    expect(control.received('resultVatCalculation')).toEqual([])
  })

  test('change nothing in a case that a colleague has taken over', async () => {
    const { tab, signIn, caseId, stored } = await openResults({
      prepare: ({ result }) => void (result.vehicle.costs_disposal_gross = 119),
    })
    // A second user signs in and takes the lock by force. The stored gross of 119 would give a net
    // amount, which must not get into the case now.
    await (await signIn('ben@example.org')).services.caseService.forceLock(caseId)
    await tab.calculateResultBlock('costs_disposal', 'net')
    expect(stored().vehicle.costs_disposal_net).toBeUndefined()
  })

  test('give the repair a day for each eight hours, and one for the paint to dry', async () => {
    const { tab, stored, world, caseId } = await openResults()
    const contract = selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
    // Sets the hours directly in the result of the contract, so that the days can be foreseen: 13
    // + 3.5 = 16.5 hours, which begin a third day of eight, and one more for the paint makes 4.
    world.store
      .collection('contract')
      .set(contract.id, { ...contract, result: { ...contract.result, hours: 13, paintHours: 3.5 } })
    await tab.calculateRepairDuration()
    expect([tab.results.vehicle.duration_repair, stored().vehicle.duration_repair]).toEqual([4, 4])
  })

  test('say what a new case lacks', async () => {
    // This sample has neither a calculation nor an identified vehicle, so each of the two methods
    // must name its own obstacle instead of giving a value.
    const { tab, dialogs } = await openResults({ sample: 12 })
    await tab.calculateRepairDuration()
    expect((await dialogs.answer()).text).toContain('Calculate the repair first')
    await tab.getValuationResults()
    expect((await dialogs.answer()).text).toContain('Identify the vehicle')
  })
})

describe('the source of the repair amounts', () => {
  // Each member plays one case: the parts have an amount by hand (1) beside the calculated one
  // (700), the tax on parts has one by hand without a calculated one, and the reduced market value
  // has no calculated one either but is shown under both sources.
  const amounts = (record: CaseRecord): void => {
    Object.assign(record, { entered: { costs_parts: {}, replacement_parts_tax: {}, reduced_market_value: {} } })
    Object.assign(record.result.calculation, {
      ...{ costs_parts: 1, costs_parts_zav: 700, replacement_parts_tax: 9, reduced_market_value: 300 },
    })
  }
  // What the page shows while the calculation is the source: 700 comes from costs_parts_zav, and
  // the 9 entered by hand disappears, as nothing calculated stands beside it.
  const calculated = { costs_parts: 700, replacement_parts_tax: undefined, reduced_market_value: 300 }

  test('is the calculation, also after a save and after switching back', async () => {
    const { tab, patches } = await openResults({ prepare: amounts })
    expect(tab.results.calculation).toMatchObject(calculated)
    // Showing calculated amounts changes the page, not the case; a patch here would overwrite what
    // was entered by hand.
    expect(patches()).toEqual([])
    // An amount by hand may be saved while the calculation is shown. The page goes on showing 700,
    // and the 2 appears after the switch.
    await tab.patch('result/calculation/costs_parts', 2)
    expect(tab.results.calculation).toMatchObject(calculated)
    await tab.switchData('MANUAL')
    expect(tab.results.calculation).toMatchObject({ costs_parts: 2, replacement_parts_tax: 9 })
    await tab.switchData('ZAV')
    expect(tab.results.calculation).toMatchObject(calculated)
  })

  test('goes back when the switch is refused', async () => {
    const { tab, control, dialogs } = await openResults({ prepare: amounts })
    // The switch has to be saved. When that fails, the source and the amounts must go back
    // together, or calculated amounts would stand under the wrong source.
    control.disturb('casePatch', { kind: 'fail', status: 500 })
    await tab.switchData('MANUAL')
    await dialogs.answer()
    expect([tab.source.value, tab.results.calculation.costs_parts]).toEqual(['ZAV', 700])
  })

  test('by hand outlives a new calculation, until the user copies its amounts', async () => {
    const { tab, stored, world, caseId, dialogs } = await openResults()
    const { costs_parts_zav: before } = stored().calculation
    await tab.switchData('MANUAL')
    await tab.patch('result/calculation/costs_parts', 5)
    // On the web, while this page is open.
    const selected = selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
    // Leaves one position, so the new calculation costs less than the one before. The 5 entered by
    // hand must survive both this and the cancelled copying.
    changeContract(world.store, selected.id, (contract) => void contract.positions.splice(1))
    recalculateContract(world.store, selected.id)
    const { costs_parts_zav: costs_parts } = stored().calculation
    expect(costs_parts).toBeLessThan(Number(before))
    await Promise.all([tab.copyCalcValuesFromZAV(), dialogs.answer('USER_CANCEL')])
    expect(stored().calculation).toMatchObject({ costs_parts: 5, costs_parts_zav: costs_parts })
    await Promise.all([tab.copyCalcValuesFromZAV(), dialogs.answer('USER_OK')])
    expect([stored().calculation.costs_parts, tab.results.calculation.costs_parts]).toEqual([costs_parts, costs_parts])
  })
})

test('who copies the amounts of the calculation over a claim without tax is told before that this brings the tax back', async () => {
  const { tab, stored, dialogs } = await openResults()
  await tab.switchData('MANUAL')
  // Both start at once, because the copying waits for the answer. The first result is that of the
  // dialog, with the text that was asked.
  const copied = async () => (await Promise.all([dialogs.answer('USER_OK'), tab.copyCalcValuesFromZAV()]))[0].text
  const told = 'The claim amount then has tax again'
  expect(await copied()).not.toContain(told)
  // From here on the claim has no tax, so copying the calculated amounts would put it back, and
  // the question has to say so.
  await tab.patch('result/calculation/claims_amount_tax', 0)
  // Set on the page alone. With a calculated tax of zero, copying brings no tax back, and the
  // warning would be wrong.
  tab.results.calculation.claims_amount_tax_zav = 0
  const asked = async () => (await Promise.all([dialogs.answer('USER_CANCEL'), tab.copyCalcValuesFromZAV()]))[0].text
  expect(await asked(), 'from a server whose calculation leaves it out, too').not.toContain(told)
  tab.results.calculation.claims_amount_tax_zav = 100
  // The same holds for a lost vehicle, even with a calculated tax of 100. The code goes back to
  // NONE before the warning is expected.
  tab.results.vehicle.total_loss_code = 'ECONOMIC'
  expect(await asked(), 'for a lost vehicle').not.toContain(told)
  tab.results.vehicle.total_loss_code = 'NONE'
  expect(await copied()).toContain(told)
  expect(stored().calculation.claims_amount_tax).toBeGreaterThan(0)
  // The agreed copying has restored the tax, so the next question has nothing to warn of.
  expect(await copied()).not.toContain(told)
})

test('the vehicle’s values replace entered ones only when the user agrees, and the chart follows', async () => {
  const { tab, stored, dialogs, patches } = await openResults()
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_CANCEL')])
  // 18,900 is the replacement value of the sample; cancelling has to leave it.
  expect(stored().valuation.replacement_value_gross).toBe(18_900)
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  const { valuation, vehicle } = stored()
  expect(valuation.purchase_price_net).toBeGreaterThan(0)
  expect(vehicle.price_market_nett).toBeGreaterThan(0)
  expect(tab.results).toMatchObject({ valuation, vehicle })
  expect(tab.chartData.value.replacement.total).toBe(valuation.replacement_value_gross)
  // The fetched values open the group of the replacement value, whose id this is in the layout.
  // The page sends no patch, although the case has changed: the values must not be written a
  // second time from here.
  expect(tab.masterAccordion.shownGroups).toEqual(['status.replacementValueIsOpen'])
  expect(patches()).toEqual([])
})

test.each(['ZAV', 'MANUAL'])(
  'the claim for a lost vehicle follows what is worked out on the page: %s',
  async (source) => {
    const { tab, stored, dialogs } = await openResults({
      prepare({ result }) {
        Object.assign(result.vehicle, { total_loss_code: 'ECONOMIC', tax_percentage: 19 })
      },
    })
    await tab.switchData(source)
    // Starts from a salvage value without tax, 3,000 net and gross. The calculator adds 19
    // percent, 570, and the claim falls by as much, since the salvage value is taken off it.
    await tab.patch('result/vehicle/price_salvage_net', 3000)
    await tab.patch('result/vehicle/price_salvage_tax', 0)
    const claims = () =>
      [tab.results, stored()].map(
        ({ calculation }) => calculation[`claims_amount_gross${source === 'ZAV' ? '_zav' : ''}`],
      )
    const claim = Number(claims()[1])
    await tab.calculateResultBlock('price_salvage', 'gross')
    expect(claims()).toEqual([claim - 570, claim - 570])
    await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
    const { valuation } = stored()
    // The salvage value is 3,000 × 1.19 = 3,570 by now. The next line makes sure that the fetched
    // value differs from the one before, or the last comparison would prove nothing.
    const now = Number(valuation.replacement_value_gross) - 3570
    expect(now).not.toBe(claim - 570)
    expect(claims()).toEqual([now, now])
  },
)

test('what is saved or being typed while the page reads the amounts anew is not replaced by older ones', async () => {
  const { tab, services } = await openResults()
  await tab.switchData('MANUAL')
  const { calculation } = tab.results
  const { get } = services.caseService
  // Reads the case first and then lets the page save 1,190 and begin to type 11, so that the
  // answer is older than both when it arrives. The 11 is set without a patch, as an entry that has
  // not been left yet.
  vi.spyOn(services.caseService, 'get').mockImplementationOnce(async (id) => {
    const answer = await get(id)
    calculation.costs_repair_gross = 1190
    await tab.patch('result/calculation/costs_repair_gross', 1190)
    calculation.claims_amount_gross = 11
    return answer
  })
  await tab.calculateRepairDuration()
  // The net of 1,000 comes from the save in between, which the older answer must not take back.
  expect(calculation).toMatchObject({ costs_repair_net: 1000, costs_repair_gross: 1190, claims_amount_gross: 11 })
})

test('nobody is asked before the vehicle’s values take the place of those that the valuation has found', async () => {
  const { tab, stored, world, caseId, dialogs } = await openResults({
    prepare(record) {
      record.valuation.results = valuate(record)
      // A finished run: its results are in the valuation and have been written into the results of
      // the case. What stands there is thus what the valuation found.
      record.valuation.valuated = '2026-12-30T08:00:00Z'
      writeCaseResults(record, valuate(record))
    },
  })
  const { replacement_value_gross: found } = stored().valuation
  // No answer is prepared here. If the page asked, this call would go on waiting and the test
  // would run out of time.
  await tab.getValuationResults()
  await tab.patch('result/valuation/replacement_value_gross', 16_100)
  // An amount entered by hand would be lost now, so the question is asked and names it.
  const [{ text }] = await Promise.all([dialogs.answer('USER_OK'), tab.getValuationResults()])
  expect(text).toContain(': Replacement value 16.100,00 EUR. ')
  expect(stored().valuation.replacement_value_gross).toBe(found)
  // Nothing is replaced by a valuation of another vehicle, so nobody is asked.
  await tab.patch('result/valuation/replacement_value_gross', 16_200)
  // With another mileage the run no longer belongs to this vehicle. The page refuses and keeps the
  // 16,200, instead of asking whether to replace it.
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_mileage_read = 190_000))
  const [refusal] = await Promise.all([dialogs.answer('USER_OK'), tab.getValuationResults()])
  expect(refusal.text).toContain('Value the vehicle again')
  expect(stored().valuation.replacement_value_gross).toBe(16_200)
})

test('nor before those take its place that it had found without a valuation', async () => {
  const { tab, stored, world, caseId, dialogs } = await openResults()
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  const { replacement_value_gross: found } = stored().valuation
  world.store
    .collection<CaseRecord>('case')
    .update(caseId, ({ vehicle_data }) => void (vehicle_data.vehicle_mileage_read = 190_000))
  // The value in the case is the one fetched before, not an entry, so it may go without a
  // question. More kilometres have to give a lower one.
  await tab.getValuationResults()
  expect(stored().valuation.replacement_value_gross).toBeLessThan(Number(found))
})

test.each([
  ['a clip more', 5080, undefined],
  ['hidden damage', 9000, 5000],
])('beside the salvage value stands for which repair cost the chosen bid was made: %s', async (_, cost, told) => {
  const { tab } = await openResults({
    prepare({ result, salvage }) {
      // The bid counts as the source of the salvage value because its amount equals
      // price_salvage_gross, 4,000 on both sides. It was made for a repair cost of 5,000: 5,080 by
      // now is still the same damage, while 9,000 is another, and then the 5,000 is named.
      Object.assign(salvage, { bids: [{ id: 'a', amount: 4000, repair_cost: 5000 }], bids_selected: 'a' })
      result.vehicle.price_salvage_gross = 4000
      // The source is the calculation in this case, so the repair cost is read from the member
      // with the ending _zav.
      result.calculation.costs_repair_gross_zav = cost
    },
  })
  expect(tab.toldToBidder.value).toBe(told)
})

test.each([
  ['comes to light', [], 'Rost am Schweller', true],
  ['proves to be repaired', ['UNREPAIRED'], '', true],
  ['is described at more length', ['UNREPAIRED'], 'Rost am Schweller, Delle in der Tür', false],
] as const)(
  'beside the salvage value stands that the chosen bidder knew of other earlier damage: %s',
  async (_, earlier_damage, described, isTold) => {
    const { tab } = await openResults({
      prepare({ result, salvage, vehicle_data }) {
        // The kinds of damage are compared as text: [] gives '' and ['UNREPAIRED'] gives
        // 'UNREPAIRED'. A longer description of unrepaired damage remains the same kind, so the
        // last row tells nothing.
        Object.assign(salvage, { bids: [{ id: 'a', amount: 4000, earlier_damage }], bids_selected: 'a' })
        result.vehicle.price_salvage_gross = 4000
        vehicle_data.vehicle_damage_unrepaired = described
      },
    })
    expect(tab.isOtherEarlierDamageTold.value).toBe(isTold)
  },
)

test('a bid for another vehicle is out of date, so that nobody is told to ask whether it holds', async () => {
  const { tab } = await openResults({
    prepare(record) {
      const { result, salvage } = record
      record.entered = { price_salvage: { bidHolds: true } }
      // The costs alone would name the 5,000, as 9,000 does in the table above. What differs is
      // the vehicle of the bid, and then not even the confirmation that the bid holds makes it
      // worth asking about.
      const bid = { id: 'a', amount: 4000, repair_cost: 5000, vehicle: 'Another', vehicle_code: 'X' }
      Object.assign(salvage, { bids: [bid], bids_selected: 'a' })
      result.vehicle.price_salvage_gross = 4000
      result.calculation.costs_repair_gross_zav = 9000
    },
  })
  const named = () => tab.doubts.value.flatMap(({ amounts = [] }) => amounts)
  // toldToBidder gives way to the doubt about the salvage value, so it is read after that doubt
  // has arrived.
  await vi.waitFor(() => expect(named()).toContain('price_salvage_gross'), 15_000)
  expect(tab.toldToBidder.value).toBeUndefined()
})

test('values from which a valuation has deducted repair costs say so, until somebody enters others', async () => {
  const { tab, world, caseId, dialogs } = await openResults()
  // Nothing has been deducted yet, so no value may be named, whatever stands in the results.
  expect(tab.deducted.value.blocks).toEqual([])
  world.store.collection<CaseRecord>('case').update(caseId, (record) => {
    record.valuation.repair_costs = 1000
    record.valuation.results = valuate(record)
  })
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  // Follows the order of blocksLessRepair, since a filter keeps it. The 1,000 without tax are
  // shown as 1,190.
  const blocks = ['purchase_price', 'actual_cash_value', 'price_market']
  expect(tab.deducted.value).toEqual({ cost: 1190, blocks })
  // 9,000 is no longer the value that was found, so the first block drops out while the other two
  // stay.
  await tab.patch('result/valuation/purchase_price_gross', 9000)
  expect(tab.deducted.value.blocks).toEqual(blocks.slice(1))
})

test('a replacement value without the body of its lorry says so, until somebody enters another', async () => {
  const { tab } = await openResults({
    sample: 5,
    prepare(record) {
      // Neither body is part of the value. The first is named by its type; the second has no type,
      // maker or model and falls back to the translated text for an unidentified one.
      record.vehicle_data.vehicle_truck_bodies = [{ ...newBody('box'), body_type: 'Deep-freeze box' }, newBody('new')]
      record.valuation.results = valuate(record)
      writeCaseResults(record, valuate(record))
    },
  })
  expect(tab.leftOut.value).toEqual({ bodies: 'Deep-freeze box; Unidentified body', unpriced: '' })
  // Another amount than the found one is the assessor's own, and nothing is claimed about what he
  // has left out.
  await tab.patch('result/valuation/replacement_value_gross', 26_000)
  expect(tab.leftOut.value).toEqual({})
})

test.each([
  ['nobody has chosen one for the valuation', '4', undefined, true],
  ['the valuation has one', '4', '4', undefined],
  ['it is as the value takes for granted', '2', undefined, undefined],
])('a value names the condition of the inspection as left out: %s', async (_, inspected, chosen, isNamed) => {
  const { tab, dialogs } = await openResults({
    prepare: ({ vehicle_data }) =>
      Object.assign(vehicle_data, { vehicle_state_general_code: inspected, vehicle_state_zav_code: chosen }),
  })
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  // A remark that does not apply is absent from the object instead of false, hence undefined in
  // the table.
  expect(tab.leftOut.value.condition).toBe(isNamed)
  await tab.patch('result/valuation/replacement_value_gross', 15_000)
  expect(tab.leftOut.value.condition).toBeUndefined()
})

test.each([
  ['nobody has said whether it counts', undefined, true],
  ['it was chosen as it is', 'REPAIRED', undefined],
  ['it was chosen not to count', 'NONE', undefined],
  ['only the calculation has some taken off', undefined, true, 900],
])('beside a value stands the question about earlier damage: %s', async (_, chosen, isAsked, deducted = 0) => {
  const { tab, dialogs } = await openResults({
    prepare({ result, vehicle_data, valuation }) {
      // The first three rows describe damage on the vehicle. The last one leaves the vehicle alone
      // and has 900 deducted in the calculation, which must raise the same question.
      if (deducted) result.calculation.costs_previous_damage_zav = deducted
      else vehicle_data.vehicle_damage_previous = 'Tailgate, repaired'
      // Any of the two choices answers the question, also the one that the damage is not to count;
      // without one it stays open.
      valuation.accident_damage_code = chosen
    },
  })
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  expect(tab.leftOut.value.earlierDamage).toBe(isAsked)
})

test('a lorry that was only estimated says so where it has no body, of which nobody was asked', async () => {
  const { tab } = await openResults({
    sample: 5,
    prepare(record) {
      // Writes an estimate and leaves the valuation without results of a run. The missing body is
      // named in that state only, since whoever runs a valuation is asked about it on its own
      // page.
      writeCaseResults(record, estimate(record))
      record.vehicle_data.vehicle_type_code = lorry.vehicle_type.code
    },
  })
  expect(tab.leftOut.value.bodies).toBe('Body (none is recorded)')
})

test('a value names the extras and tyres that it lacks, since nobody has said what they have cost', async () => {
  const extra = { zav_id: 7, kind: 'additional', user_input: true, selected: true, restriction_appraisal: true }
  const { tab, world, caseId, dialogs } = await openResults({
    sample: 5,
    prepare({ vehicle_data }) {
      // The heater and the meat rails have no price and have to be named. The tow bar has an
      // original price of 900 and must not be. The unmounted tyres get a size and a tread but no
      // price.
      const ofBody = { additional: [{ ...extra, description: 'Meat rails' }] }
      vehicle_data.vehicle_truck_bodies = [Object.assign(newBody('box'), { locked: true, equipment: ofBody })]
      const priced = { ...extra, zav_id: 8, description: 'Tow bar', valuation_original_price_gross: 900 }
      const additional = [{ ...extra, description: 'Auxiliary heater' }, priced]
      Object.assign(vehicle_data.vehicle_equipment!, { additional })
      Object.assign(vehicle_data.vehicle_axle!.unmounted[0]!, { dimension: '205/55 R16', tread_depth_left_outer: 7 })
    },
  })
  // The value in the results is not yet one that was found, so there is nothing to say about what
  // it lacks.
  expect(tab.leftOut.value).toEqual({})
  await Promise.all([tab.getValuationResults(), dialogs.answer('USER_OK')])
  expect(tab.leftOut.value).toEqual({ bodies: '', unpriced: 'Auxiliary heater; Meat rails; Unmounted tyres' })
  const cases = world.store.collection<CaseRecord>('case')
  // The same list as on paper, one item a line. Handing the keys through unchanged as the
  // translation keeps the English words.
  const onPaper = () => leftOutOfValue(cases.get(caseId)!, (english) => english)
  expect(onPaper()).toBe('Auxiliary heater\nMeat rails\nUnmounted tyres')

  // A run demands prices of tyres, but lets an extra pass.
  cases.update(caseId, (record) => {
    // With a price for the tyres they leave the list. The two extras still have none, and the run
    // goes through all the same, so they remain named.
    for (const axle of record.vehicle_data.vehicle_axle!.unmounted) axle.price = 90
    record.vehicle_data.vehicle_truck_bodies![0]!.valuation = { valuate: true }
    const found = valuate(record)
    writeCaseResults(record, found)
    record.valuation.results = found
  })
  expect(onPaper()).toBe('Auxiliary heater\nMeat rails')
})

test('no values are fetched while a mileage waits on the vehicle page, unless the user agrees', async () => {
  const { tab, services, stored, caseId, dialogs } = await openResults()
  // Leaves a mileage unsent on the page of the vehicle. The values would be for the old mileage,
  // so the question names the field, and without consent the 18,900 stays.
  keepEntry(services, `/inner/case/edit-vehicle-data/${caseId}`, 'Mileage')
  const [, { text }] = await Promise.all([tab.getValuationResults(), dialogs.answer()])
  expect([text.includes('Mileage'), stored().valuation.replacement_value_gross]).toEqual([true, 18_900])
})

test('rates that a colleague has changed on his device mark the amounts as outdated', async () => {
  const { tab, services, caseId } = await openResults({
    // Another hourly rate than the one the amounts were calculated with. The amounts themselves do
    // not change, so the comparison of the rates has to reveal it.
    prepare: ({ calculations }) => (calculations.calculations[0]!.repair_wages.carBody1 = 222),
  })
  await vi.waitFor(() => expect(tab.doubts.value).toEqual([{ kind: 'outdated', changed: ['rates'] }]), 15_000)
  const { caseCalculationsService: calculations, outdatedAmounts } = services
  const listed = async () => (await calculations.getCaseCalculations(caseId)).content![0]!
  // Calculating takes the new rate into the amounts. The entry is listed anew afterwards, because
  // the one fetched before still describes the old calculation.
  await calculations.calculationCalculate(caseId, (await listed()).id, true)
  expect(outdatedAmounts.doubtsAbout(await listed())).toEqual([])
})

test('amounts of an outdated calculation are named also once they are one’s own, until others are entered', async () => {
  const { tab, world, caseId } = await openResults({
    prepare: ({ calculations }) => (calculations.calculations[0]!.repair_wages.carBody1 = 222),
  })
  // Gives the kinds of doubt twice, from the page and from what the server says about the repair
  // cost, so that each step below checks both.
  const named = () => {
    const record = world.store.collection<CaseRecord>('case').get(caseId)!
    const { repair } = doubtsAboutTold(world.store, record, ['costs_repair_gross'])
    return [tab.doubts.value, repair].map((doubts) => doubts.map(({ kind }) => kind))
  }
  await vi.waitFor(() => expect(named()).toEqual([['outdated'], ['outdated']]), 15_000)
  // Switching for the first time takes the calculated amounts over as one's own, and they are as
  // outdated as before.
  await tab.switchData('MANUAL')
  expect(named()).toEqual([['outdated'], ['outdated']])
  // Taking the tax out still leaves a net amount from the old calculation. The doubt ends when a
  // repair cost of one's own takes its place.
  await tab.patch('result/calculation/costs_repair_tax', 0)
  expect(named(), 'without tax').toEqual([['outdated'], ['outdated']])
  await tab.patch('result/calculation/costs_repair_gross', 1190)
  expect(named()).toEqual([[], []])
})

test('amounts that lack a price, or have an estimated one for paint, say so', async () => {
  const { tab } = await openResults({
    prepare({ calculations }) {
      const [calculation] = calculations.calculations
      // Two independent gaps: an amount that is missing, and no kind of paint, for which the price
      // is an estimate. Each has to give a doubt of its own.
      calculation!.lacks_amounts = true
      delete calculation!.repair_parameters.lacquerType
    },
  })
  expect(tab.doubts.value).toEqual([{ kind: 'lacksAmounts' }, { kind: 'noPaintType' }])
})

test('amounts of the vehicle that the case had before are marked as such, until new ones are there', async () => {
  const { tab, world, caseId } = await openResults({ prepare: valueThenMistaken })
  const otherModel = { kind: 'otherModel', model: 'Norvan Alva' }
  await expect
    .poll(() => tab.doubts.value, { timeout: 15_000 })
    .toEqual([otherModel, expect.objectContaining({ kind: 'oldValue' })])
  world.store.collection<CaseRecord>('case').update(caseId, (record) => {
    const results = valuate(record)
    record.valuation.results = results
    writeCaseResults(record, results)
  })
  await tab.getValuationResults()
  // Valuing the vehicle again settles the old value alone. The doubt about the other model stays,
  // as nothing was done here about the calculation.
  expect(tab.doubts.value).toEqual([otherModel])
})

test('days of repair hold while the calculation has as many, and once they are worked out again', async () => {
  const { tab, world, caseId } = await openResults()
  const { id } = selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
  // Changes the hours of the contract without calculating it, so that the days can be chosen
  // freely. Each begun eight hours count as a day, with one more for the paint.
  const repairFor = (hours: number) =>
    changeContract(world.store, id, ({ result }) => void Object.assign(result!, { hours, paintHours: 3.5 }))
  const isOutdated = () => tab.doubts.value.some(({ amounts }) => amounts?.includes('duration_repair'))
  repairFor(5)
  // 5 + 3.5 = 8.5 hours give 3 days, but 4 are entered. With 13 hours the calculation has 4 as
  // well, and the entry holds. With 21 it is 24.5 hours and 5 days, and the entry is outdated.
  await tab.patch('result/vehicle/duration_repair', 4)
  for (const [hours, isOlder] of [
    [13, false],
    [21, true],
  ] as const) {
    repairFor(hours)
    // An unrelated entry, sent so that the page gets the doubts of the changed contract with the
    // answer.
    await tab.patch('result/vehicle/duration_replacement', 14)
    expect(isOutdated()).toBe(isOlder)
  }
  await tab.calculateRepairDuration()
  expect([tab.results.vehicle.duration_repair, isOutdated()]).toEqual([5, false])
})

test('figures that were looked up follow vehicle and damage, but for what somebody has entered', async () => {
  const { tab, stored, world, caseId } = await openResults()
  await tab.downtimeClick()
  await tab.calculateRepairDuration()
  await tab.patch('result/vehicle/costs_downtime', 12)
  // A copy, so that the later changes to the case cannot reach the figures they are compared with.
  const before = structuredClone(stored().vehicle)
  const cases = world.store.collection<CaseRecord>('case')
  cases.update(caseId, ({ vehicle_data }) => nameVehicle(vehicle_data, faridBusiness, 'en'))
  const { id } = changeContract(world.store, selectedContract(world.store, cases.get(caseId)!)!.id, (contract) => {
    contract.positions.splice(1)
  })
  recalculateContract(world.store, id)
  const now = stored().vehicle
  const isOther = (name: string): boolean => now[name] !== before[name]
  // The 12 entered for the downtime stays, while the figures that were looked up change with the
  // vehicle or the smaller repair.
  expect(['duration_repair', 'downtime_group', 'costs_contingency', 'costs_downtime'].map(isOther)).toEqual([
    true,
    true,
    true,
    false,
  ])
})

test('days of repair that somebody has lengthened or entered himself are named, too, once its calculation has other ones', async () => {
  const { tab, services, world, caseId } = await openResults()
  const contract = () => selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
  const { positions } = contract()
  // Replaces the positions and calculates again, so that the days of the calculation change.
  // Passing the former positions restores the former state.
  const repair = (some: typeof positions) => {
    changeContract(world.store, contract().id, (changed) => void (changed.positions = some))
    recalculateContract(world.store, contract().id)
  }
  const isOutdated = async (): Promise<boolean> => {
    const doubts = (await services.caseService.get(caseId)).casedata!.doubts as Doubt[]
    return doubts.some(({ amounts }) => amounts?.includes('duration_repair'))
  }
  await tab.calculateRepairDuration()
  const worked = Number(tab.results.vehicle.duration_repair)
  // Three more days than calculated are no fault in themselves. The doubt comes when the
  // calculation has other days than at the time of the entry, and goes when the former positions
  // are back.
  await tab.patch('result/vehicle/duration_repair', worked + 3)
  expect(await isOutdated()).toBe(false)
  repair(positions.slice(0, 1))
  expect(await isOutdated()).toBe(true)
  repair(positions)
  expect(await isOutdated()).toBe(false)
  repair(positions.slice(0, 1))
  // Entered anew under the smaller repair, the days belong to that one, so there is no doubt
  // although they are longer.
  await tab.patch('result/vehicle/duration_repair', worked + 2)
  expect(await isOutdated()).toBe(false)
  await tab.calculateRepairDuration()
  expect([Number(tab.results.vehicle.duration_repair) < worked, await isOutdated()]).toEqual([true, false])
  const enterOwn = async (): Promise<void> => {
    // Emptied first, so that the 9 counts as days of one's own and not as a change to those that
    // were worked out.
    await tab.patch('result/vehicle/duration_repair', null)
    await tab.patch('result/vehicle/duration_repair', 9)
  }
  await enterOwn()
  expect(await isOutdated()).toBe(false)
  repair(positions)
  expect(await isOutdated(), 'own days, meant for less work').toBe(true)
  // Entering the same 9 again under the larger repair confirms them, and the doubt ends without
  // another number.
  await enterOwn()
  expect(await isOutdated(), 'kept').toBe(false)
})

test('a betterment that is only stated is named so, on the page and on paper', async () => {
  const { tab, world, caseId } = await openResults({
    prepare({ calculations }) {
      const [calculation] = calculations.calculations
      calculation!.repair_parameters.totalValueImprovementAmount = 50
      calculation!.additional_parameters.selValueImprovement = 1
    },
    // Runs the calculation with the changed parameters while the page opens; its result may come
    // later, hence the waiting below.
    leaveBehind: ({ caseCalculationsService }, { id, calculations }) =>
      caseCalculationsService.calculationCalculate(id, calculations.selected!, true),
  })
  await expect.poll(() => tab.hasStatedBetterment, { timeout: 15_000 }).toBe(true)
  const printed = () => {
    const record = world.store.collection<CaseRecord>('case').get(caseId)!
    return JSON.stringify(resultsOf({ world, record, language: 'en' } as PrintOrder))
  }
  expect(printed()).toContain('Betterment without tax, only stated')
  await tab.switchData('MANUAL')
  // A repair cost by hand does not touch the betterment, so it stays on paper. A betterment of
  // zero by hand removes it from the page and the print.
  await tab.patch('result/calculation/costs_repair_gross', 3000)
  expect(printed()).toContain('Betterment without tax, only stated')
  await tab.patch('result/calculation/appreciation_net', 0)
  expect([tab.hasStatedBetterment, printed()]).toEqual([false, expect.not.stringContaining('Betterment')])
})

test('an amount that was emptied follows the calculation on the open page, too', async () => {
  const { tab, world, caseId } = await openResults()
  await tab.switchData('MANUAL')
  await tab.patch('result/calculation/costs_parts', 500)
  // Emptying gives up the 500, and the amount follows the calculation again instead of staying
  // empty.
  await tab.patch('result/calculation/costs_parts', null)
  const { id } = selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
  const { result } = changeContract(world.store, id, ({ positions }) => void (positions[0]!.price = 900))
  recalculateContract(world.store, id)
  // Nothing tells the open page of the new calculation here, so an unrelated entry is sent, and
  // its answer brings the amounts.
  await tab.patch('result/vehicle/deductible_percentage', null)
  // `result` was taken before the recalculation. The wait ends when the calculated parts differ
  // from it, and the page's own amount has to have moved along.
  await vi.waitFor(() => expect(tab.results.calculation.costs_parts_zav).not.toBe(result!.parts))
  expect(tab.results.calculation.costs_parts).toBe(tab.results.calculation.costs_parts_zav)
})

test('a calculation that ends after the page has opened brings its amounts', async () => {
  const { tab } = await openResults({
    prepare: ({ calculations }) => (calculations.calculations[0]!.repair_parameters.discountPercentage = 5),
    // Starts a calculation that may still be running when the page opens. The 5 percent discount
    // makes the additional costs negative, which shows that its amounts have arrived.
    leaveBehind: ({ state, caseCalculationsService }, { id, calculations }) =>
      waitFor(state, () => caseCalculationsService.calculationCalculate(id, calculations.selected!, true)),
  })
  await expect.poll(() => tab.results.calculation.costs_additional, { timeout: 15_000 }).toBeLessThan(0)
  await expect.poll(() => [tab.hasTotalDiscount, tab.doubts.value]).toEqual([true, []])
})

test('a calculation that ends after the page has opened brings its amounts also to a claim without tax, but not over an entry', async () => {
  const { tab, stored } = await openResults({
    prepare(record) {
      record.calculations.calculations[0]!.repair_parameters.discountPercentage = 5
      record.result.calculation.claims_amount_tax = 0
      // Marks the tax of the claim as typed, so the zero is a decision of the user and has to
      // outlast the new calculation.
      const entered_amounts = { claims_amount: { typed: ['tax'] } }
      Object.assign(record, { entered: {}, entered_amounts, calculation_values_source: 'MANUAL' })
    },
    leaveBehind: ({ state, caseCalculationsService }, { id, calculations }) =>
      waitFor(state, () => caseCalculationsService.calculationCalculate(id, calculations.selected!, true)),
  })
  // Set on the page without a patch, as an entry still being typed. The arriving amounts must go
  // around it.
  tab.results.calculation.costs_paint = 77
  await expect.poll(() => tab.results.calculation.costs_additional, { timeout: 15_000 }).toBeLessThan(0)
  const { claims_amount_net: claim, costs_repair_net: repair } = stored().calculation
  expect(claim).toBe(repair)
  // Without tax the gross claim equals the net one, which follows the new repair cost.
  expect(tab.results.calculation).toMatchObject({ claims_amount_gross: claim, claims_amount_tax: 0, costs_paint: 77 })
})

test.each([
  ['amounts of the calculation', 'ZAV', 'costs_repair_gross'],
  ['a repair cost by hand', 'MANUAL', 'costs_repair_gross'],
  ['a deduction by hand', 'MANUAL', 'costs_appreciation'],
])(
  'who enters the excess for this kind of cover reads no more that it is missing, with %s',
  async (_, source, entry) => {
    const { tab, world, caseId } = await openResults()
    insure(world.store, caseId, '30')
    await tab.switchData(source)
    await tab.patch(`result/calculation/${entry}`, 300)
    // An excess for the other kind of cover answers nothing: the doubt has to stay until the one
    // for partial cover is entered further down.
    await tab.patch('result/vehicle/deductible_fullcoverage', 500)
    function timesNamed(): number[] {
      const record = world.store.collection<CaseRecord>('case').get(caseId)!
      const printed = JSON.stringify(resultsOf({ world, record, language: 'en' } as PrintOrder))
      const onPage = tab.doubts.value.filter(({ kind }) => kind === 'otherCover')
      // Splitting by the sentence gives one part more than it occurs, so this counts it. Once is
      // right; twice would repeat the remark.
      return [onPage.length, printed.split('none for this kind of cover').length - 1]
    }
    await vi.waitFor(() => expect(timesNamed()).toEqual([1, 1]))
    // Not awaited yet, to look at the page while the switch is on its way: the doubt must neither
    // vanish nor double meanwhile.
    const toCalculation = tab.switchData('ZAV')
    expect(timesNamed(), 'on the way to the calculation').toEqual([1, 1])
    await toCalculation
    await tab.patch('result/vehicle/deductible_partialcoverage', 150)
    await vi.waitFor(() => expect(timesNamed()).toEqual([0, 0]))
  },
)

test('the report says that the additional costs are less the discount on the total, and the claim less the excess', async () => {
  const { services, world, caseId } = await openResults({
    prepare: ({ calculations }) => (calculations.calculations[0]!.repair_parameters.discountPercentage = 5),
  })
  const record = () => world.store.collection<CaseRecord>('case').get(caseId)!
  const printed = () => JSON.stringify(resultsOf({ world, record: record(), language: 'en' } as PrintOrder))
  // The discount is in the parameters already, but the amounts are from before it. The print must
  // not speak of a discount that has not been taken off.
  expect(printed()).not.toContain('discount')
  await services.caseCalculationsService.calculationCalculate(caseId, record().calculations.selected!, true)
  expect(printed()).toMatch(/Small parts, additional costs less the discount on the total.*-118,94/)

  const { id } = changeContract(world.store, selectedContract(world.store, record())!.id, ({ insurance }) =>
    Object.assign(insurance, { coverType: '2', deductible: { amount: 300 } }),
  )
  recalculateContract(world.store, id)
  expect(printed()).toContain('Claim amount with tax, after the excess of 300,00 EUR')
  // Sent straight to the service, without the tab. The amounts by hand begin as those of the
  // calculation, so the words about the discount still belong to them.
  await services.caseService.patch(caseId, [{ op: 'replace', path: 'calculation_values_source', value: 'MANUAL' }])
  expect(printed(), 'by hand').toMatch(/Small parts, additional costs less the discount on the total.*-118,94/)
})

test('amounts that were entered by hand are there again after a look at the calculation, and named once that has changed', async () => {
  const { tab, stored, world, caseId, dialogs } = await openResults()
  await tab.switchData('MANUAL')
  const { costs_repair_gross_zav: calculated } = stored().calculation
  expect(tab.results.calculation.costs_repair_gross).toBe(calculated)
  await tab.patch('result/calculation/costs_repair_gross', 1190)
  expect(tab.results.calculation).toMatchObject({ costs_repair_net: 1000, claims_amount_gross: 1190 })
  await tab.patch('result/calculation/claims_amount_gross', 1150)
  // The claim of 1,150 was entered beside a repair cost of 1,190. With 1,100 it is older than what
  // it rests on and gets a doubt; back at 1,190 it fits again.
  for (const [repair, older] of [
    [1100, true],
    [1190, false],
  ] as const) {
    await tab.patch('result/calculation/costs_repair_gross', repair)
    expect(tab.doubts.value.some(({ amounts }) => amounts?.includes('claims_amount_gross'))).toBe(older)
  }
  await tab.switchData('ZAV')
  expect(tab.results.calculation.costs_repair_gross).toBe(calculated)

  const record = () => world.store.collection<CaseRecord>('case').get(caseId)!
  const { id } = changeContract(world.store, selectedContract(world.store, record())!.id, (contract) => {
    contract.positions.splice(0, 1)
  })
  recalculateContract(world.store, id)
  await tab.switchData('MANUAL')
  expect(tab.results.calculation.costs_repair_gross).toBe(1190)
  // The calculation has changed since the entry. `before` is what it said at that time, so that
  // the user sees what his 1,190 was set against.
  const since = { amount: 'costs_repair_gross', figure: 'calculation', before: calculated }
  expect(tab.doubts.value).toMatchObject([{ kind: 'changedSince', since }])
  // A number that is still being typed is not the one the doubt is about. Putting 1,190 back
  // brings the doubt again, which stillRight then settles without a new entry.
  tab.results.calculation.costs_repair_gross = 11
  expect(tab.doubts.value, 'while a new one is being typed').toEqual([])
  tab.results.calculation.costs_repair_gross = 1190
  await tab.stillRight('costs_repair_gross')
  expect(tab.doubts.value).toEqual([])

  const typed = () => ['costs_repair_net', 'costs_repair_gross', 'claims_amount_gross'].filter(tab.isTyped)
  // The net amount is missing here, because it was worked out from the gross one. After the
  // copying nothing counts as typed any more.
  expect(typed()).toEqual(['costs_repair_gross', 'claims_amount_gross'])
  await Promise.all([tab.copyCalcValuesFromZAV(), dialogs.answer('USER_OK')])
  expect([typed(), tab.results.calculation.costs_repair_gross]).toEqual([
    [],
    stored().calculation.costs_repair_gross_zav,
  ])
})

test('who has taken the tax out of the claim of a company reads no more that it is the one with tax', async () => {
  const { tab, world, caseId } = await openResults()
  world.store.collection<CaseRecord>('case').update(caseId, ({ participants, result }) => {
    const owner = participants.participants.find(({ type }) => type.includes('VO'))!
    // A company that has not said whether it deducts tax, neither as a party nor in the results:
    // that leaves the question open.
    Object.assign(owner, { is_company: true, tax_deduction: null })
    result.vehicle.tax_deduction = null
  })
  await tab.switchData('MANUAL')
  const isTold = () => tab.doubts.value.some(({ kind }) => kind === 'openInputTax')
  const isPrinted = () => {
    const record = world.store.collection<CaseRecord>('case').get(caseId)!
    return doubtsAboutTold(world.store, record, ['claims_amount_gross']).repair.some(
      ({ kind }) => kind === 'openInputTax',
    )
  }
  expect([isTold(), isPrinted()]).toEqual([true, true])
  await tab.patch('result/calculation/claims_amount_tax', 0)
  // The patch stores the zero, and this line puts it on the page, as the input would have done
  // before sending.
  tab.results.calculation.claims_amount_tax = 0
  expect([isTold(), isPrinted()]).toEqual([false, false])
  // The calculated claim still has its tax, so the doubt returns with it, until the answer on this
  // page settles it.
  await tab.switchData('ZAV')
  expect(isTold()).toBe(true)
  tab.results.vehicle.tax_deduction = false
  expect(isTold(), 'answered on this page').toBe(false)
})

test('who goes by alternative parts and copies the amounts of the calculation is told that these are for the maker’s', async () => {
  const { tab, world, caseId, dialogs } = await openResults()
  const { id } = selectedContract(world.store, world.store.collection<CaseRecord>('case').get(caseId)!)!
  changeContract(world.store, id, (own) => {
    own.positions = [{ ...door('E'), lnr: 1 }]
    own.chosenAlternatives = ['TW-50510100']
  })
  recalculateContract(world.store, id)
  const visit = { clientId: 'nordlicht', language: 'en', contractId: id } as const
  chooseResult(world.store, beginConversation(world.store, visit), 10)
  await tab.switchData('MANUAL')
  // A repair cost of one's own does not come from the maker's parts, so the doubt stays away by
  // hand and holds for the calculation alone.
  await tab.patch('result/calculation/costs_repair_gross', 900)
  await tab.switchData('ZAV')
  const isTold = () => tab.doubts.value.some(({ kind }) => kind === 'alternativeParts')
  expect(isTold(), 'from the calculation').toBe(true)
  await tab.switchData('MANUAL')
  expect(isTold(), 'by hand').toBe(false)
  await Promise.all([tab.copyCalcValuesFromZAV(), dialogs.answer('USER_OK')])
  expect(isTold(), 'copied').toBe(true)
  // Copied amounts bring the doubt along, and taking their tax out does not change where they come
  // from. It ends with a claim that somebody has entered himself.
  await tab.patch('result/calculation/claims_amount_tax', 0)
  expect(isTold(), 'without tax').toBe(true)
  await tab.patch('result/calculation/claims_amount_gross', 700)
  tab.results.calculation.claims_amount_gross = 700
  expect(isTold(), 'with a claim of its own').toBe(false)
})
