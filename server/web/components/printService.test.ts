/*
 * Checks the print service of a started server from the request to the words on the paper:
 * calculations, settlements, invoices and maintenance plans. A test either adds a contract of its
 * own or edits a sample case and its contract, then has a signed-in visitor open the contract and
 * ask for a print, a dialog or the list of products. The server and its store are shared by all
 * tests, so edits to samples last unless `sampleToChange` puts them back. Many expected amounts
 * come from the one door of `newDoor`: 1.266,40 without tax, 240,62 tax at 19 %, 1.507,02 in all.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { newDoor } from '../../calculation/testing/testContract.ts'
import { addContract, changeContract, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { followClaim } from '../../offlineService/followClaim.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { selectedContract } from '../../results/amounts.ts'
import { sampleCaseId } from '../../sampleCases/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { editCase, insure } from '../../testing/editCase.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/**
 * Adds a new contract on each call, so tests that use this do not meet each other's changes.
 * `known` can replace the client and the name, and `fields` the print act and `r`, which is how
 * the same function also asks for settlements, invoices and maintenance plans.
 */
async function printing(known: Partial<Contract>) {
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', name: 'WEB 7/ä', ...known })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  return (action: string, fields: Record<string, string | string[]> = {}) =>
    visitor.call('printSrv.PrintService', action, { printActName: 'CalculationUnifiedPrintAct', r: '7', ...fields })
}

/**
 * The body of a response can be read just once, so a paper that is needed for two checks has to be
 * kept as text.
 */
const firstPage = async (paper: Response) => (await readPdf(await paper.arrayBuffer()))[0]!

/**
 * For tests that open a contract with a visitor of their own, mostly to edit the case behind it
 * between two prints.
 */
const printSettlement = (visitor: Visitor): Promise<Response> =>
  visitor.call('printSrv.PrintService', 'print', { printActName: 'CompromiseDeclarationPrintAct', r: '7' })

/** The amounts of a settlement, up to where it is signed. */
const readTerms = async (paper: Response) => /Repair cost with.*(?= ___+ Date, owner)/.exec(await firstPage(paper))?.[0]

/** A case with its calculation, which are as before once the test has ended. */
function sampleToChange(number: number) {
  const { store } = server.world
  const [cases, contracts] = [store.collection<CaseRecord>('case'), store.collection<Contract>('contract')]
  // Both records are cloned before the test changes anything, so what is put back at the end is
  // free of its edits. The test gets the same clones: they are good for ids and starting values,
  // but do not follow later changes in the store and must not be changed themselves.
  const record = structuredClone(cases.get(sampleCaseId(number))!)
  const contract = structuredClone(selectedContract(store, record)!)
  onTestFinished(() => {
    cases.set(record.id, record)
    contracts.set(contract.id, contract)
  })
  return { record, contract }
}

test('prints what was chosen, in the chosen language, with the sums of the calculation', async () => {
  const ask = await printing({ positions: newDoor, vehicleDetails: { plate: 'HH-AB 12' } })
  // Product 3 is ticked before 1, yet the calculation is printed ahead of the parts list, so the
  // pages do not follow the order of the ticks.
  await ask('dlgPrintManagerSubmit', { selectedPP: ['3', '1'], printOutLanguage: 'de' })
  const answer = await ask('print')
  // The space and the slash in `WEB 7/ä` become hyphens in the file name, while the umlaut stays
  // and is percent-encoded in the header.
  expect(answer.headers.get('content-disposition')).toContain(encodeURIComponent('WEB-7-ä.pdf'))
  const [calculation, parts, ...more] = await readPdf(await answer.arrayBuffer())
  expect(calculation).toMatch(/^Reparaturkostenkalkulation .*HH-AB 12 .*Nordlicht Gutachten WEB 7\/ä/)
  expect(calculation).toContain('Reparaturkosten ohne MwSt. 1.266,40 MwSt. 19 % 240,62 Reparaturkosten 1.507,02')
  expect(parts).toMatch(/^Ersatzteilliste .* 1 612,00 612,00 Teile ohne MwSt. 612,00/)
  expect(more).toEqual([])

  // This call has another `r` and names its products itself. It comes in English, not in the
  // German submitted under `r` 7, and 2_99 gives the protocol alone: a number that yields no
  // product is passed over rather than refused.
  const named = await readPdf(await (await ask('print', { r: '8', printProductLnrArr: '2_99' })).arrayBuffer())
  expect(named).toEqual([expect.stringMatching(/^Calculation protocol .*Per hour/)])
})

test('a settlement with a company says while nobody has stated whether it deducts input tax', async () => {
  const { record, contract } = sampleToChange(7)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const pageFor = (tax_deduction: boolean | null) => {
    const { store } = server.world
    // Fetched ahead of the update, because `followClaim` is given the case as it was and as it is
    // now.
    const before = store.collection<CaseRecord>('case').get(record.id)!
    const after = store.collection<CaseRecord>('case').update(record.id, ({ participants }) => {
      participants.participants.find(({ type }) => type.includes('VO'))!.tax_deduction = tax_deduction
    })!
    followClaim(store, before, after)
    return printSettlement(visitor).then(firstPage)
  }
  // The three states must stay distinct: null is printed as not stated, true also brings the
  // amount without tax, and false leaves the tax unmentioned. Treating null like false would lose
  // the first of these lines.
  expect(await pageFor(null)).toContain('Owner deducts input tax Not stated')
  expect(await pageFor(true)).toMatch(
    /Owner deducts input tax Yes .* Without tax \(the owner deducts input tax\) 711,31 EUR/,
  )
  expect(await pageFor(false)).not.toContain('input tax')
})

