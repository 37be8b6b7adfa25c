/** In the app the cost rates don't travel with the positions: the server has to get them before it is asked for a result. */
import { changeData, contractFolder } from '../../controller/mobileController/storedFiles.ts'
import { findTypedRates, keepTypedRates } from '../../controller/mobileController/typedRates.ts'
import type { CostRatesData } from '../../controller/mobileController/types.ts'
import { offlineStore, tellUser } from '../../controller/neighbours.ts'
import { activityRelatedData, type Factor } from '../../model/activityRelatedData.ts'
import type { InitialData } from '../../model/records.ts'

/** By factor; only these, so that what others have changed meanwhile stays. */
export type ChangedRates = Record<string, Factor>

function withChanges<Rates extends object>(rates: Rates, changes: ChangedRates): Rates {
  const changed = Object.entries(changes).map(([name, own]) => [name, { ...(rates as ChangedRates)[name], ...own }])
  return { ...rates, ...Object.fromEntries(changed) }
}

/** False when the server has not taken them. Then they wait in the tab of the cost rates, like those that were typed there. */
export async function storeWithContract(changes: ChangedRates, takeBack: () => void): Promise<boolean> {
  const { contractId, locale, invokeService } = offlineStore()
  try {
    const costRateFactors = JSON.stringify(changes)
    await invokeService('saveZidadOfflineCostRates', { locale: { ...locale }, contractId, costRateFactors })
  } catch (failure) {
    console.warn('The cost rates were not saved', failure)
    takeBack()
    const changed = withChanges((await findTypedRates(contractId))?.changed ?? {}, changes)
    await keepTypedRates(contractId, { timeUnit: activityRelatedData.CalculationFactor?.timeUnit ?? null, changed })
    tellUser('solvenra.message.ratesNotSaved')
    return false
  }
  const folder = contractFolder(contractId)
  await changeData<CostRatesData>(folder, 'costRatesData', (record) => ({
    ...record,
    costRateFactors: withChanges(record.costRateFactors, changes),
  }))
  await changeData<InitialData>(folder, 'global', (global) => ({
    ...global,
    activityRelatedData: withChanges(global.activityRelatedData, changes),
  }))
  return true
}
