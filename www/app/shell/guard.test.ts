/*
 * Drives a real router with in-memory history through `guardPages`, with a real `Navigation` and
 * dialog closer but faked dialogs, session and failure report. Each test calls `open` for its own
 * set, moves with `navigation.go`, and then checks where the user ended up and what was reported
 * or closed.
 */
import { expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter, type RouteRecordRaw } from 'vue-router'
import { createAppState } from './appState.ts'
import { guardPages, LocationChangeModalCloserService } from './guard.ts'
import { Navigation } from './navigation.ts'
import { FailedRequest } from './serverRequests.ts'

const page = { render: () => null }
/**
 * The prefix of a name matters: the guards ask for a session and a client only where it starts
 * with "inner.".
 */
const routes: RouteRecordRaw[] = [
  { name: 'auth.login', path: '/login', component: page },
  { name: 'auth.logout', path: '/logout', meta: { isPassing: true }, component: page },
  { name: 'middle.client-select', path: '/client-select', component: page },
  { name: 'inner.dashboard', path: '/dashboard', component: page },
  { name: 'inner.dashboard-settings', path: '/settings', component: page },
  { name: 'inner.case-view', path: '/case/:caseId', component: page },
  {
    name: 'inner.edit',
    path: '/edit/:caseId',
    meta: {
      // The case id picks the ending: "gone" fails with a plain error, "deleted" with a 404, and
      // others give values.
      async fetch({ caseId }) {
        if (caseId === 'gone') throw new Error('gone')
        if (caseId === 'deleted') throw new FailedRequest(404, '')
        return { caseId }
      },
    },
    component: page,
  },
  { name: 'inner.unloaded', path: '/unloaded', component: () => Promise.reject(new Error('No connection')) },
]

function open() {
  const navigation = new Navigation(createRouter({ history: createMemoryHistory(), routes }))
  // `openCount` stays at 1, since the closer skips `closeAll` when no dialog is open.
  const dialogs = { open: async () => undefined, closeAll: vi.fn(async () => {}), openCount: 1 }
  const closer = new LocationChangeModalCloserService(dialogs)
  const session = { isLoggedIn: true, isMultiClient: false }
  const reportFailure = vi.fn()
  guardPages(navigation.router, {
    state: createAppState(),
    navigation,
    closer,
    // Read anew at each navigation, so a test can change `session` after the guards are set up.
    isLoggedIn: () => session.isLoggedIn,
    isMultiClient: () => session.isMultiClient,
    mayEnter: async () => true,
    reportFailure,
  })
  return { navigation, closer, dialogs, session, reportFailure }
}

test('a page whose values can not be had leaves the user where he is, or leads to the dashboard at the start', async () => {
  const { navigation, reportFailure } = open()
  // This is the first navigation, so there is no page to stay on and the guard redirects to the
  // dashboard.
  await navigation.go('inner.edit', { caseId: 'gone' })
  expect(navigation.current).toBe('inner.dashboard')
  await navigation.go('inner.case-view', { caseId: '7' })
  await navigation.go('inner.edit', { caseId: 'gone' })
  expect(navigation.current).toBe('inner.case-view')
  // One report for each failed fetch; the redirect to the dashboard adds none.
  expect(reportFailure).toHaveBeenCalledTimes(2)
})

test('a page that offers what somebody has deleted is read again', async () => {
  const { navigation, reportFailure } = open()
  await navigation.go('inner.edit', { caseId: '7' })
  await navigation.go('inner.edit', { caseId: 'deleted' })
  // The guard starts the reload without awaiting it, so `go` can finish before the key has
  // changed.
  await vi.waitFor(() => expect(navigation.pageKey.value).toBe(1))
  expect([navigation.caseId, reportFailure.mock.calls.length]).toEqual(['7', 1])
})

test('the user hears of a page that could not be loaded', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { navigation, reportFailure } = open()
  await navigation.go('inner.dashboard')
  // The component is loaded before `beforeResolve` runs, so the one report comes from
  // `router.onError` and not from the guard's catch.
  await expect(navigation.go('inner.unloaded')).rejects.toThrow('No connection')
  expect([navigation.current, reportFailure.mock.calls.length]).toEqual(['inner.dashboard', 1])
})

test('without a session only the sign-in pages open', async () => {
  const { navigation, session } = open()
  session.isLoggedIn = false
  await navigation.go('inner.case-view', { caseId: '7' })
  // The login page lacks the "inner." prefix, so the redirect passes the guard instead of looping.
  expect(navigation.current).toBe('auth.login')
})

test('whoever goes back while a client is to be chosen comes to the choice, and keeps the session', async () => {
  const { navigation, session } = open()
  await navigation.go('inner.dashboard')
  session.isMultiClient = true
  // A case page needs a client and is diverted; the settings page below is in `needNoClient` and
  // opens.
  await navigation.go('inner.case-view', { caseId: '7' })
  expect(navigation.current).toBe('middle.client-select')
  await navigation.go('inner.dashboard-settings')
  expect(navigation.current).toBe('inner.dashboard-settings')
})

test('a change of page closes the dialogs, unless somebody still needs them', async () => {
  const { navigation, closer, dialogs } = open()
  closer.suppress()
  await navigation.go('inner.dashboard')
  // The path did change and a dialog counts as open, so only `suppress` can have held the call
  // back.
  expect(dialogs.closeAll).not.toHaveBeenCalled()
  closer.activate()
  await navigation.go('inner.case-view', { caseId: '7' })
  expect(dialogs.closeAll).toHaveBeenCalledOnce()
})
