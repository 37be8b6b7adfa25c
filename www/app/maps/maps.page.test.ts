/*
 * Tests the address text, the loading of the script and the map dialog in a browser, without the
 * outside script. `serviceWith` catches the script element that the service appends and either
 * fails it or installs the sketched maps and calls back, so the service's own loading code runs.
 * The dialog test gets its places from that service and answers for the device's location itself.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { installSketchMaps } from '../../../server/maps/sketchMaps.ts'
import { towns } from '../../../server/maps/towns.ts'
import { showPage } from '../testing/showPage.ts'
import AddressMapDialog from './AddressMapDialog.vue'
import { GoogleAPIService } from './googleAPIService.ts'

// Takes back the spies on `document.body` and on the geolocation, which would otherwise stay for
// the next test.
afterEach(() => vi.restoreAllMocks())

/** A service whose script is answered here; it fails as often as told. */
function serviceWith(key: string, failures = 0) {
  const asked: URL[] = []
  vi.spyOn(document.body, 'append').mockImplementation((node) => {
    const script = node as HTMLScriptElement
    const address = new URL(script.src)
    // `push` gives the new length, so this request is counted too: with one failure allowed, 1 <=
    // 1 fails the first script and 2 <= 1 lets the second through. The timer makes the answer come
    // after `append` has returned, as in a browser.
    if (asked.push(address) <= failures) return void setTimeout(() => script.dispatchEvent(new Event('error')))
    installSketchMaps(towns)
    // The callback is looked up at once and only called later, so the service must have put it on
    // `globalThis` before it appends the script.
    setTimeout(Reflect.get(globalThis, address.searchParams.get('callback')!) as () => void)
  })
  return { asked, service: new GoogleAPIService({ key, host: 'https://maps.example' }, { addressMap: async () => {} }) }
}

// A postcode without a town and a number without a street are left out, so `{ number: '5' }` alone
// gives an empty text.
test.each([
  [
    { street: 'Main Road', number: '5', zip: '12345', city: 'Sometown', country: 'Germany' },
    'Main Road 5, 12345 Sometown, Germany',
  ],
  [{ zip: '12345', country: 'Germany' }, 'Germany'],
  [{ number: '5' }, ''],
])('the address text of %o', (parts, text) => {
  expect(serviceWith('').service.getAddressStringFromParts(parts)).toBe(text)
})

test('without a key nothing is loaded', async () => {
  const { service, asked } = serviceWith('')
  await expect(service.getLocationByAddress('Hamburg')).rejects.toBe('ERROR')
  expect(asked).toEqual([])
})

// Three lookups make two requests: the failure clears the kept promise, the second lookup loads
// anew, and the third uses what is there.
test('a script that failed is tried again, and then kept', async () => {
  const { service, asked } = serviceWith('a&b', 1)
  await expect(service.getLocationByAddress('Hamburg')).rejects.toBe('ERROR')
  expect(await service.getLocationByAddress('Hamburg')).toHaveLength(1)
  await expect(service.getLocationByAddress('Nowhere')).rejects.toBe('ZERO_RESULTS')
  expect(asked).toHaveLength(2)
  expect(asked[1]!.href).toBe(
    'https://maps.example/maps/api/js?key=a%26b&callback=velmoraModule_GoogleAPI_ReadyCallback',
  )
})

test('another place gets a marker but no route, until the way from here is asked for', async () => {
  const { service } = serviceWith('key')
  const locations = await service.getLocationByAddress('Deichreihe 7, 25348 Glückstadt')
  const origin = await service.getLocationByAddress('Am Wall 80, Bremen')
  const { root, close } = await showPage(AddressMapDialog, {
    props: { locations, origin, withNavigation: true, close() {} },
  })
  onTestFinished(close)
  const route = () => root.querySelector('p[role=status]')!.textContent
  await expect.poll(route).toMatch(/km, about \d+ min from Am Wall 80, Bremen .* to .*Stadt/)

  await page.getByLabelText('Several places fit').selectOptions(locations[1]!.formatted_address)
  await expect.poll(() => root.querySelectorAll('.marker').length).toBe(3)
  // Choosing another place leaves the route text alone: it still names the first one.
  expect(route()).toContain('Stadt')

  const position = vi.spyOn(navigator.geolocation, 'getCurrentPosition')
  // Code 3 is a timeout. Each answer holds for one call, so the next click gets the position
  // below.
  position.mockImplementationOnce((_found, failed) => failed!({ code: 3 } as GeolocationPositionError))
  await page.getByRole('button', { name: 'Route from here' }).click()
  await expect.poll(route).toContain('does not tell where it is')
  position.mockImplementationOnce((found) =>
    found({ coords: { latitude: 53.8, longitude: 9.5 } } as GeolocationPosition),
  )
  await page.getByRole('button', { name: 'Route from here' }).click()
  // The route now starts at the device and leads to the place chosen above, no longer to the
  // first.
  await expect.poll(route).toMatch(/from here to .*Land/)
})
