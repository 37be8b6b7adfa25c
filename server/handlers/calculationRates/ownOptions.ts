/** The options that a user likes the same in every calculation. */
import { fillParameters, type CaseRates } from '../../costRates/caseRates.ts'
import { ratesOfSetBehind } from '../../costRates/rateSets.ts'
import { ok, userInCompany, type Call, type Handlers } from '../../handler.ts'
import { contractOfCompany, startOfContract } from '../../offlineService/contracts.ts'
import type { Calculation } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'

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

/** What the rate set of the calculation names is not kept: it is no choice of the user, and new calculations follow their own set. */
function differingFromSet({ session, world: { store } }: Call, { repair_parameters = {}, zav_contract_number }: Asked) {
  const clientId = session.clientId!
  const set = contractOfCompany(store, clientId, zav_contract_number) ?? startOfContract(store, { clientId })
  const empty: CaseRates = { repair_parameters: {}, additional_parameters: {}, repair_wages: {} }
  const { repair_parameters: usual } = fillParameters(empty, ratesOfSetBehind(store, set), usualVatOf(set))
  return Object.fromEntries(
    Object.entries(repair_parameters).filter(([name, value]) => value !== (usual[name] ?? false)),
  )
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
