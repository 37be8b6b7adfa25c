/** What follows from a patch of a phantom or UVT vehicle. */
import type { Call } from '../../handler.ts'
import { hasDrawings } from '../../offlineService/contractData.ts'
import { changeContract, listContracts } from '../../offlineService/contracts.ts'
import { vehicleOf } from '../../offlineService/fromCase.ts'
import type { CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { forgetChoices } from '../../vehicleCatalogue/identify.ts'
import { vehicleIn } from '../../vehicleCatalogue/searchTree.ts'
import { groups, levels } from '../../vehicleCatalogue/types.ts'

/** A calculation that was begun without drawings gets them; one that has some keeps the vehicle it was made for. */
function lendDrawings({ world: { store } }: Call, record: CaseRecord): void {
  const { vehicleKey, eCode, constructionTime } = vehicleOf(record)
  for (const contract of listContracts(store, record.client_id)) {
    if (contract.caseId === record.id && !hasDrawings(contract))
      changeContract(store, contract.id, (stored) => Object.assign(stored, { vehicleKey, eCode, constructionTime }))
  }
}

/** The construction time locks a phantom; a UVT is locked by the app. */
export function followReferenceEdits(
  call: Call,
  record: CaseRecord,
  before: VehicleData,
  isEdited: (name: string) => boolean,
): void {
  const data = record.vehicle_data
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
  lendDrawings(call, record)
}
