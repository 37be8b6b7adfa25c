/** The vehicle types of the vehicle data. The numbers travel between server and app. */
export const vehicleTypes = {
  CAR: 1,
  TRANSPORTER: 2,
  MOTORBIKE: 3,
  TRUCK: 4,
  OMNIBUS: 5,
  CARAVAN: 7,
  MOTORCARAVAN: 8,
  TRACTOR: 10,
  FLATBED: 11,
  TIPPER: 14,
  /** Skip loader. */
  BUCKETLOADER: 15,
  HOOKLIFTTRUCK: 16,
  /** Swap body. */
  INTERCHANGEABLEVANBODY: 19,
  REFRIGERATEDVANBODY: 21,
  BOAT: 25,
  TRAILER: 26,
  /** Silo or tank semi-trailer. */
  SILOTANKSEMITRAILER: 29,
  BIKE: 30,
} as const

export type VehicleType = (typeof vehicleTypes)[keyof typeof vehicleTypes]

declare module '../../modules.ts' {
  interface Modules {
    'zod.enum.vehicleTypes': typeof vehicleTypes
  }
}
