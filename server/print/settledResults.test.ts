import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { cents } from '../calculation/money.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { isBeforeExcess, selectedContract } from '../results/amounts.ts'
import { followResults } from '../results/follow.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { paidIn } from './settledResults.ts'

let server: RunningServer
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

test('an excess that the results name is off a claim that somebody has only rounded, and not off one that was agreed', () => {
  const { store } = server.world
  const cases = store.collection<CaseRecord>('case')
  const id = sampleCaseId(1)
  const contract = () => selectedContract(store, cases.get(id)!)!
  const enter = (change: (record: CaseRecord) => unknown) =>
    cases.update(id, (record) => {
      const before = structuredClone(record)
      change(record)
      followResults(store, record, before)
    })
  changeContract(store, contract().id, ({ insurance }) => {
    Object.assign(insurance, { coverType: '2', deductible: undefined })
  })
  recalculateContract(store, contract().id)
  enter(({ result }) => Object.assign(result.vehicle, { deductible_fullcoverage: 300 }))
  const { gross } = contract().result!
  expect(paidIn(store, contract())).toBe(cents(gross - 300))

  enter((record) => (record.calculation_values_source = 'MANUAL'))
  const fiveCentimes = cents(Math.round(gross * 20 + 1) / 20)
  for (const [claim, isBefore] of [
    [fiveCentimes, true],
    [Math.floor(gross), true],
    [Math.floor(gross) - 200, false],
  ] as const) {
    enter(({ result }) => (result.calculation.claims_amount_gross = claim))
    expect(paidIn(store, contract()), `${claim} of ${gross}`).toBe(isBefore ? cents(claim - 300) : claim)
    expect(isBeforeExcess(store, cases.get(id)!), `${claim} of ${gross}`).toBe(isBefore)
  }
})
