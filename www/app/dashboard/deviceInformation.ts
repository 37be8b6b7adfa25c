import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { getPlatforms } from '@ionic/vue'

export interface DeviceInformation {
  type: 'phone' | 'tablet'
  platform: string
  version: string
  manufacturer: string
  model: string
}

/** Width of its shorter side, in pixels. */
const smallestTablet = 600

/** What a browser tells of the machine it runs on is not worth showing. */
export async function deviceInformation(): Promise<DeviceInformation> {
  const type = Math.min(screen.width, screen.height) < smallestTablet ? 'phone' : 'tablet'
  if (!Capacitor.isNativePlatform())
    return { type, platform: getPlatforms()[0] ?? '', version: '', manufacturer: 'N/A', model: 'N/A' }
  const { platform, osVersion, manufacturer, model } = await Device.getInfo()
  return { type, platform, version: osVersion, manufacturer, model }
}
