/** Whether a contract's result still holds, and if not, what has changed since. */
import { isDeepStrictEqual } from 'node:util'
import type { Source } from '../../www/app/calculation/doubts.ts'
import { calculate, isItalian } from './calculate.ts'
import type { Costs } from './costs.ts'
import { followWorkLogic } from './italy/automaticCorrections.ts'
import { followPaintMethod } from './paintLevels.ts'
import { remembering } from '../remembering.ts'
import type { Contract } from '../contracts/contract.ts'

/** What a result is worked out from, as the user would call it. */
const inputs = {
  damage: ['positions', 'italiaOverwrites', 'paintedParts', 'chosenAlternatives'],
  vehicle: ['eCode', 'constructionTime', 'equipment', 'tires', 'treads', 'vehicleDetails'],
  rates: ['profile', 'costRateFactors', 'omittedAdjustments', 'order'],
  excess: ['insurance'],
} satisfies Record<Source, (keyof Contract)[]>
const sources = Object.keys(inputs) as Source[]

const inputsOf = (contract: Contract, of: Source[] = sources): Partial<Contract> =>
  Object.fromEntries(of.flatMap((source) => inputs[source]).map((name) => [name, contract[name]]))

/** The contract as it will be once it has these rates: painted as before, with the corrections of the Italian rules that are then in use. */
export function withNewRates(contract: Contract, rates: Pick<Contract, 'costRateFactors'>): Contract {
  const changed = followPaintMethod(contract, { ...contract, ...rates })
  if (isItalian(changed)) followWorkLogic(contract, changed)
  return changed
}

function gives(contract: Contract, result: Costs): boolean {
  // A stored result lacks the members that have no value.
  const [now, then] = [calculate(contract), result].map((costs) => JSON.stringify(costs)) as [string, string]
  return now === then || isDeepStrictEqual(JSON.parse(now), JSON.parse(then))
}

/** A result is out of date only when a new calculation would give another. What it was worked out from is kept until there is one. */
export function followInputs(before: Contract, contract: Contract): void {
  if (!contract.result || isDeepStrictEqual(inputsOf(before), inputsOf(contract))) return
  contract.isResultObsolete = !gives(contract, contract.result)
  if (!contract.isResultObsolete) delete contract.resultBasis
  else if (!before.isResultObsolete) contract.resultBasis = inputsOf(before)
}

/** Nothing while a calculation with `costRateFactors` would give the same. */
const compare = remembering(
  ({ contract, costRateFactors }: Pick<Contract, 'id' | 'costRateFactors'> & { contract: Contract }) => {
    const now = withNewRates(contract, { costRateFactors })
    if (gives(now, contract.result!)) return undefined
    if (contract.isResultObsolete && !contract.resultBasis) return []
    const then = { ...contract, ...contract.resultBasis }
    // Another paint method numbers the levels anew, which is no other damage.
    const { positions } = withNewRates(then, { costRateFactors })
    const oldInputs = (source: Source) => inputsOf({ ...then, positions }, [source])
    const changed = sources.filter((source) => !isDeepStrictEqual(oldInputs(source), inputsOf(now, [source])))
    if (changed.length < 2) return changed
    // Some of it may matter to no part, such as a camera behind the windscreen.
    const costs = calculate(now)
    return changed.filter((source) => !gives({ ...now, ...oldInputs(source) }, costs))
  },
)

/**
 * What a calculation with these rates would take into account, and the result does not. Nothing while it would give the same; an empty
 * list when nobody knows.
 */
export function changesSinceResult(
  contract: Contract,
  costRateFactors = contract.costRateFactors,
): Source[] | undefined {
  const hasNewInputs = contract.isResultObsolete || !isDeepStrictEqual(costRateFactors, contract.costRateFactors)
  return contract.result && hasNewInputs ? compare({ id: contract.id, contract, costRateFactors }) : undefined
}
