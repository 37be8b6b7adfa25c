/** Which work is chosen for one side of a part, with which times and levels, and what each tap does to that. */
import type { RepairPosition } from '../../model/records.ts'
import {
  hundredths,
  levelCodes,
  marksOf,
  matchLevel,
  mediumAverage,
  noLevel,
  replacement,
  type Code,
  type Marks,
  type RowCode,
  type Times,
} from './levels.ts'

/** In the order in which they are shown. */
export const shownCodes: readonly Code[] = ['E', 'A', 'I', 'L']
const replacementCodes: readonly Code[] = ['E', 'A', 'L']
/** Of the ways in which work is entered. */
const totalTime = 1

/** What is typed in the standard selection counts so far; an average must not take its place unasked. */
const hoursOf = ({ italiaTime, manualWorkTime, time }: RepairPosition) =>
  italiaTime ?? (manualWorkTime === totalTime ? time : null)

/** A flat wage, or the catalogue's time with more or less. Any time from the table would take its place. */
const isPaidOtherwise = (position: RepairPosition): boolean =>
  !Number.isFinite(position.italiaTime) && (position.manualWorkTime ?? 0) > totalTime

export class Selection {
  readonly selected = new Set<Code>()
  /** Hundredths of an hour; missing for an empty input, not-a-number for an unreadable one. */
  readonly entered: Partial<Record<Code, number>> = {}
  readonly levels: Partial<Record<Code, string>> = {}
  readonly marks: Partial<Record<Code, Marks>> = {}

  constructor(readonly times: Record<Code, Times>) {}

  get isReplaced(): boolean {
    return this.selected.has('E')
  }

  /** With `mayAdd`, a replacement that stands alone is joined by the work that it needs. */
  restore(positions: Partial<Record<Code, RepairPosition>>, mayAdd: boolean): void {
    const stored = shownCodes.filter((code) => positions[code])
    for (const code of stored) this.selected.add(code)
    for (const code of stored) {
      const { italiaWorkLevel } = positions[code]!
      const hours = hoursOf(positions[code]!)
      if (Number.isFinite(hours)) this.entered[code] = hundredths(hours!)
      if (italiaWorkLevel) this.levels[code] = italiaWorkLevel
      else this.#match(code)
    }
    this.selected.clear()
    if (mayAdd && stored.join() === 'E') this.#select('E')
    else for (const code of stored) this.#selectRow(code)
    for (const code of stored) {
      // With the table's time in place of the catalogue's, a new part without removal of its own would lack that.
      const hasRemovalInIt = mayAdd && code === 'E' && !this.selected.has('A')
      // Without a replacement, the catalogue's time is none of those in the table.
      const isFromCatalogue = (!this.isReplaced || hasRemovalInIt) && !Number.isFinite(hoursOf(positions[code]!))
      if (isFromCatalogue || isPaidOtherwise(positions[code]!)) this.#forgetTime(code)
    }
  }

  toggle(code: Code): void {
    if (this.selected.has(code)) this.#deselect(code)
    else this.#select(code)
  }

  tapTitle(code: RowCode): void {
    if (!this.selected.has(code)) {
      this.entered[code] = this.times[code][mediumAverage]
      // A repair gets no level by this tap, but must not keep that of another time.
      if (code !== 'I' || this.levels.I) this.levels[code] = levelCodes[mediumAverage]
    }
    this.toggle(code)
  }

  tapReplacement(): void {
    if (!this.isReplaced) for (const code of replacementCodes) this.#take(code, replacement)
    this.toggle('E')
  }

  tapColumn(cell: number): void {
    for (const code of shownCodes) this.#deselectRow(code)
    for (const code of ['I', 'A', 'L'] as const) this.tapCell(code, cell)
  }

  tapCell(code: RowCode, cell: number): void {
    if (cell !== replacement) this.#deselectRow('E')
    else if (!this.isReplaced || code !== 'L') return this.tapReplacement()
    if (this.selected.has(code) && this.#timeOf(code) === this.times[code][cell]) return this.#deselect(code)
    this.#take(code, cell)
    this.#selectRow(code)
  }

  type(code: Code, time: number | undefined): void {
    this.entered[code] = time
    this.#match(code)
    this.#mark(code)
  }

  #timeOf(code: Code): number {
    return this.entered[code] ?? 0
  }

  #forgetTime(code: Code): void {
    for (const byCode of [this.entered, this.levels, this.marks]) delete byCode[code]
  }

  #take(code: Code, cell: number): void {
    this.entered[code] = this.times[code][cell]
    this.levels[code] = levelCodes[cell]
  }

  /** A replacement and a repair exclude each other; both need removal and paint. */
  #select(code: Code): void {
    if (code === 'I') this.#deselectRow('E')
    this.#selectRow(code)
    if (code === 'E') this.#deselectRow('I')
    if (code === 'E' || code === 'I') for (const other of ['A', 'L'] as const) this.#selectRow(other)
  }

  #deselect(code: Code): void {
    const endsReplacement = this.isReplaced && (code === 'E' || code === 'A')
    for (const own of endsReplacement ? replacementCodes : [code]) this.#deselectRow(own)
  }

  #selectRow(code: Code): void {
    this.selected.add(code)
    this.entered[code] ??= this.times[code][this.isReplaced ? replacement : mediumAverage]
    for (const own of this.isReplaced ? this.selected : [code]) this.#mark(own)
  }

  #deselectRow(code: Code): void {
    this.selected.delete(code)
    delete this.marks[code]
    if (code === 'E') for (const own of this.selected) this.#mark(own)
  }

  #match(code: Code): void {
    const time = this.#timeOf(code)
    if (Number.isNaN(time)) return
    this.levels[code] = this.isReplaced
      ? levelCodes[replacement]
      : matchLevel(this.times[code], time, this.levels[code])
  }

  /** In the column of the replacement the mark also settles the level. */
  #mark(code: Code): void {
    const time = this.#timeOf(code)
    if (!this.isReplaced && this.levels[code] !== levelCodes[replacement]) {
      this.marks[code] = marksOf(this.times[code], time, this.levels[code])
    } else if (code === 'I') {
      delete this.marks.I
    } else if (Number.isNaN(time)) {
      this.marks[code] = { [replacement]: 'invalid' }
    } else {
      const fits = time === this.times[code][replacement]
      this.marks[code] = { [replacement]: fits ? 'selected' : 'outOfRange' }
      this.levels[code] = fits ? levelCodes[replacement] : noLevel
    }
  }
}
