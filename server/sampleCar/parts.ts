import type { Point } from './drawing/geometry.ts'
import type { Shape } from './drawing/shapes.ts'
import type { ViewSettings } from './drawing/view.ts'

const materials = [
  'steel',
  'hardSteel',
  'aluminium',
  'plastic',
  'glass',
  'brakeLight',
  'trim',
  'highVoltage',
  'other',
] as const
export type Material = (typeof materials)[number]

/** Who does the work, as a position names it. */
export const trades = { mechanic: 1, body: 2, electric: 3 } as const
export type Trade = keyof typeof trades

/** A part of the sample car as its catalogue lists it. Everything else follows from these facts. */
export interface CarPart {
  /** Process number of the left-hand or only part; the right-hand one has the next number. */
  dvn: number
  english: string
  german: string
  material: Material
  /** Euros for one piece. */
  price: number
  /** Hours to replace it. */
  hours: number
  pair: boolean
  /** Hours to take it off and put it back; only parts with this offer it as work of its own. */
  refit: number
  /** Painted surface in square decimetres; only painted parts can be repaired and painted. */
  paint: number
  /** Welded in: offers protection of cavities and of the underbody. */
  welded: boolean
  /** Fitted on the right-hand side only. */
  rightOnly: boolean
  /** A set of small parts that is sold under one number. */
  set: boolean
  /** The car, or a side of it, needs more of them than the one that is listed. */
  several: boolean
  /** The maker names no price. */
  noPrice: boolean
  /** The maker lists price and times for another model series only. */
  otherSeries: boolean
  /** An optional work position goes with its replacement. */
  option: boolean
  /** Comes in its colour, so that no paint goes with it by itself. */
  finished: boolean
  /** Hidden until the car is taken apart, so it can be named as a risk. */
  risk: boolean
  /** Other parts that come with this one. */
  includes: number[]
  /** The part whose picture also stands for this one. */
  like?: number
  /** Fitted in place of that part: no car has both. */
  version: boolean
  /** Parts of one family are offered together, whichever of them is touched. */
  family?: string
  trade: Trade
}

/** A part's place on the drawing. Without a shape its name stands for it; without a name the shape has no caption. A name that lacks room moves aside. */
export type Placed = readonly [dvn: number, shape: Shape | undefined, caption?: Point]

export interface CarGroup {
  key: number
  english: string
  german: string
  /** Zones of the overview that offer the group, each with its place in that list. */
  zones: string[]
  view: ViewSettings
  parts: CarPart[]
  /** From the farthest to the nearest. */
  drawn: Placed[]
}

const flags = [
  'pair',
  'welded',
  'rightOnly',
  'set',
  'several',
  'noPrice',
  'otherSeries',
  'option',
  'risk',
  'finished',
  'version',
] as const
const numbers = ['refit', 'paint', 'like'] as const

function partOf(row: string): CarPart {
  const [dvn, english = '', german = '', material, price, hours, extras = ''] = row
    .split('|')
    .map((cell) => cell.trim())
  const part: CarPart = {
    dvn: Number(dvn),
    english,
    german,
    material: material as Material,
    price: Number(price),
    hours: Number(hours),
    pair: false,
    refit: 0,
    paint: 0,
    welded: false,
    rightOnly: false,
    set: false,
    several: false,
    noPrice: false,
    otherSeries: false,
    option: false,
    risk: false,
    finished: false,
    version: false,
    includes: [],
    trade: 'body',
  }
  for (const extra of extras.split(',').filter(Boolean)) {
    const [name, ...values] = extra.trim().split(' ')
    if (name === 'includes') part.includes = values.map(Number)
    else if (name === 'family') part.family = values[0]
    else if (name === 'mechanic' || name === 'electric') part.trade = name
    else if (numbers.some((known) => known === name)) part[name as (typeof numbers)[number]] = Number(values[0])
    else if (flags.some((known) => known === name)) part[name as (typeof flags)[number]] = true
    else throw new Error(`Unknown fact "${name}" of part ${dvn}`)
  }
  if (!materials.includes(part.material) || !(part.dvn > 0 && part.price >= 0 && part.hours >= 0))
    throw new Error(`Not a part of the catalogue: ${row}`)
  return part
}

/** Reads a catalogue: one part a line, `number | English | German | material | euros | hours | further facts`. */
export const catalogue = (text: string): CarPart[] =>
  text
    .split('\n')
    .filter((row) => row.trim())
    .map(partOf)
