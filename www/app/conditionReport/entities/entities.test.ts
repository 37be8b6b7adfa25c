/*
 * Builds report entities from a small plain record and checks what they derive from it: nested
 * collections, translated texts and documents grouped by language. The tests that need a record
 * take a fresh one from a factory, so a change made through one report cannot leak into another
 * test.
 */
import { expect, test } from 'vitest'
import type { ReportRecord } from '../types.ts'
import { CaseStateAssessment } from './caseStateAssessment.ts'

/**
 * A second call yields an untouched twin to compare the used record with. The gaps count too: one
 * item has no `data` and one process definition no `items`, and both must still become usable
 * entities.
 */
const record = (): Partial<ReportRecord> => ({
  locale_default_key: 'de_DE',
  locales: [{ key: 'de_DE', selected: true }, { key: 'en_GB' }, { key: 'fr_FR', template_code: 'EXTERNALLY_PROVIDED' }],
  documents: [{ locale_key: 'de_DE' }, { locale_key: 'en_GB' }, { locale_key: 'de_DE' }],
  process_definitions: [
    {
      items: [
        {
          sort_order: 7,
          data: {
            _translated: { comment: { t9n: { de_DE: 'Delle' } } },
            textblocks: [{ _translated: { content: { t9n: { de_DE: 'Rost', en_GB: 'rust' } } } }],
          },
        },
        { mandatory: true },
      ],
    },
    {},
  ],
})

test('positions and text blocks get all languages of the report, and the record keeps its plain lists', () => {
  const given = record()
  const report = new CaseStateAssessment(given)
  const [first, second] = report.data.process_definitions.items.map(({ data }) => data.items)
  // Both values stand beside `data` in the record's items and end up inside the position's own
  // data. A missing `mandatory` becomes false, a missing `sort_order` stays undefined.
  expect(first!.map(({ data }) => [data.mandatory, data.sort_order])).toEqual([
    [false, 7],
    [true, undefined],
  ])
  expect(second).toEqual([])
  expect(first![0]!.getAvailableLanguages().getCount()).toBe(3)
  expect(first![0]!.getTextBlocks()!.items[0]!.getProperty('content')).toBe('Rost')
  // Only fr_FR has a template code, and it is not selected: one such language is enough.
  expect(report.hasTemplateFromExternalWorkflow()).toBe(true)
  expect(given).toEqual(record())

  // `first` was read before this call, so the new default must reach text blocks that already
  // exist.
  report.setLanguages(given.locales, 'en_GB')
  expect(first![0]!.getTextBlocks()!.items[0]!.getProperty('content')).toBe('rust')
})

test('a text is appended only in the languages that have one', () => {
  const position = new CaseStateAssessment(record()).data.process_definitions.items[0]!.data.items[0]!
  // German already has "Delle" and gets ", Rost"; English had nothing and gets no separator. The
  // empty French text is skipped, and Italian is no language of this report.
  position.appendToComment({ de_DE: 'Rost', en_GB: 'rust', fr_FR: '', it_IT: 'ruggine' })
  expect(position.getPatchValueForProperty('comment')).toEqual({ t9n: { de_DE: 'Delle, Rost', en_GB: 'rust' } })
})

test('documents are grouped by language; an empty list replaces them, none regroups them', () => {
  const report = new CaseStateAssessment(record())
  report.documents = null
  // Without an argument the groups are built again from the record's own list, so the null above
  // does not last.
  report.setDocuments()
  expect(report.documents).toMatchObject({ de_DE: { length: 2 }, en_GB: { length: 1 } })
  report.setDocuments([])
  expect([report.documents, report.data.documents]).toEqual([{}, []])
})

test('a report without a record has no product variant, not even the empty one', () => {
  const report = new CaseStateAssessment()
  expect(report.getValuation().hasProductVariant('')).toBe(false)
  expect(report.getDefaultLanguage()).toBe(false)
})
