import { Capacitor } from '@capacitor/core'
import { Geolocation } from '@capacitor/geolocation'
import type { MessageService } from '../dialogs/messageService.ts'
import { loadedMaps, type Geocoder, type Place } from './types.ts'

const readyCallback = 'velmoraModule_GoogleAPI_ReadyCallback'
/** Milliseconds after which a script that has not called back counts as failed. */
const patience = 20_000

interface MapSettings {
  key: string
  /** Origin of the script; the app's own without one. */
  host: string
}

type AddressParts = Partial<Record<'street' | 'number' | 'zip' | 'city' | 'country', string>>

/** Finds addresses and shows them on a map. The outside script is loaded at first use, and again after it has failed to. */
export class GoogleAPIService {
  readonly #settings: MapSettings
  readonly #messageService: Pick<MessageService, 'addressMap'>
  #key = ''
  #loading: Promise<void> | undefined
  #geocoder: Geocoder | undefined

  constructor(settings: MapSettings, messageService: Pick<MessageService, 'addressMap'>) {
    this.#settings = settings
    this.#messageService = messageService
  }

  init(): Promise<void> {
    const { key } = this.#settings
    if (!key) {
      const text = 'Tried to use velmora.modules.GoogleAPI without Google API key.'
      console.warn(text)
      return Promise.reject(text)
    }
    this.setKey(key)
    return (this.#loading ??= this.#loadScript())
  }

  #loadScript(): Promise<void> {
    return new Promise((resolve, reject) => {
      const script = document.createElement('script')
      const fail = (): void => {
        clearTimeout(waiting)
        script.remove()
        this.#loading = undefined
        reject(new Error('The script of the maps could not be loaded'))
      }
      const waiting = setTimeout(fail, patience)
      Object.assign(globalThis, { [readyCallback]: () => (clearTimeout(waiting), resolve()) })
      script.src = `${this.#settings.host}/maps/api/js?${new URLSearchParams({ key: this.#key, callback: readyCallback })}`
      script.onerror = fail
      document.body.append(script)
    })
  }

  setKey(key: string): this {
    this.#key = key
    return this
  }

  getKey(): string {
    return this.#key
  }

  /** Rejects with the geocoder's status, such as "ZERO_RESULTS"; with "ERROR" when there is no geocoder to ask. */
  async getLocationByAddress(address: string): Promise<Place[]> {
    await this.init().catch(() => Promise.reject('ERROR'))
    const geocoder = (this.#geocoder ??= new (loadedMaps()!.Geocoder)())
    return new Promise((resolve, reject) => {
      geocoder.geocode({ address }, (results, status) => (status === 'OK' ? resolve(results ?? []) : reject(status)))
    })
  }

  getAddressStringFromParts({ street, number, zip, city, country }: AddressParts): string {
    const line = (...words: (string | undefined)[]): string => words.filter(Boolean).join(' ')
    return [street && line(street, number), city && line(zip, city), country].filter(Boolean).join(', ')
  }

  async getCurrentLocation(): Promise<Place> {
    if (!Capacitor.isNativePlatform() && !navigator.geolocation) throw 'Geolocation not supported.'
    const { coords } = await Geolocation.getCurrentPosition({
      enableHighAccuracy: true,
      maximumAge: 3000,
      timeout: 5000,
    })
    const location = { lat: coords.latitude, lng: coords.longitude }
    return { place_id: -1, formatted_address: '', geometry: { location } }
  }

  /** A text is looked up first. Resolves when the map is closed. */
  async openAddressMapModal(address: string | Place[], origin: Place[] = [], withNavigation = false): Promise<void> {
    const locations = typeof address === 'string' ? await this.getLocationByAddress(address) : address
    await this.#messageService.addressMap({ withNavigation, origin, locations })
  }
}
