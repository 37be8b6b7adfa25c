/** Runs in the frame of the part selection: waits there for the app to hand in the device. */
import { isOuterPanel } from '../../bundles.ts'
import { reportUncaughtFailures } from '../../global/reportFailure.ts'
import { fetchFiles, load } from '../../modules.ts'
import type { Device } from '../controller/mobileController/device.ts'
// Asked for at load time, so that the page fetches the part selection along with this script.
import '../controller/mobileController.ts'
import type { MobileController } from '../controller/mobileController.ts'

declare global {
  interface Window {
    startMobileController?(device: Device): Promise<MobileController>
  }
}

reportUncaughtFailures()

const base = `${import.meta.env.BASE_URL}zod`
globalThis.remoteStaticServer = { css: `${base}/`, js: `${base}/`, img: base }

window.startMobileController = async (device) => {
  const mobileController = await load('zod.controller.mobileController')
  Object.assign(mobileController, { device, isOffline: !device.isConnected() })
  await mobileController
    .repairStore()
    .catch((error: unknown) => console.error('Stored contracts were left as they are', error))
  return mobileController
}

// While the contract is on its way the processor has nothing else to do.
if (navigator.onLine) fetchFiles(isOuterPanel).catch(console.warn)