test('the calculation that is ticked is that of the result which was chosen', async () => {
  const known = { clientId: 'nordlicht', positions: newDoor, chosenAlternatives: ['TW-50510100'] }
  const { id } = addContract(server.world.store, known)
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // The result is chosen first, because the dialog ticks the calculation that belongs to the one
  // in force when it is rendered. The regex collects the label after each `checked>`, so a list
  // with one entry proves that nothing else is ticked.
  async function tickedWith(calcTypeName: string) {
    await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName })
    const act = { printActName: 'CalculationUnifiedPrintAct' }
    const dialog = await visitor.call('printSrv.PrintService', 'renderDlgPrintManager', act)
    return (await dialog.text()).match(/(?<=checked>)[^<]+/g)
  }
  expect(await tickedWith('spo')).toEqual(['Calculation with alternative parts'])
  expect(await tickedWith('common')).toEqual(['Repair cost calculation'])
})

test('a user whose language no document is written in chooses in it, and gets English unless he says otherwise', async () => {
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', name: 'WEB 8', positions: newDoor })
  const visitor = await (await new Visitor(server).signIn('anna@example.org', { langID: 'nl' })).open(id)
  const dialog = await visitor.call('printSrv.PrintService', 'renderDlgPrintManager', {
    printActName: 'CalculationUnifiedPrintAct',
  })
  const html = await dialog.text()
  expect(html).toContain('Onderdelenlijst')
  expect(html).toContain('Taal<select')
  expect(html).toContain('value="en" selected')
})

test('what a tachometer has counted is printed in its unit', async () => {
  const vehicleDetails = { miles: 31_200, operatingHours: 40 }
  const ask = await printing({ profile: 'switzerland', positions: newDoor, vehicleDetails })
  const sheet = await firstPage(await ask('print'))
  // Turned into kilometres, 31,200 miles would read about 50'212, so the figure shows that the
  // count is left as it is and gets its own unit.
  expect(sheet).toContain("Mileage 31'200 mi / 40 h")
})

// The repair cost and the excess stay in RON, and `priceCurrency` governs the agreed amounts
// alone. So 40 comes off in RON, while 500 and 300 are printed in EUR with their numbers
// unchanged.
test.each([
  [
    'EUR',
    /Excess -40,00 RON After the excess [\d,.]+ RON Commitment to pay 500,00 EUR Flat rate without VAT 300,00 EUR/,
  ],
  ['RON', /Commitment to pay 500,00 RON /],
])('an agreed amount is printed in the currency that stands beside its field: %s', async (priceCurrency, terms) => {
  const ask = await printing({
    profile: 'romania',
    positions: newDoor,
    order: { priceCurrency },
    insurance: { commitmentToPay: 500, flatRateNet: 300, deductible: { amount: 40 } },
  })
  expect(await firstPage(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))).toMatch(terms)
})

test('a settlement names all that is off the repair cost, and beside it what was agreed on', async () => {
  const positions = newDoor.map((position) => ({ ...position, nfaPercentage: 10 }))
  const terms = async (insurance: Contract['insurance']) => {
    const ask = await printing({ positions, insurance: { ...insurance, deductible: { amount: 300 } } })
    return readTerms(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))
  }
  // 1.507,02 less 110,89 less 300,00 makes 1.096,13. The amounts agreed on in the next cases are
  // listed after this sum and do not alter it.
  expect(await terms({})).toBe(
    'Repair cost with tax 1.507,02 EUR New-for-old deduction, with tax -110,89 EUR Excess -300,00 EUR After deductions 1.096,13 EUR',
  )
  expect(await terms({ flatRateGross: 900 })).toBe(
    'Repair cost with tax 1.507,02 EUR New-for-old deduction, with tax -110,89 EUR Excess -300,00 EUR After deductions 1.096,13 EUR Flat rate with VAT 900,00 EUR',
  )
  expect(await terms({ replacementCarPerDay: 45 })).toMatch(
    /After deductions 1.096,13 EUR Replacement car, per day 45,00 EUR$/,
  )
  // The line appears above while `hasReplacementCar` is not set; an explicit false takes it away
  // although the daily rate is still there.
  expect(await terms({ replacementCarPerDay: 45, hasReplacementCar: false })).not.toContain('45,00')
})

