import type { DataRecord } from '../../entities/paths.ts'

/** Where a reading comes from. Whatever goes through the sources does so in this order. */
export const MILEAGE_SOURCE = { READ: 'read', SPECIFIED: 'specified', ESTIMATED: 'estimated' } as const
export type MileageSource = (typeof MILEAGE_SOURCE)[keyof typeof MILEAGE_SOURCE]
export const mileageSources: readonly MileageSource[] = Object.values(MILEAGE_SOURCE)

/** Message keys. */
export const sourceTitles: Record<MileageSource, string> = {
  read: 'case.state.static_line1',
  specified: 'case.state.static_line2',
  estimated: 'case.state.static_line3',
}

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

/** A vehicle can't be valued without a mileage. */
export const mileagePrerequisitesMissing = (casedata: { vehicle_data?: DataRecord }): boolean =>
  readingsOf(casedata.vehicle_data).length === 0
