/*
 * Runs Navigation with a real router on the browser's hash history, because its choice between
 * stepping back and replacing rests on the entry beneath the current one. All tests share that
 * router and its history, so each first moves to the pages it starts from.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { createRouter, createWebHashHistory } from 'vue-router'
import { Navigation } from './navigation.ts'

const page = { render: () => null }
const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    { name: 'auth.login', path: '/login', component: page },
    { name: 'auth.logout', path: '/logout', meta: { isPassing: true }, component: page },
    { name: 'inner.dashboard', path: '/dashboard', component: page },
    { name: 'inner.case-view', path: '/case/:caseId', component: page },
    { name: 'inner.case-edit', path: '/edit/:caseId', component: page },
  ],
})
const navigation = new Navigation(router)
const pageBefore = () => router.options.history.state.back

test('going back to the page before takes the step back; any other takes the place of the current one', async () => {
  await router.replace('/dashboard')
  await navigation.go('inner.case-view', { caseId: '7' })
  await navigation.go('inner.case-edit', { caseId: '7' })
  await navigation.goBack('inner.case-view')
  expect([navigation.current, navigation.caseId, pageBefore()]).toEqual(['inner.case-view', '7', '/dashboard'])
  await navigation.go('inner.case-edit', { caseId: '7' })
  // The entry beneath is /case/7, not /dashboard, so this replaces the edit page and leaves
  // /case/7 where it was.
  await navigation.goBack('inner.dashboard')
  expect([navigation.current, pageBefore()]).toEqual(['inner.dashboard', '/case/7'])
})

test('a page is left once, however often it is tapped, and by nobody who has gone elsewhere', async () => {
  await router.push('/case/7')
  await router.push('/edit/7')
  const back = vi.fn(() => router.back())
  const leave = navigation.wayBack(back)
  await Promise.all([leave(), leave()])
  // The first call has ended and lowered its flag; what stops this one is the path, now /case/7
  // instead of /edit/7.
  await leave()
  expect([navigation.current, back.mock.calls.length]).toEqual(['inner.case-view', 1])
})

test('the way back can be taken again when the code of the page before could not be loaded', async () => {
  const load = vi.fn(() => Promise.reject(new Error('No connection')))
  // Changes the address of the current entry without a navigation, so the component is first asked
  // for on the step back.
  router.options.history.replace('/unloaded')
  onTestFinished(router.addRoute({ path: '/unloaded', component: load }))
  await router.push('/edit/7')
  const leave = navigation.wayBack(() => router.back())
  for (const attempt of [1, 2]) {
    await leave()
    expect([navigation.current, load.mock.calls.length]).toEqual(['inner.case-edit', attempt])
    // The failed move is reported before the browser has returned to /edit/7; a second step back
    // taken sooner would start from the wrong entry.
    await expect.poll(() => router.options.history.location).toBe('/edit/7')
  }
})

test('nobody gets back to a sign-out', async () => {
  await router.push('/dashboard')
  await navigation.go('auth.logout')
  // The sign-out is marked as passing, so the sign-in page takes over its entry.
  await navigation.go('auth.login')
  expect(pageBefore()).toBe('/dashboard')
})
