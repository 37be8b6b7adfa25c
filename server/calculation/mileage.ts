import type { VehicleDetails } from '../contracts/contract.ts'
import { kilometresPerMile } from '../contracts/fromCase.ts'

/** Of an odometer that counts miles, or that nobody can read after the accident, there are other entries. As in a case, 0 is none. */
export const kilometresOf = ({
  mileage,
  miles,
  mileageDeclared,
  mileageEstimated,
}: VehicleDetails): number | undefined =>
  mileage || Math.round((miles ?? 0) * kilometresPerMile) || mileageDeclared || mileageEstimated || mileage
