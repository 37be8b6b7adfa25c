import type { Calculation } from '../case/calculationsService.ts'
import type { StorageService } from '../shell/storageService.ts'
import type { Doubt, Source } from './doubts.ts'

/** Also a position of a condition report. */
type Calculated = Pick<Calculation, 'id' | 'calculated' | 'doubts'>

const stampOf = ({ calculated }: Calculated): string => String(calculated ?? '')
const ratesOf = ({ id, calculated }: Calculated): Calculated => ({ id: `${id}/rates`, calculated })

/**
 * Knows which calculations on this device have been worked on since their amounts were calculated. It outlives the app, which may be
 * closed before the new amounts are there. A later calculation puts an end to it, also a colleague's. Of work on other
 * devices the server tells.
 */
export class OutdatedAmounts {
  readonly #storage: Pick<StorageService, 'getStorage'>

  constructor(storage: Pick<StorageService, 'getStorage'>) {
    this.#storage = storage
  }

  /** What speaks against the amounts: what the server has found, and the work on this device of which it may not know yet. */
  doubtsAbout(calculation: Calculated): Doubt[] {
    const found = calculation.doubts ?? []
    const noted: Source[] = [
      ...(this.#isNoted(calculation) ? ['damage' as const] : []),
      ...(this.#isNoted(ratesOf(calculation)) ? ['rates' as const] : []),
    ]
    if (noted.length === 0) return found
    const changed = new Set([...noted, ...found.flatMap((doubt) => doubt.changed ?? [])])
    return [{ kind: 'outdated', changed: [...changed] }, ...found.filter(({ kind }) => kind !== 'outdated')]
  }

  /** By more than its rates: the part selection has something to calculate. */
  has(calculation: Calculated): boolean {
    const outdated = this.doubtsAbout(calculation).find(({ kind }) => kind === 'outdated')
    return outdated !== undefined && outdated.changed?.join() !== 'rates'
  }

  #isNoted(calculation: Calculated): boolean {
    return this.#storage.getStorage().outdatedCalculations?.[calculation.id] === stampOf(calculation)
  }

  add(calculation: Calculated): void {
    const storage = this.#storage.getStorage()
    storage.outdatedCalculations = { ...storage.outdatedCalculations, [calculation.id]: stampOf(calculation) }
  }

  /** Its rates or options were changed, which is told apart from marked damage. */
  addRates(calculation: Calculated): void {
    this.add(ratesOf(calculation))
  }

  /** Copies show the amounts of their original, and lack what those lack. What the server knows of them it says itself. */
  addToCopies(original: Calculated, copies: Calculated[]): void {
    for (const copy of copies) {
      if (this.#isNoted(original)) this.add(copy)
      if (this.#isNoted(ratesOf(original))) this.addRates(copy)
    }
  }

  deleteRates({ id }: Pick<Calculation, 'id'>): void {
    this.delete(ratesOf({ id }))
  }

  delete({ id }: Pick<Calculation, 'id'>): void {
    const { [id]: _, ...others } = this.#storage.getStorage().outdatedCalculations ?? {}
    this.#storage.getStorage().outdatedCalculations = others
  }
}
