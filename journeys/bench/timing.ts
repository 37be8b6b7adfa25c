/** Takes times inside the page, so that steering the browser doesn't count. */
import type { BrowserContext, Frame, Page } from 'playwright'
import { openDevice } from '../support.ts'

declare global {
  interface Window {
    /** Time at which the element is on the screen. */
    painted(selector: string): Promise<number>
  }
}

export async function newDevice(): Promise<BrowserContext> {
  const device = await openDevice()
  await device.addInitScript(() => {
    // The browser notes 250 requests unless it is told otherwise, and the figures miss the rest.
    performance.setResourceTimingBufferSize(10_000)
    const nextFrame = () => new Promise(requestAnimationFrame)
    window.painted = async (selector) => {
      do await nextFrame()
      while (!document.querySelector(selector)?.checkVisibility({ visibilityProperty: true }))
      // A task that is posted before a frame is drawn runs after it.
      await new Promise((resolve) => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = resolve
        port2.postMessage(null)
      })
      return performance.now()
    }
  })
  return device
}

/** Milliseconds from the end of a tap until an element is on the screen, without those in which the server was asked. */
export async function reaction(page: Page | Frame, tap: () => Promise<void>, selector: string): Promise<number> {
  const reacted = await page.evaluateHandle((shown) => {
    const serverTime = (start: number, end: number): number => {
      const requests = performance
        .getEntriesByType('resource')
        .filter(({ name, startTime }) => name.includes('/api/') && startTime >= start && startTime < end)
        .toSorted((a, b) => a.startTime - b.startTime)
      let sum = 0
      let counted = start
      for (const { startTime, duration } of requests) {
        const answered = Math.min(startTime + duration, end)
        sum += Math.max(0, answered - Math.max(startTime, counted))
        counted = Math.max(counted, answered)
      }
      return sum
    }
    const time = new Promise<number>((resolve) =>
      addEventListener(
        'pointerup',
        async ({ timeStamp: start }) => {
          const end = await window.painted(shown)
          resolve(end - start - serverTime(start, end))
        },
        { capture: true, once: true },
      ),
    )
    return { time }
  }, selector)
  await tap()
  return reacted.evaluate(({ time }) => time)
}

export interface Finger {
  x: number
  y: number
}

/** Where the fingers are after a part of the way, from 0 to 1. They never rest, since the browser draws nothing then. */
export type Gesture = (part: number) => Finger[]

const gestureTime = 2000

/** How often the browser draws while input comes every few milliseconds. A user doesn't wait for the page. */
async function framesDuring(page: Page, interval: number, send: (part: number) => Promise<unknown>): Promise<number> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] })
  const sent: Promise<unknown>[] = []
  const start = performance.now()
  for (let time = 0; time < gestureTime; time = performance.now() - start) {
    sent.push(send(time / gestureTime))
    await new Promise((resolve) => setTimeout(resolve, interval))
  }
  const trace = (await browser.stopTracing()).toString()
  await Promise.all(sent)

  const { traceEvents } = JSON.parse(trace) as { traceEvents: { name: string; ts: number }[] }
  const drawn = traceEvents.filter(({ name }) => name === 'DrawFrame').map(({ ts }) => ts)
  return ((drawn.length - 1) / (Math.max(...drawn) - Math.min(...drawn))) * 1_000_000
}

/** How often the browser draws while the fingers move. */
export async function framesPerSecond(page: Page, gesture: Gesture): Promise<number> {
  const input = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', fingers: Finger[]) =>
    input.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map((finger, id) => ({ ...finger, id })) })

  await touch('touchStart', gesture(0))
  const frames = await framesDuring(page, 8, (part) => touch('touchMove', gesture(part)))
  await touch('touchEnd', [])
  return frames
}

/** Milliseconds for a frame while the wheel turns three steps in and three out again, with the processor slowed 4 times. */
export async function wheelFrameTime(page: Page, { x, y }: Finger): Promise<number> {
  const input = await page.context().newCDPSession(page)
  await page.mouse.move(x, y)
  await input.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  let step = 0
  const frames = await framesDuring(page, 16, () =>
    input.send('Input.dispatchMouseEvent', {
      type: 'mouseWheel',
      x,
      y,
      deltaX: 0,
      deltaY: step++ % 6 < 3 ? -100 : 100,
    }),
  )
  await input.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return 1000 / frames
}

/** Kilobytes of script that have come over the line for this page. */
export const scriptSent = (page: Page): Promise<number> =>
  page.evaluate(() => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const scripts = files.filter(({ name }) => new URL(name).pathname.endsWith('.js'))
    const sizes = new Map(scripts.map(({ name, encodedBodySize }) => [name, encodedBodySize]))
    return [...sizes.values()].reduce((sum, size) => sum + size, 0) / 1024
  })
