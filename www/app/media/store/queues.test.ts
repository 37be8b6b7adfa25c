import { expect, test } from 'vitest'
import { limitTo } from './queues.ts'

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
  await limited(work(6))
  expect({ started, most }).toEqual({ started: [1, 2, 3, 4, 5, 6], most: 2 })
})