// Ten percent of 1.507,02 is 150,70, which leaves 1.356,32. Where an amount stands beside the
// percentage it is the least that is taken off: 350 is more than 150,70, so 350 goes off and
// 1.157,02 remains. Without positions there is nothing to take a share of, and the rule itself is
// printed.
test.each([
  [{ percent: 10 }, newDoor, '-150,70 EUR After the excess 1.356,32 EUR'],
  [{ percent: 10, amount: 350 }, newDoor, '-350,00 EUR After the excess 1.157,02 EUR'],
  [{ percent: 10 }, [], '10,00 %'],
  [{ percent: 10, amount: 350 }, [], '10,00 %, at least 350,00 EUR'],
])(
  'a settlement names the excess that is off, or how to reckon it before anything is calculated: %o',
  async (...terms) => {
    const [deductible, positions, excess] = terms
    const ask = await printing({ positions: [...positions], insurance: { deductible } })
    // The underscores begin the line for the signature. Matching up to them proves that nothing
    // follows the excess, such as a remainder that could not be reckoned.
    expect(await firstPage(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))).toContain(
      `Excess ${excess} ____`,
    )
  },
)

// The customer is left with the excess and, if he deducts input tax, with the tax of 240,62. In
// the third row the excess of 1400 is capped at 1.507,02 less 240,62, which is 1.266,40, or the
// two lines together would exceed the invoice. The patterns that begin with a negative lookahead
// demand that the words stand nowhere on the page.
test.each([
  [
    true,
    { amount: 300 },
    true,
    /does not pay: 300,00 EUR Of this the tax, which the insurer does not pay, .*: 240,62 EUR/,
  ],
  [true, undefined, undefined, /Owner deducts input tax Yes .* 1.507,02 Of this the tax, .*: 240,62 EUR/],
  // He has the tax back, and owes no more than the invoice.
  [true, { amount: 1400 }, true, /does not pay: 1.266,40 EUR Of this the tax, .*: 240,62 EUR/],
  [true, { amount: 300 }, false, /^(?!.*does not pay)/],
  [false, { amount: 300 }, true, /^(?!.*input tax).* does not pay: 300,00 EUR/],
])(
  'the invoice says what the insurer leaves to a customer, who deducts input tax or not: %s, %o, %s',
  async (deductsTax, deductible, showsDeductibleInInvoice, words) => {
    const ask = await printing({
      positions: newDoor,
      parties: { owner: { name: 'Ada', deductsTax }, insurer: { name: 'Seeadler' } },
      insurance: { deductible, showsDeductibleInInvoice },
    })
    expect(await firstPage(await ask('print', { printActName: 'CalculationInvoicePrintAct' }))).toMatch(words)
  },
)

test.each(['CompromiseDeclarationPrintAct', 'CalculationInvoicePrintAct'])(
  'the insurer reads on each paper that the claim was assigned: %s',
  async (printActName) => {
    const read = async (hasAssignment: boolean) => {
      const ask = await printing({ positions: newDoor, insurance: { hasAssignment } })
      return firstPage(await ask('print', { printActName }))
    }
    expect(await read(true)).toContain('Declaration of assignment Yes')
    // Without an assignment the paper is silent on it, rather than printing a No.
    expect(await read(false)).not.toContain('assignment')
  },
)

// The excess goes off the amount with tax first: 1.507,02 less 300,00 is 1.207,02. Then the tax on
// the whole repair goes off, 240,62, which leaves 966,40. A commitment to pay is printed after
// these and changes neither.
test.each([
  [true, {}, 'After the excess 1.207,02 EUR Without tax (the owner deducts input tax) 966,40 EUR'],
  [false, {}, 'After the excess 1.207,02 EUR'],
  [true, { commitmentToPay: 900 }, 'Without tax (the owner deducts input tax) 966,40 EUR Commitment to pay 900,00 EUR'],
])('a settlement names what an owner gets who deducts input tax: %s, %o', async (deductsTax, agreed, end) => {
  const insurance = { ...agreed, deductible: { amount: 300 } }
  const ask = await printing({ positions: newDoor, insurance, parties: { owner: { name: 'Kranz', deductsTax } } })
  expect(await firstPage(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))).toContain(
    `${end} ____`,
  )
})

test('a settlement says like the report that an assessor’s own diminution was meant for less damage', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  // Replaces the damage and calculates anew, so that the settlement is compared with the current
  // repair cost.
  const repair = (positions: Contract['positions']) => {
    changeContract(store, contract.id, (own) => void Object.assign(own, { positions, insurance: { coverType: '0' } }))
    recalculateContract(store, contract.id)
  }
  const remark = /changed since this was entered: Diminution in value\. .* Diminution in value 400,00 EUR/
  repair(newDoor)
  // The diminution has to be entered between the two repairs, while a single door is damaged. The
  // remark is due when the second door raises the damage afterwards; entered later, the 400 would
  // already be meant for both doors.
  editCase(store, record.id, ({ result }) => void (result.calculation.reduced_market_value = 400))
  expect(await firstPage(await printSettlement(visitor))).not.toMatch(remark)
  repair([...newDoor, ...newDoor.map((own) => ({ ...own, processNumber: 6010 }))])
  expect(await firstPage(await printSettlement(visitor))).toMatch(remark)
})

