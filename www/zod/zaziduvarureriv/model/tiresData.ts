import { dataHelper } from './dataHelper.ts'
import type { Dvn, Lookup } from './records.ts'

/** The tyre chosen for an axle. */
export interface AxleTire {
  /** Catalogue number. Absent for a size that the catalogue lacks, of which only the price is known. */
  mreiLnr?: string | number
  priceAvg?: number | null
  manuf?: string | number | null
  brand?: string | number | null
  priceMan?: number | null
}

/** The tyres, which are saved apart from the vehicle data. */
export const tiresData = dataHelper.addInitializeData({
  /**
   * Position to tyre part. "LO_0" and "RO_0" are left and right on axle 0, "LO_100" is the spare wheel. Absent when the vehicle
   * offers no tyres.
   */
  dvnPos: {} as Lookup<Dvn> | null | undefined,
  axles: {} as Lookup<AxleTire>,
  /** A choice was submitted; the next save takes it along. */
  modified: false,
  /** Tyre parts without tyre data. */
  tireDvnsWithNoData: {} as Record<string, unknown>,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.tiresData': typeof tiresData
  }
}
