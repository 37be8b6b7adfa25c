/*
 * Follows calculated costs into what people get to see: the amounts of a case, the rows of a
 * table, printed pages and the preview of the part selection. The tests of paper build content
 * from a contract and its costs, write it as a PDF and read the words back. They compare whole
 * runs of words, so a changed label, column order or number format breaks them as well as a wrong
 * amount.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { WrittenLanguage } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { writePdf } from '../pdf/document.ts'
import { readPdf } from '../pdf/testing/readPdf.ts'
import { calculationContent, partListContent } from '../print/calculation.ts'
import type { PrintJob } from '../print/printProduct.ts'
import { calculate } from './calculate.ts'
import { caseAmountsOf } from './caseAmounts.ts'
import type { Deduction } from './costs.ts'
import { previewOf } from './preview.ts'
import { lineTable } from './reportTables.ts'
import { contractWith, door, newDoor } from './testing/testContract.ts'

const contentOf = (contract: Contract, language: WrittenLanguage = 'en', isProtocol = false) =>
  calculationContent({ contract, costs: calculate(contract), language }, isProtocol)

/** 612 less 12 for parts, 12 for small parts, 322.40 and 319.76 make 1254.16; less 54.16 on the whole. */
const discounted = contractWith(
  [...newDoor, { type: 2, repairCode: 'R', processName: 'Hinge <if bent>', time: 1 }],
  { SparePartFactor: { discount: { value: 12, mode: 0 } }, CalculationFactor: { discount: { value: 54.16, mode: 0 } } },
  { profile: 'switzerland', insurance: { deductible: { amount: 500 } } },
)

test('the amounts of a case add up to its net cost', () => {
  expect(caseAmountsOf(calculate(discounted))).toEqual({
    total_discount: -54.16,
    result_beside_repair_net: 0,
    result_beside_repair_gross: 0,
    result_discount_net: 66.16,
    result_costs_appreciation: 0,
    result_costs_previous_damage: 0,
    result_appreciation_net: 0,
    result_costs_parts: 600,
    result_costs_labor: 322.4,
    result_costs_paint: 319.76,
    result_costs_additional: -42.16,
    result_costs_repair_net: 1200,
    result_costs_repair_tax: 97.2,
    result_costs_repair_gross: 1297.2,
    result_tax_percentage: 8.1,
    result_deductible: 500,
    result_claims_amount_net: 700,
    result_claims_amount_tax: 97.2,
    result_claims_amount_gross: 797.2,
  })
})

// 10 % of 612 is 61.20, whichever way it is taken off. A surcharge has to count as 0, not as a
// negative discount.
test.each([
  ['of a position', { discountPercentage: 10 }, {}, 61.2],
  ['by a price adjustment with a minus', {}, { SparePartFactor: { increaseDecrease: -10 } }, 61.2],
  ['by a price adjustment that adds', {}, { SparePartFactor: { increaseDecrease: 10 } }, 0],
] as const)('the case tells what was taken off %s', (_, position, rates, discount) => {
  const costs = calculate(contractWith([door('E', position)], rates))
  expect(caseAmountsOf(costs).result_discount_net).toBe(discount)
})

// The numbers 999, 1001 and 1002 are dealt out in rising order to the first, third and fifth
// place, which their lines held before. '51 01 00' and the line without a number keep the second
// and the fourth.
test('paper has the rows in the order to which they were dragged; what has no number in it stays in its place', () => {
  const named = (processName: string, workPositionNumber?: string) =>
    ({ type: 2, repairCode: 'I', time: 1, processName, workPositionNumber }) as const
  const positions = [named('a', '1002'), named('b', '51 01 00'), named('c', '1001'), named('d'), named('e', '999')]
  const { rows } = lineTable(calculate(contractWith(positions)), 'en', false)
  expect(rows.map(([name]) => name)).toEqual(['e', 'b', 'c', 'd', 'a'])
})

