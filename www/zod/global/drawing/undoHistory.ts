/** Steps that can be taken back and taken again. */
export class UndoHistory<Step> {
  #steps: Step[] = []
  #position = 0

  /** Those that hold, the oldest first. */
  get applied(): Step[] {
    return this.#steps.slice(0, this.#position)
  }

  get canUndo(): boolean {
    return this.#position > 0
  }

  get canRedo(): boolean {
    return this.#position < this.#steps.length
  }

  /** What was taken back before is gone for good. */
  add(step: Step): void {
    this.#steps = [...this.applied, step]
    this.#position += 1
  }

  undo(): Step | undefined {
    return this.canUndo ? this.#steps[--this.#position] : undefined
  }

  redo(): Step | undefined {
    return this.canRedo ? this.#steps[this.#position++] : undefined
  }

  clear(): void {
    this.#steps = []
    this.#position = 0
  }
}
