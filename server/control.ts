/** What tests can make the server do, and what they can ask it. An operation is a resource key or the name of an offline service call. */
export interface ReceivedRequest {
  operation: string
  method: string
  query: Record<string, unknown>
  parameters: Record<string, string>
  body: unknown
  token: string | undefined
}

export type Fault =
  | { kind: 'fail'; status: number; body?: unknown }
  | { kind: 'delay'; milliseconds: number }
  /** The connection breaks: before the request is worked on, or after it, so that only the answer is lost. */
  | { kind: 'break'; after?: boolean }

export class Control {
  readonly requests: ReceivedRequest[] = []
  readonly #notesRequests: boolean
  /** Every request waits for up to so many milliseconds, by chance, so that answers overtake each other. */
  lateness = 0
  readonly #faults = new Map<string, { fault: Fault; times: number }[]>()

  constructor(notesRequests = false) {
    this.#notesRequests = notesRequests
  }

  note(request: ReceivedRequest): void {
    if (this.#notesRequests) this.requests.push(request)
  }

  /** The next calls of the operation meet this fault; `times` Infinity keeps it until `heal`. */
  disturb(operation: string, fault: Fault, times = 1): void {
    this.#faults.set(operation, [...(this.#faults.get(operation) ?? []), { fault, times }])
  }

  heal(): void {
    this.#faults.clear()
  }

  received(operation: string, method?: string): ReceivedRequest[] {
    if (!this.#notesRequests) throw new Error('Start the server with `notesRequests` to ask for them')
    return this.requests.filter((request) => request.operation === operation && (!method || request.method === method))
  }

  takeFault(operation: string): Fault | undefined {
    const waiting = this.#faults.get(operation)
    const next = waiting?.[0]
    if (!waiting || !next) return undefined
    next.times -= 1
    if (next.times <= 0) waiting.shift()
    return next.fault
  }
}