// The rows fix when an agreed amount is named: flat rates with and without tax side by side, and a
// commitment with or without the excess, as `showsDeductibleInInvoice` says. In the second row
// 1.507,02 less 300,00 is just the 1.207,02 committed. Once `isInsuredEvent` is false, the
// commitment is left out although it is entered.
test.each<[Contract['insurance'], words: RegExp]>([
  [
    { flatRateGross: 1190, flatRateNet: 1000 },
    /1.507,02 Flat rate without VAT: 1.000,00 EUR Flat rate with VAT: 1.190,00 EUR/,
  ],
  [
    { commitmentToPay: 1207.02, deductible: { amount: 300 }, showsDeductibleInInvoice: true },
    /1.507,02 Of this the excess, .*: 300,00 EUR Commitment to pay: 1.207,02 EUR/,
  ],
  [
    { commitmentToPay: 900, deductible: { amount: 300 }, showsDeductibleInInvoice: false },
    /^(?!.*excess).* Commitment to pay: 900,00 EUR/,
  ],
  [{ commitmentToPay: 900, isInsuredEvent: false }, /^(?!.*Commitment)/],
])('an invoice names what was agreed on with the insurer: %o', async (...row) => {
  const [insurance, words] = row
  const ask = await printing({
    positions: newDoor,
    parties: { owner: { name: 'Ada' }, insurer: { name: 'Seeadler' } },
    insurance,
  })
  expect(await firstPage(await ask('print', { printActName: 'CalculationInvoicePrintAct' }))).toMatch(words)
})

test('a settlement of a repair says when that costs more than the vehicle is worth only since it was decided on', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const edit = (change: (own: CaseRecord) => void) => editCase(store, record.id, change)
  const paper = async () => firstPage(await printSettlement(visitor))
  // The decision against a total loss is stored first, while the repair still costs less than the
  // vehicle is worth. Lowering the value to 100 in a second edit makes the decision outdated; both
  // in one edit would leave no change after it to report.
  edit(({ result }) => void Object.assign(result.vehicle, { total_loss_code: 'NONE', total_loss: 'No total loss' }))
  expect(await paper()).not.toContain('changed since')
  edit(({ result }) => void (result.valuation.replacement_value_gross = 100))
  expect(await paper()).toContain('Details have changed since this was entered: Assessment.')
})

test('a calculation that names what is left of the repair cost says that the case goes by another claim', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  changeContract(store, contract.id, (own) => {
    Object.assign(own, { positions: newDoor })
    Object.assign(own.insurance, { coverType: '2', deductible: { amount: 300 }, showsDeductibleInInvoice: true })
  })
  recalculateContract(store, contract.id)
  const act = { printActName: 'CalculationUnifiedPrintAct', printProductLnrArr: '1', r: '8' }
  // Enters amounts by hand and gives back the sentence about another claim, or undefined if the
  // page has none. `Object.assign` overwrites the given keys alone, so amounts from earlier calls
  // stay in the case for later ones.
  const told = async (amounts: object) => {
    editCase(store, record.id, (own) => {
      own.calculation_values_source = 'MANUAL'
      Object.assign(own.result.calculation, amounts)
    })
    return /The case goes by another[^:]*: \S+ EUR/.exec(
      await firstPage(await visitor.call('printSrv.PrintService', 'print', act)),
    )?.[0]
  }
  expect(await told({})).toBeUndefined()
  expect(await told({ claims_amount_gross: 900 })).toBe('The case goes by another claim amount: 900,00 EUR')
  // 1.507,02 less the excess of 300,00 is 1.207,02, so this claim equals what the calculation
  // itself leaves, and there is no other claim to speak of.
  expect(await told({ claims_amount_gross: 1207.02 })).toBeUndefined()
  // Called for its effect: the call before has set the claim to the calculated sum, and the
  // invoice below needs one that differs.
  await told({ claims_amount_gross: 900 })
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(await firstPage(invoice)).toContain('another claim amount: 900,00 EUR')
  // The claim of 900 was entered before, yet the sentence names the repair cost: where both
  // differ, the repair cost goes first.
  expect(await told({ costs_repair_gross: 1400 })).toBe('The case goes by another repair cost: 1.400,00 EUR')
})

test('a settlement goes by the amounts that were entered by hand in the case, and all papers of the calculation name them', async () => {
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const terms = async () => readTerms(await printSettlement(visitor))
  const enter = (amounts: object) =>
    editCase(server.world.store, record.id, (own) => {
      own.calculation_values_source = 'MANUAL'
      Object.assign(own.result.calculation, amounts)
    })
  // With a net amount alone the tax is added: 500 and 19 % make 595, and the claim follows the
  // repair cost as nothing is taken off.
  enter({ costs_repair_net: 500 })
  expect(await terms()).toBe('Repair cost with tax 595,00 EUR Claim amount with tax 595,00 EUR')
  // Four products from three print acts have to carry the same sentence, so a paper that is
  // printed on its own still tells that the case goes by another amount.
  for (const [printActName, printProductLnrArr] of [
    ['CalculationUnifiedPrintAct', '1'],
    ['CalculationUnifiedPrintAct', '2'],
    ['CalculationOtherPrintActs', '53'],
    ['CalculationInvoicePrintAct', '34'],
  ] as const) {
    const paper = await visitor.call('printSrv.PrintService', 'print', { printActName, printProductLnrArr, r: '8' })
    expect(await firstPage(paper)).toContain('The case goes by another repair cost: 595,00 EUR with tax.')
  }
  // A tax of 0 is a statement, unlike a tax that is missing. The 500 entered before then stand
  // without tax on the settlement and on the invoice.
  enter({ costs_repair_tax: 0 })
  expect(await terms()).toBe('Repair cost without tax 500,00 EUR Claim amount without tax 500,00 EUR')
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(await firstPage(invoice)).toContain('another repair cost: 500,00 EUR without tax.')
})

