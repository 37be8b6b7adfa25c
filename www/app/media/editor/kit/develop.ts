import { clamp, type Size } from './crop.ts'

export const adjustments = [
  'brightness',
  'saturation',
  'contrast',
  'clarity',
  'exposure',
  'shadows',
  'highlights',
  'gamma',
  'whites',
  'blacks',
  'temperature',
] as const
export type Adjustment = (typeof adjustments)[number]
/** Each from -100 to 100; 0 or none leaves the picture as it is. */
export type Amounts = Partial<Record<Adjustment, number>>

/** A filter is a set of adjustments, to which the user's own are added. */
export const filters = {
  none: {},
  garage: { exposure: 25, shadows: 50 },
  sunlight: { highlights: -60, shadows: 25 },
  scratches: { clarity: 80, contrast: 25 },
  vivid: { saturation: 40, contrast: 15 },
  grey: { saturation: -100 },
} satisfies Record<string, Amounts>
export type Filter = keyof typeof filters

/** What stays sharp: a band ("mirrored") or a circle. It lies on the photo as it was taken, and so turns with it. */
export interface Focus {
  kind: 'mirrored' | 'radial'
  /** Its middle, as shares of width and height. */
  x: number
  y: number
  /** Its width, in percent of the shorter side. */
  size: number
  /** Of the band, in degrees. */
  angle: number
}

export interface Look {
  filter: Filter
  amounts: Amounts
  focus?: Focus
}

type Strengths = Record<Adjustment, number>

function strengthsOf({ filter, amounts }: Look): Strengths {
  const preset: Amounts = filters[filter]
  const strength = (name: Adjustment) => clamp((preset[name] ?? 0) + (amounts[name] ?? 0), -100, 100) / 100
  return Object.fromEntries(adjustments.map((name) => [name, strength(name)])) as Strengths
}

/** What becomes of each of the 256 values of one colour; `gain` tints it. */
function toneCurve(by: Strengths, gain: number): Uint8ClampedArray {
  return Uint8ClampedArray.from({ length: 256 }, (_, value) => {
    let tone = Math.min(1, (value / 255) * gain * 2 ** by.exposure) ** (2 ** -by.gamma)
    const [light, dark] = [tone, 1 - tone]
    tone += by.shadows * light * dark ** 2 + by.highlights * light ** 2 * dark
    tone += (by.blacks * dark ** 4 + by.whites * light ** 4) / 5
    return ((tone - 0.5) * 2 ** by.contrast + 0.5 + by.brightness * 0.4) * 255
  })
}

/** From 0 inside the focus to 1 well outside of it. */
function blurOf({ kind, x, y, size, angle }: Focus, { width, height }: Size) {
  const radius = (Math.min(width, height) * size) / 200
  const [sine, cosine] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)]
  return (pixel: number): number => {
    const across = (pixel % width) - x * width
    const down = Math.floor(pixel / width) - y * height
    const distance = kind === 'radial' ? Math.sqrt(across ** 2 + down ** 2) : Math.abs(down * cosine - across * sine)
    return clamp((distance / radius - 1) * 2, 0, 1)
  }
}

/** Gives the pixels their look, in place. `blurred` gives the same picture out of focus, and is only asked where that is needed. */
export function develop(
  picture: Size & { data: Uint8ClampedArray },
  look: Look,
  blurred: () => Uint8ClampedArray,
): void {
  const by = strengthsOf(look)
  const { data } = picture
  const reds = toneCurve(by, 1 + by.temperature / 5)
  const greens = toneCurve(by, 1)
  const blues = toneCurve(by, 1 - by.temperature / 5)
  const blur = look.focus && blurOf(look.focus, picture)
  const soft = blur || by.clarity ? blurred() : undefined
  const colourfulness = 1 + by.saturation

  for (let index = 0; index < data.length; index += 4) {
    if (soft) {
      // Clarity is the opposite of blur: it leads away from the soft picture.
      const outside = blur?.(index / 4) ?? 0
      const softness = outside - by.clarity * (1 - outside)
      for (let colour = index; colour < index + 3; colour++) data[colour]! += (soft[colour]! - data[colour]!) * softness
    }
    const red = reds[data[index]!]!
    const green = greens[data[index + 1]!]!
    const blue = blues[data[index + 2]!]!
    const grey = 0.299 * red + 0.587 * green + 0.114 * blue
    data[index] = grey + (red - grey) * colourfulness
    data[index + 1] = grey + (green - grey) * colourfulness
    data[index + 2] = grey + (blue - grey) * colourfulness
  }
}
