/*
 * Checks that container keys and values are encoded exactly once, ready-made texts not again, and
 * that a null mileage leaves its field empty.
 */
import { expect, test } from 'vitest'
import { renderEditRelevantData } from './editEvalRelevantData.ts'

test('encodes the values once, and leaves the encoded texts as they are', () => {
  const html = String(renderEditRelevantData(() => 'A &amp; B', null, [{ key: '"', value: '<b>' }]))
  expect(html).toContain('<option value="-">A &amp; B</option><option value="&quot;">&lt;b&gt;</option>')
  expect(html).toMatch(/id="txtMileage"[^>]* value=""/)
})
