import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import { startServer, type RunningServer } from '../../app.ts'
import { cents } from '../../calculation/money.ts'
import { door, newDoor } from '../../calculation/testing/testContract.ts'
import { addContract, changeContract, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { followClaim } from '../../offlineService/followClaim.ts'
import { readPdf } from '../../pdf/testing/readPdf.ts'
import { isClaimTold, selectedContract } from '../../results/amounts.ts'
import { sampleCaseId } from '../../samples/buildCase.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { editCase } from '../../testing/editCase.ts'
import { pageComponentDef } from '../contractOpening/pageData.ts'
import { Visitor } from '../testing/visitor.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

async function printing(known: Partial<Contract>) {
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', name: 'WEB 7/ä', ...known })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  return (action: string, fields: Record<string, string | string[]> = {}) =>
    visitor.call('printSrv.PrintService', action, { printActName: 'CalculationUnifiedPrintAct', r: '7', ...fields })
}

const firstPage = async (paper: Response) => (await readPdf(await paper.arrayBuffer()))[0]!

const printSettlement = (visitor: Visitor): Promise<Response> =>
  visitor.call('printSrv.PrintService', 'print', { printActName: 'CompromiseDeclarationPrintAct', r: '7' })

/** The amounts of a settlement, up to where it is signed. */
const readTerms = async (paper: Response) => /Repair cost with.*(?= ___+ Date, owner)/.exec(await firstPage(paper))?.[0]

/** A case with its calculation, which are as before once the test has ended. */
function sampleToChange(number: number) {
  const { store } = server.world
  const [cases, contracts] = [store.collection<CaseRecord>('case'), store.collection<Contract>('contract')]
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
  await ask('dlgPrintManagerSubmit', { selectedPP: ['3', '1'], printOutLanguage: 'de' })
  const answer = await ask('print')
  expect(answer.headers.get('content-disposition')).toContain(encodeURIComponent('WEB-7-ä.pdf'))
  const [calculation, parts, ...more] = await readPdf(await answer.arrayBuffer())
  expect(calculation).toMatch(/^Reparaturkostenkalkulation .*HH-AB 12 .*Nordlicht Gutachten WEB 7\/ä/)
  expect(calculation).toContain('Reparaturkosten ohne MwSt. 1.266,40 MwSt. 19 % 240,62 Reparaturkosten 1.507,02')
  expect(parts).toMatch(/^Ersatzteilliste .* 1 612,00 612,00 Teile ohne MwSt. 612,00/)
  expect(more).toEqual([])

  const named = await readPdf(await (await ask('print', { r: '8', printProductLnrArr: '2_99' })).arrayBuffer())
  expect(named).toEqual([expect.stringMatching(/^Calculation protocol .*Per hour/)])
})

test('a settlement with a company says while nobody has stated whether it deducts input tax', async () => {
  const { record, contract } = sampleToChange(7)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const pageFor = (tax_deduction: boolean | null) => {
    const { store } = server.world
    const before = store.collection<CaseRecord>('case').get(record.id)!
    const after = store.collection<CaseRecord>('case').update(record.id, ({ participants }) => {
      participants.participants.find(({ type }) => type.includes('VO'))!.tax_deduction = tax_deduction
    })!
    followClaim(store, before, after)
    return printSettlement(visitor).then(firstPage)
  }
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
  expect(sheet).toContain("Mileage 31'200 mi / 40 h")
})

test.each([
  ['EUR', /Repair cost with tax [\d,.]+ RON Commitment to pay 500,00 EUR .* Excess 40,00 RON/],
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

test('a settlement names all that is off the repair cost, unless an amount was agreed', async () => {
  const positions = newDoor.map((position) => ({ ...position, nfaPercentage: 10 }))
  const terms = async (insurance: Contract['insurance']) => {
    const ask = await printing({ positions, insurance: { ...insurance, deductible: { amount: 300 } } })
    return readTerms(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))
  }
  expect(await terms({})).toBe(
    'Repair cost with tax 1.507,02 EUR New-for-old deduction, with tax -110,89 EUR Excess -300,00 EUR After deductions 1.096,13 EUR',
  )
  expect(await terms({ flatRateGross: 900 })).toBe(
    'Repair cost with tax 1.507,02 EUR Flat rate with VAT 900,00 EUR Excess -300,00 EUR After the excess 600,00 EUR',
  )
  expect(await terms({ replacementCarPerDay: 45 })).toMatch(
    /After deductions 1.096,13 EUR Replacement car, per day 45,00 EUR$/,
  )
  expect(await terms({ replacementCarPerDay: 45, hasReplacementCar: false })).not.toContain('45,00')
})

test.each([
  [{ percent: 10 }, {}, '-150,70 EUR After the excess 1.356,32 EUR'],
  [{ percent: 10, amount: 350 }, {}, '-350,00 EUR After the excess 1.157,02 EUR'],
  [{ percent: 10 }, { flatRateGross: 900 }, '-90,00 EUR After the excess 810,00 EUR'],
  [{ percent: 10, amount: 350 }, { flatRateNet: 900 }, '-350,00 EUR After the excess 550,00 EUR'],
  [{ percent: 10 }, { commitmentToPay: 900 }, '10,00 %'],
  [{ percent: 10, amount: 350 }, { commitmentToPay: 900, flatRateGross: 900 }, '10,00 %, at least 350,00 EUR'],
])(
  'a settlement names the excess that is off, or how to reckon it beside a commitment to pay: %o, %o',
  async (...terms) => {
    const [deductible, agreed, excess] = terms
    const ask = await printing({ positions: newDoor, insurance: { ...agreed, deductible } })
    expect(await firstPage(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))).toContain(
      `Excess ${excess} ____`,
    )
  },
)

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
    expect(await read(false)).not.toContain('assignment')
  },
)

test.each([
  [true, {}, 'After the excess 1.207,02 EUR Without tax (the owner deducts input tax) 966,40 EUR'],
  [false, {}, 'After the excess 1.207,02 EUR'],
  [true, { commitmentToPay: 900 }, 'Commitment to pay 900,00 EUR Excess 300,00 EUR'],
  [
    true,
    { flatRateNet: 1000, flatRateGross: 1190 },
    'After the excess 890,00 EUR Without tax (the owner deducts input tax) 700,00 EUR',
  ],
])('a settlement names what an owner gets who deducts input tax: %s, %o', async (deductsTax, agreed, end) => {
  const insurance = { ...agreed, deductible: { amount: 300 } }
  const ask = await printing({ positions: newDoor, insurance, parties: { owner: { name: 'Kranz', deductsTax } } })
  expect(await firstPage(await ask('print', { printActName: 'CompromiseDeclarationPrintAct' }))).toContain(
    `${end} ____`,
  )
})

test('a settlement with the insurer of a third party names the diminution in value, the case’s own before that of the calculation', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  const { id } = selectedContract(store, record)!
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const terms = async (members: Partial<Contract>) => {
    changeContract(store, id, (contract) => Object.assign(contract, members))
    return readTerms(await printSettlement(visitor))
  }
  expect(await terms({})).toBe('Repair cost with tax 3.516,19 EUR')
  const depreciation = { selectedAlgorithm: 'RS', result: 650, repairCost: 3000 } as const
  const outdated =
    /Also the diminution in value 650,00 EUR Worked out when the repair cost was 3.000,00 EUR; it is 3.516,19 EUR now.$/
  expect(await terms({ depreciation })).toMatch(outdated)
  record.result.calculation.reduced_market_value = 700
  store.collection<CaseRecord>('case').set(record.id, record)
  expect(await terms({})).toMatch(/Also the diminution in value 700,00 EUR$/)
  // He had taken it over from the web, where it was corrected since.
  store.collection<CaseRecord>('case').set(record.id, { ...record, looked_up: { reduced_market_value: 700 } })
  expect(await terms({})).toMatch(outdated)
  expect(await terms({ insurance: { coverType: '2' } })).toBe('Repair cost with tax 3.516,19 EUR')
  // A flat rate is agreed on for the repair alone.
  expect(await terms({ insurance: { coverType: '0', flatRateGross: 3000 } })).toMatch(
    /Flat rate with VAT 3.000,00 EUR Also the diminution in value 650,00 EUR/,
  )
  // Of many claims nobody says the kind of cover. An excess is only due where no third party pays.
  expect(await terms({ insurance: {} })).toMatch(outdated)
  expect(await terms({ insurance: { deductible: { amount: 300 } } })).toMatch(/After the excess 3.216,19 EUR$/)
  // He had rounded it.
  record.result.calculation.reduced_market_value = 640
  const looked_up = { reduced_market_value: 640, depreciation_taken: 650 }
  store.collection<CaseRecord>('case').set(record.id, { ...record, looked_up })
  expect(await terms({ insurance: {} })).toMatch(
    /diminution in value 640,00 EUR Worked out when the repair cost was 3.000,00 EUR/,
  )
})

