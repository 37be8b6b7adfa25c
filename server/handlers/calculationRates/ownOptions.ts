/** The options that a user likes the same in every calculation. */
import { fillParameters, type CaseRates } from '../../costRates/caseRates.ts'
import { ok, userInCompany, type Call, type Handlers } from '../../handler.ts'
import { startOfContract } from '../../offlineService/contracts.ts'
import type { Calculation } from '../../samples/caseRecord.ts'
import { usualVatOf } from '../../samples/profiles.ts'

type Options = Pick<Calculation, 'repair_parameters' | 'additional_parameters'>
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

/** What a calculation starts with anyway is not kept, so that it follows when the company changes its rates. */
function differingFromSet({ session, world }: Call, parameters: Options['repair_parameters'] = {}) {
  const set = startOfContract(world.store, { clientId: session.clientId! })
  const empty: CaseRates = { repair_parameters: {}, additional_parameters: {}, repair_wages: {} }
  const { repair_parameters: usual } = fillParameters(empty, set.costRateFactors, usualVatOf(set))
  return Object.fromEntries(Object.entries(parameters).filter(([name, value]) => value !== (usual[name] ?? false)))
}

export const ownOptionHandlers: Handlers = {
  caseCalculationConfigOptions: {
    PUT: (call) => {
      const { repair_parameters, additional_parameters } = (call.body ?? {}) as Partial<Options>
      const options = {
        repair_parameters: differingFromSet(call, repair_parameters),
        additional_parameters: { ...additional_parameters },
      }
      return ok({ content: storedOptions(call).set(userInCompany(call.session), options) })
    },
  },
}
