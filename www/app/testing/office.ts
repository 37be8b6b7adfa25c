import { onTestFinished, vi } from 'vitest'
import { effectScope } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import { startServer, type RunningServer } from '../../../server/app.ts'
import { pageRights } from '../case/pageRights.ts'
import { routes } from '../routes.ts'
import { createServices } from '../services.ts'
import { enterClient } from '../session/enterClient.ts'
import { guardPages } from '../shell/guard.ts'
import { blankPage, testPlatform, type DeviceOptions } from './platform.ts'

/** The app's pages with their names, addresses and values, but nothing to draw. */
const undrawn = (pages: RouteRecordRaw[]): RouteRecordRaw[] =>
  pages.map(
    (page) =>
      ({
        ...page,
        ...(page.component && { component: blankPage }),
        ...(page.children && { children: undrawn(page.children) }),
      }) as RouteRecordRaw,
  )

/** A sample user's app on a device of its own, at the dashboard and within reach of the server's events. */
async function signIn(server: RunningServer, email: string, options: DeviceOptions) {
  const stored = { ...options.stored, selectedApiDomain: new URL(server.address).host }
  const platform = testPlatform(undrawn(routes), { ...options, stored })
  const services = createServices(platform)
  const scope = effectScope()
  onTestFinished(() => {
    scope.stop()
    services.userService.logOut()
    services.controlEventsSocket.close()
  })
  guardPages(platform.router, {
    ...services,
    closer: services.locationChangeModalCloserService,
    isLoggedIn: () => services.userService.isLoggedIn(true),
    mayEnter: pageRights(services),
  })
  await enterClient(services, await services.loginService.loginUser(email, 'test', false), email)

  let hears = false
  const kept = services.storage.getStorage()
  services.events.on('socket:welcome', () => (hears = true))
  const greet = () => (server.world.push('welcome', {}, kept.user!.id), hears && kept.userSettings?.TIME_FORMAT)
  // The time format is the last thing that a sign-in fetches.
  await vi.waitUntil(greet, { timeout: 15_000, interval: 10 })

  return {
    services,
    dialogs: platform.dialogs,
    offlineDevice: platform.offlineDevice,
    /** Runs what a page does while it is set up; its watchers and listeners end with the test. */
    run: <Result>(setUp: () => Result): Result => scope.run(setUp)!,
  }
}
export type TestApp = Awaited<ReturnType<typeof signIn>>

/**
 * For tests in Node: a stand-in server of its own, where sample users sign in with the app's real services. Call it in a test or in
 * `beforeEach`; all of it ends with the test.
 */
export async function openOffice() {
  const server = await startServer()
  onTestFinished(() => server.close())
  return {
    control: server.control,
    world: server.world,
    signIn: (email = 'anna@example.org', options: DeviceOptions = {}) => signIn(server, email, options),
  }
}
