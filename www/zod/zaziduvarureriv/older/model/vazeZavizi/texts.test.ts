/*
 * Checks which of three offered services a search finds, by the switches for name, description and
 * key word.
 */
import { expect, test } from 'vitest'
import { searchService } from './texts.ts'

const offered = [
  { id: 1, name: 'Bremsen' },
  { id: 2, name: 'Inspektion', translationsAsMap: { de_DE: { DESCRIPTION: { value: 'Mit BREMStest' } } } },
  { id: 3, name: 'Beläge', translationsAsMap: { de_DE: { NAME_SYNONYM: { value: 'bremsklötze' } } } },
].map((service) => ({ service, dvns: [] }))

// Service 3 is found by its synonym alone, since its name lacks the text. An empty text finds even
// services without a description.
test.each<[[boolean, boolean, boolean, string], number[]]>([
  [
    [false, false, false, 'BREMS'],
    [1, 2, 3],
  ],
  [[true, false, false, 'brems'], [1]],
  [
    [false, true, true, 'brems'],
    [2, 3],
  ],
  [
    [false, true, false, ''],
    [1, 2, 3],
  ],
])('the search %j finds %j', (search, ids) => {
  expect(searchService(offered, ...search).map(({ service }) => service.id)).toEqual(ids)
})
