/*
 * Checks which places the map gets and what the user is told when an address can't be looked up.
 * The lookup is replaced, so no request leaves the test.
 */
import { expect, test, vi } from 'vitest'
import { withMaps } from '../../maps/services.ts'
import type { Place } from '../../maps/types.ts'
import { openParticipant } from '../testing/openParticipant.ts'
import { useAddressMap } from './addressMap.ts'

const office = 'Hafenstraße 12, 20457 Hamburg, DE'
const owner = 'Lindenallee 14, 20259 Hamburg, Deutschland'

/**
 * Maps an address to the status its lookup rejects with; other addresses are found and come back
 * as their own text.
 */
async function openMap(failing: Record<string, string>) {
  const { page, dialogs } = await openParticipant()
  vi.spyOn(withMaps(page.services).googleAPIService, 'getLocationByAddress').mockImplementation((text) =>
    failing[text] ? Promise.reject(failing[text]) : Promise.resolve([{ formatted_address: text } as Place]),
  )
  await useAddressMap(page).openAddressMapModal()
  return dialogs
}

test.each([
  ['from the office', {}, [{ formatted_address: office }]],
  ['without a route when the office is not found', { [office]: 'ZERO_RESULTS' }, []],
])('the map opens %s', async (_, failing, origin) => {
  const { parameters } = await (await openMap(failing)).answer()
  expect(parameters).toEqual({ withNavigation: true, origin, locations: [{ formatted_address: owner }] })
})

// The last status is only logged, so the list of messages stays empty.
test.each([
  ['ZERO_RESULTS', ['Address not found']],
  ['ERROR', ['The map is not available']],
  ['OVER_QUERY_LIMIT', []],
])('the status %s opens no map', async (status, told) => {
  expect((await openMap({ [owner]: status })).shown.map(({ title }) => title)).toEqual(told)
})