test.each([
  ['a commitment to repair and diminution', { commitmentToPay: 1246.46 }, {}, true],
  ['a flat rate for both, rounded', { flatRateGross: 1250 }, {}, true],
  ['a claim for both', {}, { claims_amount_gross: 1246.46 }, true],
  ['both, the repair without tax', { commitmentToPay: 1111.31 }, {}, true],
  ['what deductions leave of the repair, and both rounded', { flatRateGross: 1180 }, { costs_appreciation: 60 }, true],
  ['a rounded repair', { flatRateGross: 850 }, {}, false],
  ['what deductions leave of the repair, rounded', { flatRateGross: 600 }, { costs_appreciation: 240 }, false, 30],
  ['a claim that was cut', {}, { claims_amount_gross: 800 }, false],
  ['a claim that was cut, with a small diminution', {}, { claims_amount_gross: 500 }, false, 40],
  ['less for a repair that is near both without tax', { commitmentToPay: 780 }, {}, false, 65],
] as const)(
  'a settlement pays a diminution once that is in what was agreed on: %s',
  async (_, insurance, claim, isWithin, diminution: number = 400) => {
    const { store } = server.world
    const { record, contract } = sampleToChange(7)
    changeContract(store, contract.id, (own) => {
      Object.assign(own.insurance, { coverType: '0', deductible: undefined }, insurance)
      own.parties.owner!.deductsTax = false
    })
    const enter = (change: (own: CaseRecord) => unknown) => editCase(store, record.id, change)
    enter((own) => (own.calculation_values_source = 'MANUAL'))
    enter(({ result }) => Object.assign(result.calculation, { reduced_market_value: diminution }, claim))
    const visitor = await (await new Visitor(server).signIn()).open(contract.id)
    const terms = await readTerms(await printSettlement(visitor))
    expect(terms).toMatch(/^Repair cost with tax 846,46 EUR/)
    expect(terms).toContain(`${isWithin ? 'Of this' : 'Also'} the diminution in value ${diminution},00 EUR`)
    const note = 'More was agreed on than the repair costs.'
    expect(terms).not.toContain(note)
    const isMore = Object.values({ ...insurance, ...claim }).some((agreed) => agreed > 900)
    for (const reduced_market_value of [null, 300]) {
      enter(({ result }) => Object.assign(result.calculation, { reduced_market_value }))
      expect((await readTerms(await printSettlement(visitor)))?.includes(note), 'corrected since').toBe(isMore)
    }
  },
)

const [repair, loss] = [846.46, 9000]
test.each([
  ['a flat rate', repair, { flatRateGross: 965.46 }, 'costs'],
  ['a claim', repair, { claim: 965.46 }, 'costs'],
  ['all but the loss of use', repair, { flatRateGross: 1365.46 }, 'diminution costs'],
  ['everything, rounded', repair, { commitmentToPay: 1550 }, 'diminution costs lossOfUse'],
  ['the repair alone', repair, { commitmentToPay: 846.46 }, ''],
  ['a claim for a lost vehicle', loss, { claim: 9119 }, 'costs'],
  ['a flat rate for a lost vehicle', loss, { flatRateGross: 9119 }, 'costs'],
  ['a lost vehicle and its loss of use', loss, { commitmentToPay: 9602 }, 'lossOfUse'],
  ['the repair and a rented car', repair, { commitmentToPay: 1132.06, hasReplacementCar: true }, 'replacementCar'],
  ['the same at a rate of its own', repair, { commitmentToPay: 986.46, replacementCarPerDay: 35 }, 'replacementCar'],
  ['a claim for a lost vehicle alone', loss, { claim: 8500 }, ''],
  ['a flat rate of the own insurance', repair, { coverType: '2', flatRateGross: 965.46 }, 'costs'],
] as const)('a settlement pays nothing twice that is in what was agreed on: %s', async (_, whole, agreed, within) => {
  const { store } = server.world
  const { record, contract } = sampleToChange(7)
  const { claim, ...insurance } = { claim: undefined, ...agreed }
  changeContract(store, contract.id, (own) => {
    Object.assign(own.insurance, { coverType: '0', deductible: undefined }, insurance)
    own.parties.owner!.deductsTax = false
  })
  editCase(store, record.id, ({ result }) => {
    Object.assign(result.calculation, { reduced_market_value: 400 })
    Object.assign(result.valuation, { replacement_value_gross: 12_000, replacement_value_tax_type: 'differential' })
    const lost = whole === loss && { total_loss_code: 'ECONOMIC', price_salvage_gross: 3000 }
    const days = { costs_rental_car: 71.4, costs_downtime: 43, duration_repair: 4, duration_replacement: 14 }
    Object.assign(result.vehicle, { costs_temporary_repair_gross: 119, ...days }, lost)
  })
  if (claim) {
    editCase(store, record.id, (own) => (own.calculation_values_source = 'MANUAL'))
    editCase(store, record.id, ({ result }) => (result.calculation.claims_amount_gross = claim))
  }
  const terms = await firstPage(await printSettlement(await (await new Visitor(server).signIn()).open(contract.id)))
  const names = {
    diminution: 'the diminution',
    costs: 'Temporary repair',
    lossOfUse: 'Loss of use',
    replacementCar: 'Replacement car',
  }
  const found = Object.entries(names).filter(([, name]) => new RegExp(`Of this:? ${name}`).test(terms))
  expect(found.map(([name]) => name).join(' '), terms).toBe(within)
  expect(terms).not.toContain('More was agreed on')
  expect(terms).not.toContain('Not part of these terms')
})

test('a claim for all that the calculation comes to is not more than the repair costs, also beside an older amount by hand', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(7)
  changeContract(store, contract.id, ({ insurance }) => {
    Object.assign(insurance, { coverType: '0', deductible: undefined })
  })
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  editCase(store, record.id, (own) => (own.calculation_values_source = 'MANUAL'))
  editCase(store, record.id, ({ result }) => (result.calculation.costs_repair_gross = 700))
  const isMoreAgreed = async (claims_amount_gross: number) => {
    editCase(store, record.id, ({ result }) => void Object.assign(result.calculation, { claims_amount_gross }))
    return (await readTerms(await printSettlement(visitor)))?.includes('More was agreed on than the repair costs.')
  }
  expect([await isMoreAgreed(846.46), await isMoreAgreed(1000)]).toEqual([false, true])
})

test('a settlement adds no diminution that was taken out of the case, and its calculation says so, until another is worked out', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const terms = async () => readTerms(await printSettlement(visitor))
  const isSaidOut = async () => {
    const act = { printActName: 'CalculationUnifiedPrintAct', printProductLnrArr: '1', r: '7' }
    const pages = await readPdf(await (await visitor.call('printSrv.PrintService', 'print', act)).arrayBuffer())
    return pages.join(' ').includes('The results of the case name no diminution in value any more.')
  }
  const enter = (reduced_market_value: number | null) =>
    editCase(store, record.id, (own) => {
      Object.assign(own.result.calculation, { reduced_market_value })
    })
  const workOut = (result: number) =>
    changeContract(store, contract.id, (own) => {
      own.insurance.coverType = '0'
      own.depreciation = { selectedAlgorithm: 'RS', result }
    })
  workOut(633.23)
  for (const [entered, told] of [
    [650, /diminution in value 650,00 EUR/],
    [null, /^(?!.*diminution)/],
    [600, /diminution in value 600,00 EUR/],
    [null, /^(?!.*diminution)/],
  ] as const) {
    enter(entered)
    expect(await terms(), String(entered)).toMatch(told)
    expect(await isSaidOut(), String(entered)).toBe(entered === null)
  }
  workOut(480)
  expect(await terms()).toMatch(/diminution in value 480,00 EUR/)
  expect(await isSaidOut()).toBe(false)
})