test('a settlement with alternative parts goes by them until a repair cost is entered by hand in the case', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { record, contract } = sampleToChange(1)
  changeContract(store, contract.id, (own) =>
    Object.assign(own, { positions: newDoor, chosenAlternatives: ['TW-50510100'] }),
  )
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'spo' })
  expect(await readTerms(await printSettlement(visitor))).toContain(
    'Repair cost with tax (Alternative parts) 1.343,59 EUR',
  )
  // The visitor's choice of the result `spo` stays in force here. The amount entered by hand
  // outranks it all the same, and the words about alternative parts go with the sum they
  // described.
  cases.update(record.id, (own) => {
    own.calculation_values_source = 'MANUAL'
    Object.assign(own.result.calculation, { costs_repair_net: 1000, costs_repair_gross: 1190 })
  })
  expect(await readTerms(await printSettlement(visitor))).toMatch(/^Repair cost with tax 1.190,00 EUR/)
})

test('the settlement of a calculation that the case does not go by says so', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(3))!
  // The calculations of the case name their contracts by number, and each is opened by a visitor
  // of its own. `Promise.all` keeps their order, so `counted` is the first calculation and `other`
  // the second, whose 2.569,82 differs from the 3.650,67 that the case goes by.
  const numbers = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  const pages = numbers.map(async (number) => {
    const visitor = await (await new Visitor(server).signIn()).open(number)
    return firstPage(await printSettlement(visitor))
  })
  const [counted, other] = await Promise.all(pages)
  expect(counted).not.toContain('another repair cost')
  expect(other).toMatch(/another repair cost: 3.650,67 EUR with tax\. .* Repair cost with tax 2.569,82 EUR/)
})

// The cover type decides which excess from the results counts: '2' takes the 500 of
// `deductible_fullcoverage`, '1' the 150 of `deductible_partialcoverage`, and without a type the
// one that is entered is taken. 846,46 less 500 leaves 346,46, less 150 leaves 696,46. Ten percent
// is 84,65 and leaves 761,81.
test.each<[coverType: string | undefined, amounts: object, excess: string]>([
  [
    '2',
    { deductible_fullcoverage: 500, deductible_partialcoverage: 150 },
    'Excess -500,00 EUR After the excess 346,46 EUR',
  ],
  [
    '1',
    { deductible_fullcoverage: 500, deductible_partialcoverage: 150 },
    'Excess -150,00 EUR After the excess 696,46 EUR',
  ],
  [undefined, { deductible_partialcoverage: 150 }, 'Excess -150,00 EUR After the excess 696,46 EUR'],
  ['2', { deductible_percentage: 10 }, 'Excess -84,65 EUR After the excess 761,81 EUR'],
])(
  'an excess that is entered in the results of the case is off a settlement: %s, %o',
  async (coverType, amounts, excess) => {
    const { store } = server.world
    const { record, contract } = sampleToChange(7)
    changeContract(store, contract.id, ({ insurance, parties }) => {
      // The contract's own excess is cleared so that the one from the case has to be used, and the
      // owner deducts no tax, which would add another line to the exact text below.
      Object.assign(insurance, { coverType, deductible: undefined })
      parties.owner!.deductsTax = false
    })
    editCase(store, record.id, ({ result }) => Object.assign(result.vehicle, amounts))
    const visitor = await (await new Visitor(server).signIn()).open(contract.id)
    expect(await readTerms(await printSettlement(visitor))).toBe(`Repair cost with tax 846,46 EUR ${excess}`)
  },
)

test('a settlement with the insurer of a third party names no excess of the owner’s own insurance, wherever liability can have one', async () => {
  const { record, contract } = sampleToChange(7)
  // The profile is changed along with the cover type, because the rule has to hold also where
  // liability insurance can have an excess. The 500 that is entered next belongs to the owner's
  // own cover and must not come off.
  changeContract(server.world.store, contract.id, (own) => {
    Object.assign(own, { profile: 'poland' })
    Object.assign(own.insurance, { coverType: '0', deductible: undefined })
  })
  server.world.store
    .collection<CaseRecord>('case')
    .update(record.id, ({ result }) => void (result.vehicle.deductible_fullcoverage = 500))
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  expect(await readTerms(await printSettlement(visitor))).toMatch(/^Repair cost with tax (?!.*Excess)/)
})

test('an invoice says what the insurer leaves to the customer by the results of the case', async () => {
  const { store } = server.world
  const { record: before, contract } = sampleToChange(7)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const invoiceWith = async (showsDeductibleInInvoice: boolean | undefined, deductible_fullcoverage?: number) => {
    changeContract(store, contract.id, ({ insurance, parties }) => {
      Object.assign(insurance, { coverType: '2', deductible: undefined, showsDeductibleInInvoice })
      parties.owner!.deductsTax = true
      parties.insurer = { name: 'Seeadler Direkt' }
    })
    // Goes through null first, so that each call enters its excess anew. Without this step the
    // last call would find the 300 of the call before and change nothing in the case.
    for (const excess of [null, deductible_fullcoverage])
      editCase(store, before.id, ({ result }) => {
        result.vehicle.deductible_fullcoverage = excess ?? null
      })
    return firstPage(
      await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' }),
    )
  }
  expect(await invoiceWith(undefined)).toMatch(/Of this the tax, .*: 135,15 EUR/)
  // With `showsDeductibleInInvoice` undefined the excess is kept off the invoice; the next call
  // sets it to true, and the same 300 is printed beside the tax of 135,15.
  expect(await invoiceWith(undefined, 300)).not.toContain('does not pay')
  expect(await invoiceWith(true, 300)).toMatch(/does not pay: 300,00 EUR Of this the tax, .*: 135,15 EUR/)
})

