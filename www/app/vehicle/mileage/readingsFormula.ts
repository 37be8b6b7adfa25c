import type { DataRecord } from '../../entities/paths.ts'

/** Where a reading comes from. Whatever goes through the sources does so in this order. */
export const MILEAGE_SOURCE = { READ: 'read', SPECIFIED: 'specified', ESTIMATED: 'estimated' } as const
export type MileageSource = (typeof MILEAGE_SOURCE)[keyof typeof MILEAGE_SOURCE]
export const mileageSources: readonly MileageSource[] = Object.values(MILEAGE_SOURCE)

export interface Reading {
  source: MileageSource
  mileage: number
  unitCode: string | undefined
  unitText: string | undefined
}

/** The readings that the vehicle of a case has. 0 is none. */
export const readingsOf = (vehicleData: DataRecord = {}): Reading[] =>
  mileageSources.flatMap((source) => {
    const member = `vehicle_mileage_${source}`
    const mileage = Number(vehicleData[member])
    const [unitCode, unitText] = ['code', 'value'].map(
      (part) => (vehicleData[`${member}_unit_${part}`] as string | null) || undefined,
    )
    return mileage ? { source, mileage, unitCode, unitText } : []
  })
