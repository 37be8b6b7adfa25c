/*
 * Checks the sentence about changes in value in printed valuation documents. A case from a started
 * server gets its entries first and is valued afterwards, since the document arranges stored
 * results. The finished document is searched as JSON text, wherever the sentence stands in it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { sampleCase } from '../testing/sampleCase.ts'
import { readyToValue } from '../valuation/testing/readyToValue.ts'
import { valuate } from '../valuation/valuate.ts'
import { valuationDocument } from './valuation.ts'

let server: RunningServer
const { stored } = sampleCase(() => server)
beforeAll(async () => void (server = await startServer()))
afterAll(() => server.close())

test.each([
  ['DOCUMENT', {}, true],
  ['ESTIMATION_CERTIFICATE', {}, true],
  ['DOCUMENT', { values_source: 'ASSESSOR', sales_price_other_gross: 9000 }, false],
])('a %s, with %j, says what else has lowered the value: %s', (category, entries, isTold) => {
  const record = readyToValue(stored())
  const lines = [
    { description: 'Damp at the rear', gross: 2500 },
    { description: 'No leak test', gross: 300 },
  ]
  // The two lines add up to 2500 + 300 = 2800. The entries of the last row set the assessor's own
  // price, for which the sentence is left out.
  Object.assign(record.valuation, { decrease_in_details: lines, ...entries })
  record.valuation.results = valuate(record)
  const printed = JSON.stringify(valuationDocument({ world: server.world, record, language: 'en' }, category))
  expect(printed.includes('2.800,00 EUR gross, counted above: Damp at the rear, No leak test')).toBe(isTold)
  expect(printed).not.toContain('Increase in value')
})