test.each([
  ['an assessor’s own diminution', 'NONE', /: Diminution in value\. .* Also the diminution in value 400,00 EUR/],
  ['the approval to repair a lost vehicle', 'ECONOMIC', /: Repair approved\. .* Repair cost with tax/],
])('a settlement says like the report that %s was meant for less damage', async (_, total_loss_code, words) => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const repair = (positions: Contract['positions']) => {
    changeContract(store, contract.id, (own) => void Object.assign(own, { positions, insurance: { coverType: '0' } }))
    recalculateContract(store, contract.id)
  }
  const old = new RegExp(`Out of date, [^:]*${words.source}`)
  repair(newDoor)
  editCase(store, record.id, (own) => {
    own.calculation_values_source = 'ZAV'
    if (total_loss_code === 'NONE') own.result.calculation.reduced_market_value = 400
    else Object.assign(own.result.vehicle, { total_loss_code, repair_approval: true })
  })
  expect(await firstPage(await printSettlement(visitor))).not.toMatch(old)
  repair([...newDoor, ...newDoor.map((own) => ({ ...own, processNumber: 6010 }))])
  expect(await firstPage(await printSettlement(visitor))).toMatch(old)
})

test('a settlement says that the rent of its replacement car was corrected in the case since, but not that less was agreed', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const correctRent = (costs_rental_car: number | null) =>
    editCase(store, record.id, (own) => {
      Object.assign(own.result.vehicle, { costs_rental_car })
    })
  const agree = (replacementCarPerDay: number) =>
    changeContract(store, contract.id, ({ insurance }) => void Object.assign(insurance, { replacementCarPerDay }))
  const paper = async () => firstPage(await printSettlement(visitor))

  correctRent(97.07)
  agree(97.07)
  expect(await paper()).not.toContain('rent')
  correctRent(70)
  correctRent(63.56)
  expect(await paper()).toContain('The results of the case name another rent by now: 63,56 EUR per day.')
  correctRent(null)
  expect(await paper()).toContain('The results of the case name no rent any more.')
  correctRent(97.07)
  expect(await paper()).not.toContain('rent')
  agree(65)
  correctRent(72.8)
  expect(await paper()).not.toContain('rent')
  // Rounded, it is that rent, too.
  agree(73)
  correctRent(73.4)
  expect(await paper()).not.toContain('rent')
  correctRent(63.56)
  expect(await paper()).toContain('another rent by now: 63,56 EUR')
})

test('a settlement with a company also says so of a rent that was agreed on without tax', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const settled = async (rents: number[], replacementCarPerDay: number, deductsTax = true) => {
    changeContract(store, contract.id, ({ insurance, parties }) => {
      Object.assign(insurance, { replacementCarPerDay })
      parties.owner!.deductsTax = deductsTax
    })
    for (const costs_rental_car of rents)
      editCase(store, record.id, (own) => {
        Object.assign(own.result.vehicle, { costs_rental_car })
      })
    return firstPage(await printSettlement(visitor))
  }
  const note = /The results of the case name another rent by now: .*? per day( without tax)?\./

  expect(await settled([97.07], 81.57)).not.toMatch(note)
  expect(note.exec(await settled([84.75], 81.57))?.[0]).toMatch(/now: 71,22 EUR per day without tax/)
  expect(await settled([], 71.22), 'corrected, too').not.toMatch(note)
  expect(await settled([97.07], 81.57), 'back again').not.toMatch(note)
  expect(await settled([84.75], 81.57, false), 'no company').not.toMatch(note)
})

test('a settlement says that the rent of the case, which it has taken over, is for another class of car', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const wantClass = (rental_car_group: string) =>
    store.collection<CaseRecord>('case').update(record.id, (own) => {
      own.looked_up = { costs_rental_car: 83.35, class_of_rent: 6 }
      Object.assign(own.result.vehicle, { costs_rental_car: 83.35, rental_car_group })
    })
  const agree = (replacementCarPerDay: number) =>
    changeContract(store, contract.id, ({ insurance }) => void Object.assign(insurance, { replacementCarPerDay }))
  const paper = async () => firstPage(await printSettlement(visitor))
  const note = 'Out of date, since details behind it were changed afterwards: Rental car per day'
  agree(83.35)
  wantClass('6')
  expect(await paper()).not.toContain(note)
  wantClass('2')
  expect(await paper()).toContain(note)
  agree(60)
  expect(await paper(), 'less was agreed').not.toContain(note)
})

test('a settlement names the rent of the case also without tax for an owner who deducts it', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  store
    .collection<CaseRecord>('case')
    .update(record.id, ({ result }) => void Object.assign(result.vehicle, { costs_rental_car: 83.35 }))
  const terms = async (deductsTax: boolean, replacementCarPerDay: number) => {
    changeContract(store, contract.id, ({ insurance, parties }) => {
      Object.assign(insurance, { replacementCarPerDay })
      parties.owner!.deductsTax = deductsTax
    })
    return /Replacement car.*?(?=_)/.exec(await firstPage(await printSettlement(visitor)))?.[0].trim()
  }
  const rent = 'Replacement car, per day 83,35 EUR'
  expect(await terms(true, 83.35)).toBe(`${rent} Without tax (the owner deducts input tax) 70,04 EUR`)
  expect(await terms(false, 83.35)).toBe(rent)
  expect(await terms(true, 60), 'nobody knows whether tax is in it').toBe('Replacement car, per day 60,00 EUR')
})

test('a settlement names the loss of use that a third party owes in place of a car to rent', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const read = async (insurance: Contract['insurance'], results: object = {}, deductsTax?: boolean) => {
    changeContract(store, contract.id, (own) => {
      own.insurance = { coverType: '0', ...insurance }
      own.parties.owner!.deductsTax = deductsTax
    })
    const vehicle = { ...record.result.vehicle, costs_downtime: 43, ...results }
    store.collection<CaseRecord>('case').update(record.id, ({ result }) => void (result.vehicle = vehicle))
    return / Loss of use per day(, without a rental car)? [\d,]+/.exec(
      await firstPage(await printSettlement(visitor)),
    )?.[0]
  }
  expect(await read({})).toBe(' Loss of use per day 43,00')
  expect(await read({ hasReplacementCar: false }, { costs_rental_car: 70 })).toBe(' Loss of use per day 43,00')
  for (const insurance of [{ hasReplacementCar: true }, { replacementCarPerDay: 60 }, { coverType: '2' }])
    expect(await read(insurance), JSON.stringify(insurance)).toBeUndefined()
  expect(await read({}, { costs_rental_car: 70 }), 'the owner has the choice').toBe(
    ' Loss of use per day, without a rental car 43,00',
  )
  expect(await read({}, {}, true), 'a company has standby costs').toBeUndefined()
})

test('a settlement names what a third party owes beside repair or value, as far as the results of the case alone have it', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const costs = { costs_temporary_repair_gross: 178.5, costs_conversion_net: 300, costs_disposal_gross: 0 }
  store.collection<CaseRecord>('case').update(record.id, ({ result }) => void Object.assign(result.vehicle, costs))
  const read = async (coverType: string, deductsTax: boolean, wanted: RegExp) => {
    changeContract(store, contract.id, (own) => {
      own.insurance = { coverType }
      own.parties.owner!.deductsTax = deductsTax
    })
    return (await firstPage(await printSettlement(visitor))).match(wanted)
  }
  const owed = /(?<!: |, )(?:Temporary repair|Conversion|Disposal) .*? [\d.,]+/g
  const left = /Not part of these terms: [^_]*EUR/g
  expect(await read('0', false, owed)).toEqual(['Conversion with tax 357,00', 'Temporary repair with tax 178,50'])
  expect(await read('0', true, owed)).toEqual(['Conversion without tax 300,00', 'Temporary repair without tax 150,00'])
  expect(await read('0', false, left)).toBeNull()
  expect(await read('2', false, owed), 'the own insurance may pay it or not').toBeNull()
  expect(await read('2', false, left)).toEqual([
    'Not part of these terms: Conversion with tax 357,00 EUR, Temporary repair with tax 178,50 EUR',
  ])
})

