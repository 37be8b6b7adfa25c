/** The actions of the cost-rate page of a contract, on its own and inside the part selection. */
import type { SavedRates } from '../../../www/zod/mervalo/costrates/base/records.ts'
import {
  contractRateData,
  ratesIn,
  ratesVersionOf,
  saveFormRates,
  withFormRates,
} from '../../offlineService/contractRates.ts'
import { lacquerDocumentLink } from '../../documents/lacquerDocuments.ts'
import { categoryPrice, materialPrices } from '../../costRates/lacquerLists.ts'
import { inTimeSystem, isTimeSystem } from '../../costRates/timeUnits.ts'
import { chooseRateSet, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, jsonIn, writableContractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { repairerDatabase, repDbDataIn } from './repairerDatabase.ts'
import { noteToldRates } from './zidAdRemoteHelper/saving.ts'

/** The total follows the rates at once, in the list of contracts and in the case. */
const followed = ({ store }: WebCall, contract: Contract): Contract =>
  contract.isResultObsolete ? recalculateContract(store, contract.id) : contract

/** A set is stored as it is chosen, also when the answer is lost: the page would save the old set's rates under the new one's name. */
function refuseFormOfOtherSet(call: WebCall): void {
  const shown = ratesIn(call.parameters.get('factors'), call.language).GarageRulesFactor
  const chosen = writableContractOf(call).costRateFactors.GarageRulesFactor?.selectedGarageRule
  if (shown && chosen && shown.selectedGarageRule !== chosen) throw refusal('otherRateSet', call.language)
}

/** Whether a save would replace rates that its form has never shown. One that is repeated after a lost answer replaces nothing. */
function isOutdated({ store, parameters, language }: WebCall, contract: Contract): boolean {
  const [known, stored] = [parameters.get('ratesVersion'), ratesVersionOf(contract)]
  if (!known || known === stored) return false
  return (
    ratesVersionOf({ costRateFactors: withFormRates(store, contract, parameters.get('factors'), language) }) !== stored
  )
}

/** What the paint tabs ask on every page that has them; it needs no contract. */
export const paintPrices: Component = {
  onMaterialPriceCategoryChange: ({ parameters }) =>
    categoryPrice(parameters.get('materialPriceCategory'), parameters.get('materialPerPointCostValue') ?? ''),

  onLacquerTypeChange: (call) => materialPrices(call.parameters.get('lacquerType'), jsonIn(call, 'addition')),
}

export const activityRelatedDataPage: Component = {
  ...paintPrices,
  ...repairerDatabase,

  onSaveFactors(call): SavedRates {
    const { store, parameters, language } = call
    const repDbData = repDbDataIn(call)
    refuseFormOfOtherSet(call)
    const stored = writableContractOf(call)
    if (isOutdated(call, stored)) return { isOutdated: true, ratesVersion: ratesVersionOf(stored) }
    const saved = followed(call, saveFormRates(store, stored.id, parameters.get('factors'), language, repDbData))
    noteToldRates(call, saved)
    return { ratesVersion: ratesVersionOf(saved) }
  },

  onSelectCostRate(call) {
    const { store, parameters, language } = call
    const contract = followed(call, chooseRateSet(store, writableContractOf(call).id, parameters.get('costRateId')))
    noteToldRates(call, contract)
    return { ...contractRateData(store, contract, language), ratesVersion: ratesVersionOf(contract) }
  },

  getUrlByLacquerMethod: ({ parameters, language }) => ({
    infoLink: lacquerDocumentLink(Number(parameters.get('lacquerMethod')), language),
  }),

  /** Converts what the form holds, and stores nothing. */
  onTimeUnitChange(call) {
    const { store, parameters, language } = call
    const contract = contractOf(call)
    const system = parameters.get('timeUnit')
    if (!isTimeSystem(system)) throw refusal('unreadable', language)
    const typed = withFormRates(store, contract, parameters.get('factors'), language)
    const converted = inTimeSystem(typed, system, profileOf(contract).timeUnitsPerHour)
    return contractRateData(store, contract, language, converted)
  },
}
