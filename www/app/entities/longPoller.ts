type Request = () => Promise<unknown>
type StopTest = () => boolean

/**
 * Repeats a request, each time a pause after the previous answer, until the stop test holds, the tries are used up or somebody
 * switches it off. A failed request ends it, too; it then stays marked as active until `deactivate`.
 */
export class QvLongPoller {
  repeatingPromise: Request | undefined
  stopFn: StopTest | undefined
  /** Pause in milliseconds. */
  timeout: number
  /** Most requests of one activation; 0 for no limit. */
  max: number
  active = false
  counter = 0
  timeoutPromise: ReturnType<typeof setTimeout> | undefined
  $activation = 0

  constructor(repeatingPromise?: Request, stopFn?: StopTest, timeout?: number, max?: number) {
    this.repeatingPromise = repeatingPromise
    this.stopFn = stopFn
    this.timeout = timeout || 3000
    this.max = max || 20
  }

  activate(): this {
    if (this.active) return this
    console.debug('Polling starts')
    this.active = true
    this.counter = 0
    this.$activation++
    void this.run()
    return this
  }

  deactivate(): this {
    console.debug('Polling is switched off')
    this.active = false
    clearTimeout(this.timeoutPromise)
    this.timeoutPromise = undefined
    return this
  }

  /** Begins anew, for something else to wait for: it gets all tries, however many went before. */
  restart(): this {
    return this.deactivate().activate()
  }

  setRepeatingPromise(repeatingPromise: Request | undefined): this {
    this.repeatingPromise = repeatingPromise
    return this
  }

  setStopFn(stopFn: StopTest | undefined): this {
    this.stopFn = stopFn
    return this
  }

  setTimeout(timeout: number): this {
    this.timeout = timeout
    return this
  }

  setMax(max: number): this {
    this.max = max
    return this
  }

  /** One cycle. It is over when the poller was switched off or activated anew meanwhile, so two cycles never run side by side. */
  async run(): Promise<void> {
    const activation = this.$activation
    const isOver = (): boolean => !this.active || activation !== this.$activation
    this.timeoutPromise = undefined
    try {
      await this.evaluate()
      if (isOver()) return
      this.counter++
      console.debug(`Polling, request ${this.counter}`)
      await this.repeatingPromise?.()
      if (isOver()) return
      await this.evaluate()
      if (isOver()) return
      this.timeoutPromise = setTimeout(() => void this.run(), this.timeout)
    } catch (reason) {
      console.debug('Polling ends:', reason)
    }
  }

  /** Resolves when polling goes on and rejects when it ends. */
  async evaluate(): Promise<void> {
    const reason = reasonToEnd(this)
    if (!reason) return
    if (this.active) this.deactivate()
    throw new Error(reason)
  }
}

function reasonToEnd(poller: QvLongPoller): string | undefined {
  if (!poller.repeatingPromise || !poller.stopFn || !poller.timeout) return 'it lacks a request, a stop test or a pause'
  if (!poller.active) return 'it is switched off'
  if (poller.stopFn()) return 'what it waited for is there'
  if (poller.max && poller.counter >= poller.max) return 'the tries are used up'
  return undefined
}
