/*
 * Mounts one app for all tests and sends failures to it by both ways that reportUncaught listens
 * on: Vue's error handler and the window's unhandledrejection event. The tests judge by the notice
 * on screen, and each must leave one open, since the cleanup taps its OK.
 */
import { IonApp } from '@ionic/vue'
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { getCurrentInstance, h } from 'vue'
import { startTestApp } from '../testing/startTestApp.ts'
import { useServices } from '../useServices.ts'
import { reportUncaught } from './reportFailure.ts'
import { FailedRequest } from './serverRequests.ts'

const logged = vi.spyOn(console, 'error').mockReturnValue()
const { messageService } = startTestApp({
  setup() {
    reportUncaught(getCurrentInstance()!.appContext.app, useServices())
    // Vue passes the rejection of a promise that a handler returns to errorHandler, so this takes
    // the first of the two ways.
    const onClick = () => Promise.reject(new TypeError('x is not a function'))
    return () => h(IonApp, () => h('button', { onClick }, 'Open'))
  },
})
/**
 * The promise in the event is a resolved one, so the browser raises no second, real rejection
 * beside it.
 */
const reject = (reason: unknown) =>
  dispatchEvent(new PromiseRejectionEvent('unhandledrejection', { promise: Promise.resolve(), reason }))
const heading = (name: string) => page.getByRole('heading', { name })

afterEach(async () => {
  await page.getByRole('button', { name: 'OK' }).click()
  // A notice still open would make the next test's failure go to the log only.
  await expect.poll(() => document.querySelector('ion-modal')).toBeNull()
})

test('a tap that fails is answered, but not in the words of developers', async () => {
  await page.getByRole('button', { name: 'Open' }).click()
  await expect.element(heading('That did not work')).toBeVisible()
  expect(document.body.textContent).not.toContain('not a function')
  expect(logged).toHaveBeenCalledWith(new TypeError('x is not a function'))
})

test('a promise that nobody awaits is told of, unless its work was called off', async () => {
  // Were this one reported, its notice would already be open and the next failure would only be
  // logged, so the heading awaited below would not appear.
  reject(new DOMException('Called off', 'AbortError'))
  reject(new FailedRequest(0, ''))
  await expect.element(heading('No connection')).toBeVisible()
})

test('a notice on screen keeps its own words', async () => {
  await messageService.error('errors.page.Title', 'errors.page.Restart')
  reject(new Error('The same failure again'))
  await expect.element(heading('The page could not be opened')).toBeVisible()
  expect(document.body.textContent).toContain('Please restart the app')
})
