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

test('a question takes the wait panel away, which would cover its buttons', async () => {
  const platform = testPlatform([])
  const { messageService, state } = createServices(platform)
  state.loading = true
  const asked = messageService.confirm('Delete?', 'It will be gone.')
  expect(state.loading).toBe(false)
  await Promise.all([asked, platform.dialogs.answer('USER_OK')])
})
