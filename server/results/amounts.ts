/** The results of a case as they count. */
import {
  calculatedAmounts,
  memberOf,
  partOf,
  printFlags,
  type ResultBlock,
  type ResultPart,
  type TaxType,
} from '../../www/app/results/resultsFormula.ts'
import { cents } from '../calculation/money.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

/** With the source "ZAV" the calculation's amounts stand in for those entered by hand. */
export function resultsIn(
  { result, calculation_values_source }: CaseRecord,
  part: ResultPart,
): Record<string, unknown> {
  const values = result[part] ?? {}
  const isCalculated = part === 'calculation' && calculation_values_source === 'ZAV'
  return isCalculated ? { ...values, ...calculatedAmounts(values) } : values
}

/** A flag that was never set leaves its figure in. */
export const resultWithFlags = ({ result }: CaseRecord): CaseRecord['result'] & Record<string, unknown> => ({
  ...Object.fromEntries(printFlags.map((flag) => [flag, true])),
  ...result,
})

export function selectedContract(store: Store, { calculations }: CaseRecord): Contract | undefined {
  const selected = calculations.calculations.find(({ id }) => id === calculations.selected)
  return store.collection<Contract>('contract').get(String(selected?.zav_contract_number))
}

export const numberIn = (value: unknown): number | undefined =>
  Number.isFinite(Number.parseFloat(String(value))) ? Number(value) : undefined

/** In percent. A used car that a dealer sells is taxed on his margin only, and one from a private seller not at all. */
export const usedCarRates = new Map<unknown, number>([
  ['differential', 2],
  ['differential24', 2.4],
  ['neutral', 0],
])

function taxRateOf({ result }: CaseRecord, block: ResultBlock): number | undefined {
  const own = block === 'replacement_value' ? usedCarRates.get(result.valuation.replacement_value_tax_type) : undefined
  return own ?? numberIn(result.vehicle.tax_percentage)
}

/** All three amounts of a block, the wanted one worked out from the others; nothing when these or the tax rate are missing. */
export function completedBlock(
  record: CaseRecord,
  block: ResultBlock,
  wanted: TaxType,
): Record<string, number> | undefined {
  const values = record.result[partOf(block)]
  const factor = 1 + (taxRateOf(record, block) ?? Number.NaN) / 100
  const held = (taxType: TaxType): number => numberIn(values[memberOf(block, taxType)]) ?? Number.NaN
  const net = wanted === 'net' ? held('gross') / factor : held('net')
  const gross = wanted === 'gross' ? held('net') * factor : held('gross')
  if (!Number.isFinite(net + gross)) return undefined
  return {
    [memberOf(block, 'net')]: cents(net),
    [memberOf(block, 'tax')]: cents(cents(gross) - cents(net)),
    [memberOf(block, 'gross')]: cents(gross),
  }
}
