import { onTestFinished, vi } from 'vitest'
import { effectScope } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import { startServer, type RunningServer } from '../../../server/app.ts'
import { pageRights } from '../case/pageRights.ts'
import { routes } from '../routes.ts'
import { createServices, type Services } from '../services.ts'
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

/** The app on a device of its own, as it starts there. */
function open(server: RunningServer, options: DeviceOptions) {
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
    isMultiClient: () => services.userService.isMultiClient(),
    mayEnter: pageRights(services),
  })
  return { platform, services, scope }
}

const enter = async (services: Services, email: string): Promise<void> =>
  enterClient(services, await services.loginService.loginUser(email, 'test', false), email)

/** A sample user's app, at the dashboard and within reach of the server's events. */
async function signIn(server: RunningServer, email: string, options: DeviceOptions) {
  const { platform, services, scope } = open(server, options)
  await enter(services, email)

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
  const server = await startServer({ notesRequests: true })
  onTestFinished(() => server.close())
  return {
    control: server.control,
    world: server.world,
    open(options: DeviceOptions = {}) {
      const { platform, services } = open(server, options)
      return { services, dialogs: platform.dialogs }
    },
    enter,
    signIn: (email = 'anna@example.org', options: DeviceOptions = {}) => signIn(server, email, options),
  }
}
