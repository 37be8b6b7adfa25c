/** What a vehicle is worth less after its repair. The assessor works it out on the page; it is no part of the repair cost. */
import type { ResultTree } from '../../www/zod/calcResult/model/records.ts'
import type { DepreciationData } from '../../www/zod/global/depreciationFormula.ts'
import type { Contract } from '../offlineService/contract.ts'
import { depreciationConstants } from '../samples/depreciationConstants.ts'
import { vatOf } from './calculate.ts'
import type { Writer } from './result/writer.ts'

/** For both result pages. Without a saved depreciation it has no method, and they say so. */
export function depreciationDataOf(contract: Contract): DepreciationData {
  const { selectedAlgorithm = null, ...saved } = contract.depreciation ?? {}
  return {
    ...saved,
    method: selectedAlgorithm,
    mwst: vatOf(contract),
    jsonFaktors: JSON.stringify(depreciationConstants),
  }
}

export function depreciationBlock({ contract: { depreciation }, money, say, table }: Writer): ResultTree {
  if (!depreciation) return {}
  const { selectedAlgorithm: method, result } = depreciation
  const description = say(
    `${method} method, not included in the total`,
    `${method}-Methode, nicht in der Summe enthalten`,
  )
  return {
    Deprecation: table([{ description, total: money(result) }], {
      lblBlockTitle: say('Depreciation', 'Wertminderung'),
    }),
  }
}
