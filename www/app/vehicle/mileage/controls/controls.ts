import type { Option } from '../../../shell/types.ts'
import type { MileageEntity } from '../mileageHelperService.ts'

/** What every control of a mileage is told. */
export interface MileageControlProps {
  /** Reactive, and loaded. */
  entity: MileageEntity
  /** The dotted path that the paths of the mileage begin with: "vehicle.mileage". */
  property: string
}

/** The host hands in an empty object, and the control puts its operation on it. */
export interface MileageValueApi {
  getMileageValue?: () => number | undefined
}
export interface MileageUnitApi {
  getMileageUnit?: () => Option | undefined
}
