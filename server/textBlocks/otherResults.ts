/** What a repair comes to on the web with alternative parts, or its glass alone. A letter has data fields only for the standard result. */
import { costsOfType, type ResultType } from '../calculation/resultTypes.ts'
import type { Costs } from '../calculation/costs.ts'
import { selectedContract } from '../results/amounts.ts'
import { caseFields } from './caseFields.ts'
import type { KnownAmount } from './typedAmounts.ts'

const readers: Record<string, (costs: Costs) => number> = {
  'result/repair_gross': ({ gross }) => gross,
  'result/repair_net': ({ net }) => net,
  'result/claim_gross': ({ claim }) => claim.gross,
  'result/claim_net': ({ claim }) => claim.net,
}

const knownIn = (type: ResultType): [path: string, known: KnownAmount][] =>
  Object.entries(readers).map(([path, read]) => {
    const { en, de, amount } = caseFields.get(path)!
    return [
      `${type}/${path}`,
      {
        en,
        de,
        amount: amount!,
        valueIn(record, store) {
          const contract = selectedContract(store, record)
          const costs = contract && costsOfType(contract, type)
          return costs ? read(costs) : undefined
        },
      },
    ]
  })

export const amountsOfOtherResults = new Map((['spo', 'glass'] as const).flatMap(knownIn))

/** The data field for it in the standard result, which may have taken these parts over since. */
export const standardFieldOf = (path: string): string => path.slice(path.indexOf('/') + 1)
