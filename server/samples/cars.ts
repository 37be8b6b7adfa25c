import { carNames } from '../sampleCar/vehicle.ts'

/** A vehicle as an assessor finds it: what it is, and how it looks on the photos. */
export interface Car {
  manufacturer: string
  model: string
  submodel: string
  body: 'hatchback' | 'estate' | 'van'
  power: number
  fuel: readonly [code: string, value: string]
}

/** The car that the drawings show. */
export const alva: Car = {
  manufacturer: carNames.manufacturer,
  model: carNames.mainType,
  submodel: carNames.subType,
  body: 'hatchback',
  power: 110,
  fuel: ['PETROL', 'Petrol'],
}
export const tavo: Car = {
  manufacturer: 'Norvan',
  model: 'Tavo',
  submodel: '2.0 D Cargo, 103 kW',
  body: 'van',
  power: 103,
  fuel: ['DIESEL', 'Diesel'],
}
export const farid: Car = {
  manufacturer: 'Lindqvor',
  model: 'Farid Touring',
  submodel: '2.0 D Business, 140 kW',
  body: 'estate',
  power: 140,
  fuel: ['DIESEL', 'Diesel'],
}
export const lumo: Car = {
  manufacturer: 'Tessaro',
  model: 'Lumo E',
  submodel: 'Long Range, 150 kW',
  body: 'hatchback',
  power: 150,
  fuel: ['ELECTRIC', 'Electric'],
}

/** There is one drawn car. It stands for every sample car, so that damage can be marked on them, but not for a van. */
export const hasDrawings = (model: string | undefined): boolean =>
  [alva, farid, lumo].some((car) => car.model === model)

/** The manufacturers about which the maker of the part selection has notes. */
export const manufacturerCodes: Record<string, string> = { Norvan: '910' }
