/** Runs in the frame of the phone's cost rates: waits there for the part selection to hand in the record. */
import { reportUncaughtFailures } from '../../global/reportFailure.ts'
import { showCostRates } from './show.ts'

declare global {
  interface Window {
    showCostRates?: typeof showCostRates
  }
}

reportUncaughtFailures()
globalThis.remoteStaticServer = (parent as unknown as typeof globalThis).remoteStaticServer
document.documentElement.lang = parent.document.documentElement.lang
window.showCostRates = showCostRates
