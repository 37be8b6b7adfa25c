/*
 * Each method turns a partly typed street, zip or city into one GET request and hands back the
 * promise of `#server` untouched, so a failure reaches the caller.
 */
import type { ServerRequests } from './serverRequests.ts'

/**
 * Only a missing limit becomes 20; a limit of 0 stays 0.
 */
const limitOf = (limit: number | undefined): number => limit ?? 20
/**
 * An emptied field counts as unknown: '' becomes undefined.
 */
const given = (text: string | undefined): string | undefined => text || undefined

/** Suggestions while somebody types an address. */
export class GeoDataService {
  readonly #server: Pick<ServerRequests, 'get'>

  constructor(server: Pick<ServerRequests, 'get'>) {
    this.#server = server
  }

  getStreetSuggestions(street: string, zip?: string, city?: string, limit?: number): Promise<unknown> {
    const parameters = { street, limit: limitOf(limit), from: 0, zip: given(zip), city: given(city) }
    return this.#server.get('geoDataStreets', parameters)
  }

  getZipSuggestions(zip: string, city?: string, limit?: number): Promise<unknown> {
    return this.#server.get('geoDataZips', { zip, limit: limitOf(limit), city: given(city) })
  }

  getCitySuggestions(city: string, zip?: string, limit?: number): Promise<unknown> {
    return this.#server.get('geoDataCities', { city, limit: limitOf(limit), zip: given(zip) })
  }
}