// 5950 less the salvage value of 1190 is 4760. A gross claim entered by hand replaces that and
// still counts as being with tax. With a tax of 0 the tax leaves the replacement value but not the
// salvage value: 5950 / 1.19 is 5000, less 1190 is 3810.
test.each<[string, object, paid: string]>([
  ['nothing else was entered', {}, 'Replacement value less salvage value 4.760,00 EUR'],
  [
    'another amount, of which the same share is tax',
    { claims_amount_gross: 2380 },
    'Claim amount with tax 2.380,00 EUR',
  ],
  ['the money in place of another car', { claims_amount_tax: 0 }, 'Claim amount without tax 3.810,00 EUR'],
])('the claim for a lost vehicle is its value less the salvage value, by hand, too: %s', async (_, claim, paid) => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  changeContract(store, contract.id, ({ insurance, parties }) => {
    Object.assign(insurance, { coverType: '0', deductible: undefined })
    parties.owner!.deductsTax = false
  })
  editCase(store, record.id, (own) => {
    own.calculation_values_source = 'MANUAL'
    Object.assign(own.result.vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 1190 })
    Object.assign(own.result.valuation, { replacement_value_gross: 5950, replacement_value_tax_type: 'regular' })
  })
  editCase(store, record.id, ({ result }) => void Object.assign(result.calculation, claim))
  expect(await firstPage(await printSettlement(visitor))).toContain(paid)
})

// Binds the two papers together: whatever the settlement takes off must turn up on the invoice as
// the customer's share. With an excess of 300 and no input tax deducted, the settlement ends at
// 1.096,13, so the invoice has to leave 410,89 to him, the excess and 110,89 for new-for-old.
test.each([
  [false, { amount: 300 }],
  [true, { amount: 300 }],
  [false, undefined],
])(
  'what the insurer pays by the settlement, and what he leaves to the customer by the invoice, make the whole repair: %s, %o',
  async (deductsTax, deductible) => {
    const ask = await printing({
      positions: newDoor.map((position) => ({ ...position, nfaPercentage: 10 })),
      parties: { owner: { name: 'Ada', deductsTax }, insurer: { name: 'Seeadler' } },
      insurance: { deductible, showsDeductibleInInvoice: true },
    })
    const amountsIn = async (act: string, words: RegExp) => {
      const page = await firstPage(await ask('print', { printActName: act }))
      // Reads amounts such as 1.096,13 as 1096.13. `replace` with a string changes the first match
      // alone, so this is good for one thousands separator, that is for amounts under a million.
      return [...page.matchAll(words)].map(([, amount]) => Number(amount!.replace('.', '').replace(',', '.')))
    }
    const left = await amountsIn('CalculationInvoicePrintAct', /does not pay[^:]*: ([\d.,]+) EUR/g)
    // Takes the last amount before the signature, which is what remains after all deductions.
    const paid = await amountsIn('CompromiseDeclarationPrintAct', / ([\d.,]+) EUR ___+ Date, owner/g)
    expect([...left, ...paid].reduce((sum, amount) => sum + amount)).toBeCloseTo(1507.02, 2)
  },
)

test('settlement and invoice leave out the tax that the results say is deducted, also while nobody is named as the owner', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  // The first participant is left with the role `CU` alone and the contract loses its owner below,
  // so `tax_deduction` in the results is the one place that still says that the tax is deducted.
  store.collection<CaseRecord>('case').update(record.id, (own) => {
    own.calculation_values_source = 'ZAV'
    own.participants.participants[0]!.type = ['CU']
    own.result.vehicle.tax_deduction = true
  })
  changeContract(store, contract.id, (own) => {
    Object.assign(own, { positions: newDoor, insurance: { coverType: '0' } })
    delete own.parties.owner
  })
  recalculateContract(store, contract.id)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  expect(await readTerms(await printSettlement(visitor))).toMatch(/Without tax .* 1.266,40 EUR$/)
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(await firstPage(invoice)).toMatch(/Of this the tax, .*: 240,62 EUR/)
})

