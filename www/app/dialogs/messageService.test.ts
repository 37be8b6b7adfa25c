import { expect, test, vi } from 'vitest'
import { createServices } from '../services.ts'
import { testPlatform } from '../testing/platform.ts'

vi.mock('../vehicle/CommissionedVehiclesDialog.vue', () => Promise.reject(new TypeError('Failed to fetch')))

test('a dialog whose page cannot be loaded is answered by a message', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const platform = testPlatform([])
  await createServices(platform).messageService.commissionedVehicles({ status: 'SUCCESS' })
  expect(platform.dialogs.shown.map(({ title }) => title)).toEqual(['No connection'])
})