test('the report tells how the total came about, and what is not in it', async () => {
  const content = contentOf(discounted)
  const report = await writePdf({ language: 'en', sender: '', reference: 'BI-1', sections: [{ title: '', content }] })
  const words = (await readPdf(report)).join(' ')
  expect(words).toContain('All amounts in CHF.')
  expect(words).toContain('Front door left E 612.00 322.40')
  // Small parts are 2 % of the 600 that the discount leaves, hence 12.00 and not 12.24. Painting
  // and paint material are the 319.76 of the case, split in two.
  expect(words).toContain(
    'Parts 612.00 Parts: Discount -12.00 Small parts 2 % 12.00 Labour 322.40 Painting 234.60 Paint material 85.16 Discount -54.16 ' +
      "Repair cost without tax 1'200.00 Tax 8.1 % 97.20 Repair cost 1'297.20 Excess -500.00 After the excess 797.20 " +
      'Possible further work',
  )
  expect(words).toContain('Hinge <if bent>')
  expect(words).toContain('Codes: E = Replace, L = Paint')
})

// At ten units an hour 12.55 hours are 125.5, and either way they cost 12.55 × 124 = 1556.20.
test.each([
  ['austria', 'Stunden', '10 AW sind eine Stunde. Teil oder Arbeit Code Preis AW ', 'I 125,5 124,00 1.556,20'],
  ['standard', 'AW', 'Preis Stunden ', 'I 12,55 124,00 1.556,20'],
] as const)('the protocol tells times in the units of the screen: %s', async (profile, other, head, line) => {
  const content = contentOf(contractWith([door('I', { time: 12.55 })], {}, { profile }), 'de', true)
  const protocol = await writePdf({ language: 'de', sender: '', reference: 'W-1', sections: [{ title: '', content }] })
  const words = (await readPdf(protocol)).join(' ')
  expect(words).toContain(head)
  expect(words).toContain(line)
  // The note 'eine Stunde' gets past the search for 'Stunden' only since it is singular. In the
  // plural the Austrian row would fail.
  expect(words).not.toContain(other)
})

// 1.5 × 10 makes 15, and 20 % less is 12. The decimal comma stands beside English words because
// the format of numbers goes by the profile, not by the language. The minus in brackets is the
// longer sign, not the hyphen that amounts have.
test.each([
  [{ amount: 2 }, 'Front door left, 2 × 612,00 E 1.224,00'],
  [{ amount: 1.5, price: 10, discountPercentage: 20 }, 'Front door left, 1,5 × 10,00 (−20 %) E 12,00'],
  [{ amount: 1 }, 'Front door left E 612,00'],
])('paper tells how many pieces a price is for: %o', async (more, line) => {
  const content = contentOf(contractWith([door('E', more)]))
  const [words] = await readPdf(
    await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: '', content }] }),
  )
  expect(words).toContain(line)
})

// The share is taken from the price of the part alone: 10 % of 612.00 is 61.20, without any labour
// for the door.
test('paper tells what a deduction from the claim is taken off', async () => {
  const positions = [door('E', { nfaPercentage: 10 }), door('A')]
  const content = contentOf(contractWith(positions, { CalculationFactor: { preDamageTotal: 50 } }))
  const [words] = await readPdf(
    await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: '', content }] }),
  )
  expect(words).toContain('Deducted Front door left New-for-old deduction 612,00 10 61,20 Whole repair Previous damage')
})

test('paper says to which door a handle belongs where both get a new one', async () => {
  const [front, rear] = [5070, 6080].map((processNumber) => ({ ...door('E'), processNumber }))
  const wordsOf = async (...positions: RepairPosition[]): Promise<string> => {
    const contract = contractWith(positions)
    const job = { contract, costs: calculate(contract), language: 'de' } as PrintJob
    const sections = [calculationContent(job, false), partListContent(job)].map((content) => ({ title: '', content }))
    return (await readPdf(await writePdf({ language: 'de', sender: '', reference: '', sections }))).join(' ')
  }
  const both = await wordsOf(front!, rear!, { ...rear!, repairCode: 'L' })
  // The first three names come from the calculation, where painting the rear handle has a line,
  // too; the last two come from the list of parts, where it has none. The bracket is optional in
  // the pattern, so that a name without its door is found as well and fails the comparison.
  expect(both.match(/Türgriff links( \(.+?\))?/g)).toEqual(
    ['vorn', 'hinten', 'hinten', 'vorn', 'hinten'].map((place) => `Türgriff links (Tür ${place})`),
  )
  // Two lines for the same handle leave nothing to tell apart, so there may be no bracket on
  // either page.
  expect(await wordsOf(rear!, { ...rear!, repairCode: 'L' })).not.toContain('(')
})

