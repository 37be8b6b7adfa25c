/*
 * These tests run the settings, office and widget services against a server that answers from
 * memory and records what it was asked. A test either prepares an answer by resource and checks
 * the result, or calls the service and reads the recorded requests. Language and variant are
 * passed in by the tests, so no real translations or device settings take part. Services are built
 * anew within the tests, which keeps recorded requests and stored settings from reaching the next
 * one.
 */
import { expect, test } from 'vitest'
import { AppVariantService } from '../shell/clientSettings.ts'
import { OfficeService } from './officeService.ts'
import { SettingsService } from './settingsService.ts'
import { createTestSession, FakeServer } from './testing/testSession.ts'
import { UserWidgetService } from './userWidgetService.ts'

/**
 * The locale lives in a variable that `getLocale` reads at each call. `setLocale` can therefore
 * change the language after the service was built, which is what tells a locale read at the start
 * from one read per request.
 */
function createSettings(variant = 'zav') {
  const server = new FakeServer({})
  let locale = 'de_DE'
  // `translate` returns its key in angle brackets, so an expected text shows which key was asked
  // for and does not depend on the wording.
  const settings = new SettingsService({
    server,
    i18nService: { getLocale: () => locale, translate: (key) => `<${key}>` },
    appVariantService: new AppVariantService(variant),
    config: { vehicleEditBoxes: 'a,b', valuationEditBoxes: 'c' },
  })
  return { server, settings, setLocale: (next: string) => (locale = next) }
}

test('several lists follow the language, single ones stay in that of the start', async () => {
  const { server, settings, setLocale } = createSettings()
  // The constructor has already kept 'de_DE' by now. From here on `comboList` sends 'en_DE', while
  // `view` still sends the kept 'de_DE'.
  setLocale('en_DE')
  await settings.comboList('mileage_unit,mileage_source')
  await settings.view(settings.CLAIM_TYPES)
  expect(server.requests.map(({ resource, parameters }) => [resource, parameters])).toEqual([
    ['multisettings', { sections: 'mileage_unit,mileage_source', locale: 'en_DE' }],
    ['settings', { id: 'claim_types', locale: 'de_DE' }],
  ])
})

test('all lists at once, for work without a connection', async () => {
  const { server, settings } = createSettings()
  // The answer is found by resource alone, so all three requests of `getAll` receive this same
  // object. It holds no `vehicleEditBoxes`, so the vehicle lists fall back to `settingsDataMap`
  // with x; `valuationEditBoxes` is there and wins with y.
  server.answers.multisettings = { settingsDataMap: { x: [] }, valuationEditBoxes: { y: [] } }
  expect(await settings.getAll()).toEqual({
    options: { settingsDataMap: { x: [] }, vehicleEditBoxes: { x: [] }, valuationEditBoxes: { y: [] } },
  })
  // The requests are recorded in the order in which `getAll` starts them: the general lists first,
  // then the two groups from the config.
  const [general, ...others] = server.requests.map(({ parameters }) => String(parameters.sections))
  expect(general).toMatch(/^fuel_type,claim_types,assessors_for_client,.*,case_identifiers,insign_languages$/)
  // The pattern above names only the first three and the last two ids; the count notices one added
  // or dropped in between.
  expect(general!.split(',')).toHaveLength(18)
  expect(others).toEqual(['a,b', 'c'])
})

test.each([
  ['1', 1],
  [1, 1],
  ['x', false],
  ['7', false],
])('position of the option with the code %s', (code, index) => {
  // Codes are compared as whole numbers and the last match wins: '1' and 1 both fit the first two
  // options, which gives 1 and not 0. 'x' parses to NaN, which equals nothing, so it is not found
  // although an option has that very code.
  expect(createSettings().settings.getComboIndexByCode([{ code: '1' }, { code: 1 }, { code: 'x' }], code)).toBe(index)
})

test('the tyre lists are new objects at each call', () => {
  const { settings } = createSettings()
  const { tires } = settings.getFESettings().case.vehicleEdit
  expect(tires.vehicle_state_tires.map(({ code }) => code)).toEqual([
    '',
    'roadworthy',
    'not_roadworthy',
    'well',
    'worn',
    'washouts',
  ])
  // The code is written 'not_roadworthy' but its text key ends in 'notRoadworthy', so the key
  // can't be derived from the code.
  expect(tires.vehicle_state_tires[2]!.value).toBe('<case.edit.vehicleData.tires.state_tires.notRoadworthy>')
  // Emptying the array in place would show in the next call if both calls shared it. The four
  // entries expected below prove that they don't.
  tires.vehicle_spare_wheel.length = 0
  expect(settings.getFESettings().case.vehicleEdit.tires.vehicle_spare_wheel).toHaveLength(4)
  // `FE_SETTINGS` is built once in the constructor by another function than `getFESettings`, and
  // its second list of tyre states has eight entries where the one above has six.
  expect(settings.FE_SETTINGS.case.vehicleEdit.tires.vehicle_state_tires2).toHaveLength(8)
})

test('the brenna edition has no menu of its own', () => {
  expect(createSettings().settings.getMenuOptions()).toHaveLength(4)
  expect(createSettings('brenna').settings.getMenuOptions()).toEqual([])
})

// The id decides between POST and PUT. For an update it travels twice, as a parameter and within
// the body.
test('an office is created without an id and updated with one', async () => {
  const server = new FakeServer({})
  const offices = new OfficeService(server)
  await offices.save({ officeName: 'A' })
  await offices.save({ id: '7', officeName: 'B' })
  expect(server.requests).toMatchObject([
    { method: 'POST', parameters: {}, body: { officeName: 'A' } },
    { method: 'PUT', parameters: { id: '7' }, body: { id: '7', officeName: 'B' } },
  ])
})

test('widgets are sent in their new order, and their settings copied to the device', async () => {
  const { server, storage } = createTestSession()
  const widgets = new UserWidgetService(server, storage)
  // The position comes from the place in the array, counted from 0, and not from the id: 'b'
  // stands first and gets 0.
  await widgets.sort([{ id: 'b' }, { id: 'a' }])
  expect(server.requests[0]!.body).toEqual([
    { id: 'b', position: 0 },
    { id: 'a', position: 1 },
  ])
  const settings = { linesPerPage: 5 }
  widgets.saveLocalSettings('1', settings)
  // Changed after saving, so the 5 expected below shows that a copy was stored. An id without
  // stored settings gives an empty object, not undefined.
  settings.linesPerPage = 10
  expect([widgets.getLocalSettings('1'), widgets.getLocalSettings('2')]).toEqual([{ linesPerPage: 5 }, {}])
})
