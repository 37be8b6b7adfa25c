import { isGuid } from '../entities/caseState.ts'

interface RgbColour {
  r: number | null
  g: number | null
  b: number | null
  combined(): string
}

const twoDigits = (value: number): string => value.toString(16).padStart(2, '0')

/** Small generic helpers that several areas of the app share. */
export class HelperService {
  /** The one canvas on which text is measured. */
  textWidthCanvas: HTMLCanvasElement | undefined

  range(count: number): undefined[] {
    return Array.from({ length: count })
  }

  indexOfObjectByProperty<Entry extends object>(list: readonly Entry[], name: keyof Entry, value: unknown): number {
    return list.findIndex((entry) => entry[name] === value)
  }

  /** The member after the named one, -1 after the last; the first member for a name that is none. */
  getNextObjectKey(record: object, name: unknown): string | -1 {
    const names = Object.keys(record)
    return names[names.indexOf(name as string) + 1] ?? -1
  }

  pad(number: number, size: number): string {
    return String(number).padStart(size, '0')
  }

  /** Fills a list up to a length: at the end, or at the front for a negative one. With `augment` in place, else in a copy. */
  arrayPad<Entry>(list: Entry[], length: number, value: Entry): Entry[]
  arrayPad<Entry>(augment: boolean, list: Entry[], length: number, value: Entry): Entry[]
  arrayPad(...values: unknown[]): unknown[] {
    const [augment, list, length, value] = typeof values[0] === 'boolean' ? values : [false, ...values]
    if (!Array.isArray(list)) throw new TypeError('must be an array')
    if (!Number.isInteger(length)) throw new TypeError('length must be an integer')
    const filled: unknown[] = augment ? list : [...list]
    const missing = Array.from({ length: Math.max(0, Math.abs(length as number) - list.length) }, () => value)
    if ((length as number) < 0) filled.unshift(...missing)
    else filled.push(...missing)
    return filled
  }

  /** A signed 32-bit number; the same text always gives the same one. */
  hashCode(text: string): number {
    let hash = 0
    for (let index = 0; index < text.length; index++) hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0
    return hash
  }

  /** Puts the payload into the envelope in which the server would have sent it. */
  mimicBackendResponse<Envelope extends object>(payload: unknown, name: string, envelope: Envelope): Envelope {
    return Object.assign(envelope, { [name]: payload })
  }

  rgbToHex(red: number, green: number, blue: number): string {
    return `#${[red, green, blue].map(twoDigits).join('')}`
  }

  /** "rgb(0, 43, 55)" becomes "#002b37"; colours of another form stay as they are. */
  rgbStringToHex<Colour>(colour: Colour, separator = ','): Colour | string {
    if (typeof colour !== 'string' || colour === '') return colour
    const parts = colour.replaceAll(/\s|rgba?|[()]/g, '').split(separator)
    return parts.length < 3 ? colour : this.rgbToHex(Number(parts[0]), Number(parts[1]), Number(parts[2]))
  }

  hexToRgb(text: string): RgbColour {
    const parts = /^#?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(text)
    const part = (index: number): number | null => (parts ? Number.parseInt(parts[index]!, 16) : null)
    const [r, g, b] = [part(1), part(2), part(3)]
    return { r, g, b, combined: () => `rgb(${r},${g},${b})` }
  }

  getCSSPropertyByElementClass(classNames: string, property: string): string | undefined {
    return this.#colourOf(document.getElementsByClassName(classNames)[0], property)
  }

  getColorPropertyByQuerySelector(selector: string, property: string): string | undefined {
    return this.#colourOf(document.querySelector(selector), property)
  }

  getTextWidth(text: string, element: Element): number {
    this.textWidthCanvas ??= document.createElement('canvas')
    const { fontWeight, fontSize, fontFamily } = getComputedStyle(element)
    const context = this.textWidthCanvas.getContext('2d')!
    context.font = `${fontWeight} ${fontSize} ${fontFamily}`
    return context.measureText(text).width
  }

  isGuid(text: string): boolean {
    return isGuid(text)
  }

  #colourOf(element: Element | null | undefined, property: string): string | undefined {
    const value = element && getComputedStyle(element).getPropertyValue(property)
    return value ? this.rgbStringToHex(value) : undefined
  }
}
