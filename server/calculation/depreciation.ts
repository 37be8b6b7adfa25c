/** What a vehicle is worth less after its repair. The assessor works it out on the page; it is no part of the repair cost. */
import type { ResultTree } from '../../www/zod/calcResult/model/records.ts'
import type { Language } from '../handler.ts'
import { filled, sayIn } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { calculate } from './calculate.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { formatted } from './reportTables.ts'
import type { Writer } from './result/writer.ts'

/** `text` says of an amount what it was and what it is now. */
export const changeSaid = (text: string, amounts: [then: number, now: number], language: Language, currency: string) =>
  filled(text, ...amounts.map((amount) => `${formatted(amount, language, currency)} ${currency}`))

/** Says when the repair cost is no longer the one for which the depreciation was worked out. */
export function repairCostSince(contract: Contract, language: Language): string | undefined {
  const { repairCost: then, hasAlternatives } = contract.depreciation ?? {}
  if (then === undefined) return undefined
  const { gross, currency } = (hasAlternatives && optimisedCostsOf(contract)) || calculate(contract)
  if (gross === then) return undefined
  const text = sayIn(language)(
    'Worked out when the repair cost was {0}; it is {1} now.',
    'Berechnet bei Reparaturkosten von {0}, jetzt sind es {1}.',
  )
  return changeSaid(text, [then, gross], language, currency)
}

export function depreciationBlock({ contract, language, money, say, table }: Writer): ResultTree {
  const { depreciation } = contract
  if (!depreciation) return {}
  const { selectedAlgorithm: method, result } = depreciation
  const description = filled(
    say('{0} method, not included in the total', '{0}-Methode, nicht in der Summe enthalten'),
    method!,
  )
  return {
    Deprecation: table([{ description, total: money(result) }], {
      lblBlockTitle: say('Diminution in value', 'Wertminderung'),
      condNote: repairCostSince(contract, language),
    }),
  }
}
