/** The options that a user likes the same in every calculation. */
import type { ContractRates } from '../../costRates/caseLocks.ts'
import { fillParameters } from '../../costRates/caseRates.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { ok, userInCompany, type Call, type Handlers } from '../../handler.ts'
import { contractOfCompany, type Contract } from '../../offlineService/contracts.ts'
import { startOfContract } from '../../contracts/startOfContract.ts'
import type { Calculation } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'
import type { Store } from '../../store.ts'
import { noRates, withGaragesLeft } from './changeOfShop.ts'

type Options = Pick<Calculation, 'repair_parameters' | 'additional_parameters'>
/** With the number of the contract in which they were chosen, if there is one yet. */
type Asked = Partial<Options> & Pick<Calculation, 'zav_contract_number'>
const storedOptions = ({ world }: Call) => world.store.collection<Options>('calculationOptions')

/** An empty field is no choice: what the company has set counts there. */
const chosenIn = <Values extends object>(values: Values | undefined): Values =>
  Object.fromEntries(Object.entries(values ?? {}).filter(([, value]) => value !== null && value !== '')) as Values

export function ownOptions(call: Call): Options {
  const own = storedOptions(call).get(userInCompany(call.session))
  return {
    repair_parameters: chosenIn(own?.repair_parameters),
    additional_parameters: chosenIn(own?.additional_parameters),
  }
}

/** What a calculation shows that has these rates and no entries yet. */
const shownFor = (rates: CostRates, set: ContractRates): Options['repair_parameters'] =>
  fillParameters(noRates(), rates, usualVatOf(set)).repair_parameters

/** In place of what a garage from the repairer database charges in its case stands what was there before. */
function withoutGarages(store: Store, contract: Contract | undefined, parameters: Options['repair_parameters']) {
  if (!contract?.repDbData?.taken) return parameters
  const { costRateFactors: rates, repDbData } = contract
  const without = withGaragesLeft(store, contract, rates, { ...repDbData, garages: {}, rates: {} })
  const [given, before] = [rates, without].map((own) => shownFor(own, contract))
  return Object.fromEntries(
    Object.entries(parameters).map(([name, value]) => [name, value === given![name] ? before![name] : value]),
  )
}

/** The kind of charge and its amount say something only together. */
const isOfConsumables = (name: string): boolean => name.startsWith('consumables')

/** What the rate set of the calculation names is not kept: it is no choice of the user, and new calculations follow their own set. */
function differingFromSet({ session, world: { store } }: Call, { repair_parameters = {}, zav_contract_number }: Asked) {
  const clientId = session.clientId!
  const contract = contractOfCompany(store, clientId, zav_contract_number)
  const set = contract ?? startOfContract(store, { clientId })
  const usual = shownFor(ratesOfSetBehind(store, set), set)
  const asked = Object.entries(withoutGarages(store, contract, repair_parameters))
  const chosen = asked.filter(([name, value]) => (value ?? false) !== (usual[name] ?? false)).map(([name]) => name)
  const isChosen = (name: string): boolean =>
    chosen.includes(name) || (isOfConsumables(name) && chosen.some(isOfConsumables))
  return Object.fromEntries(asked.filter(([name]) => isChosen(name)))
}

export const ownOptionHandlers: Handlers = {
  caseCalculationConfigOptions: {
    PUT: (call) => {
      const asked = (call.body ?? {}) as Asked
      const options = {
        repair_parameters: differingFromSet(call, asked),
        additional_parameters: { ...asked.additional_parameters },
      }
      return ok({ content: storedOptions(call).set(userInCompany(call.session), options) })
    },
  },
}
