/** Whether a panel of a page is open. Made without a state it is neither open nor closed. */
export class Panel {
  /**
   * Holds whatever it is given; only true and false themselves count as open and closed.
   */
  state: unknown
  name: string

  constructor(state?: unknown, name = '') {
    this.state = state
    this.name = name
  }

  openPanel(): this {
    return this.setPanelState(true)
  }

  closePanel(): this {
    return this.setPanelState(false)
  }

  isPanelOpen(): boolean {
    return this.state === true
  }

  isPanelClosed(): boolean {
    return this.state === false
  }

  isPanelState(state: unknown): boolean {
    return this.state === state
  }

  setPanelState(state: unknown): this {
    this.state = state
    return this
  }

  getPanelState(): unknown {
    return this.state
  }

  isOpen(): boolean {
    return this.isPanelOpen()
  }

  /**
   * Leaves a boolean whatever was there before: undefined becomes true, so the first toggle of a
   * panel without a state opens it.
   */
  togglePanel(): this {
    return this.setPanelState(!this.state)
  }
}

/**
 * A switch that starts off unless told otherwise. A state other than true or false is neither on
 * nor off until `toggle` turns it into a boolean.
 */
export class Toggle {
  state: unknown

  constructor(state: unknown = false) {
    this.state = state
  }

  on(): this {
    this.state = true
    return this
  }

  off(): this {
    this.state = false
    return this
  }

  isOn(): boolean {
    return this.state === true
  }

  isOff(): boolean {
    return this.state === false
  }

  toggle(): this {
    this.state = !this.state
    return this
  }
}
