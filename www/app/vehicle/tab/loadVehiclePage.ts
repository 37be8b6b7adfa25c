import { reactive } from 'vue'
import type { Services } from '../../services.ts'
import type { Option } from '../../shell/types.ts'
import { withVehicle } from '../services.ts'
import { vehicleListIds, withEmptyEntries } from './choices.ts'
import type { VehicleCase, VehiclePageValues } from './vehiclePage.ts'

export async function loadVehiclePage(services: Services, caseId: string): Promise<VehiclePageValues> {
  const { caseFactoryService, settingsService } = withVehicle(services)
  // The identifications keep the entity that made them, and the page must see what they do to it.
  const case2 = reactive(caseFactoryService.getCase(caseId)) as VehicleCase
  const [{ settingsDataMap }, { content }] = await Promise.all([
    settingsService.comboList(vehicleListIds.join(',')),
    settingsService.getPaintMethods(caseId),
    case2.init(),
  ])
  return { case2, comboBoxes: withEmptyEntries(settingsDataMap), paintMethods: (content ?? []) as Option[] }
}
