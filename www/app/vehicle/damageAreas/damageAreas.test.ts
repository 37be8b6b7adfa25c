/*
 * Drives the state behind the damage selector against a sample case. Taps enter through
 * `AreaSelector`, travel as patches of `vehicle_damage`, and are then compared in the server's
 * store, together with the description and the "all" flag that are derived from them. Some tests
 * make a request fail or lose its answer, to show that confirmed marks and description still
 * agree.
 */
import { existsSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { servicesKey } from '../../useServices.ts'
import { openVehiclePage } from '../tab/testing/openVehiclePage.ts'
import { damageAreasIn } from '../../../../server/vehicleCatalogue/damageAreas.ts'
import { allDamageAreas, areasOn, type OuterArea } from './areas.ts'
import { damageAreasOf, loadDamageArea } from './damageAreas.ts'
import texts from './texts.ts'

/** The sample case is damaged at the front left. */
async function open(vehicle?: Record<string, unknown>) {
  const visit = await openVehiclePage({ vehicle })
  const { page, run, services, world } = visit
  // This app is never mounted. It only gives `damageAreasOf` a context in which the services can
  // be injected outside a component.
  const areas = run(() =>
    createApp({})
      .provide(servicesKey, services)
      .runWithContext(() => damageAreasOf(page)),
  )
  const { api } = areas
  // Loading brings the pictures and sets the handlers; before that there are no shown areas and
  // taps do nothing. The tick afterwards lets the watcher copy the stored marks and the fitting
  // picture into `api`.
  await loadDamageArea(page)
  await nextTick()
  return {
    ...visit,
    areas,
    api,
    tap: (wanted: OuterArea) => api.toggleArea(api.shownAreas.find(({ code }) => code === wanted)!),
    /** What the server has once all taps have been answered. */
    async damage() {
      await vi.waitUntil(() => areas.savingState.value !== 'saving', { timeout: 15_000 })
      return world.store.collection<CaseRecord>('case').get(page.caseId)!.vehicle_damage
    },
  }
}

test('every picture exists, and has a field for each area that together fill it', async () => {
  const { api } = await open()
  expect(api.vehicles.map((each) => each.graphic_key_translated)).toEqual(['Car', 'Van', 'Lorry', 'Motorhome'])
  for (const vehicle of api.vehicles) {
    const [areas, { graphic_key }] = [areasOn(vehicle), vehicle]
    expect(existsSync(new URL(`../../../public/img/damage-area-selector/${graphic_key}.png`, import.meta.url))).toBe(
      true,
    )
    expect(areas.map(({ code }) => code).toSorted()).toEqual(allDamageAreas.toSorted())
    // Sizes are per cent of the picture, so a full one adds up to 10,000. For the car that is (34
    // + 32 + 34) × (27 + 22 + 28 + 23).
    expect(areas.reduce((sum, { width, height }) => sum + width * height, 0)).toBe(100 * 100)
  }
})

test('the picture fits the vehicle until the user chooses one; the marks stay', async () => {
  // The type arrives as text and is turned into a number before it is looked up in each picture's
  // `vehicle_type_codes`. A stored `graphic_key` wins over that match, which is why the van must
  // still be shown after the case is read again.
  const { api, page, damage } = await open({ vehicle_type_code: '4' })
  expect(api.shownVehicle?.graphic_key).toBe('lorry')
  api.chooseVehicle(api.vehicles[1]!)
  expect(await damage()).toMatchObject({ graphic_key: 'van' })
  await page.getCase()
  await nextTick()
  expect([api.shownVehicle?.graphic_key, api.selectedAreas]).toEqual(['van', ['FRONT_LEFT']])
})

test('taps are stored with their description, also an empty one', async () => {
  const { tap, damage } = await open()
  // The second tap on REAR takes back the first. The names then follow the order of
  // `allDamageAreas`, not that of the taps, so the roof comes last although it was tapped first.
  for (const code of ['ROOF', 'REAR', 'FRONT', 'REAR'] as const) tap(code)
  expect(await damage()).toMatchObject({ area_rear: false, area_description: 'Front left, Front centre, Roof' })
  for (const code of ['ROOF', 'FRONT', 'FRONT_LEFT'] as const) tap(code)
  expect(await damage()).toMatchObject({ area_roof: false, area_description: '' })
})

test('"all" marks every area, and holds only while none is missing', async () => {
  const { areas, tap, damage } = await open()
  areas.toggleAreaAll(true)
  // The twelve outer areas shrink to "All round", which is put behind the special ones.
  expect(await damage()).toMatchObject({ area_all: true, area_description: 'Underbody, Interior, All round' })
  tap('ROOF')
  expect([areas.isAllSelected.value, (await damage()).area_all]).toEqual([false, false])
  tap('ROOF')
  expect([areas.isAllSelected.value, (await damage()).area_all]).toEqual([true, true])
  // "All round" needs just the outer areas and therefore stays, while `area_all` needs all
  // fourteen and falls.
  areas.onSpecialAreaSelectionChanged('UNDERBODY', false)
  expect(await damage()).toMatchObject({ area_all: false, area_description: 'Interior, All round' })
  areas.toggleAreaAll(false)
  expect(Object.values(await damage()).filter(Boolean)).toEqual([])
})

test('a refused tap is told and goes back; the next one is stored without it', async () => {
  const { api, tap, damage, control, dialogs } = await open()
  // Hits the roof's request alone. The one for REAR builds its description from the confirmed
  // flags plus its own change, so the refused roof can't slip into it.
  control.disturb('casePatch', { kind: 'fail', status: 500 })
  tap('ROOF')
  tap('REAR')
  expect(await damage()).toMatchObject({ area_rear: true, area_description: 'Front left, Rear centre' })
  expect(api.selectedAreas).toEqual(['FRONT_LEFT', 'REAR'])
  await dialogs.answer('USER_OK')
})

test('pictures that could not be read can be asked for again', async () => {
  const { areas, control } = await open()
  // The request itself succeeds here; it is the status in the body that makes `readPictures`
  // throw. `load` catches that, so the outcome shows in `pictures` and not as a rejection.
  control.disturb('damageAreaMetadata', { kind: 'fail', status: 200, body: { status: 'FAIL' } })
  await areas.load()
  expect(areas.pictures.value).toBe('failed')
  await areas.load()
  expect(areas.pictures.value).toBe('loaded')
})

test('a tap whose answer was lost leaves no mark that the description lacks', async () => {
  const { tap, damage, control } = await open()
  // The server may have stored the roof although the client saw a failure. The next request
  // therefore states that member again as the client's copy has it, which is unset and so sent as
  // null, not false.
  control.disturb('casePatch', { kind: 'break', after: true })
  tap('ROOF')
  tap('REAR')
  expect(await damage()).toMatchObject({
    area_roof: null,
    area_rear: true,
    area_description: 'Front left, Rear centre',
  })
})

test('a report names the areas in its own language, whichever the user had', () => {
  const names = Object.entries(texts).filter(([key]) => key.startsWith('module.damageAreaSelector.graphicName.'))
  const [english, german] = [0, 1].map((place) => names.map(([, name]) => name[place]).join(', '))
  // Twelve outer areas, two special ones and "All round". The count also keeps the comparison
  // below from passing on an empty list of names.
  expect(names).toHaveLength(15)
  expect([damageAreasIn('de', english!), damageAreasIn('en', german!)]).toEqual([german, english])
})
