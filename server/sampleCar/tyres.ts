/** The tyres that fit the sample car: the sizes of the tyre catalogue, each with the ranges that are made in it. */
import type { Tire, TireBrand } from '../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import { bareSize, tyresIn, tyreTypeOf, type Tyre } from '../vehicleCatalogue/tyres.ts'

/** Wheel to process number. "LO_0" is left on the first axle, "LO_100" the spare wheel. */
export const tyreDvns = { LO_0: 12030, RO_0: 12031, LO_1: 12230, RO_1: 12231, LO_100: 12240 }

const forCars = tyresIn('en').filter(({ dimension }) => !dimension.endsWith('22.5'))
const makers = [...new Set(forCars.map(({ manufacturer }) => manufacturer))]
const bySize = [
  ...Map.groupBy(forCars, ({ dimension, load_index, speed_index }) => dimension + load_index + speed_index).values(),
]

/** Contracts keep this number, so it must not depend on the place in a list. */
const numberOf = (tyres: Tyre[]): number => Number(tyres[0]!.id)

export const tyreMakers = Object.fromEntries(makers.map((name, index) => [index + 1, name]))

export const tyreSizes: Tire[] = bySize.map((tyres) => {
  const { dimension, load_index, speed_index, tread_depth } = tyres[0]!
  const isForVans = Number(load_index) > 100
  return {
    lnr: numberOf(tyres),
    size: dimension,
    loadRate: Number(load_index),
    loadRate2: isForVans ? Number(load_index) - 2 : undefined,
    speed: speed_index,
    savety: ['W', 'Y'].includes(speed_index) ? 'RFT' : '',
    type: isForVans ? 'C' : 'TL',
    profile: String(tread_depth),
    price: Math.round(tyres.reduce((sum, { price }) => sum + price, 0) / tyres.length),
  }
})

export const brandsOf = (size: unknown): TireBrand[] =>
  (bySize.find((tyres) => numberOf(tyres) === Number(size)) ?? []).map((tyre) => ({
    lnr: Number(tyre.id),
    manuf: makers.indexOf(tyre.manufacturer) + 1,
    desc: tyre.description.split(` ${tyre.dimension}`)[0]!,
    price: tyre.price,
  }))

/** The size that is written on a tyre, known by the number of its make or of its size. */
export const dimensionOf = (number: number): string | undefined =>
  forCars.find(({ id }) => Number(id) === number)?.dimension

/** That of a vehicle, by the size that is written on it, with or without what it may carry and how fast, and by its number, if known. */
export function tyreOf(size: unknown, id: unknown): AxleTire | undefined {
  const written = bareSize(size)
  const fitted =
    tyreSizes.find((tyre) => written.startsWith(bareSize(`${tyre.size}${tyre.loadRate}${tyre.speed}`))) ??
    tyreSizes.find((tyre) => written.startsWith(bareSize(tyre.size)))
  if (!fitted) return undefined
  const make = brandsOf(fitted.lnr).find(({ lnr }) => lnr === Number(id))
  return { mreiLnr: fitted.lnr, priceAvg: fitted.price, ...(make && { manuf: make.manuf, brand: make.lnr }) }
}

/**
 * What is chosen for an axle: the tyre of a make, else any of the size. Each has a number of its own, since the part's says nothing of
 * the size.
 */
export function chosenTyre({ mreiLnr, brand }: AxleTire) {
  const size = tyreSizes.find(({ lnr }) => lnr === Number(mreiLnr))
  if (!size) return undefined
  const own = brandsOf(mreiLnr).find(({ lnr }) => lnr === Number(brand))
  const loads = [size.loadRate, size.loadRate2].filter(Boolean).join('/')
  const name = `${size.size} ${loads}${size.speed}`
  if (!own) return { number: `${size.lnr}S`, name, type: undefined, price: size.price }
  const [number, type] = [String(own.lnr), tyreTypeOf(own.lnr)]
  return { number, name: `${name}, ${tyreMakers[own.manuf]} ${own.desc}`, type, price: own.price }
}

/** Whether it is the number of the part with that of any tyre. */
export const isTyreNumber = (part: { dvn: number; partNumber: string }, partNumber: string): boolean =>
  Object.values(tyreDvns).includes(part.dvn) &&
  partNumber.startsWith(part.partNumber) &&
  /^ \d+S?$/.test(partNumber.slice(part.partNumber.length))
