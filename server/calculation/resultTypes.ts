/** The results that a contract can have beside each other, for whoever asks for one by name or number. */
import type { Contract } from '../contracts/contract.ts'
import { calculate, isItalian, type Costs } from './calculate.ts'
import { glassCostsOf } from './glass.ts'
import { optimisedCostsOf } from './optimisation.ts'
import type { WrittenLanguage } from '../language.ts'

export const calcTypeIds = { common: 1, optimized: 2, glass: 3, extension: 4, spo: 10 }

export const types = {
  common: { name: { en: 'Standard', de: 'Standard' }, costsOf: calculate },
  glass: { name: { en: 'Glass', de: 'Glas' }, costsOf: glassCostsOf },
  spo: { name: { en: 'Alternative parts', de: 'Alternativteile' }, costsOf: optimisedCostsOf },
}

export type ResultType = keyof typeof types

export interface TypedResult {
  type: ResultType
  id: number
  name: Record<WrittenLanguage, string>
  costs: Costs
}

/** The result that counts in an Italian contract is not the one by the maker's times, which is called "Standard" there too. */
const nameOf = (contract: Contract, type: ResultType): TypedResult['name'] =>
  type === 'common' && isItalian(contract) ? { en: 'Italian', de: 'Italienisch' } : types[type].name

/** Null when it would have no lines. */
export function costsOfType(contract: Contract, type: ResultType): Costs | null {
  const costs = types[type].costsOf(contract)
  return costs && costs.lines.length + costs.possibleLines.length > 0 ? costs : null
}

/** Those that the contract has, the standard one first. */
export const resultsOf = (contract: Contract): TypedResult[] =>
  (Object.keys(types) as ResultType[]).flatMap((type) => {
    const costs = costsOfType(contract, type)
    return costs ? { type, id: calcTypeIds[type], name: nameOf(contract, type), costs } : []
  })
