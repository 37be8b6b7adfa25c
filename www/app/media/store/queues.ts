import type { InTurn } from '../../shell/turns.ts'

/**
 * Work that runs side by side takes up no more than `most` together; the rest waits in the order of its coming. A piece takes up 1
 * unless it gives its size, and one that is too large for any company runs alone.
 */
export function limitTo(most: number) {
  const waiting: { size: number; start(): void }[] = []
  let taken = 0
  function startNext(): void {
    while (waiting[0] && (taken === 0 || taken + waiting[0].size <= most)) {
      const { size, start } = waiting.shift()!
      taken += size
      start()
    }
  }
  return async <Result>(work: () => Promise<Result>, size = 1): Promise<Result> => {
    await new Promise<void>((start) => {
      waiting.push({ size, start })
      startNext()
    })
    try {
      return await work()
    } finally {
      taken -= size
      startNext()
    }
  }
}

/** Hands out results in the order of asking, whichever is there first. A failure holds up none. */
export function inOrder() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(result: Promise<Result>): Promise<Result> => {
    const handedOut = Promise.allSettled([last, result]).then(() => result)
    last = handedOut
    return handedOut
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
