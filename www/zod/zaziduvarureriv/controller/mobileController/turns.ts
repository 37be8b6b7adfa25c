const queues = new Map<string, Promise<unknown>>()

/** Runs work on one subject in the order in which it was asked for. */
export function inTurn<Result>(subject: string, work: () => Promise<Result>): Promise<Result> {
  const result = (queues.get(subject) ?? Promise.resolve()).then(work)
  const settled = result
    .catch(() => {})
    .then(() => {
      if (queues.get(subject) === settled) queues.delete(subject)
    })
  queues.set(subject, settled)
  return result
}

/** Lets work run side by side. It fails only when all has ended, so that no write follows the clearing up. */
export async function together(work: readonly Promise<unknown>[]): Promise<void> {
  await Promise.allSettled(work)
  await Promise.all(work)
}
