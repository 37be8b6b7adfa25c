/*
 * Puts a `google.maps` object on the global scope that works from the given towns alone. Geocoding
 * turns an address into points and remembers their names; routing looks these up again and answers
 * with one leg and a straight path. Markers and the directions renderer hand their points to a
 * sheet, which then draws its SVG anew. The geocoder and the directions service answer in a later
 * task, after the call has returned. The import is of a type only, so the function's text does not
 * depend on it.
 */
import type { Town } from './towns.ts'

/**
 * Runs in the browser, in place of the maps of the outside service: it knows a few towns, and draws straight routes on a bare sheet.
 * It is sent as its own source text, so it uses nothing from outside itself.
 */
export function installSketchMaps(towns: Town[]): void {
  type Point = { lat: number; lng: number }
  type Directions = { routes: { path: Point[] }[] }
  // Looks at the page only when a text is needed, so the script can be loaded where there is no
  // `document`.
  const say = (english: string, german: string): string =>
    document.documentElement.lang.startsWith('de') ? german : english
  // Keyed by the point object, not by its coordinates: a copy of a geocoded point has no name, and
  // as an origin it is called "here".
  const names = new WeakMap<Point, string>()
  // For a degree of latitude. `offset` shortens degrees of longitude by the cosine of the
  // latitude: at 53.551° one is about 66 km.
  const kmPerDegree = 111.2

  /** Kilometres east and south of a point. */
  const offset = (point: Point, from: Point): [x: number, y: number] => [
    (point.lng - from.lng) * kmPerDegree * Math.cos((from.lat * Math.PI) / 180),
    (from.lat - point.lat) * kmPerDegree,
  ]

  function geocode({ address }: { address: string }, answer: (results: unknown, status: string) => void): void {
    const parts = address.split(', ')
    // Each street has a place of its own near the middle of its town.
    const seed = [...parts[0]!].reduce((sum, letter) => (sum * 31 + letter.codePointAt(0)!) % 9973, 0)
    const results = towns.flatMap(([name, region, lat, lng]) => {
      // A leading postcode is ignored, and the last part that fits counts. "Deich 1, 12345
      // Glückstadt" matches at index 1 for both towns of that name, which gives two results.
      const position = parts.findLastIndex((part) => part.replace(/^\d+ /, '').toLowerCase() === name.toLowerCase())
      if (position < 0) return []
      // The shifts stay within about 0.033 degrees of latitude and 0.05 of longitude. A seed of
      // 1234 gives (34 - 50) / 1500, about -0.011, and (12.34 - 50) / 1000, about -0.038.
      const location = { lat: lat + ((seed % 100) - 50) / 1500, lng: lng + (seed / 100 - 50) / 1000 }
      // Whatever follows the town is cut off. The region takes its place, and tells towns of the
      // same name apart.
      const formatted_address = `${parts.slice(0, position + 1).join(', ')} (${region})`
      names.set(location, formatted_address)
      return { place_id: formatted_address, formatted_address, geometry: { location } }
    })
    setTimeout(() => answer(results, results.length > 0 ? 'OK' : 'ZERO_RESULTS'))
  }

  function route(
    request: { origin: Point; destination: Point },
    answer: (found: unknown, status: string) => void,
  ): void {
    const { origin, destination } = request
    const km = Math.hypot(...offset(destination, origin))
    // Two minutes for each of the first 20 km, one for each after that: 10 km take 20 minutes, 50
    // km take 70. At 20 km both formulas give 40, so there is no jump.
    const minutes = Math.ceil(km < 20 ? km * 2 : 20 + km)
    const leg = {
      start_address: names.get(origin) ?? say('here', 'hier'),
      end_address: names.get(destination) ?? '',
      distance: { text: `${km.toLocaleString(say('en', 'de'), { maximumFractionDigits: 1 })} km`, value: km * 1000 },
      duration: { text: `${minutes} ${say('min', 'Min.')}`, value: minutes * 60 },
    }
    setTimeout(() => answer({ routes: [{ legs: [leg], path: [origin, destination] }] }, 'OK'))
  }

  class Sheet {
    markers: Point[] = []
    path: Point[] = []
    center: Point
    element: HTMLElement

    constructor(element: HTMLElement, { center }: { center: Point }) {
      this.element = element
      this.center = center
    }

    setCenter(center: Point): void {
      this.center = center
      this.draw()
    }

    /** Shows every marker, the one at the centre in red. Only numbers and fixed words go into the markup. */
    draw(): void {
      const offsets = this.markers.map((point) => offset(point, this.center))
      // Half way between the outermost points on each axis. The 0 stands for the centre, which
      // counts even without a marker: offsets of -2 and 6 km give 2.
      const middle = [0, 1].map((axis) => {
        const values = [0, ...offsets.map((both) => both[axis]!)]
        return (Math.min(...values) + Math.max(...values)) / 2
      })
      const around = (point: Point): number[] => offset(point, this.center).map((km, axis) => km - middle[axis]!)
      // Puts the largest distance on either axis 130 units from the middle, which leaves room for
      // the pin in a view that ends at 180. The 0.1 keeps the scale finite when no marker lies
      // away from the middle.
      const scale = 130 / Math.max(0.1, ...this.markers.flatMap(around).map(Math.abs))
      const place = (point: Point): string =>
        around(point)
          .map((km) => km * scale)
          .join(' ')
      const pin = (point: Point): string =>
        `<path class="marker" transform="translate(${place(point)})" d="M0 0-11-20a13 13 0 1 1 22 0z" ` +
        `fill="${point === this.center ? '#b3261e' : '#0f3d4c'}" stroke="#fff" stroke-width="2"/>`
      const note = say('Sketch by the stand-in server, not a real map', 'Skizze des Testservers, keine echte Karte')
      this.element.innerHTML = `<svg viewBox="-180 -185 360 360" width="100%" height="100%" role="img" aria-label="${note}">
        <pattern id="sketch-grid" width="40" height="40" patternUnits="userSpaceOnUse">
          <path d="M40 0H0V40" fill="none" stroke="#c9d2d8"/>
        </pattern>
        <rect x="-2000" y="-2000" width="4000" height="4000" fill="url(#sketch-grid)"/>
        <polyline points="${this.path.map(place).join(' ')}" stroke="#0b6e8a" stroke-width="4"/>
        ${this.markers.map(pin).join('')}
        <text y="164" text-anchor="middle" font-size="14" fill="#4b5b66">${note}</text>
      </svg>`
    }
  }

  function Marker({ map, position }: { map: Sheet; position: Point }): void {
    map.markers.push(position)
    map.draw()
  }

  class DirectionsRenderer {
    map: Sheet | undefined

    setMap(map: Sheet): void {
      this.map = map
    }

    setDirections({ routes }: Directions): void {
      // Directions that come before `setMap` are dropped, as `setMap` does not draw them later.
      if (!this.map) return
      this.map.path = routes[0]?.path ?? []
      this.map.draw()
    }
  }

  class Geocoder {
    geocode = geocode
  }
  class DirectionsService {
    route = route
  }
  // Has to be done when the function returns, because the script calls the page's callback right
  // after it.
  Object.assign(globalThis, {
    google: { maps: { Geocoder, DirectionsService, DirectionsRenderer, Map: Sheet, Marker } },
  })
}
