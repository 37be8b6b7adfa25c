import type { Calculation } from '../case/calculationsService.ts'
import type { StorageService } from '../shell/storageService.ts'

type Calculated = Pick<Calculation, 'id' | 'calculated' | 'outdated_by'>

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

  has(calculation: Calculated): boolean {
    return calculation.outdated_by === 'CONTRACT' || this.#isNoted(calculation)
  }

  /** By marked damage or by rates. */
  hasAny(calculation: Calculated): boolean {
    return this.has(calculation) || this.hasRates(calculation)
  }

  #isNoted(calculation: Calculated): boolean {
    return this.#storage.getStorage().outdatedCalculations?.[calculation.id] === stampOf(calculation)
  }

  add(calculation: Calculated): void {
    const storage = this.#storage.getStorage()
    storage.outdatedCalculations = { ...storage.outdatedCalculations, [calculation.id]: stampOf(calculation) }
  }

  /** Its rates or options were changed, which is told apart from marked damage. */
  hasRates(calculation: Calculated): boolean {
    return calculation.outdated_by === 'RATES' || this.#isNoted(ratesOf(calculation))
  }

  addRates(calculation: Calculated): void {
    this.add(ratesOf(calculation))
  }

  deleteRates({ id }: Pick<Calculation, 'id'>): void {
    this.delete(ratesOf({ id }))
  }

  delete({ id }: Pick<Calculation, 'id'>): void {
    const { [id]: _, ...others } = this.#storage.getStorage().outdatedCalculations ?? {}
    this.#storage.getStorage().outdatedCalculations = others
  }
}
