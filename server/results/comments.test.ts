/*
 * Checks that a comment naming the replacement value is doubted once another amount stands beside
 * it, and no longer once that amount returns or the comment is rewritten. The steps edit one
 * record in turn, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import { fillWithSamples } from '../samples.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { Store } from '../store.ts'
import { doubtsAboutResults } from './doubts.ts'
import { followResults } from './follow.ts'

let store: Store
beforeEach(() => {
  store = new Store(':memory:')
  fillWithSamples(store)
  return () => store.close()
})

test.each([
  ['with tax', { replacement_value_gross: 25_900 }, 'Three offers, on average 25.900 €', true],
  ['without tax', { replacement_value_net: 17_300 }, 'Dealers ask 17 300,- without tax', true],
  ['in no way', { replacement_value_gross: 25_900 }, 'Dealers ask more than the 24.450 € of the catalogue', false],
])('a comment that names the replacement value %s is out of date beside another', (_, own, text, isOld) => {
  const record = store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  const told = (edit: Record<string, unknown>) => {
    // The edit changes the record in place, so only a deep copy still holds the former amounts.
    const before = structuredClone(record)
    Object.assign(record.result.valuation, edit)
    followResults(store, record, before)
    return doubtsAboutResults(store, record).some(({ amounts }) => amounts.includes('replacement_value_text'))
  }
  // Read before the first edit overwrites it.
  const found = { replacement_value_gross: record.result.valuation.replacement_value_gross }
  expect([told(own), told({ replacement_value_text: text })]).toEqual([false, false])
  expect(told(found)).toBe(isOld)
  expect(told(own)).toBe(false)
  // Makes the comment out of date again, so that only its new text can end the doubt.
  told(found)
  expect(told({ replacement_value_text: 'As in the catalogue' })).toBe(false)
})