test.each([
  ['txtFlatRateAgreementInclVat', false, 'Agreed for the repair; the vehicle is a total loss by now.'],
  ['txtCommitmentToPay', false, 'Agreed for the repair; the vehicle is a total loss by now.'],
  ['txtFlatRateAgreementInclVat', true, 'Agreed for a total loss; the vehicle is repaired by now.'],
])('a settlement says that what was agreed on was not meant for what is settled now: %s', async (field, ...told) => {
  const [isLostFirst, words] = told
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const decide = (isLost: boolean) =>
    store.collection<CaseRecord>('case').update(record.id, ({ result }) => {
      Object.assign(result.valuation, { replacement_value_gross: 1200 })
      Object.assign(result.vehicle, { price_salvage_gross: 400, total_loss_code: isLost ? 'ECONOMIC' : 'NONE' })
    })
  const paper = async () => firstPage(await printSettlement(visitor))
  decide(isLostFirst)
  await visitor.call(pageComponentDef, 'savePostData', { [field]: '700' })
  expect(await paper()).not.toContain('Agreed')
  decide(!isLostFirst)
  expect(await paper()).toContain(words)
  await visitor.call(pageComponentDef, 'savePostData', { [field]: '750' })
  expect(await paper()).not.toContain('Agreed')
})

test('a settlement says that a flat rate was agreed on with another insurer', async () => {
  const { store } = server.world
  const { contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const insure = (name: string) =>
    changeContract(store, contract.id, ({ parties }) => void (parties.insurer = { name }))
  const told = async () => /Agreed with.*?\./.exec(await firstPage(await printSettlement(visitor)))?.[0]
  insure('Seeadler AG')
  await visitor.call(pageComponentDef, 'savePostData', { txtFlatRateAgreementInclVat: '800' })
  insure('SEEADLER')
  expect(await told()).toBeUndefined()
  insure('Birkental VVaG')
  expect(await told()).toBe('Agreed with Seeadler AG; the insurer is Birkental VVaG now.')
})

test('a settlement by a flat rate does not name the claim as out of date that was typed after the former rate', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const agree = (txtFlatRateAgreementInclVat: string) =>
    visitor.call(pageComponentDef, 'savePostData', { txtFlatRateAgreementInclVat })
  const paper = async () => firstPage(await printSettlement(visitor))
  const edit = (change: (own: CaseRecord) => void) => editCase(store, record.id, change)
  await agree('700')
  edit((own) => void (own.calculation_values_source = 'MANUAL'))
  edit(({ result }) => void Object.assign(result.calculation, { claims_amount_gross: 700 }))
  await agree('750')
  expect(await paper()).toMatch(/^(?!.*Out of date).*Flat rate with VAT 750,00/)
  await visitor.call(pageComponentDef, 'savePostData', {
    txtFlatRateAgreementInclVat: '',
    txtFlatRateAgreementExclVat: '',
  })
  expect(await paper()).toMatch(/Out of date.*: Claim/)
})

test('a settlement with the own insurance says that the replacement car was agreed on for a liability claim', async () => {
  const { store } = server.world
  const { contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const cover = (coverType: string) =>
    changeContract(store, contract.id, ({ insurance }) => void Object.assign(insurance, { coverType }))
  const agree = (txtReplacementCarPerDay: string) =>
    visitor.call(pageComponentDef, 'savePostData', { txtReplacementCarPerDay })
  const paper = async () => firstPage(await printSettlement(visitor))
  const words = 'The replacement car was agreed on for a liability claim.'
  cover('0')
  await agree('48,50')
  expect(await paper()).not.toContain(words)
  cover('2')
  expect(await paper()).toContain(words)
  await agree('30')
  expect(await paper(), 'agreed anew').not.toContain(words)
  cover('0')
  await agree('')
  cover('2')
  expect(await paper(), 'no car').not.toContain(words)
})

test.each<[Contract['insurance'], words: RegExp]>([
  [
    { flatRateGross: 1190, flatRateNet: 1000 },
    /1.507,02 Of this the insurer does not pay: 317,02 EUR The insurer pays an agreed flat rate with tax: 1.190,00 EUR/,
  ],
  [
    { flatRateGross: 1190, flatRateNet: 1000, deductible: { amount: 300 }, showsDeductibleInInvoice: true },
    /1.507,02 Of this the insurer does not pay: 617,02 EUR The insurer .* with tax: 1.190,00 EUR \(before the excess\)/,
  ],
  [
    { flatRateGross: 1190, deductible: { amount: 300 }, showsDeductibleInInvoice: false },
    /flat rate with tax: 1.190,00 EUR \(before the excess\) (?!.*does not pay)/,
  ],
  [{ commitmentToPay: 900 }, /1.507,02 The insurer has committed itself to pay: 900,00 EUR (?!.*does not pay)/],
  [{ commitmentToPay: 1507.02 }, /^(?!.*committed)/],
  [{ commitmentToPay: 900, isInsuredEvent: false }, /^(?!.*committed)/],
  [{ flatRateGross: 900, isInsuredEvent: false }, /^(?!.*flat rate)(?!.*does not pay)/],
  [
    { commitmentToPay: 1207.02, deductible: { amount: 300 }, showsDeductibleInInvoice: true },
    /^(?!.*committed).*does not pay: 300,00 EUR/,
  ],
])('an invoice names what was agreed on with the insurer, unless it is just what he would pay: %o', async (...row) => {
  const [insurance, words] = row
  const ask = await printing({
    positions: newDoor,
    parties: { owner: { name: 'Ada' }, insurer: { name: 'Seeadler' } },
    insurance,
  })
  expect(await firstPage(await ask('print', { printActName: 'CalculationInvoicePrintAct' }))).toMatch(words)
})

test.each([
  ['txtFlatRateAgreementInclVat', 'Flat rate with VAT'],
  ['txtCommitmentToPay', 'Commitment to pay'],
])('settlement and invoice say that the %s was agreed on for another repair cost', async (field, name) => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const agree = (amount: string) => visitor.call(pageComponentDef, 'savePostData', { [field]: amount })
  const costs = (costs_repair_gross: number) =>
    editCase(store, record.id, (own) => {
      own.calculation_values_source = 'MANUAL'
      Object.assign(own.result.calculation, { costs_repair_gross })
    })
  const repair = (positions: Contract['positions']) => {
    changeContract(store, contract.id, (own) => void Object.assign(own, { positions }))
    return recalculateContract(store, contract.id)!.result!.gross
  }
  const since = /Agreed when the repair cost was (\S+) EUR; it is (\S+) EUR now\./
  const paper = async () => firstPage(await printSettlement(visitor))

  repair(newDoor)
  await agree('1.500')
  expect(await paper()).toMatch(new RegExp(`${name} 1.500,00 EUR`))
  expect(await paper()).not.toMatch(since)
  repair([...newDoor, ...newDoor.map((own) => ({ ...own, processNumber: 6010 }))])
  const amounts = ['1.507,02', expect.not.stringMatching('1.507,02')]
  expect(since.exec(await paper())?.slice(1)).toEqual(amounts)
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(since.exec(await firstPage(invoice))?.slice(1), 'invoice').toEqual(amounts)
  // Whoever agrees anew knows what the repair costs now.
  await agree('2.500')
  expect(await paper()).not.toMatch(since)
  costs(2480)
  expect(await paper(), 'would be rounded to what was agreed').not.toMatch(since)
  costs(2400)
  expect(since.exec(await paper())?.[2]).toBe('2.400,00')
  await agree('2.200')
  costs(2420)
  expect(await paper(), 'nobody agrees anew for less than a hundredth').not.toMatch(since)
  costs(2430)
  expect(since.exec(await paper())?.[2]).toBe('2.430,00')
  await agree('')
  expect(await paper()).not.toMatch(since)
})