const leasing = { name: 'Nordleasing', city: 'Bremen' }
// A driver gets the invoice himself if his address has a city, and otherwise the owner does, if
// there is one. The types `IN` and `LA`, or `DR` without `CU`, lead to the owner. For `FM` it
// depends on the name: a company other than the owner is billed itself, while a person or a firm
// that shares the owner's name gives way to the owner. Without an owner the customer is billed,
// even with an incomplete address.
test.each<[string[], string, typeof leasing | undefined, string, string?]>([
  [['CU', 'DR'], 'Hamburg', leasing, 'Katharina Weidmann Lindenallee 14 20259 Hamburg'],
  [['CU', 'DR'], '', leasing, 'Nordleasing Bremen'],
  [['CU', 'DR'], '', undefined, 'Katharina Weidmann Lindenallee 14 20259'],
  [['CU', 'IN'], 'Hamburg', leasing, 'Nordleasing Bremen'],
  [['CU', 'LA'], 'Hamburg', leasing, 'Nordleasing Bremen'],
  [['CU', 'FM'], 'Hamburg', leasing, 'Nordleasing Bremen'],
  [['CU', 'FM'], 'Hamburg', leasing, 'Nordleasing Bremen', 'Nordleasing Fuhrpark GmbH'],
  [['CU', 'FM'], 'Hamburg', leasing, 'Flottenwerk GmbH Lindenallee 14 20259 Hamburg', 'Flottenwerk GmbH'],
  [['CU', 'FM'], 'Hamburg', undefined, 'Katharina Weidmann Lindenallee 14 20259 Hamburg'],
  [['DR'], 'Hamburg', leasing, 'Nordleasing Bremen'],
])(
  'who has ordered the repair of a leased car gets the invoice: %o in "%s", %o',
  async (type, city, owner, recipient, name1 = 'Katharina Weidmann') => {
    const { store } = server.world
    const record = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
    const { id } = selectedContract(store, record)!
    const [customer] = record.participants.participants
    // Nothing is restored after a row, and the next one starts from the changed sample. That works
    // because each row sets the type, the name, the city and the owner anew.
    Object.assign(customer!, { type, name1, gender: null, address: { ...customer!.address, city } })
    store.collection<CaseRecord>('case').set(record.id, record)
    changeContract(store, id, ({ parties }) => void (parties.owner = owner))
    const visitor = await (await new Visitor(server).signIn()).open(id)
    const act = { printActName: 'CalculationInvoicePrintAct', r: '7' }
    expect(await firstPage(await visitor.call('printSrv.PrintService', 'print', act))).toContain(
      `Invoice to ${recipient} Invoice date`,
    )
  },
)

// The pane alone comes to 389 plus 2.2 hours at 100, which is 609, or 724,71 with tax, and no
// excess is taken off. With a door added, the visitor still chooses `glass`, but the settlement
// goes by the whole repair and the excess of 150 is back.
test('who settles a glass repair as such agrees on its total and its excess, unless more is damaged', async () => {
  const windscreen = { type: 1, processNumber: 44_910, repairCode: 'E', processName: 'Windscreen', lnr: 1 } as const
  const terms = async (positions: Contract['positions']) => {
    const { id } = addContract(server.world.store, {
      clientId: 'nordlicht',
      positions,
      insurance: { deductible: { amount: 150 } },
      costRateFactors: { GlassFactor: { wage: 100, disableCoPayment: 2 } },
    })
    const visitor = await (await new Visitor(server).signIn()).open(id)
    await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'glass' })
    return readTerms(await printSettlement(visitor))
  }
  // A pane for 389 and 2.2 hours.
  expect(await terms([windscreen])).toBe('Repair cost with tax (Glass) 724,71 EUR')
  expect(await terms([windscreen, { ...newDoor[0]!, lnr: 2 }])).toMatch(
    /^Repair cost with tax [\d.,]+ EUR Excess -150,00 EUR/,
  )
})

test('a repair of nothing but glass is settled and billed by the rates for glass without a choice, until somebody chooses otherwise', async () => {
  const windscreen = { type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 } as const
  const opened = async (...others: Contract['positions']) => {
    const { id } = addContract(server.world.store, {
      clientId: 'nordlicht',
      positions: [windscreen, ...others],
      costRateFactors: { GlassFactor: { disposalCosts: 20, cuttingWire: 25 } },
    })
    return (await new Visitor(server).signIn()).open(id)
  }
  // True for a paper that has the total by the glass rates and not the common one: 389 with 19 %
  // tax is 462,91, and 434 with tax is 516,46. Settlement and invoice are judged apart, so one
  // that went by another result would show.
  const tellsGlass = async (visitor: Visitor): Promise<boolean[]> => {
    const act = { printActName: 'CalculationInvoicePrintAct', r: '7' }
    const papers = [await printSettlement(visitor), await visitor.call('printSrv.PrintService', 'print', act)]
    const texts = await Promise.all(papers.map(firstPage))
    // 45 more, and the tax on it.
    return texts.map((text) => text.includes('516,46') && !text.includes('462,91'))
  }
  const visitor = await opened()
  expect(await tellsGlass(visitor)).toEqual([true, true])
  // An explicit choice of `common` has to win over the rule that picks glass by itself, although
  // the damage is the same as before.
  await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'common' })
  expect(await tellsGlass(visitor)).toEqual([false, false])
  const withDoor = await firstPage(await printSettlement(await opened({ ...newDoor[0]!, lnr: 2 })))
  expect(withDoor).not.toContain('(Glass)')
})

