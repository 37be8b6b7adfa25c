/** What is entered for one paint method holds for the others too, as far as they know it, so that another choice loses nothing. */
import { additionsOf, paintChangesFor, sharedPaintRates } from '../../www/zod/global/paintRatesFormula.ts'
import { discountSwitches, wagesIn } from '../../www/zod/global/wageModesFormula.ts'
import type { Contract } from '../contracts/contract.ts'
import { profileOf } from '../samples/profiles.ts'
import { paintRatesInCase } from './caseBindings.ts'
import { forbiddenChanges, takenBack, type CopiedSet } from './limits.ts'
import { lacquerFactorName, lacquerFactorNames, perHour, withRates, type CostRates, type Factor } from './rates.ts'
import { inTimeSystem, timeSystemOf, wageIn } from './timeUnits.ts'

type Chosen = Parameters<typeof paintChangesFor>[2]

/** What the user has typed of a method, as another one gets it. */
type Sharing = (other: string, stored: Factor, chosen: Chosen) => Factor

/** Without its box a discount would no longer count. */
const discountBoxes = Object.values(discountSwitches) as string[]

/** In a case the method has no field for better paint. */
const additionsInCase = { ...additionsOf, EuroLacquerFactor: ['A', 'B'] }

/** A case has fewer fields than the web. What it hides under the other method must not begin to count there. */
export const sharedInCase =
  (rates: CostRates, usualVat: number): Sharing =>
  (other, stored, chosen) => {
    const selectedLacquerMethod = Object.values(lacquerFactorNames).indexOf(other) + 1
    const shown = paintRatesInCase(withRates(rates, { CalculationFactor: { selectedLacquerMethod } }), usualVat)
    const known = new Set([...shown, 'wage', 'wageInclMaterial', ...Object.values(discountSwitches)])
    const changes = Object.entries(paintChangesFor(other, stored, chosen, additionsInCase))
    return Object.fromEntries(changes.filter(([rate]) => known.has(rate)))
  }

/** The set has a wage for each method. Where the chosen one has its own again, so have the others. */
function wagesOfSet(set: CostRates, { name, now }: Chosen, other: string, entered: Factor): Factor {
  const [own, others] = [set[name], set[other]]
  if (!own || !others) return {}
  const returned = wagesIn(entered).filter((wage) => perHour(now, wage) === perHour(own, wage))
  return Object.fromEntries(returned.map((wage) => [wage, wageIn(now, perHour(others, wage))]))
}

/**
 * `after` are the contract's rates with what a user has entered. Of what the methods have in common, only that counts which stands in the
 * chosen one: a form has the others as they were when it was opened. `set` are the rates that nobody has changed.
 */
export function withSharedPaint(
  contract: CopiedSet & Pick<Contract, 'profile'>,
  after: CostRates,
  sharing: Sharing = paintChangesFor,
  set: CostRates = {},
): CostRates {
  const { costRateFactors } = contract
  const hasSameUnit = timeSystemOf(costRateFactors) === timeSystemOf(after)
  const before = hasSameUnit
    ? costRateFactors
    : inTimeSystem(costRateFactors, timeSystemOf(after), profileOf(contract).timeUnitsPerHour)
  const name = lacquerFactorName(after)
  const now = after[name]
  if (!now) return after
  const chosen = { name, before: before[name] ?? {}, now }
  const others = Object.values(lacquerFactorNames).flatMap((other) => {
    const [stored, sent] = [before[other], after[other]]
    if (other === name || !stored || !sent) return []
    const kept = [...sharedPaintRates(now, stored), ...discountBoxes].filter((rate) => rate in stored)
    const entered = sharing(other, stored, chosen)
    const changes = { ...entered, ...wagesOfSet(set, chosen, other, entered) }
    return [[other, { ...sent, ...Object.fromEntries(kept.map((rate) => [rate, stored[rate]])), ...changes }] as const]
  })
  const shared: CostRates = { ...after, ...Object.fromEntries(others) }
  // A rate that the set fixes for a method stays as it is there.
  return takenBack(
    contract,
    shared,
    forbiddenChanges(contract, shared).filter(({ factor }) => others.some(([other]) => other === factor)),
  )
}
