/** The tab of the fully manual lacquer method. */
import { plainLacquerTab } from './lacquer/plainTab.ts'

export const fullyManualLacquerFactor = plainLacquerTab('FullyManualLacquerFactor')

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.fullyManualLacquerFactor': typeof fullyManualLacquerFactor
  }
}
