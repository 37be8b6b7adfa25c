import { Capacitor, type PermissionState } from '@capacitor/core'
import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings'
import type { I18nService } from './i18nService.ts'

/** What the service asks of the device. */
export interface LocationDevice {
  /** "android", "ios" or "web". */
  platform: string
  checkPermission(): Promise<PermissionState>
  requestPermission(): Promise<PermissionState>
  /** Android asks the user to turn on exact locations when they are off. */
  requestAccuracy(): Promise<unknown>
  confirm(text: string): boolean
  openLocationSettings(): Promise<unknown>
}

const thisDevice = (): LocationDevice => ({
  platform: Capacitor.getPlatform(),
  checkPermission: async () => (await Geolocation.checkPermissions()).location,
  requestPermission: async () => (await Geolocation.requestPermissions({ permissions: ['location'] })).location,
  requestAccuracy: () => Geolocation.getCurrentPosition({ enableHighAccuracy: true }),
  confirm: (text) => globalThis.confirm(text),
  openLocationSettings: () => NativeSettings.openAndroid({ option: AndroidSettings.Location }),
})

/** Codes of the location plug-in for a user who says no. */
const declined = new Set(['OS-PLUG-GLOC-0003', 'OS-PLUG-GLOC-0009'])

/** Makes sure that the device gives exact locations. */
export class GeoLocationService {
  readonly #i18n: Pick<I18nService, 'translate'>
  readonly #device: LocationDevice

  constructor(i18n: Pick<I18nService, 'translate'>, device: LocationDevice = thisDevice()) {
    this.#i18n = i18n
    this.#device = device
  }

  /** Rejects with a text that says what is in the way. */
  async requestLocationAccuracy(): Promise<void> {
    const device = this.#device
    if (device.platform === 'web') return
    try {
      let permission = await device.checkPermission()
      if (permission.startsWith('prompt')) permission = await device.requestPermission()
      if (device.platform === 'ios' && permission === 'granted') return
      if (device.platform === 'android' && permission !== 'granted') throw 'User denied permission to use location'
      await this.#requestAccuracy()
    } catch (error) {
      const text = typeof error === 'string' ? error : String((error as Error).message)
      console.error(`The following error occurred: ${text}`)
      throw text
    }
  }

  async #requestAccuracy(): Promise<void> {
    const device = this.#device
    try {
      await device.requestAccuracy()
    } catch (error) {
      const { code = '', message } = error as { code?: string; message?: string }
      if (device.platform === 'android' && !declined.has(code)) {
        const text = this.#i18n.translate('module.google.maps.geocoding.LocationModeError.Text')
        if (device.confirm(text)) await device.openLocationSettings()
      }
      throw `Error requesting location accuracy: ${JSON.stringify({ code, message })}`
    }
  }
}
