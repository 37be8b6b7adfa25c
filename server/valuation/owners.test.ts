/*
 * Runs a real server and checks which number of owners a valuation goes by: the one entered for
 * it, or the one following from the previous owners in the vehicle data. The steps of a case build
 * on each other, so their order matters.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { ValuationRecord } from '../../www/app/valuation/types.ts'
import { startServer, type RunningServer } from '../app.ts'
import { edits, sampleCase } from '../testing/sampleCase.ts'
import { readyToValue } from './testing/readyToValue.ts'

let server: RunningServer
const { cases, edit, id, request } = sampleCase(() => server)
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())
beforeEach(() => {
  cases().update(id, (record) => {
    Object.assign(readyToValue(record).vehicle_data, { vehicle_count_owner: null, vehicle_count_previous_owner: null })
  })
})

const enter = (members: object): unknown => request('caseValuation', 'PATCH', { body: edits(members) })
const findPrevious = (owners: number | string | null): unknown =>
  edit({ 'vehicle_data/vehicle_count_previous_owner': owners })

/**
 * Values the case on each call. Two owners give [2, true], as they lower the price; a single one
 * gives [1, false].
 */
function counted(): unknown {
  const { content } = request<{ content: ValuationRecord }>('caseValuation', 'GET', { query: { valuate: 'true' } })
  const { count_owner, count_owner_unknown } = content.vehicle as Record<string, unknown>
  return [count_owner_unknown ? 'unknown' : count_owner, content.valuation.results!.owner_correction_gross < 0]
}

test.each<[object, unknown]>([
  [{ 'vehicle/count_owner': 2 }, [2, true]],
  [{ 'vehicle/count_owner_unknown': true }, ['unknown', true]],
])('%j holds until somebody learns of the previous owners, and then only beside these', (entry, held) => {
  enter(entry)
  expect(counted()).toEqual(held)
  findPrevious('2+')
  expect(counted(), 'no number').toEqual(held)
  findPrevious(0)
  expect(counted()).toEqual([1, false])
  // The entry was only passed over, not erased, so it counts again.
  findPrevious(null)
  expect(counted()).toEqual(held)
  findPrevious(0)
  // Entered after the finding, the same values now win over it.
  enter(entry)
  expect(counted()).toEqual(held)
})
