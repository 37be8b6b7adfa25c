/*
 * Checks the order in which queued work starts and results arrive. The pieces of work note their
 * own start, and wait for `setImmediate` so that others have the chance to run beside them.
 */
import { expect, test } from 'vitest'
import { inOrder, limitTo } from './queues.ts'

test('no more than the limit runs at a time, in the order of coming, also after failures', async () => {
  const limited = limitTo(2)
  const started: number[] = []
  let [running, most] = [0, 0]
  const work = (number: number) => async () => {
    started.push(number)
    most = Math.max(most, ++running)
    await new Promise(setImmediate)
    running--
    if (number < 3) throw new Error('refused')
  }
  await Promise.allSettled([1, 2, 3, 4, 5].map((number) => limited(work(number))))
  // Would never start if the three failures had kept their room.
  await limited(work(6))
  expect({ started, most }).toEqual({ started: [1, 2, 3, 4, 5, 6], most: 2 })
})

test('large pieces of work take up more room, and one that is larger than all room runs alone', async () => {
  const limited = limitTo(6)
  const running = new Set<number>()
  const together: number[][] = []
  const work = (size: number) => async () => {
    running.add(size)
    together.push([...running])
    await new Promise(setImmediate)
    running.delete(size)
  }
  // With room for 6, 2 and 3 run together, and 4 waits until both are done. 9 needs an empty
  // queue, and 1 stays behind it although it would fit beside 4. Then 1 and 5 fill the room
  // exactly.
  await Promise.all([2, 3, 4, 9, 1, 5].map((size) => limited(work(size), size)))
  expect(together).toEqual([[2], [2, 3], [4], [9], [1], [1, 5]])
})

test('results are handed out in the order of asking, also behind a failure', async () => {
  const handOut = inOrder()
  const arrived: string[] = []
  const [first, second] = [Promise.withResolvers<string>(), Promise.withResolvers<string>()]
  const all = [first.promise, second.promise, Promise.resolve('third')].map((result) =>
    handOut(result).then(
      (text) => arrived.push(text),
      (error: unknown) => arrived.push(String(error)),
    ),
  )
  second.reject('unreadable')
  // Gives the second and third result time to arrive, were they not held back by the first.
  await new Promise(setImmediate)
  expect(arrived).toEqual([])
  first.resolve('first')
  await Promise.all(all)
  expect(arrived).toEqual(['first', 'unreadable', 'third'])
})
