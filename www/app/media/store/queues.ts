import type { InTurn } from '../../shell/turns.ts'

/** Runs no more than `most` pieces of work at a time; the others wait in the order of their coming. */
export function limitTo(most: number) {
  const waiting: (() => void)[] = []
  let running = 0
  return async <Result>(work: () => Promise<Result>): Promise<Result> => {
    if (running < most) running++
    else await new Promise<void>((resolve) => waiting.push(resolve))
    try {
      return await work()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else running--
    }
  }
}

/** Work on several subjects at once: it waits for its turn with each, and holds up what comes after it with each. */
export function inEveryTurn<Result>(inTurn: InTurn, subjects: string[], work: () => Promise<Result>): Promise<Result> {
  const turns = [...new Set(subjects)].map(
    (subject) =>
      new Promise<void>((arrive) => {
        void inTurn(subject, () => {
          arrive()
          return Promise.allSettled([result])
        })
      }),
  )
  const result: Promise<Result> = Promise.all(turns).then(work)
  return result
}