test('on paper nothing is replaced or refitted by work that is for no part', async () => {
  const work = { type: 3, processNumber: 99_051, repairCode: 'A' } as const
  const content = contentOf(contractWith([door('E', { processNumber: 44_910 }), work]), 'de')
  const sections = [{ title: '', content }]
  const [words] = await readPdf(await writePdf({ language: 'de', sender: '', reference: '', sections }))
  // 'Teile' follows right after 'E = Erneuern', so the code A of the wheel alignment must not be
  // explained.
  expect(words).toContain('Achsen vermessen und einstellen 201,60 Codes: E = Erneuern Teile')
  expect(words).toContain('Frontkamera kalibrieren 153,60')
})

test('the list of parts tells repair material from a new part', async () => {
  const contract = contractWith([door('/', { manualWorkTime: 1, time: 1, price: 35 })])
  const content = partListContent({ contract, costs: calculate(contract), language: 'de' } as PrintJob)
  const sections = [{ title: '', content }]
  const [words] = await readPdf(await writePdf({ language: 'de', sender: '', reference: '', sections }))
  // The quantity comes straight after the name, so no part number may stand between them.
  expect(words).toContain('Tür vorn links (Reparaturmaterial) 1 35,00 35,00')
})

// Calculation type 1 has no wage here, so painting comes to 0. With wageInclMaterial the same type
// does have a rate, as in the test of the preview below.
test('paper names parts whose painting costs nothing, since its rate is missing', async () => {
  const content = contentOf(contractWith(newDoor, { EuroLacquerFactor: { calculationType: 1 } }))
  const [words] = await readPdf(
    await writePdf({ language: 'en', sender: '', reference: '', sections: [{ title: '', content }] }),
  )
  expect(words).toContain('Painting is not charged, since its rate is missing: Front door left')
})

// The cast lets a deduction pass without the fields that the type demands. All that counts is that
// printing does not throw; its sums need not suit the contract.
test('a result that was stored before its deductions named their sums can still be printed', () => {
  const costs = { ...calculate(discounted), deductions: [{ kind: 'preDamage', net: 50, gross: 59.5 } as Deduction] }
  expect(calculationContent({ contract: discounted, costs, language: 'en' }, false)).toBeTruthy()
})

test('the part selection gets the same total, and times in the units of the vehicle', () => {
  expect(previewOf(discounted)).toMatchObject({ stickyTotalNet: 1200, stickyTotalGross: 1297.2, dataCurrency: 'CHF' })
  expect(previewOf(contractWith(newDoor, {}, { profile: 'austria' }))).toMatchObject({
    stickyWorkTime: 26,
    stickyLacquerTime: 17,
    stickyTimeUnitsPerHour: 10,
  })
})

// 1.7 hours at 200 make 340. The plain wage has to stay 0, or the same hours would be shown twice.
test('a wage that includes the paint is shown as such', () => {
  const rates = { EuroLacquerFactor: { calculationType: 1, wageInclMaterial: 200 } }
  expect(previewOf(contractWith([door('L')], rates))).toMatchObject({
    stickyLacquerWage: 0,
    stickyLacquerWageInclMat: 340,
    stickyLacquerTimeInclMat: 1.7,
  })
})

test.each(['standard', 'italy'] as const)(
  'paper tells the discount of a part, the day of its price, and that there is none: %s',
  async (profile) => {
    const positions = [door('E', { discountPercentage: 2.5 }), door('L'), { ...door('E'), processNumber: 11140 }]
    const known = { profile, created: '2026-10-02T12:00:00Z' }
    const contract = contractWith(positions, { SparePartFactor: { priceDate: '2025-11-01' } }, known)
    const job = { contract, costs: calculate(contract), language: 'de' } as PrintJob
    const sections = [calculationContent(job, false), partListContent(job)].map((content) => ({ title: '', content }))
    const [calculation, parts] = await readPdf(await writePdf({ language: 'de', sender: '', reference: '', sections }))
    expect(calculation).toContain('Anhängekupplung Preis fehlt E 396,80')
    // 588.12 less 2.5 % is 573.42 after rounding. The coupling has labour but no price, so the sum
    // of the parts is that of the door alone.
    expect(parts).toContain(
      'Teilepreise vom 01.11.2025. Teil Teilenummer Menge Einzelpreis Preis Tür vorn links (−2,5 %) 505 101 00 1 588,12 573,42 ' +
        'Anhängekupplung Preis fehlt 511 114 00 1 Teile ohne MwSt. 573,42',
    )
  },
)
