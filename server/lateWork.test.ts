/*
 * Gives LateWork waits of an hour on real timers, so that within a test only `longestWait`,
 * `finish` or `end` can bring work about.
 */
import { expect, test, vi } from 'vitest'
import { LateWork } from './lateWork.ts'

const hour = 3_600_000

test('tests can shorten the wait, or have the work done at once', async () => {
  const lateWork = new LateWork()
  const [hurried, shortened] = [vi.fn(), vi.fn()]
  // The wait is fixed when `after` is called, so this one keeps its hour although `longestWait`
  // drops to 0 next.
  lateWork.after(hour, hurried)
  lateWork.longestWait = 0
  lateWork.after(hour, shortened)
  await vi.waitUntil(() => shortened.mock.calls.length)
  expect(hurried).not.toHaveBeenCalled()
  await lateWork.finish()
  expect([hurried.mock.calls.length, shortened.mock.calls.length]).toEqual([1, 1])
})

test('the end waits for work that has begun, and drops all other', async () => {
  const lateWork = new LateWork()
  const done: string[] = []
  lateWork.after(hour, async () => {
    await new Promise(setImmediate)
    // By now `end` has been called, so `after` returns without setting a timer.
    lateWork.after(0, () => done.push('put off after the end'))
    done.push('begun')
  })
  void lateWork.finish()
  lateWork.after(hour, () => done.push('waiting'))
  await lateWork.end()
  expect(done).toEqual(['begun'])
  // Would run whatever was still waiting, so the unchanged list shows that nothing was kept.
  await lateWork.finish()
  expect(done).toEqual(['begun'])
})
