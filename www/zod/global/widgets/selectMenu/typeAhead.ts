/** Milliseconds after which a character begins a new search. */
const delayExtendedKeyboardSearch = 1000

/** Finds an entry by the characters that are typed one after the other. */
export class TypeAhead {
  #text = ''
  #lastTime = 0

  /** Whether a blank would go on with a search. */
  isSearching(now: number): boolean {
    return this.#text !== '' && now - this.#lastTime < delayExtendedKeyboardSearch
  }

  /** The first entry that begins so, or that fits the pattern. A character that finds nothing ends the search. */
  find<Entry extends { label: string }>(
    entries: readonly Entry[],
    character: string,
    now: number,
    buildPattern?: (text: string) => RegExp,
  ): Entry | undefined {
    const text = (this.isSearching(now) ? this.#text : '') + character
    const found = entries.find(({ label }) =>
      buildPattern
        ? label.trim().search(buildPattern(text)) >= 0
        : label.trim().toLowerCase().startsWith(text.toLowerCase()),
    )
    this.#text = found ? text : ''
    this.#lastTime = now
    return found
  }
}
