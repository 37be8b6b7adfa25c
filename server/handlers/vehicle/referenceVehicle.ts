/** What follows from a patch of a phantom or UVT vehicle. */
import type { VehicleData } from '../../samples/caseRecord.ts'
import { forgetChoices } from '../../vehicleCatalogue/identify.ts'
import { vehicleIn } from '../../vehicleCatalogue/searchTree.ts'
import { groups, levels } from '../../vehicleCatalogue/types.ts'

/** The construction time locks a phantom; a UVT is locked by the app. */
export function followReferenceEdits(
  data: VehicleData,
  before: VehicleData,
  isEdited: (name: string) => boolean,
): void {
  if (levels.some((level) => data[`${level}_phantom_code`] !== before[`${level}_phantom_code`])) {
    const outdated = [...groups, 'vehicle_zav_e_code'].map((field) => `${field}_phantom`)
    forgetChoices(
      data,
      outdated.filter((field) => !isEdited(field)),
    )
  }
  if (isEdited('vehicle_construction_time_phantom') && vehicleIn(data, '_phantom')) data.vehicle_locked_phantom = true

  const locked = ['_phantom', '_uvt'].find((end) => data[`vehicle_locked${end}`] && !before[`vehicle_locked${end}`])
  if (!locked) return
  Object.assign(data, {
    vehicle_reference: true,
    vehicle_phantom: locked === '_phantom',
    vehicle_uvt: locked === '_uvt',
  })
}