test('a settlement says for what a flat rate was agreed on also when only its amount with tax is emptied', async () => {
  const { store } = server.world
  const { contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const repair = (positions: Contract['positions']) => {
    changeContract(store, contract.id, (own) => void Object.assign(own, { positions }))
    recalculateContract(store, contract.id)
  }
  repair([...newDoor, ...newDoor.map((own) => ({ ...own, processNumber: 6010 }))])
  const [gross, net] = ['txtFlatRateAgreementInclVat', 'txtFlatRateAgreementExclVat'] as const
  await visitor.call(pageComponentDef, 'savePostData', { [gross]: '2.380', [net]: '2.000' })
  repair(newDoor)
  await visitor.call(pageComponentDef, 'savePostData', { [gross]: '' })
  expect(await firstPage(await printSettlement(visitor))).toMatch(
    /2.000,00 EUR .*Agreed when .* it is 1.507,02 EUR now\./,
  )
  await visitor.call(pageComponentDef, 'savePostData', { [net]: '' })
  expect(await firstPage(await printSettlement(visitor))).not.toContain('Agreed')
})

test('euros that were agreed on in Switzerland are not taken for a rounded repair cost in francs', async () => {
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', profile: 'switzerland' })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const costs = (price: number) => {
    changeContract(store, id, (own) => void (own.positions = [door('E', { price }), door('L')]))
    return recalculateContract(store, id).result.gross
  }
  const then = costs(612)
  const flatRate = { rdCurrencyGroup: 'EUR', txtFlatRateAgreementInclVat: String(Math.ceil(then / 50) * 50) }
  await visitor.call(pageComponentDef, 'savePostData', flatRate)
  expect(costs(640)).toBeCloseTo(Number(flatRate.txtFlatRateAgreementInclVat), -2)
  expect(await firstPage(await printSettlement(visitor))).toContain('Agreed when the repair cost was')
})

test.each([
  ['a commitment to just what the excess left', { txtCommitmentToPay: '1.200' }],
  ['a flat rate without tax', { txtFlatRateAgreementExclVat: '1.250', txtFlatRateAgreementInclVat: '1.487,50' }],
])('a settlement does not speak of an earlier repair cost where %s would be rounded to the same', async (_, agreed) => {
  const { store } = server.world
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    insurance: { coverType: '2', deductible: { amount: 300 } },
  })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const isToldWith = async (price: number) => {
    changeContract(store, id, (own) => void (own.positions = [door('E', { price }), door('L')]))
    recalculateContract(store, id)
    return (await firstPage(await printSettlement(visitor))).includes('Agreed when')
  }
  await isToldWith(612)
  await visitor.call(pageComponentDef, 'savePostData', agreed)
  expect([await isToldWith(615), await isToldWith(900)]).toEqual([false, true])
})

test('a settlement says that a commitment to pay or a flat rate was what had to be paid, which is another amount by now', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const save = (form: Record<string, string>) => visitor.call(pageComponentDef, 'savePostData', form)
  const edit = (change: (own: CaseRecord) => unknown) => () => editCase(store, record.id, change)
  const excess = (amount: number) => edit(({ result }) => (result.vehicle.deductible_fullcoverage = amount))
  const deductsTax = (isSo: boolean) => () =>
    changeContract(store, contract.id, ({ parties }) => void (parties.owner = { ...parties.owner!, deductsTax: isSo }))
  const lost = (salvage: number) =>
    edit(({ result }) => {
      Object.assign(result.vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: salvage })
      Object.assign(result.valuation, { replacement_value_gross: 5000 })
    })
  const since = /Agreed when (\S+) EUR was to be paid; it is (\S+) EUR now\./
  const paper = async () => firstPage(await printSettlement(visitor))

  changeContract(store, contract.id, (own) => {
    Object.assign(own, { positions: newDoor })
    Object.assign(own.insurance, { coverType: '2', deductible: undefined })
  })
  recalculateContract(store, contract.id)
  const [commitment, flatRate] = ['txtCommitmentToPay', 'txtFlatRateAgreementInclVat'] as const
  for (const [field, agreed, before, correct, amounts] of [
    // The settlement takes it off.
    [flatRate, '1.507,02', excess(0), excess(300), undefined],
    [commitment, '1.007,02', excess(500), excess(300), ['1.007,02', '1.207,02']],
    [commitment, '1.200', excess(300), excess(0), ['1.207,02', '1.507,02']],
    [flatRate, '1.507,02', deductsTax(false), deductsTax(true), ['1.507,02', '1.266,40']],
    [commitment, '1.266,40', deductsTax(true), deductsTax(false), ['1.266,40', '1.507,02']],
    [commitment, '3.820', lost(1180), lost(1420), ['3.820,00', '3.580,00']],
  ] as const) {
    before()
    await save({ [commitment]: '', [flatRate]: '', [field]: agreed })
    expect(await paper(), agreed).not.toMatch(since)
    correct()
    expect(since.exec(await paper())?.slice(1), agreed).toEqual(amounts)
    before()
    expect(await paper(), agreed).not.toMatch(since)
    correct()
    // An amount of its own hangs on nothing.
    await save({ [field]: '700' })
    before()
    expect(await paper(), agreed).not.toMatch(since)
    correct()
  }
})

test('a settlement of a repair says when that costs more than the vehicle is worth only since it was decided on', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const edit = (change: (own: CaseRecord) => void) => editCase(store, record.id, change)
  const paper = async () => firstPage(await printSettlement(visitor))
  edit(({ result }) => void Object.assign(result.vehicle, { total_loss_code: 'NONE', total_loss: 'No total loss' }))
  expect(await paper()).not.toContain('Out of date')
  edit(({ result }) => void (result.valuation.replacement_value_gross = 100))
  expect(await paper()).toMatch(/Out of date, since details behind it were changed afterwards: Assessment\./)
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
  expect(await told({ claims_amount_gross: 1207.02 })).toBeUndefined()
  expect(await told({ claims_amount_gross: 1207 }), 'to five centimes').toBeUndefined()
  expect(await told({ costs_repair_gross: 1507, claims_amount_gross: 900 }), 'of the rounded repair cost').toBe(
    'The case goes by another claim amount: 900,00 EUR',
  )
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(await firstPage(invoice)).toContain('Of this the insurer does not pay: 607,02 EUR')
  expect(await told({ costs_repair_gross: 1400 })).toBe('The case goes by another repair cost: 1.400,00 EUR')
})

test('a settlement goes by the amounts that were entered by hand in the case, and says when the calculation is newer', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { id } = selectedContract(store, cases.get(sampleCaseId(6))!)!
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const terms = async () => readTerms(await printSettlement(visitor))
  const enter = (amounts: object) =>
    editCase(store, sampleCaseId(6), (record) => {
      record.calculation_values_source = 'MANUAL'
      Object.assign(record.result.calculation, amounts)
    })
  const calculated = await terms()
  enter({})
  expect(await terms()).toBe(calculated)
  enter({ costs_repair_net: 500 })
  expect(await terms()).toBe('Repair cost with tax 595,00 EUR')
  for (const [printActName, printProductLnrArr] of [
    ['CalculationUnifiedPrintAct', '1'],
    ['CalculationUnifiedPrintAct', '2'],
    ['CalculationOtherPrintActs', '53'],
    ['CalculationInvoicePrintAct', '34'],
  ] as const) {
    const paper = await visitor.call('printSrv.PrintService', 'print', { printActName, printProductLnrArr, r: '8' })
    expect(await firstPage(paper)).toContain('The case goes by another repair cost: 595,00 EUR with tax.')
  }
  enter({ costs_repair_tax: 0 })
  expect(await terms()).toBe('Repair cost without tax 500,00 EUR')
  const invoice = await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' })
  expect(await firstPage(invoice)).toContain('another repair cost: 500,00 EUR without tax.')
  enter({ costs_repair_tax: null })
  enter({ claims_amount_gross: 400 })
  // What was worked out from an amount can be emptied alone.
  for (const emptied of [{}, { claims_amount_net: null }, { claims_amount_tax: null }]) {
    enter(emptied)
    expect(await terms()).toBe('Repair cost with tax 595,00 EUR Claim amount 400,00 EUR')
  }
  enter({ claims_amount_net: 350 })
  for (const emptied of ['claims_amount_gross', 'claims_amount_tax', 'costs_repair_gross']) {
    enter({ [emptied]: null })
    expect(await terms(), emptied).toBe('Repair cost with tax 595,00 EUR Claim amount 416,50 EUR')
  }
  changeContract(
    store,
    id,
    ({ insurance }) => void Object.assign(insurance, { coverType: '2', deductible: { amount: 150 } }),
  )
  recalculateContract(store, id)
  enter({ costs_repair_net: 600, claims_amount_net: 450 })
  expect(await terms()).toBe('Repair cost with tax 714,00 EUR Excess -150,00 EUR After the excess 564,00 EUR')
  enter({ claims_amount_tax: 0 })
  expect(await terms()).toBe('Repair cost without tax 600,00 EUR Excess -150,00 EUR After the excess 450,00 EUR')
  enter({ costs_appreciation: 50 })
  expect(await terms()).toBe(
    'Repair cost without tax 600,00 EUR Deductions -50,00 EUR Excess -150,00 EUR After the excess 400,00 EUR',
  )
  enter({ claims_amount_gross: 504.5 })
  expect(await terms()).toBe(
    'Repair cost with tax 714,00 EUR Deductions -59,50 EUR Excess -150,00 EUR After the excess 504,50 EUR',
  )
  enter({ claims_amount_net: null, claims_amount_tax: null, claims_amount_gross: null })
  expect(await terms()).toBe('Repair cost with tax 714,00 EUR Excess -150,00 EUR After the excess 564,00 EUR')
  changeContract(store, id, (contract) => void (contract.positions = newDoor))
  recalculateContract(store, id)
  expect(await firstPage(await printSettlement(visitor))).toMatch(
    /Out of date, .*: Repair cost\. .* Repair cost with tax 714,00 EUR Excess -150,00 EUR After the excess 564,00 EUR/,
  )
})

