/** The tab of the Cesvimap lacquer method. */
import { checkbox } from './costratesBase.ts'
import { plainLacquerTab } from './lacquer/plainTab.ts'

/**
 * The list comes from a function, so `plainLacquerTab` decides when it is built and each call
 * gives a new one.
 */
export const cesvimapLacquerFactor = plainLacquerTab('CesvimapLacquerFactor', () => [checkbox('isScratchResistant')])

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.cesvimapLacquerFactor': typeof cesvimapLacquerFactor
  }
}
