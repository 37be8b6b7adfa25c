/** Runs work on one subject in the order in which it was asked for; a failure does not hold up what comes after it. */
export type InTurn = <Result>(subject: string, work: () => Promise<Result>) => Promise<Result>

/**
 * A queue for each subject. A service keeps the saves of one object in order with it, so that the last edit is also the last to arrive. It
 * stands beside the service, since pages that are open out of sight have services of their own:
 *
 *   const inTurn = createTurns()
 *   const patchAxle = (id, operations) => inTurn(id, () => server.put('vehicleAxlesPatch', { id }, operations))
 *
 * Work that waits for other work on its own subject never ends.
 */
export function createTurns(): InTurn {
  const turns = new Map<string, Promise<void>>()
  return (subject, work) => {
    const run = (turns.get(subject) ?? Promise.resolve()).then(work)
    const end = run.then(
      () => {},
      () => {},
    )
    turns.set(subject, end)
    void end.then(() => {
      if (turns.get(subject) === end) turns.delete(subject)
    })
    return run
  }
}

/**
 * For a service that also reads what it changes. A read waits for the changes of this one alone, so that a page opens while another, out of
 * sight, is still sending.
 */
export function readingTurns(changesEverywhere: InTurn): { read: InTurn; change: InTurn } {
  const inOwnTurn = createTurns()
  return {
    read: inOwnTurn,
    change: (subject, work) => inOwnTurn(subject, () => changesEverywhere(subject, work)),
  }
}
