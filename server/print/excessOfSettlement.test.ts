/*
 * Checks how a settlement shows the excess beside what an insurer has committed himself to pay.
 * Each test puts a contract or case into the store of one running server, and termsOf builds the
 * declaration and reads its texts from the excess or another row on. If the commitment equals the
 * claim less the excess, the excess must appear as a deduction; if it equals the whole claim, the
 * excess is named as a positive amount at the end.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { calculatedAmounts } from '../../www/app/results/resultsFormula.ts'
import { startServer, type RunningServer } from '../app.ts'
import { newDoor } from '../calculation/testing/testContract.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import type { Contract } from '../offlineService/contract.ts'
import { addContract, changeContract, findContract, recalculateContract } from '../offlineService/contracts.ts'
import { selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import { editCase } from '../testing/editCase.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

/** The rows of a settlement from the first with this name on, each as its name and amount. */
function termsOf(contract: Contract, first: string): string[] {
  const results = resultsOf(contract)
  const job = { store: server.world.store, contract, costs: results[0]!.costs, results, language: 'en' as const }
  // Takes the texts in the order of the sheet, so a name is followed by its amount. Empty texts do
  // not match, and neither do nested lists of texts.
  const texts: string[] = JSON.stringify(CompromiseDeclarationPP.content(job)).match(/(?<="text":")[^"]+/g) ?? []
  const start = texts.indexOf(first)
  // The rows end before the first text that starts with underscores. A name that is not on the
  // sheet gives -1 as the start, and so an empty list where more texts follow the underscores.
  return texts.slice(
    start,
    texts.findIndex((text) => text.startsWith('___')),
  )
}

const [open, off] = ['Excess', 'After the excess']

// All three start from 1266.40 without tax. For Switzerland 1368.98 with tax less 300 is 1068.98,
// which the insurer rounds to 1069.00. For Poland the tax is that of the whole cost: 1557.67 less
// 300 is 1257.67, and without the 291.27 of tax 966.40 is left.
test.each<[string, Partial<Contract>, number, string[]]>([
  ['what the excess leaves', { profile: 'spain' }, 1232.34, [open, '-300,00 EUR', off, '1.232,34 EUR']],
  ['that, rounded to five centimes', { profile: 'switzerland' }, 1069, [open, '-300.00 CHF', off, "1'068.98 CHF"]],
  [
    'that without tax',
    { profile: 'poland', parties: { owner: { name: 'Nowak', deductsTax: true } } },
    966.4,
    [open, '-300,00 PLN', off, '1.257,67 PLN', 'Without tax (the owner deducts input tax)', '966,40 PLN'],
  ],
])('an insurer who commits himself to %s has taken the excess off already', (_, known, commitmentToPay, terms) => {
  const insurance = { coverType: '2', deductible: { amount: 300 }, commitmentToPay }
  const contract = addContract(server.world.store, { clientId: 'nordlicht', positions: newDoor, ...known, insurance })
  // The last text is the amount of the commitment itself, which is left out of the comparison.
  expect(termsOf(contract, open).slice(0, -1)).toEqual([...terms, 'Commitment to pay'])
})

test('so has one who commits himself to the loss of a vehicle, but not one who names the whole of it', () => {
  const { store } = server.world
  // The loss is 17,550 less the salvage of 2,200, so 15,350, and 14,850 after the excess of 500.
  // These are the two amounts agreed on below.
  const record = editCase(store, sampleCaseId(6), ({ result: { valuation, vehicle } }) => {
    Object.assign(valuation, { replacement_value_gross: 17_550, replacement_value_tax_type: 'margin' })
    Object.assign(vehicle, { total_loss_code: 'ECONOMIC', price_salvage_gross: 2200 })
  })!
  const { id } = selectedContract(store, record)!
  const agreeOn = (commitmentToPay: number): string[] =>
    termsOf(
      changeContract(store, id, (own) => {
        own.insurance = { coverType: '2', deductible: { amount: 500 }, commitmentToPay }
      }),
      open,
    )
  expect(agreeOn(14_850)).toEqual([open, '-500,00 EUR', off, '14.850,00 EUR', 'Commitment to pay', '14.850,00 EUR'])
  expect(agreeOn(15_350)).toEqual([open, '500,00 EUR'])
})

// When it was agreed, the cost was 1507.02, and 1207.02 is that less 300. The polish adds 200 and
// tax, so 238: the claim is now 1745.02, or 1445.02 after the excess. Measured against today's
// claim, neither commitment would match.
test.each([
  ['after it', 1207.02, [open, '-300,00 EUR', off, '1.445,02 EUR', 'Commitment to pay', '1.207,02 EUR']],
  ['while nobody knew of it', 1507.02, [open, '300,00 EUR']],
])('an excess comes off a commitment once, also when more damage was found since: agreed on %s', (_, agreed, terms) => {
  const polish = { type: 2, processNumber: 0, repairCode: 'N', processName: 'Polish', price: 200 } as const
  const contract = addContract(server.world.store, {
    clientId: 'nordlicht',
    positions: [...newDoor, polish],
    insurance: {
      coverType: '2',
      deductible: { amount: 300 },
      commitmentToPay: agreed,
      agreedForClaim: agreed,
      agreedForCost: 1507.02,
    },
  })
  expect(termsOf(contract, open).slice(0, terms.length)).toEqual(terms)
})

test.each([
  ['of the calculation', { amount: 500 }, null],
  ['that only the results name', undefined, 500],
])('a claim that was rounded to the smallest coin after an excess %s is settled with that as its reason', (...row) => {
  const [, deductible, deductible_fullcoverage] = row
  const { store } = server.world
  const calculated = selectedContract(
    store,
    editCase(store, sampleCaseId(15), () => {})!,
  )!
  const contract = changeContract(store, calculated.id, (own) => {
    own.insurance = { coverType: '2', deductible }
  })
  const { gross } = recalculateContract(store, contract.id).result
  editCase(store, contract.caseId!, (record) => {
    record.calculation_values_source = 'ZAV'
    Object.assign(record.result.vehicle, { deductible_fullcoverage })
  })
  editCase(store, contract.caseId!, (record) => {
    record.calculation_values_source = 'MANUAL'
    Object.assign(record.result.calculation, calculatedAmounts(record.result.calculation))
  })
  const settle = (claims_amount_gross: number): string[] => {
    editCase(store, contract.caseId!, ({ result }) => Object.assign(result.calculation, { claims_amount_gross }))
    // Cuts off the name and the amount of the repair cost, so that only what explains the claim is
    // compared.
    return termsOf(findContract(store, contract.id), 'Repair cost with tax').slice(2)
  }
  expect(gross).toBe(1994.66)
  // 1994.66 less 500 is 1494.66, and the nearest five centimes are 1494.65. The 1400 below cannot
  // be explained by the excess, so it has to appear as a claim amount of its own.
  expect(settle(1494.65)).toEqual([open, '-500.00 CHF', off, "1'494.65 CHF"])
  expect(settle(1400), 'agreed on').toEqual(['Claim amount', "1'400.00 CHF"])
})
