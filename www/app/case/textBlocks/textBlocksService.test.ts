/*
 * Checks the parts of the text blocks service that work without the server: the change between the
 * stored and the edited form of a block, the sentence made from a rule, the search, and the field
 * settings for the editor. One service serves all the tests; it gets request operations without
 * entries and a fixed date text, so results depend neither on a server nor on the time zone. Each
 * test builds its own input and compares what comes back, or what was written into the objects
 * passed in.
 */
import { expect, test, vi } from 'vitest'
import type { FieldSettings } from '../../../richText/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { testTranslation } from '../../testing/platform.ts'
import type { Condition } from './rules.ts'
import { createTextBlocksService } from './textBlocksService.ts'

const { t } = testTranslation('en').global
/**
 * The date text is the same whatever date is passed in, so an expected "01/02/2026" shows that a
 * value was treated as a date, not which date it was.
 */
const service = createTextBlocksService(new ServerRequests({}), {
  getLanguage: () => 'en',
  translate: (key) => t(key!),
  qvDate: () => '01/02/2026',
})
/**
 * The data type doubles as the field's name, which is why the expected sentences speak of
 * TIMESTAMP and BOOLEAN.
 */
const condition = (datatype: string, comparison_value: unknown): Condition => ({
  field: { name: datatype, datatype },
  comparison_operator: 'EQUAL',
  condition_connector: 'AND',
  comparison_value,
})

test('a block goes into the editing form and back; the sentence follows only then', () => {
  const conditions = [condition('TIMESTAMP', '2026-02-01T12:00:00+01:00'), condition('BOOLEAN', '')]
  const stored = { group: 'Hail', group_code: 4, type: 'Damage', type_code: 'D', rule: { conditions } }
  // Stored form to edited form: the flat group and group_code become one object under group, and
  // type and type_code become code and value under type.
  const edited = service.formatTextBlockObjectReverse(service.formatTextBlockObject(stored, false))
  expect(edited).toMatchObject({ group: { group: 'Hail', group_code: 4 }, type: { code: 'D', value: 'Damage' } })

  // The form keeps its choices in condition and rule, beside the stored condition_connector and
  // comparison_value. The sentence reads the stored pair, so it still says "and" and "false" until
  // formatTextBlockObject has carried the choices over. A connector stands before its own
  // condition: changing the second one turns the "and" between the two into "or".
  Object.assign(edited.rule!.conditions![1]!, { condition: service.condition_connectors[0], rule: true })
  const start = 'If TIMESTAMP is equal to "01/02/2026"'
  expect(service.formatRuleHumanReadable(edited.rule)).toBe(`${start} and BOOLEAN is equal to "false"`)
  const sent = service.formatTextBlockObject(edited, true)
  expect(service.formatRuleHumanReadable(sent.rule)).toBe(`${start} or BOOLEAN is equal to "true"`)
  expect(sent).toMatchObject({ group: 'Hail', type: 'Damage', type_code: 'D' })
  // Times are sent in UTC: 12:00 at +01:00 becomes 11:00Z.
  expect(JSON.stringify(sent)).toContain('"comparison_value":"2026-02-01T11:00:00.000Z"')
  // The edits above must have reached a copy; the conditions passed in at the start keep their
  // values.
  expect(conditions[1]).toEqual(condition('BOOLEAN', ''))
})

// The group's own code competes with the outer group_code, 9: 0 and -2 are sent as they are, while
// -5 gives way to the 9.
test.each([
  [0, 0],
  [-2, -2],
  [-5, 9],
])('the group code %i is sent as %i', (group_code, sent) => {
  const block = { group: { group: 'G', group_code }, group_code: 9, type: { code: 'D' } }
  // With the third argument true, type stays an object instead of being split into type and
  // type_code. No rule is added here either, whereas the next test gets an empty one when the
  // second argument is false.
  expect(service.formatTextBlockObject(block, true, true)).toEqual({
    group: 'G',
    group_code: sent,
    type: { code: 'D' },
  })
})

test('incomplete rules lose nothing and stop nobody', () => {
  expect(service.formatTextBlockObject({}, false)).toEqual({ rule: { conditions: [] } })
  expect(service.formatRuleHumanReadable({ conditions: [] })).toBe(false)
  // The first condition has no field, no connector and an operator without a translation, so LIKE
  // appears as it stands. The second has a value that is no date and is shown as typed, not
  // through qvDate.
  const conditions = [{ comparison_operator: 'LIKE', comparison_value: 'x' }, condition('TIMESTAMP', 'soon')]
  const { rule } = service.formatTextBlockObject({ rule: { conditions } }, true)
  expect(service.formatRuleHumanReadable(rule)).toBe('If is LIKE "x" and TIMESTAMP is equal to "soon"')
})

// True means hidden. Case is ignored, so HAIL finds "Hail (roof)". A term is tried as a regular
// expression: ^\S+$ finds "front" but not the title with a space. "(r" is no valid expression and
// is looked for literally.
test.each([
  ['', { a: false, b: false, c: true }, false],
  ['HAIL', { a: false, b: true, c: true }, false],
  ['^\\S+$', { a: true, b: false, c: true }, false],
  ['(r', { a: false, b: true, c: true }, false],
  ['snow', { a: true, b: true, c: true }, true],
])('the search for %j hides the others', (term, blocks, group) => {
  // The filter returns its results by writing into these two objects, keyed by the ids of groups
  // and blocks.
  const [filterGroup, filterBlock] = [{}, {}]
  // Block c has neither title nor key and is hidden in all five cases, as is group 2, which has no
  // entries. Group 1 is hidden only when its three blocks are, as for "snow".
  const entries = [{ id: 'a', title: 'Hail (roof)' }, { id: 'b', key: 'front' }, { id: 'c' }]
  service.filter([{ id: 1, entries }, { id: 2 }], term, filterGroup, filterBlock)
  expect([filterBlock, filterGroup]).toEqual([blocks, { 1: group, 2: true }])
})

test('the fields are arranged for the editor; a later category wins a shared name', () => {
  // Silences the warnings and counts them for the last check.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const settings: Record<string, FieldSettings> = {}
  const field = { name: 'N', xpath: 'p', datatype: 'TEXT', depending_on: 'A', detail_filter: 'B' }
  service.formatTranslatedTextBlockDataForCKEditor(settings, 'widget', [
    { name: 'One', group_translation_key: 'K', group_name_translations: ['One', 'Both'], fields: [field] },
    { name: 'Two', group_translation_key: 'L', group_name_translations: ['Both'] },
  ])
  // The mapping runs both ways in one object: key to category name, and translated name to key.
  // "Both" belongs to K and L and ends up with L, the later one. A category without fields still
  // gets an empty list, and xpaths joins group key and field name with an underscore.
  expect(settings.widget).toMatchObject({
    group_translation_to_key_mappings: { K: 'One', One: 'K', L: 'Two', Both: 'L' },
    fields: { K: [['N']], L: [] },
    xpaths: { K_N: 'p' },
    fieldsResizable: { K: { N: false } },
    dataformats: { K: { N: '' } },
    detailfilter: { K: { N: 'A' } },
    dependingon: { K: { N: 'B' } },
  })
  expect(warn).toHaveBeenCalledTimes(2)
})
