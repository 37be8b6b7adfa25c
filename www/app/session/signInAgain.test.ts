/*
 * Follows one user through the return of the connection, with a real router on a history kept in
 * memory. The watcher acts when its condition turns true, so the test changes the connection, the
 * route and the token one after the other and looks at the current route after each step.
 */
import { expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { createAppState } from '../shell/appState.ts'
import { Navigation } from '../shell/navigation.ts'
import { offlineTokenID, StorageService } from '../shell/storageService.ts'
import { signInAgainWhenOnline } from './signInAgain.ts'
import { memoryStore } from './testing/testSession.ts'

test('after a sign-in without a connection the PIN is asked for again, but not in the middle of a case', async () => {
  const page = { render: () => null }
  const routes = [
    { name: 'auth.login', path: '/login', component: page },
    { name: 'inner.dashboard', path: '/dashboard', component: page },
    { name: 'inner.case-view', path: '/case/:caseId', component: page },
  ]
  const navigation = new Navigation(createRouter({ history: createMemoryHistory(), routes }))
  const storage = new StorageService(memoryStore())
  const state = createAppState()
  storage.getStorage().token = offlineTokenID
  state.online = false
  // The watcher starts while the app is offline, so its condition is false at first and can turn
  // true later; it would not fire for a condition that already holds.
  signInAgainWhenOnline({ state, storage, navigation })

  await navigation.go('inner.case-view', { caseId: '7' })
  state.online = true
  // That nothing happens can't be waited for, so a few milliseconds give the watcher the time to
  // navigate wrongly.
  await new Promise((resolve) => setTimeout(resolve, 5))
  expect(navigation.current).toBe('inner.case-view')
  // Leaving the case makes the condition true. The sign-in page follows only after `endOfTyping`,
  // hence the waiting below.
  await navigation.go('inner.dashboard')
  await vi.waitUntil(() => navigation.current === 'auth.login')

  // With a token other than the offline one the same page is left alone, although the app is
  // online.
  storage.getStorage().token = 'token'
  await navigation.go('inner.dashboard')
  await new Promise((resolve) => setTimeout(resolve, 5))
  expect(navigation.current).toBe('inner.dashboard')
})
