/** The contract in which a calculation of a case has its positions. */
import { takeBackLockedRates } from '../costRates/caseLocks.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import { addContract, changeContract, findContract, type Contract } from './contracts.ts'
import { takeVehicleWhenEmpty } from './followVehicle.ts'
import type { Insurance } from '../contracts/contract.ts'
import { takeExcess } from '../contracts/excess.ts'
import { contractData, withFactsIn } from '../contracts/fromCase.ts'
import { ratesBehind, ratesOf } from '../contracts/ratesOfCalculation.ts'
import { calculationIn, contractOfClaim } from '../contracts/toCase.ts'
import { wearTermsOf } from '../contracts/wearTerms.ts'

/** What somebody has agreed on for the repair of one calculation, and when. */
const isForOneRepair = (name: string): boolean => /^(commitmentToPay|flatRate|agreed)/.test(name)

/** Its first work makes the contract. */
export function contractOf(store: Store, record: CaseRecord, calculation: Calculation): Contract {
  if (calculation.zav_contract_number) return findContract(store, calculation.zav_contract_number)
  // The claim is one for all calculations of the case, so the wear that was entered on the web for one is that of the next.
  const claim = contractOfClaim(store, record)
  const known = withFactsIn(claim, contractData(record))
  // Whoever has deleted the only one to begin anew repairs the same damage.
  const deleted = claim && !calculationIn(record, claim) ? claim : undefined
  const terms = Object.entries(claim?.insurance ?? {}).filter(([name]) => deleted || !isForOneRepair(name))
  const insurance: Insurance = structuredClone({ ...known.insurance, ...Object.fromEntries(terms) })
  insurance.coverType = calculation.cover_type ?? known.insurance?.coverType ?? insurance.coverType
  takeExcess(insurance, record)
  const order = claim && { ...wearTermsOf(claim), priceCurrency: claim.order?.priceCurrency }
  const depreciation = structuredClone(deleted?.depreciation)
  const more = { ...(order && { order }), ...(depreciation && { depreciation }) }
  const start = ratesBehind(store, record, calculation)
  const contract = addContract(store, { ...known, insurance, ...more }, start)
  calculation.zav_contract_number = Number(contract.id)
  return contract
}

/** The case has the newest rates: those typed into it, and every change that was made to the contract's. */
export function contractWithRates(store: Store, record: CaseRecord, calculation: Calculation): Contract {
  const contract = takeVehicleWhenEmpty(store, record, contractOf(store, record, calculation))
  const rates = changesBetween(contract, ratesOf(store, record, calculation))
  takeBackLockedRates(ratesBehind(store, record, calculation), calculation)
  if (Object.keys(rates).length === 0) return contract
  return changeContract(store, contract.id, (stored) => void Object.assign(stored, rates), { hasRatesOfCase: true })
}
