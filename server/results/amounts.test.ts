/*
 * Checks how the excess in a case's results and the one in its calculation are kept in step. The
 * first tests only read: which excess of the results is due, and whether it differs from that of
 * the calculation. The later ones call followExcess with the insurance before and after a change
 * and look at what became of the record, which is changed in place. Each test starts from a new
 * record, so none depends on another.
 */
import { expect, test } from 'vitest'
import { calculate } from '../calculation/calculate.ts'
import { contractWith } from '../calculation/testing/testContract.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { newCaseRecord } from '../samples/caseRecord.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { excessOfResults, followExcess, otherExcessOfResults } from './amounts.ts'

/**
 * Two different amounts, so that a result shows which of them was chosen. In the table, cover '2'
 * leads to the 500 and cover '1' to the 150. Without a stated cover, neither is chosen while both
 * are named, but a single one is.
 */
const both = { deductible_fullcoverage: 500, deductible_partialcoverage: 150 }

test.each<[ProfileName, cover: string | undefined, named: object, due: object | undefined, other: number | undefined]>([
  ['standard', '2', both, { amount: 500 }, 500],
  ['standard', '1', both, { amount: 150 }, undefined],
  ['standard', undefined, both, undefined, undefined],
  ['standard', undefined, { deductible_partialcoverage: 300 }, { amount: 300 }, 300],
  ['standard', '0', both, undefined, undefined],
  // Liability can have an excess there, but that is neither of these.
  ['poland', '0', both, undefined, undefined],
  ['poland', '0', { ...both, deductible_percentage: 10 }, { percent: 10 }, undefined],
])(
  'of the excesses in the results, only that of the kind of cover is due, or is another one than 150 in the calculation: %s, %s, %o',
  (profile, coverType, named, due, other) => {
    const record = newCaseRecord('case', { id: 'client' })
    Object.assign(record.result.vehicle, named)
    // Called without an argument, it stands for a calculation that has no excess.
    const insuredWith = (deductible?: Insurance['deductible']) => ({ profile, insurance: { coverType, deductible } })
    expect(excessOfResults(record, insuredWith())).toEqual(due)
    // An amount of 0 in the calculation counts as none, and must not hide what the results name.
    expect(excessOfResults(record, insuredWith({ amount: 0 })), 'entered since the calculation had none').toEqual(due)
    // Nothing is reported if both agree: with cover '1' the results name 150, just as the
    // calculation does, so there is no other one.
    expect(otherExcessOfResults(record, insuredWith({ amount: 150 }))).toBe(other)
  },
)

test.each<[before: Insurance['deductible'], after: Insurance['deductible'], named: object]>([
  [{ amount: 500 }, { amount: 300 }, { deductible_fullcoverage: 300, deductible_percentage: 10 }],
  [{ percent: 10 }, { percent: 5 }, { deductible_fullcoverage: 500, deductible_percentage: 5 }],
  [{ percent: 10 }, undefined, { deductible_fullcoverage: 500, deductible_percentage: null }],
  [{ percent: 7 }, { percent: 5 }, { deductible_fullcoverage: 500, deductible_percentage: 10 }],
  // None after all, although the page still says that there is one.
  [{ amount: 500 }, { amount: 0 }, { deductible_fullcoverage: null, deductible_percentage: 10 }],
  // Only the results had one.
  [undefined, { amount: 0 }, { deductible_fullcoverage: null, deductible_percentage: null }],
  [undefined, { amount: 300 }, { deductible_fullcoverage: 500, deductible_percentage: 10 }],
  // There is one, and nobody has said there how much.
  [undefined, {}, { deductible_fullcoverage: 500, deductible_percentage: 10 }],
])('the results follow the excess of a calculation from %o to %o where they name the same', (before, after, named) => {
  // Each row starts from 500 and 10 percent. A value follows only if it equalled the calculation's
  // former one: from 500 to 300 the amount changes and the percentage stays, but from 7 to 5
  // percent the 10 stays, as it never was that 7.
  const record = newCaseRecord('case', { id: 'client' })
  Object.assign(record.result.vehicle, { deductible_fullcoverage: 500, deductible_percentage: 10 })
  const insuredWith = (deductible: Insurance['deductible']) => ({
    profile: 'standard' as const,
    insurance: { coverType: '2', deductible },
  })
  followExcess(record, insuredWith(before), insuredWith(after))
  expect(record.result.vehicle).toMatchObject(named)
})

