import { shallowRef } from 'vue'

/** The states that something has gone through, for undoing and redoing. */
export class History<State> {
  readonly #at
  #gesture: string | undefined

  constructor(first: State, ...later: State[]) {
    this.#at = shallowRef({ states: [first, ...later], index: later.length })
  }

  /** From the first state to the current one. */
  get past(): State[] {
    return this.#at.value.states.slice(0, this.#at.value.index + 1)
  }

  get current(): State {
    return this.#at.value.states[this.#at.value.index]!
  }

  get canUndo(): boolean {
    return this.#at.value.index > 0
  }

  get canRedo(): boolean {
    return this.#at.value.index < this.#at.value.states.length - 1
  }

  /** States that follow each other under the name of one gesture, such as typing or sliding, make one step. */
  add(state: State, gesture?: string): void {
    const goesOn = gesture !== undefined && gesture === this.#gesture
    const index = this.#at.value.index + (goesOn ? 0 : 1)
    this.#at.value = { states: [...this.#at.value.states.slice(0, index), state], index }
    this.#gesture = gesture
  }

  endGesture(): void {
    this.#gesture = undefined
  }

  go(step: -1 | 1): void {
    if (!(step < 0 ? this.canUndo : this.canRedo)) return
    this.#at.value = { ...this.#at.value, index: this.#at.value.index + step }
    this.endGesture()
  }
}
