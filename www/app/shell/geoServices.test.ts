/*
 * Runs both geo services against fakes passed to their constructors, so neither network nor
 * plug-in is needed. The address test reads the recorded `get` calls; the location test runs one
 * table of platforms, permissions and failures through `device` and compares the outcome text.
 */
import { expect, test, vi } from 'vitest'
import { GeoDataService } from './geoDataService.ts'
import { GeoLocationService, type LocationDevice } from './geoLocationService.ts'

test('address suggestions are asked with what is known of the address', async () => {
  const get = vi.fn(async () => [])
  const geoData = new GeoDataService({ get: get as never })
  await geoData.getStreetSuggestions('Haupt')
  await geoData.getZipSuggestions('80', 'München', 5)
  // `toEqual` ignores undefined members, so the zip and city missing from the street call need no
  // mention.
  expect(get.mock.calls).toEqual([
    ['geoDataStreets', { street: 'Haupt', limit: 20, from: 0 }],
    ['geoDataZips', { zip: '80', limit: 5, city: 'München' }],
  ])
})

/**
 * The first permission answers the check, the second the request, which is made only after a
 * "prompt" answer.
 */
const device = (platform: string, permissions: string[], failure?: { code: string }) => {
  const device = {
    platform,
    checkPermission: async () => permissions[0],
    requestPermission: async () => permissions[1],
    requestAccuracy: vi.fn(() => (failure ? Promise.reject(failure) : Promise.resolve())),
    confirm: () => true,
    openLocationSettings: vi.fn(async () => {}),
  }
  const service = new GeoLocationService({ translate: (text = '') => text }, device as unknown as LocationDevice)
  // Both endings become a string, so a rejection is already handled when the test awaits it.
  const outcome = service.requestLocationAccuracy().then(
    () => 'exact',
    (error: unknown) => String(error),
  )
  return { ...device, outcome }
}

// The iOS row carries a failure that is never reached, as a granted permission returns first. The
// last two rows differ only in the code: 0009 is among the declined ones and leaves the settings
// closed, while 0016 leads to the confirmation and opens them once.
test.each<[string, string[], { code: string } | undefined, string, number]>([
  ['web', ['denied'], undefined, 'exact', 0],
  ['ios', ['granted'], { code: 'x' }, 'exact', 0],
  ['android', ['prompt', 'granted'], undefined, 'exact', 0],
  ['android', ['prompt', 'prompt-with-rationale'], undefined, 'User denied permission to use location', 0],
  ['android', ['granted'], { code: 'OS-PLUG-GLOC-0009' }, 'Error requesting location accuracy', 0],
  ['android', ['granted'], { code: 'OS-PLUG-GLOC-0016' }, 'Error requesting location accuracy', 1],
])('exact locations on %s with %j, %j', async (platform, permissions, failure, outcome, settingsOpened) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const asked = device(platform, permissions, failure)
  expect(await asked.outcome).toContain(outcome)
  expect(asked.openLocationSettings).toHaveBeenCalledTimes(settingsOpened)
})
