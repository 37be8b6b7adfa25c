/*
 * Checks how the helper picks a source and which edits each of its store methods sends. Each case
 * builds an entity from a few vehicle members, calls one method and compares the recorded requests
 * as text. The last test covers the check for a missing mileage, which works on the plain data of
 * a case instead of an entity.
 */
import { expect, test } from 'vitest'
import { mileageHelperService as helper, type MileageEntity } from './mileageHelperService.ts'
import { mileagePrerequisitesMissing } from './readings.ts'
import { miles, property, testValuation } from './testing/testValuation.ts'

// Having several sources depends on which members exist, while the shown source depends on which
// one has a truthy value. In the last row three members exist, so there are several, but NaN, 0
// and null are all passed over and "read" is the fallback.
test.each([
  [{}, false, 'read'],
  [{ mileage_specified: 70 }, false, 'specified'],
  [{ mileage_specified: 70, mileage_comment: 'Odometer replaced' }, true, 'specified'],
  [{ mileage_read: '', mileage_estimated: 5000 }, true, 'estimated'],
  [{ mileage_read: 1, mileage_estimated: 5000 }, true, 'read'],
  [{ mileage_read: Number.NaN, mileage_specified: 0, mileage_estimated: null }, true, 'read'],
])('%j has several sources: %s, and shows "%s"', (vehicle, isMulti, source) => {
  const { entity } = testValuation(vehicle)
  expect([helper.isMultiSource(entity, property), helper.getSource(entity, property)]).toEqual([isMulti, source])
  // A source that the caller names wins, even where it has no mileage.
  expect(helper.getSource(entity, property, 'estimated')).toBe('estimated')
})

const reading = (source: string) => ({
  [`mileage_${source}`]: 8000,
  [`mileage_${source}_unit_code`]: 'km',
  [`mileage_${source}_unit_value`]: 'Km',
})
/**
 * The order matters, as the edits are compared as one text: unit code, unit value, then mileage,
 * just as the helper builds its entries.
 */
const set = (source: string) => `${source}_unit_code=km ${source}_unit_value=Km ${source}=8000`
const removed = (source: string) => `-${source}_unit_code -${source}_unit_value -${source}`

// Each text in the last column is one request, with its edits joined by spaces and a minus before
// a removed member. An empty list means that nothing was sent. For "a source among several", the
// null under specified is enough for that, because an existing member counts even when empty. For
// "the unit of one source", estimated has no mileage, so its removal goes along with the new unit.
test.each<[string, Record<string, unknown>, (entity: MileageEntity) => Promise<unknown>, string[]]>([
  ['a mileage', reading('read'), (entity) => helper.storeMileage(entity, property, 5000), ['read=5000']],
  ['0', reading('read'), (entity) => helper.storeMileage(entity, property, 0, 'specified'), ['-specified']],
  ['an emptied comment', {}, (entity) => helper.storeComment(entity, property, ''), ['comment=']],
  [
    'the unit of one source',
    reading('read'),
    (entity) => helper.storeUnit(entity, property, miles, 'estimated'),
    ['estimated_unit_code=mi estimated_unit_value=miles -estimated'],
  ],
  [
    'a unit without a source',
    reading('specified'),
    (entity) => helper.storeUnit(entity, property, miles),
    [`${removed('read')} specified_unit_code=mi specified_unit_value=miles specified=8000 ${removed('estimated')}`],
  ],
  [
    'another source for the read mileage',
    reading('read'),
    (entity) => helper.storeSource(entity, property, 'estimated'),
    [`-read -specified ${set('estimated')}`],
  ],
  [
    'another source for the stated mileage',
    reading('specified'),
    (entity) => helper.storeSource(entity, property, 'read'),
    [`${set('read')} -specified -estimated`],
  ],
  [
    'a source among several',
    { ...reading('read'), mileage_specified: null },
    (entity) => helper.storeSource(entity, property, 'estimated'),
    [],
  ],
  [
    'the read mileage for all',
    { ...reading('read'), mileage_estimated: 3 },
    (entity) => helper.copyReadMileageAndUnitToAll(entity, property),
    [`${set('read')} ${set('specified')} ${set('estimated')}`],
  ],
])('storing %s', async (_what, vehicle, store, sent) => {
  const { entity, requests } = testValuation(vehicle)
  await store(entity)
  expect(requests.map((edits) => edits.join(' '))).toEqual(sent)
})

// Values are turned into numbers first: "0", the empty text and null all give 0, which is no
// reading, while "12" gives 12.
test.each([
  [{ vehicle_mileage_read: '0', vehicle_mileage_specified: '', vehicle_mileage_estimated: null }, true],
  [{ vehicle_mileage_estimated: '12' }, false],
])('a case with %j lacks its mileage: %s', (vehicle_data, isMissing) => {
  expect(mileagePrerequisitesMissing({ vehicle_data })).toBe(isMissing)
})
