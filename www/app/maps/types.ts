/** What the app uses of the outside script that finds addresses and draws maps. */

/** Degrees, or the script's own point. */
export type Location = { lat: number; lng: number } | { lat(): number; lng(): number }

/**
 * The device's own position is also given as a place, with -1 as its id and an empty address;
 * hence the number beside the string.
 */
export interface Place {
  place_id: string | number
  formatted_address: string
  geometry: { location: Location }
}

/**
 * `text` is ready to be shown; `value` is the bare number behind it.
 */
interface Measure {
  text: string
  value: number
}
export interface Route {
  /**
   * One leg for each stretch between stops. The request type below has no stops on the way.
   */
  legs: { start_address: string; end_address: string; distance: Measure; duration: Measure }[]
}
interface Directions {
  routes: Route[]
}

interface MapView {
  setCenter(location: Location): void
}
/**
 * The result comes through the callback. `results` may be null, so the status has to be looked at
 * first.
 */
export interface Geocoder {
  geocode(request: { address: string }, answer: (results: Place[] | null, status: string) => void): unknown
}

interface MapsInterface {
  Geocoder: new () => Geocoder
  Map: new (element: HTMLElement, options: { zoom: number; center: Location; streetViewControl: boolean }) => MapView
  Marker: new (options: { map: MapView; position: Location }) => object
  DirectionsService: new () => {
    route(
      request: { origin: Location; destination: Location; travelMode: 'DRIVING' },
      answer: (directions: Directions | null, status: string) => void,
    ): unknown
  }
  DirectionsRenderer: new () => { setMap(map: MapView): void; setDirections(directions: Directions): void }
}

/** There once the script has called back. */
export const loadedMaps = (): MapsInterface | undefined =>
  (globalThis as { google?: { maps?: MapsInterface } }).google?.maps

export interface MapDialogParameters {
  withNavigation: boolean
  /**
   * May be empty: `openAddressMapModal` passes an empty list when it is given no origin.
   */
  origin: Place[]
  locations: Place[]
}
