/** The rates and options of a case's calculation: what it starts with, and what follows from an edit. */
import { fillParameters, scaled, unitsPerHourIn, wagesOfNewMethod, type CaseRates } from '../../costRates/caseRates.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { ok, type Call, type Handlers } from '../../handler.ts'
import { startOfContract, type Contract } from '../../offlineService/contracts.ts'
import type { Calculation, CaseRecord } from '../../samples/caseRecord.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { bodyShopEdits } from './bodyShopRates.ts'

type Options = Pick<Calculation, 'repair_parameters' | 'additional_parameters'>
const usersOptions = ({ world }: Call) => world.store.collection<Options>('calculationOptions')

/** Those of its contract, or those that the contract will start with. */
function ratesBehind({ world: { store } }: Call, record: CaseRecord, calculation: CaseRates): CostRates {
  const contract = store.collection<Contract>('contract').get(String(calculation.zav_contract_number))
  return (contract ?? startOfContract(store, { clientId: record.client_id })).costRateFactors
}

export const withParameters = <Filled extends CaseRates>(call: Call, record: CaseRecord, calculation: Filled): Filled =>
  fillParameters(calculation, ratesBehind(call, record, calculation))

/** It has no wages yet, so that the app offers those of the body shop. */
export function newCalculation(call: Call, record: CaseRecord): CaseRates {
  const own = usersOptions(call).get(call.session.userId)
  return withParameters(call, record, { repair_parameters: {}, additional_parameters: {}, ...own, repair_wages: {} })
}

/** Gives all that has changed. */
export function editCalculation(call: Call, record: CaseRecord, calculation: Calculation): Record<string, unknown> {
  const edits = call.body as Edit[]
  const before = structuredClone(calculation)
  const asked = applyEdits(calculation, edits)
  if ('bodyshop_detail_id' in asked) return applyEdits(calculation, [...edits, ...bodyShopEdits(record, calculation)])
  if (call.query.recalculateWages === 'false') return asked

  const factor = unitsPerHourIn(before) / unitsPerHourIn(calculation)
  const wages =
    factor === 1
      ? wagesOfNewMethod(before, calculation, ratesBehind(call, record, calculation))
      : scaled(calculation.repair_wages, factor)
  const following = Object.entries(wages).map(([name, value]): Edit => ({
    op: 'replace',
    path: `repair_wages/${name}`,
    value,
  }))
  return applyEdits(calculation, [...edits, ...following])
}

export const calculationOptionHandlers: Handlers = {
  caseCalculationConfigOptions: {
    PUT: (call) => {
      const { repair_parameters, additional_parameters } = (call.body ?? {}) as Partial<Options>
      const options = {
        repair_parameters: { ...repair_parameters },
        additional_parameters: { ...additional_parameters },
      }
      return ok({ content: usersOptions(call).set(call.session.userId, options) })
    },
  },
}
