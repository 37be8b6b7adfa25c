/*
 * Runs the message service on a test platform whose dialog kit records what is shown and lets the
 * test give the answer. The cases cover pages that are loaded on demand, questions that share one
 * page, and the notice of a lost connection. Each test creates its own services, because the
 * service remembers open pages and whether a message was ever shown.
 */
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
  // Read without awaiting: `choose` clears the flag before its first `await`.
  expect(state.loading).toBe(false)
  await Promise.all([asked, platform.dialogs.answer('USER_OK')])
})

test('a double tap opens one dialog, and the next tap after it another', async () => {
  const platform = testPlatform([])
  const { dialogs } = platform
  const { messageService } = createServices(platform)
  const tap = () => messageService.openSimpleInputModal('Name', '')
  const taps = [tap(), tap()]
  // The second tap finds the page already in `#openPages` and is cancelled at once, while the
  // first still waits for its answer. So the race is won by the twin.
  expect(await Promise.race(taps)).toBe('USER_CANCEL')
  expect(dialogs.shown).toHaveLength(1)
  await dialogs.answer('first')
  expect(await Promise.all(taps)).toContain('first')
  const [next] = await Promise.all([tap(), dialogs.answer('second')])
  expect(next).toBe('second')
})

test('a question is asked while another is open', () => {
  const platform = testPlatform([])
  const { messageService } = createServices(platform)
  // Both questions use `ConfirmDialog` itself, not an import of it, so the guard against twins
  // does not apply.
  for (const title of ['Delete?', 'Take over?']) void messageService.confirm(title, '')
  expect(platform.dialogs.shown.map(({ title }) => title)).toEqual(['Delete?', 'Take over?'])
})

test('a lost connection is told on the pages that need one, not before the sign-in', async () => {
  const platform = testPlatform([
    { name: 'auth.login', path: '/login', component: {} },
    { name: 'inner.dashboard', path: '/dashboard', component: {} },
  ])
  const { messageService, navigation } = createServices(platform)
  await navigation.go('auth.login')
  await messageService.switchToOffline()
  expect(platform.dialogs.shown).toEqual([])
  await navigation.go('inner.dashboard')
  // Not awaited, since it resolves only when the dialog is closed. The call before the sign-in
  // returned without using the slot; otherwise `wasUsed` would keep this one silent.
  void messageService.switchToOffline()
  expect(platform.dialogs.shown).toHaveLength(1)
})
