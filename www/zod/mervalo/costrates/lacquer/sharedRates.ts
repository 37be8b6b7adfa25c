/** What the user has typed in the tab of one paint method stands in those of the others too, as far as they know it. */
import { paintChangesFor } from '../../../global/paintRatesFormula.ts'
import { COSTRATEPAGE } from '../base/constants.ts'
import { capitalize } from '../base/names.ts'
import { ratePage } from '../base/page/types.ts'
import type { CostRateFactors, Factor } from '../base/records.ts'
import { blockedPositionsOf } from '../base/values.ts'

/** A set of rates has them for each method apart. */
const isOfContract = (): boolean => ratePage().getPageInfo().page !== COSTRATEPAGE.ADMINISTRATION

const isFree = (name: string, factor: Factor, rate: string): boolean =>
  !ratePage().checkBlockedTypeRestriction(name, rate, blockedPositionsOf(factor)[rate])

export class SharedRates {
  /** As the form was when the methods last had the same. */
  #known: CostRateFactors = ratePage().fulfillFactors(true)

  /** Gives the rates of the other tabs that change, by the module of their tab, after the user has left this one. */
  changesFrom(left: string, others: readonly string[]): Map<string, Factor> {
    const [form, name] = [ratePage().fulfillFactors(true), capitalize(left)]
    const [before, now] = [this.#known[name], form[name]]
    if (!before || !now || !isOfContract()) return new Map()
    return new Map(
      others.flatMap((other) => {
        const otherName = capitalize(other)
        const factor = form[otherName]
        if (other === left || !factor) return []
        const changes = Object.entries(paintChangesFor(otherName, factor, { name, before, now }))
        const free = changes.filter(([rate]) => isFree(otherName, factor, rate))
        return free.length > 0 ? [[other, { ...factor, ...Object.fromEntries(free) }] as const] : []
      }),
    )
  }

  note(): void {
    this.#known = ratePage().fulfillFactors(true)
  }
}
