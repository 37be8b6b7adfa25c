/*
 * Presses the back key in a started test app and checks what gives way to it, and in which order.
 * Both tests share the app, its router and the `leaveApp` mock, so pages and calls carry over from
 * one to the next.
 */
import { expect, test, vi } from 'vitest'
import { startTestApp } from '../testing/startTestApp.ts'
import { followBackKey } from './backKey.ts'

const { state, events, messageService, navigation } = startTestApp()
const { router } = navigation
const leaveApp = vi.fn(async () => {})
// The name is one of the first pages in `followBackKey`, so the key leaves the app here instead of
// going back.
router.addRoute({ name: 'inner.dashboard', path: '/dashboard', component: { render: () => null } })
followBackKey({ state, navigation }, leaveApp)

/** Does what Ionic does with the key: the handler of the highest priority runs. */
function press(): void {
  // Listeners register while the event is dispatched, which is synchronous, so the list is
  // complete before it is sorted. `followBackKey` registers with priority 0 and runs only if
  // nothing higher did.
  const handlers: { priority: number; run: (next: () => void) => unknown }[] = []
  const register = (priority: number, run: (next: () => void) => unknown) => void handlers.push({ priority, run })
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }))
  handlers.toSorted((a, b) => b.priority - a.priority)[0]!.run(() => {})
}
const dialogs = () => document.querySelectorAll('ion-modal').length

test('the back key closes a message, then the side menu, then the page, and at last the app', async () => {
  await router.push('/dashboard')
  await router.push('/case')
  const cancelled = new Promise<void>((resolve) => events.onAppWide('modal:cancel', () => resolve()))
  await messageService.error('Title', 'Text')
  state.sideMenuOpen = true
  press()
  await cancelled
  // The dialog may outlast its cancel event, and a press while it is still open would not reach
  // the side menu.
  await vi.waitFor(() => expect(dialogs()).toBe(0))
  expect(state.sideMenuOpen).toBe(true)
  press()
  expect([state.sideMenuOpen, router.currentRoute.value.path]).toEqual([false, '/case'])
  press()
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe('/dashboard'))
  expect(leaveApp).not.toHaveBeenCalled()
  press()
  expect(leaveApp).toHaveBeenCalledOnce()
})

test('a dialog that needs an answer stays, as does the page below it', async () => {
  await router.push('/case')
  const closing = new AbortController()
  const shown = messageService.caseTransfer({}, closing.signal)
  await vi.waitFor(() => expect(dialogs()).toBe(1))
  press()
  expect([dialogs(), router.currentRoute.value.path]).toEqual([1, '/case'])
  // The key could not close this dialog; the signal does, so that `shown` settles and the test can
  // end.
  closing.abort()
  await shown
})
