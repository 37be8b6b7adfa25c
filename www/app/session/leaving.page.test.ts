/*
 * Shows each of the two leaving pages with unsent work on the device, cancels the question and
 * checks that the user goes back with his session intact.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { showPage } from '../testing/showPage.ts'
import LogoutPage from './LogoutPage.vue'
import SwitchClientPage from './SwitchClientPage.vue'

test.each([
  ['signs out', LogoutPage],
  ['goes to another company', SwitchClientPage],
])('who %s, and then stays for the work on the device, keeps the session', async (_, leavingPage) => {
  const page = await showPage(leavingPage, {
    stored: { user: { id: 'anna', allowOffline: true }, token: 'token' },
    prepare({ navigation, server, zavZidadInstance }) {
      vi.spyOn(server, 'send').mockResolvedValue({})
      vi.spyOn(navigation, 'go').mockResolvedValue()
      vi.spyOn(navigation, 'goBack').mockResolvedValue()
      // One unsent contract is enough to make `confirmSignOut` ask.
      vi.spyOn(zavZidadInstance, 'findUnsentContracts').mockResolvedValue([{ contractId: 108 }] as never)
    },
  })
  onTestFinished(page.close)
  await page.dialogs.answer('USER_CANCEL')
  // Going back follows the answer with a delay, so it is polled for; the checks below are only
  // meaningful after it.
  await expect.poll(() => vi.mocked(page.services.navigation.goBack).mock.calls.length).toBe(1)
  expect([page.services.userService.getToken(), vi.mocked(page.services.navigation.go).mock.calls]).toEqual([
    'token',
    [],
  ])
})
