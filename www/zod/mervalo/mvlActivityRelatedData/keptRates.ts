import type { CostRateFactors } from '../costrates/base/records.ts'
import { changedNames, keyInContract, startKeeping, type Entries, type KeptEntries } from '../keptInput.ts'
import { formAsText } from './saving.ts'
import { page } from './types.ts'

const chosenSet = 'GarageRulesFactor.selectedGarageRule'

/** Each rate by its factor and its own name. */
const ratesIn = (factors: string): Entries =>
  Object.fromEntries(
    Object.entries(JSON.parse(factors) as CostRateFactors).flatMap(([factorName, factor]) =>
      Object.entries(factor ?? {}).map(([property, value]) => [`${factorName}.${property}`, value]),
    ),
  )

/** By the record, since what a field does to others has been done to it. */
async function restore(kept: KeptEntries): Promise<void> {
  const costRateFactors = page().fulfillFactors(true)
  // Another set has been chosen since.
  if (kept.entered[chosenSet] !== ratesIn(JSON.stringify(costRateFactors))[chosenSet]) return
  for (const name of changedNames(kept)) {
    const [factorName, property] = name.split('.') as [string, string]
    const factor = costRateFactors[factorName]
    if (factor && property in factor && name in kept.entered) factor[property] = kept.entered[name]
  }
  const { additionalData, chapters } = page().data
  await page().refreshChapters({ costRateFactors, additionalData, chapters })
}

/** Once the form is drawn, and known as saved. */
export const keepRates = (): Promise<void> =>
  startKeeping({
    key: keyInContract('costRates'),
    saved: () => ratesIn(page().savedFactors ?? '{}'),
    entered: () => ratesIn(formAsText()),
    restore,
    giveUp: () => void (page().savedFactors = formAsText()),
  })