test('a settlement with alternative parts says so where the case goes by a repair cost that was entered by hand', async () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const { record, contract } = sampleToChange(1)
  changeContract(store, contract.id, (own) =>
    Object.assign(own, { positions: newDoor, chosenAlternatives: ['TW-50510100'] }),
  )
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'spo' })
  expect(await firstPage(await printSettlement(visitor))).not.toContain('another repair cost')
  cases.update(record.id, (own) => {
    own.calculation_values_source = 'MANUAL'
    Object.assign(own.result.calculation, { costs_repair_net: 1000, costs_repair_gross: 1190 })
  })
  expect(await firstPage(await printSettlement(visitor))).toMatch(
    /another repair cost: 1.190,00 EUR with tax\. .* Repair cost with tax \(Alternative parts\) 1.343,59 EUR/,
  )
})

test('the settlement of a calculation that the case does not go by says so', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(3))!
  const numbers = record.calculations.calculations.map((own) => String(own.zav_contract_number))
  const pages = numbers.map(async (number) => {
    const visitor = await (await new Visitor(server).signIn()).open(number)
    return firstPage(await printSettlement(visitor))
  })
  const [counted, other] = await Promise.all(pages)
  expect(counted).not.toContain('another repair cost')
  expect(other).toMatch(/another repair cost: 3.650,67 EUR with tax\. .* Repair cost with tax 2.569,82 EUR/)
})

test('settlement, invoice, calculation, protocol and summary of costs say so when the results of the case name another excess than the one that is off', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(8))!
  const { id } = selectedContract(store, record)!
  changeContract(store, id, ({ insurance }) => void (insurance.deductible = { amount: 300 }))
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const pageWith = async (amounts: object) => {
    Object.assign(record.result.vehicle, amounts)
    store.collection<CaseRecord>('case').set(record.id, record)
    return firstPage(await printSettlement(visitor))
  }
  // That of the other cover has no part in it.
  const same = { deductible_partialcoverage: 300, deductible_fullcoverage: 1000 }
  expect(await pageWith(same)).not.toContain('another excess')
  expect(await pageWith({ deductible_partialcoverage: 500 })).toMatch(
    /another excess: 500,00 EUR\. .* Excess -300,00 EUR/,
  )
  const paper = async (printActName: string, printProductLnrArr: string, showsDeductibleInInvoice: boolean) => {
    changeContract(store, id, ({ insurance }) => void Object.assign(insurance, { showsDeductibleInInvoice }))
    const answer = await visitor.call('printSrv.PrintService', 'print', { printActName, printProductLnrArr })
    return (await readPdf(await answer.arrayBuffer())).join(' ')
  }
  expect(await paper('CalculationInvoicePrintAct', '34', true)).toMatch(
    /another excess: 500,00 EUR\. .*Of this the excess, .*: 300,00 EUR/,
  )
  expect(await paper('CalculationInvoicePrintAct', '34', false)).not.toContain('excess')
  for (const [act, product] of [
    ['CalculationUnifiedPrintAct', '1'],
    ['CalculationUnifiedPrintAct', '2'],
    ['CalculationOtherPrintActs', '53'],
  ] as const)
    expect(await paper(act, product, false), product).toMatch(/another excess: 500,00 EUR\. .*Excess -300,00/)
  Object.assign(record, { calculation_values_source: 'MANUAL', by_hand: {} })
  Object.assign(record.result.calculation, { costs_repair_gross: 3000, claims_amount_gross: 1500 })
  expect(await pageWith({}), 'agreed').toMatch(/^(?!.*another excess).* Claim amount 1.500,00 EUR/)
})

test.each<[coverType: string | undefined, amounts: object, end: string]>([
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
  // Nobody can say which of them is due.
  ['1', { deductible_fullcoverage: 500 }, 'Repair cost with tax 846,46 EUR Excess, comprehensive 500,00 EUR'],
  [
    undefined,
    { deductible_fullcoverage: 500, deductible_partialcoverage: 150 },
    '846,46 EUR Excess, comprehensive 500,00 EUR Excess, partial cover 150,00 EUR',
  ],
  ['0', { deductible_fullcoverage: 500 }, '846,46 EUR Also the diminution in value 400,00 EUR'],
  [undefined, { deductible_fullcoverage: 0 }, 'Also the diminution in value 400,00 EUR'],
])(
  'an excess that only the results of the case name is off a settlement, and tells that no third party pays: %s, %o',
  async (coverType, amounts, end) => {
    const { store } = server.world
    const { record: before, contract } = sampleToChange(7)
    const { id } = contract
    changeContract(store, id, ({ insurance, parties }) => {
      Object.assign(insurance, { coverType, deductible: undefined })
      parties.owner!.deductsTax = false
    })
    const visitor = await (await new Visitor(server).signIn()).open(id)
    const enter = (part: 'vehicle' | 'calculation', own: object, members: Partial<CaseRecord> = {}) =>
      editCase(store, before.id, (record) => {
        Object.assign(Object.assign(record, members).result[part], own)
      })
    enter('vehicle', amounts)
    enter('calculation', { reduced_market_value: 400 })
    expect(await readTerms(await printSettlement(visitor))).toMatch(new RegExp(`${end}$`))
    if (!end.startsWith('Excess')) return
    // A repair cost that was cut by hand takes the claim along; a claim that was agreed is what is paid.
    enter('calculation', { costs_repair_net: 1000 }, { calculation_values_source: 'MANUAL' })
    const terms = await readTerms(await printSettlement(visitor))
    expect(terms).toMatch(/^Repair cost with tax 1.190,00 EUR Excess -.* After the/)
    // Who types what the excess leaves has already taken it off.
    const left = Number(/After the excess ([\d.]+,\d+)/.exec(terms!)![1]!.replace('.', '').replace(',', '.'))
    enter('calculation', { claims_amount_gross: left })
    expect(await readTerms(await printSettlement(visitor))).toBe(terms)
    enter('calculation', { claims_amount_gross: 400 })
    expect(await readTerms(await printSettlement(visitor))).toMatch(
      /^Repair cost with tax 1.190,00 EUR Claim amount 400,00 EUR$/,
    )
    // More than the excess leaves is hardly what is paid.
    enter('calculation', { claims_amount_gross: 1130 })
    expect(await readTerms(await printSettlement(visitor))).toMatch(
      /Claim amount 1.130,00 EUR The excess of [\d,]+ EUR has not been taken off the claim amount\.$/,
    )
    // Whoever takes the money, and later has a cheaper repair done, is paid the tax of that.
    enter('calculation', { claims_amount_net: 1000 })
    enter('calculation', { claims_amount_tax: 0 })
    enter('calculation', { claims_amount_tax: 100 })
    expect(await readTerms(await printSettlement(visitor))).toMatch(
      /^Repair cost with tax 1.190,00 EUR Deductions -90,00 EUR Excess -.* After the excess [\d,]+ EUR$/,
    )
  },
)

