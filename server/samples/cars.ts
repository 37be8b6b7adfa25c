import type { CatalogueVehicle } from '../vehicleCatalogue/types.ts'
import { alvaComfort, faridBusiness, lorry, lumoLongRange, tavoCargo } from '../vehicleCatalogue/vehicles.ts'

/** A vehicle as an assessor finds it: what it is, and how it looks on the photos. */
export interface Car {
  vehicle: CatalogueVehicle
  body: 'hatchback' | 'estate' | 'van'
}

/** The car that the drawings show. */
export const alva: Car = { vehicle: alvaComfort, body: 'hatchback' }
export const tavo: Car = { vehicle: tavoCargo, body: 'van' }
export const titan: Car = { vehicle: lorry, body: 'van' }
export const farid: Car = { vehicle: faridBusiness, body: 'estate' }
export const lumo: Car = { vehicle: lumoLongRange, body: 'hatchback' }