test('who says on the web which cover there is, and that its excess is 0, means the one that only the results name', () => {
  const record = newCaseRecord('case', { id: 'client' })
  record.result.vehicle.deductible_fullcoverage = 500
  // Before the change there is neither a cover nor an excess in the calculation, so the 500 is
  // known from the results alone. Stating cover and 0 together clears it.
  const [before, after] = [{}, { coverType: '2', deductible: { amount: 0 } }]
  followExcess(record, { profile: 'standard', insurance: before }, { profile: 'standard', insurance: after })
  expect(record.result.vehicle.deductible_fullcoverage).toBeNull()
})

test('the least that is paid beside a share of the repair cost stays as it is when that grows', () => {
  const record = newCaseRecord('case', { id: 'client' })
  Object.assign(record.result.vehicle, { deductible_fullcoverage: 300, deductible_percentage: 10 })
  // Builds a calculation whose excess is a tenth of the repair cost, but at least the given
  // amount. For 2000 that is 300, as a tenth would be just 200, and for 5000 it is 500.
  const insuredFor = (gross: number, amount = 300) => {
    const excess = Math.max(amount, gross / 10)
    const claim = { net: 0, tax: 0, gross: gross - excess }
    const result = { ...calculate(contractWith([])), deductible: excess, claim }
    return { profile: 'spain' as const, insurance: { coverType: '2', deductible: { amount, percent: 10 } }, result }
  }
  // The excess due grows from 300 to 500 here, though the agreed minimum is the same. The 300 in
  // the results is that minimum and must not turn into 500.
  followExcess(record, insuredFor(2000), insuredFor(5000))
  expect(record.result.vehicle).toMatchObject({ deductible_fullcoverage: 300, deductible_percentage: 10 })
  // Now the reverse: 500 is due both times, because a tenth of 5000 exceeds 450, yet the minimum
  // itself was changed and the results have to follow it.
  followExcess(record, insuredFor(5000), insuredFor(5000, 450))
  expect(record.result.vehicle).toMatchObject({ deductible_fullcoverage: 450, deductible_percentage: 10 })
})

test.each<[now: Insurance['deductible'], named: number | null]>([
  [undefined, null],
  [{ percent: 15 }, 600],
  [{ amount: 450 }, 450],
])(
  'who has written a share of the repair cost into the results as an amount has it follow a corrected one: %o',
  (now, named) => {
    const record = newCaseRecord('case', { id: 'client' })
    // This is 10 percent of a repair cost of 4000, written down as a fixed amount.
    record.result.vehicle.deductible_fullcoverage = 400
    // The claim is what remains after a tenth is taken off, such as 3600 of 4000, so claim and
    // excess add up to the repair cost. The result has this tenth whichever share is passed in.
    const insuredWith = (deductible: Insurance['deductible'], gross = 4000) => ({
      profile: 'spain' as const,
      insurance: { coverType: '2', deductible },
      result: { ...calculate(contractWith([])), deductible: gross / 10, claim: { net: 0, tax: 0, gross: gross * 0.9 } },
    })
    const [share, other] = [insuredWith({ percent: 10 }), insuredWith({ percent: 10 }, 3000)]
    // A share of 10 percent comes to 400 for a cost of 4000, which matches the results. For 3000
    // it comes to 300, so the 400 is reported as another one.
    expect([share, other].map((insured) => otherExcessOfResults(record, insured))).toEqual([undefined, 400])
    // The 400 counts as the former share and is replaced: by 600 for 15 percent of 4000, by a
    // fixed 450 as it is, and by null if there is no excess any more.
    followExcess(record, share, insuredWith(now))
    expect(record.result.vehicle.deductible_fullcoverage).toBe(named)
  },
)