test('a settlement names each excess that may be due, also below the deductions from a repair cost that was cut', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(7)
  changeContract(store, contract.id, (own) => {
    Object.assign(own, { positions: newDoor.map((position) => ({ ...position, nfaPercentage: 10 })), insurance: {} })
    own.parties.owner!.deductsTax = false
  })
  recalculateContract(store, contract.id)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const enter = (change: (own: CaseRecord) => unknown) => editCase(store, record.id, change)
  const both = { deductible_fullcoverage: 500, deductible_partialcoverage: 150 }
  const named =
    /-110,89 EUR (After deductions|Claim amount) [\d.,]+ EUR Excess, comprehensive 500,00 EUR Excess, partial/
  enter(({ result }) => Object.assign(result.vehicle, both))
  expect(await readTerms(await printSettlement(visitor))).toMatch(named)
  enter((own) => (own.calculation_values_source = 'MANUAL'))
  enter(({ result }) => (result.calculation.costs_repair_gross = 1200))
  expect(await readTerms(await printSettlement(visitor))).toMatch(named)
})

test('a settlement with the insurer of a third party names no excess of the owner’s own insurance, wherever liability can have one', async () => {
  const { record, contract } = sampleToChange(7)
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
  const cases = store.collection<CaseRecord>('case')
  const { record: before, contract } = sampleToChange(7)
  const visitor = await (await new Visitor(server).signIn()).open(contract.id)
  const invoiceWith = async (showsDeductibleInInvoice: boolean | undefined, deductible_fullcoverage?: number) => {
    changeContract(store, contract.id, ({ insurance, parties }) => {
      Object.assign(insurance, { coverType: '2', deductible: undefined, showsDeductibleInInvoice })
      parties.owner!.deductsTax = true
      parties.insurer = { name: 'Seeadler Direkt' }
    })
    cases.update(before.id, ({ result }) => void Object.assign(result.vehicle, { deductible_fullcoverage }))
    return firstPage(
      await visitor.call('printSrv.PrintService', 'print', { printActName: 'CalculationInvoicePrintAct' }),
    )
  }
  expect(await invoiceWith(undefined)).toMatch(/Of this the tax, .*: 135,15 EUR/)
  expect(await invoiceWith(undefined, 300)).not.toContain('does not pay')
  expect(await invoiceWith(true, 300)).toMatch(/does not pay: 300,00 EUR Of this the tax, .*: 135,15 EUR/)
  // The settlement names what was agreed on, and the rest is the customer's.
  const enter = (change: (record: CaseRecord) => void) => editCase(store, before.id, change)
  enter((record) => void (record.calculation_values_source = 'MANUAL'))
  enter(({ result }) => void (result.calculation.claims_amount_gross = 595))
  expect(await invoiceWith(true, 300)).toMatch(/846,46 Of this the insurer does not pay: 346,46 EUR/)
  enter(({ result }) => void (result.calculation.claims_amount_gross = 846.46))
  expect(await invoiceWith(true, 300), 'the whole repair cost').toMatch(
    /846,46 Of this the excess, .*: 300,00 EUR Of this the tax, .*: 135,15 EUR/,
  )
  enter(({ result }) => void (result.calculation.claims_amount_gross = 850))
  expect(await readTerms(await printSettlement(visitor)), 'rounded').toMatch(
    /After the excess 550,00 EUR .* 414,29 EUR$/,
  )
  expect(await invoiceWith(true, 300), 'rounded').toMatch(/846,46 Of this the insurer does not pay: 432,17 EUR/)
  const untaxed = { claims_amount_net: 400, claims_amount_tax: 0, claims_amount_gross: 400 }
  enter(({ result }) => void Object.assign(result.calculation, untaxed))
  expect(await invoiceWith(true, 300), 'agreed without tax').toMatch(/846,46 Of this the insurer .*: 446,46 EUR/)
})

test('a settlement of a total loss names what the results say on the value, and what is paid of it', async () => {
  const { store } = server.world
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(7))!
  const { id } = selectedContract(store, record)!
  changeContract(store, id, ({ insurance }) => void Object.assign(insurance, { coverType: '2', deductible: undefined }))
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const terms = async (excess?: number) => {
    if (excess) changeContract(store, id, ({ insurance }) => void (insurance.deductible = { amount: excess }))
    store.collection<CaseRecord>('case').set(record.id, record)
    const page = await firstPage(await printSettlement(visitor))
    return /(?<=following terms\. ).*(?= ___+ Date, owner)/.exec(page)?.[0]
  }
  const { vehicle, valuation, calculation } = record.result
  Object.assign(vehicle, { deductible_fullcoverage: 500, total_loss_code: 'NONE' })
  // That is about the report.
  Object.assign(record.result, { print_deductible_fullcoverage: false })
  expect(await terms()).toMatch(
    /^Repair cost with tax 846,46 EUR Excess -500,00 EUR After the excess 346,46 EUR Without tax .* 211,31 EUR$/,
  )
  Object.assign(vehicle, { total_loss_code: 'ECONOMIC', price_salvage_net: null, price_salvage_gross: null })
  Object.assign(valuation, { replacement_value_net: null, replacement_value_gross: 4000 })
  Object.assign(valuation, { replacement_value_tax_type: 'neutral' })
  // The owner deducts input tax, and owes it of the salvage value.
  const unsold = 'Replacement value without tax 4.000,00 EUR Replacement value 4.000,00 EUR Taxation Tax-neutral'
  expect(await terms(), 'nobody knows what is paid').toBe(`${unsold} Excess 500,00 EUR`)
  vehicle.price_salvage_gross = 900
  const loss = `${unsold} Salvage value without tax 756,30 EUR Salvage value with tax 900,00 EUR Replacement value less salvage value, without tax 3.243,70 EUR`
  expect(await terms()).toBe(`${loss} Excess -500,00 EUR After the excess 2.743,70 EUR`)
  vehicle.repair_approval = true
  expect(await terms()).toMatch(/^Repair cost with tax 846,46 EUR/)
  vehicle.repair_approval = false
  expect(await terms(300)).toBe(`${loss} Excess -300,00 EUR After the excess 2.943,70 EUR`)
  const agreeUntaxed = (net: number) => {
    const claim = { claims_amount_net: net, claims_amount_gross: cents(net * 1.19) }
    Object.assign(record, { calculation_values_source: 'MANUAL', by_hand: {} })
    record.entered_amounts = { claims_amount: { side: 'net', amount: net } }
    Object.assign(calculation, claim)
  }
  agreeUntaxed(2943.7)
  expect(await terms(), 'entered as the claim, too').toContain(`${loss} Excess`)
  agreeUntaxed(2900)
  expect(await terms()).toMatch(/Claim amount without tax 2.900,00 EUR$/)
  Object.assign(record, { calculation_values_source: 'ZAV', entered_amounts: undefined })
  changeContract(store, id, ({ parties }) => void (parties.owner!.deductsTax = false))
  const value = 'Replacement value 4.000,00 EUR Taxation Tax-neutral Salvage value with tax 900,00 EUR'
  const paid = `${value} Replacement value less salvage value 3.100,00 EUR Excess -300,00 EUR After the excess 2.800,00 EUR`
  expect(await terms()).toBe(paid)
  record.calculation_values_source = 'MANUAL'
  record.by_hand = {}
  calculation.claims_amount_gross = 2800
  expect(await terms(), 'entered as the claim, too').toBe(paid)
  calculation.claims_amount_gross = 2700
  expect(await terms()).toBe(`${value} Claim amount with tax 2.700,00 EUR`)
  record.by_hand = { claimedLoss: 3100 }
  calculation.claims_amount_gross = 3100
  expect(await terms(), 'all that was lost').toBe(paid)
  record.by_hand = { claimedLoss: 3200 }
  calculation.claims_amount_gross = 3200
  expect(await terms(), 'another loss').toBe(
    `${value} Claim amount with tax, before the excess 3.200,00 EUR Excess -300,00 EUR After the excess 2.900,00 EUR`,
  )
})

