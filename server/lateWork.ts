type Work = () => unknown

/** What the server does some time after a request, as outside services would: anonymising, documents, bids. It ends with the server. */
export class LateWork {
  /** No work waits longer than this many milliseconds; for tests. */
  longestWait = Infinity
  /** Nothing begins before `finish`; for tests that look at the time in between. */
  isPaused = false
  readonly #waiting = new Map<NodeJS.Timeout, Work>()
  readonly #running = new Set<Promise<unknown>>()
  #hasEnded = false

  after(milliseconds: number, work: Work): void {
    if (this.#hasEnded) return
    const timer = setTimeout(() => this.isPaused || this.#start(timer), Math.min(milliseconds, this.longestWait))
    this.#waiting.set(timer, work)
  }

  /** Does all that is waiting now, and resolves when it is done; for tests. What that work puts off in turn goes on waiting. */
  async finish(): Promise<void> {
    for (const timer of [...this.#waiting.keys()]) this.#start(timer)
    await Promise.all(this.#running)
  }

  /** Drops what has not begun, and waits for the rest: it still needs the store. */
  async end(): Promise<void> {
    this.#hasEnded = true
    for (const timer of this.#waiting.keys()) clearTimeout(timer)
    this.#waiting.clear()
    await Promise.all(this.#running)
  }

  #start(timer: NodeJS.Timeout): void {
    const work = this.#waiting.get(timer)
    clearTimeout(timer)
    this.#waiting.delete(timer)
    const run: Promise<unknown> = Promise.resolve()
      .then(work)
      .catch((error: unknown) => console.error(error))
      .finally(() => this.#running.delete(run))
    this.#running.add(run)
  }
}
