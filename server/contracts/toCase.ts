/** What a case learns of its contract. */
import { isDeepStrictEqual } from 'node:util'
import { withAmountsOf } from '../../www/app/results/repairAmountsFormula.ts'
import { ownerDeductsTax } from '../../www/app/results/taxationFormula.ts'
import { withAgreementsOf } from '../costRates/agreements.ts'
import { passChangedRates } from '../costRates/caseRates.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { usualVatOf } from '../samples/profiles.ts'
import type { Store } from '../store.ts'
import type { Contract } from './contract.ts'

export const caseOfContract = (store: Store, { caseId }: Contract): CaseRecord | undefined =>
  caseId === null ? undefined : store.collection<CaseRecord>('case').get(caseId)

/** The case can answer for an owner whom nobody has named yet. */
export function deductsTaxIn(store: Store, contract: Contract): boolean {
  const record = caseOfContract(store, contract)
  return (contract.parties.owner?.deductsTax ?? (record && ownerDeductsTax(record))) === true
}

export const calculationIn = (record: CaseRecord | undefined, { id }: Pick<Contract, 'id'>): Calculation | undefined =>
  record?.calculations.calculations.find(({ zav_contract_number }) => String(zav_contract_number) === id)

/** Of a calculation, or of a defect in the condition report. There is none before somebody opens it. */
export const existingContract = (
  store: Store,
  calculation: Pick<Calculation, 'zav_contract_number'> | Record<string, unknown> | undefined,
): Contract | undefined => store.collection<Contract>('contract').get(String(calculation?.zav_contract_number))

export const selectedCalculation = ({ calculations }: CaseRecord): Calculation | undefined =>
  calculations.calculations.find(({ id }) => id === calculations.selected)

export const selectedContract = (store: Store, record: CaseRecord): Contract | undefined =>
  existingContract(store, selectedCalculation(record))

/**
 * The one that tells of the claim what the case has no place for. Who goes on with a new calculation has selected that, which has no contract yet:
 * then the last one counts, or the one that was deleted to begin anew.
 */
export function contractOfClaim(store: Store, record: CaseRecord): Contract | undefined {
  const contracts = store.collection<Contract>('contract')
  const { calculations, deleted_contract_number: deleted } = record.calculations
  const numbers = calculations.flatMap(({ zav_contract_number }) => zav_contract_number ?? [])
  const others = (numbers.length > 0 ? numbers : [deleted]).flatMap((number) => contracts.get(String(number)) ?? [])
  return selectedContract(store, record) ?? others.at(-1)
}

export function coverOfSelected(store: Store, record: CaseRecord): string | undefined {
  const contract = selectedContract(store, record)
  return contract ? contract.insurance.coverType : selectedCalculation(record)?.cover_type
}

/** The case's results have the amounts of the calculation that is selected now. */
export function useCalculation(record: CaseRecord): Record<string, unknown> {
  const amounts = withAmountsOf(selectedCalculation(record), record.result.calculation)
  record.result.calculation = amounts as CaseRecord['result']['calculation']
  return record.result.calculation
}

export function changeCalculation(
  store: Store,
  contract: Contract,
  change: (calculation: Calculation, record: CaseRecord) => void,
  calculationOf = calculationIn,
): void {
  const record = caseOfContract(store, contract)
  const calculation = calculationOf(record, contract)
  if (!record || !calculation) return
  change(calculation, record)
  record.calculations.last_modification_date = new Date().toISOString()
  store.collection<CaseRecord>('case').set(record.id, record)
}

/** A defect of a condition report has the rates of the selected calculation. */
const calculationWithRatesOf: typeof calculationIn = (record, contract: Pick<Contract, 'id' | 'paidElsewhere'>) =>
  contract.paidElsewhere && record ? selectedCalculation(record) : calculationIn(record, contract)

/**
 * Without this the app's next calculation would put the old rates back, and a body shop that goes, what the former set had in place of its
 * rates.
 */
export function passRatesToCase(store: Store, before: Contract, after: Contract): void {
  const { costRateFactors: old, rateSetId } = before
  const rates = after.paidElsewhere ? withAgreementsOf(old, after.costRateFactors) : after.costRateFactors
  if (isDeepStrictEqual(old, rates)) return
  changeCalculation(
    store,
    after,
    (calculation) => {
      // Chosen on the web, a rate set or a garage takes the place of the case's body shop.
      if (after.rateSetId !== rateSetId || !isDeepStrictEqual(after.repDbData?.taken, before.repDbData?.taken))
        delete calculation.bodyshop_taken
      passChangedRates(calculation, old, rates, usualVatOf(after))
    },
    calculationWithRatesOf,
  )
}