// The same glass calculation stands beside another one in both rows. With the pane alone the two
// are for one repair, and with a door the other contains the glass, so adding them up would count
// the glass twice.
test.each([
  ['of the whole repair', [], 'is for the same repair'],
  ['of a part of it', [{ ...newDoor[0]!, lnr: 2 }], 'already includes it'],
])('the glass calculation %s says what another one is for', async (_name, others, text) => {
  const windscreen = { type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 } as const
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', positions: [windscreen, ...others] })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const product = { 'selectedPP[]': 'CalculationResultGlassReportPP' }
  expect(await firstPage(await visitor.call('vehicleRepair.printDlgComponentMvl', 'print', product))).toContain(text)
})

test('settlement and invoice say that an excess is entered, but none for this kind of cover', async () => {
  const { record, contract } = sampleToChange(1)
  const { store } = server.world
  const isSaid = async (excesses: object) => {
    // The cover stays '30' in both calls and just the kind of excess differs: 500 under
    // `deductible_fullcoverage` brings the sentence, 150 under `deductible_partialcoverage` does
    // not. The invoice is told to show the excess, so its silence in the second call is not owed
    // to that setting.
    insure(store, record.id, '30', excesses)
    changeContract(store, contract.id, ({ insurance }) => void (insurance.showsDeductibleInInvoice = true))
    const visitor = await (await new Visitor(server).signIn()).open(contract.id)
    const acts = ['CompromiseDeclarationPrintAct', 'CalculationInvoicePrintAct']
    return Promise.all(
      acts.map(async (printActName) =>
        (await firstPage(await visitor.call('printSrv.PrintService', 'print', { printActName, r: '7' }))).includes(
          'An excess is entered, but none for this kind of cover.',
        ),
      ),
    )
  }
  expect(await isSaid({ deductible_fullcoverage: 500 })).toEqual([true, true])
  expect(await isSaid({ deductible_partialcoverage: 150 })).toEqual([false, false])
})

// The same repair is settled by three results, and the word on another excess belongs to `common`
// alone. The chosen alternative pane is there so that the result `spo` has a part to go by.
test.each([
  ['common', true],
  ['glass', false],
  ['spo', false],
])(
  'a new windscreen whose rates waive the excess is settled by the result “%s” with a word on it: %o',
  async (type, isSaid) => {
    const { id } = addContract(server.world.store, {
      clientId: 'nordlicht',
      positions: [{ type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 }],
      insurance: { deductible: { amount: 150 }, showsDeductibleInInvoice: true },
      costRateFactors: { GlassFactor: { disableCoPayment: 2 } },
      chosenAlternatives: ['TW-54419100'],
    })
    const visitor = await (await new Visitor(server).signIn()).open(id)
    await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: type })
    for (const printActName of ['CompromiseDeclarationPrintAct', 'CalculationInvoicePrintAct']) {
      const text = await firstPage(await visitor.call('printSrv.PrintService', 'print', { printActName, r: '7' }))
      // The second argument of `expect` is printed when the check fails and tells which of the two
      // papers was wrong.
      expect(text.includes('another excess holds for this glass repair'), printActName).toBe(isSaid)
    }
  },
)

test('offers and prints nothing for a contract without positions, or for an unknown print act', async () => {
  const ask = await printing({ positions: [] })
  // The list of products is itself a JSON string inside the JSON answer, so an empty one reads
  // '[]'. A known act with nothing to offer is answered like this, and is refused with 404 when it
  // comes to printing; an unknown act is refused at once.
  expect(await (await ask('collectReportInformation')).json()).toMatchObject({ printProductsJsonString: '[]' })
  expect((await ask('print')).status).toBe(404)
  expect((await ask('collectReportInformation', { printActName: 'Other' })).status).toBe(404)
})

test('a maintenance plan is printed with its included and its chosen work, and only when there is one', async () => {
  const act = { printActName: 'MaintenancePrintAct' }
  const next = { nextInspectionMileage: 60_000, nextInspectionDate: 'May 2028' }
  // The positions cover both repair codes and three locations. The filter has no amount and is
  // expected with 1, and its German name comes out in English, while the oil keeps its name and
  // its 4.5 is written as 4,5.
  const ask = await printing({
    positions: [
      { type: 6, location: 1, processNumber: 99202, repairCode: 'A', ...next },
      { type: 6, location: 2, processNumber: 99031, repairCode: 'A', processName: 'Oil 0W-20', amount: 4.5 },
      { type: 6, location: 2, processNumber: 99211, repairCode: 'E', processName: 'Ölfilter' },
      { type: 6, location: 3, processNumber: 12090, repairCode: 'E' },
    ],
  })
  const sheet = await firstPage(await ask('print', act))
  expect(sheet).toMatch(/^Maintenance plan .*Inspection .*60.000 km .*May 2028 .*Reset the service display Included/)
  expect(sheet).toMatch(/brake pads if under 3 mm At extra cost .*Oil 0W-20 4,5 Oil filter 1 End with a test drive/)
  // Work that was not chosen must stay off the sheet, or the customer would read of a service that
  // nobody ordered.
  expect(sheet).not.toContain('gear oil')

  // A contract with a door to repair has products of other kinds, so the empty list shows that the
  // maintenance act looks for its own positions.
  const without = await printing({ positions: newDoor })
  expect(await (await without('collectReportInformation', act)).json()).toMatchObject({ printProductsJsonString: '[]' })
})
