/*
 * Drives the poller with a simulated clock and counts requests to check its pace, its reasons to
 * end and its handling of overlapping activations. Requests that take 500 ms leave room to switch
 * the poller off while one is under way.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { QvLongPoller } from './longPoller.ts'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'debug').mockReturnValue(undefined)
})
afterEach(() => void vi.useRealTimers())

const never = (): boolean => false

it('asks at once, then a pause after each answer, until the tries are used', async () => {
  const request = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 500)))
  // The second `activate` must start nothing. The first request runs from 0 to 500, and a pause of
  // 1000 puts the second at 1500, hence the check at 1499.
  const poller = new QvLongPoller(request, never, 1000, 3).activate().activate()
  await vi.advanceTimersByTimeAsync(1499)
  expect(request).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(request).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(60_000)
  expect([request.mock.calls.length, poller.active]).toEqual([3, false])
})

it.each([
  [
    'the awaited state is there already',
    new QvLongPoller(
      async () => expect.unreachable(),
      () => true,
    ),
  ],
  ['it lacks a request', new QvLongPoller(undefined, never)],
  ['it lacks a pause', new QvLongPoller(async () => expect.unreachable(), never).setTimeout(0)],
])('asks nothing when %s', async (_, poller) => {
  poller.activate()
  await vi.runAllTimersAsync()
  // The poller catches what a request throws, so the counter, raised before each request, is what
  // proves that none was made.
  expect([poller.active, poller.counter]).toEqual([false, 0])
})

it('runs one cycle only when it is switched off and on again, even during a request', async () => {
  const request = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 500)))
  const poller = new QvLongPoller(request, never, 1000).setMax(0).activate()
  await vi.advanceTimersByTimeAsync(200)
  // The request from time 0 is still open, and its answer at 500 must not schedule anything. The
  // new cycle asks at 200 and then every 1500 up to 15200: 11 requests, 12 with the first.
  poller.deactivate().activate()
  await vi.advanceTimersByTimeAsync(15_000)
  expect([request.mock.calls.length, poller.counter]).toEqual([12, 11])
  // Switched off before the new cycle gets past its first await, so it sends no request.
  poller.deactivate().activate().deactivate()
  await vi.runAllTimersAsync()
  expect(request).toHaveBeenCalledTimes(12)
})

it('ends with a failed request and stays active until it is switched off', async () => {
  const request = vi.fn(async () => undefined)
  request.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('offline'))
  const poller = new QvLongPoller(request, never).activate()
  await vi.runAllTimersAsync()
  expect([poller.counter, poller.active, poller.timeoutPromise, poller.timeout]).toEqual([2, true, undefined, 3000])
})
