/** Cost rates that were typed but not saved. They wait on the device, should the app be killed, and count only once they are saved. */
import type { CostRateFactors } from '../../../mervalo/costrates/base/records.ts'
import type { ContractId } from './types.ts'
import { contractFolder, findData, saveDataForOffline } from './storedFiles.ts'

interface TypedRates {
  /** That of the wages among them. */
  timeUnit: unknown
  /** Only these, so that what others change meanwhile stays. */
  changed: CostRateFactors
}

const file = 'typedRates'
const timeUnitOf = (factors: CostRateFactors): unknown => factors.CalculationFactor?.timeUnit ?? null

export function typedRatesIn(form: CostRateFactors, saved: CostRateFactors): TypedRates | null {
  const factors = Object.entries(form).flatMap(([name, factor = {}]) => {
    const rates = Object.entries(factor).filter(
      ([rate, value]) => JSON.stringify(value) !== JSON.stringify(saved[name]?.[rate]),
    )
    return rates.length > 0 ? [[name, Object.fromEntries(rates)] as const] : []
  })
  return factors.length > 0 ? { timeUnit: timeUnitOf(form), changed: Object.fromEntries(factors) } : null
}

/** Nothing when they don't fit: a wage by the hour must not come back as one by the unit. */
export function withTypedRates(stored: CostRateFactors, typed: TypedRates | null): CostRateFactors | undefined {
  if (!typed || typed.timeUnit !== timeUnitOf(stored)) return undefined
  return Object.fromEntries(
    Object.entries(stored).map(([name, factor]) => [name, { ...factor, ...typed.changed[name] }]),
  )
}

export const findTypedRates = async (contractId: ContractId): Promise<TypedRates | null> =>
  (await findData<TypedRates | null>(contractFolder(contractId), file).catch(console.error)) ?? null

/** Null forgets them. */
export const keepTypedRates = (contractId: ContractId, typed: TypedRates | null): Promise<void> =>
  saveDataForOffline(contractFolder(contractId), file, typed).catch((error: unknown) =>
    console.error('The typed cost rates were not stored', error),
  )