test.each([
  ['what was lost', 4000, 'Replacement value less salvage value 4.760,00 EUR', ['net', 'gross']],
  ['another amount', 3900, 'Claim amount with tax 4.641,00 EUR', ['net', 'gross']],
  ['the money in place of another car', 3810, 'Claim amount without tax 3.810,00 EUR', ['net']],
  ['that money, entered with tax', 3810, 'Claim amount without tax 3.810,00 EUR', ['gross'], 'claims_amount_gross'],
])(
  'an owner who deducts no tax is paid a claim that was entered without it, and report and letters tell no more: %s',
  async (_, claim, paid, told, member = 'claims_amount_net') => {
    const { store } = server.world
    const { record, contract } = sampleToChange(6)
    const visitor = await (await new Visitor(server).signIn()).open(contract.id)
    const enter = (change: (own: CaseRecord) => void) => editCase(store, record.id, change)
    changeContract(store, contract.id, ({ insurance, parties }) => {
      Object.assign(insurance, { coverType: '0', deductible: undefined })
      parties.owner!.deductsTax = false
    })
    enter((own) => {
      own.calculation_values_source = 'MANUAL'
      Object.assign(own.result.vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 1190 })
      Object.assign(own.result.valuation, { replacement_value_gross: 5950, replacement_value_tax_type: 'regular' })
    })
    enter(({ result }) => void Object.assign(result.calculation, { [member]: claim }))
    expect(await firstPage(await printSettlement(visitor))).toContain(paid)
    const stored = store.collection<CaseRecord>('case').get(record.id)!
    expect(['net', 'gross'].filter((side) => isClaimTold(stored, `claims_amount_${side}`))).toEqual(told)
  },
)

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
      return [...page.matchAll(words)].map(([, amount]) => Number(amount!.replace('.', '').replace(',', '.')))
    }
    const left = await amountsIn('CalculationInvoicePrintAct', /does not pay[^:]*: ([\d.,]+) EUR/g)
    const paid = await amountsIn('CompromiseDeclarationPrintAct', / ([\d.,]+) EUR ___+ Date, owner/g)
    expect([...left, ...paid].reduce((sum, amount) => sum + amount)).toBeCloseTo(1507.02, 2)
  },
)

test('settlement and invoice leave out the tax that the results say is deducted, also while nobody is named as the owner', async () => {
  const { store } = server.world
  const { record, contract } = sampleToChange(6)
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
  const tellsGlass = async (visitor: Visitor): Promise<boolean[]> => {
    const act = { printActName: 'CalculationInvoicePrintAct', r: '7' }
    const papers = [await printSettlement(visitor), await visitor.call('printSrv.PrintService', 'print', act)]
    const texts = await Promise.all(papers.map(firstPage))
    // 45 more, and the tax on it.
    return texts.map((text) => text.includes('516,46') && !text.includes('462,91'))
  }
  const visitor = await opened()
  expect(await tellsGlass(visitor)).toEqual([true, true])
  await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'common' })
  expect(await tellsGlass(visitor)).toEqual([false, false])
  const withDoor = await firstPage(await printSettlement(await opened({ ...newDoor[0]!, lnr: 2 })))
  expect(withDoor).not.toContain('(Glass)')
})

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

test('settlement and invoice say that the excess off the claim was entered for another kind of cover', async () => {
  const { contract } = sampleToChange(1)
  const { store } = server.world
  const isSaid = async (ofCover: '1' | '2') => {
    changeContract(store, contract.id, (own) => {
      own.insurance = {
        ...own.insurance,
        coverType: '1',
        deductible: { amount: 500, ofCover },
        showsDeductibleInInvoice: true,
      }
    })
    recalculateContract(store, contract.id)
    const visitor = await (await new Visitor(server).signIn()).open(contract.id)
    const acts = ['CompromiseDeclarationPrintAct', 'CalculationInvoicePrintAct']
    return Promise.all(
      acts.map(async (printActName) =>
        (await firstPage(await visitor.call('printSrv.PrintService', 'print', { printActName, r: '7' }))).includes(
          'The excess was entered for another kind of cover.',
        ),
      ),
    )
  }
  expect(await isSaid('2')).toEqual([true, true])
  expect(await isSaid('1')).toEqual([false, false])
})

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
      expect(text.includes('another excess holds for this glass repair'), printActName).toBe(isSaid)
    }
  },
)

test.each([
  ['by the excess of the contract', {}, false, 'After the excess 207,00', 'with tax: 357,00 EUR', '255,91'],
  ['by that for glass', { disableCoPayment: 2 }, false, 'VAT 357,00', 'with tax: 357,00 EUR', '105,91'],
  ['without tax', {}, true, 'input tax) 150,00', 'without tax: 300,00 EUR', '312,91'],
])(
  'settlement and invoice leave as much of a flat rate for glass: %s',
  async (_, GlassFactor, deductsTax, ...words) => {
    const [paid, agreed, left] = words
    const { id } = addContract(server.world.store, {
      clientId: 'nordlicht',
      positions: [{ type: 1, processNumber: 44_910, repairCode: 'E', lnr: 1 }],
      parties: { owner: { name: 'Ada', deductsTax }, insurer: { name: 'Seeadler' } },
      insurance: {
        deductible: { amount: 150 },
        showsDeductibleInInvoice: true,
        flatRateNet: 300,
        flatRateGross: 357,
      },
      costRateFactors: { GlassFactor },
    })
    const visitor = await (await new Visitor(server).signIn()).open(id)
    await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'glass' })
    expect((await readTerms(await printSettlement(visitor)))!.endsWith(`${paid} EUR`)).toBe(true)
    const act = { printActName: 'CalculationInvoicePrintAct', r: '7' }
    const invoice = await firstPage(await visitor.call('printSrv.PrintService', 'print', act))
    expect(invoice).toContain(`EUR The insurer pays an agreed flat rate ${agreed}`)
    expect(/does not pay: (\S+)/.exec(invoice)?.[1]).toBe(left)
  },
)

test('a settlement by the glass result says that its flat rate was agreed on for another pane', async () => {
  const { store } = server.world
  const pane = (processNumber: number) => [{ type: 1, processNumber, repairCode: 'E', lnr: 1 }] as const
  const { id } = addContract(store, {
    clientId: 'nordlicht',
    positions: [...pane(44_910)],
    costRateFactors: { GlassFactor: { wage: 100 } },
  })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  await visitor.call('vehicleRepair.calculationResultRemoteHelper', 'changeCalcTypeByName', { calcTypeName: 'glass' })
  await visitor.call(pageComponentDef, 'savePostData', { txtFlatRateAgreementInclVat: '650' })
  expect(await firstPage(await printSettlement(visitor))).not.toContain('Agreed when')
  changeContract(store, id, (own) => void (own.positions = [...pane(9020)]))
  recalculateContract(store, id)
  const text = await firstPage(await printSettlement(visitor))
  const [, then, now] = /Agreed when the repair cost was (\S+) EUR; it is (\S+) EUR now\./.exec(text) ?? []
  expect(then).toBe('724,71')
  expect(text).toContain(`Repair cost with tax (Glass) ${now} EUR`)
})

test('offers and prints nothing for a contract without positions, or for an unknown print act', async () => {
  const ask = await printing({ positions: [] })
  expect(await (await ask('collectReportInformation')).json()).toMatchObject({ printProductsJsonString: '[]' })
  expect((await ask('print')).status).toBe(404)
  expect((await ask('collectReportInformation', { printActName: 'Other' })).status).toBe(404)
})

test('a maintenance plan is printed with its included and its chosen work, and only when there is one', async () => {
  const act = { printActName: 'MaintenancePrintAct' }
  const next = { nextInspectionMileage: 60_000, nextInspectionDate: 'May 2028' }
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
  expect(sheet).not.toContain('gear oil')

  const without = await printing({ positions: newDoor })
  expect(await (await without('collectReportInformation', act)).json()).toMatchObject({ printProductsJsonString: '[]' })
})
