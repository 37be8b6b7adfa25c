/*
 * These tests check which document types a valuation orders and how a generation runs on fake time
 * until it ends by itself or is stopped. The helper `start` sets a real valuation on a stubbed
 * service that logs each request, so the tests judge by the order of the requests and by the calls
 * to the listener.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Case } from '../../entities/case.ts'
import { CaseValuation, type ValuationNeeds } from '../caseValuation.ts'
import { valuationOf } from '../testing/valuationOf.ts'
import { generateDocuments, requestingDocs } from './documentGeneration.ts'

beforeEach(() => {
  // The pause between two tries is five seconds, which the tests skip by moving the clock.
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['ZAV', 'EXPERTISE', ['PROTOCOL', 'EXPERTISE']],
  ['ZAV', 'PROTOCOL', ['PROTOCOL']],
  ['ZAV', undefined, ['PROTOCOL']],
  ['ZAV_BAFA', 'EXPERTISE', ['BAFA']],
])('%s with %s orders %j', (product, document_type, types) => {
  expect(requestingDocs(valuationOf({ product, document_type }))).toEqual(types)
})

/** The protocol is ready at once; the expertise is answered as given. */
function start(expertise: (create: boolean) => string | object) {
  // Gathers the requests in the order in which they are made, with "create" for an order and
  // "refresh" for a later question.
  const asked: string[] = []
  async function getValuationDocumentOfType(_id: string, type: string, create: boolean) {
    asked.push(`${create ? 'create' : 'refresh'} ${type}`)
    const state = type === 'protocol' ? 'READY' : expertise(create)
    return typeof state === 'object'
      ? state
      : { content: { files: [{ id: type, category: type.toUpperCase(), state }] } }
  }
  const valuation = CaseValuation.create(
    { valuationService: { getValuationDocumentOfType } } as unknown as ValuationNeeds,
    { getId: () => 'case' } as Case,
    { valuation: { product: 'ZAV', document_type: 'EXPERTISE' } },
  )
  const listener = { onRefusal: vi.fn(), onFailure: vi.fn(), onEnd: vi.fn() }
  return { asked, listener, generation: generateDocuments(valuation, true, listener) }
}
const fail = (): never => {
  throw new Error('No answer')
}

test.each<[string, (create: boolean) => string | object, refreshes: number, refusals: number, failures: number]>([
  ['ready at once', () => 'READY', 0, 0, 0],
  ['ready at the second try', (create) => (create ? 'PENDING' : 'READY'), 1, 0, 0],
  ['pending for good', () => 'PENDING', 5, 0, 0],
  ['refused', () => ({ status: 'FAIL' }), 0, 1, 0],
  ['not ordered for lack of an answer', fail, 0, 0, 1],
  ['not refreshed for lack of an answer', (create) => (create ? 'PENDING' : fail()), 1, 0, 0],
])('a document that is %s', async (_, expertise, refreshes, refusals, failures) => {
  const { asked, listener } = start(expertise)
  // One millisecond short of the pause, so only the first try can have asked.
  await vi.advanceTimersByTimeAsync(4999)
  expect(asked).toEqual(['create protocol', 'create expertise'])
  // Six tries at most take well under a minute. The first one orders, so a document that stays
  // pending is refreshed five times.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked.slice(2)).toEqual(Array.from({ length: refreshes }, () => 'refresh expertise'))
  const { onRefusal, onFailure, onEnd } = listener
  // The end is told once in each case, also after a refusal or a failure.
  expect([onRefusal, onFailure, onEnd].map(({ mock }) => mock.calls.length)).toEqual([refusals, failures, 1])
})

test('a stopped generation asks no more', async () => {
  const { asked, generation } = start(() => 'PENDING')
  await generation.begun
  generation.stop()
  await vi.advanceTimersByTimeAsync(60_000)
  // Both requests belong to the first try, which was over before the stop.
  expect(asked).toHaveLength(2)
})
