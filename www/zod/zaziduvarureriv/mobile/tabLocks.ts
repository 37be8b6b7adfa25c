import type { Device } from '../controller/mobileController/device.ts'

/** The browser takes a lock back when its tab is closed, reloaded or killed. */
export const lockAmongTabs: Device['lock'] = async (name) => {
  // Pages without https have no locks.
  if (!navigator.locks) return async () => {}
  return new Promise((answer, fail) => {
    const request = navigator.locks.request(`partSelection/${name}`, { ifAvailable: true }, (lock) => {
      if (!lock) return answer(undefined)
      return new Promise<void>((release) =>
        answer(async () => {
          release()
          await request
        }),
      )
    })
    request.catch(fail)
  })
}
