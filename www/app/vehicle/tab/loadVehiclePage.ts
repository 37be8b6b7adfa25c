import { reactive } from 'vue'
import type { Services } from '../../services.ts'
import { withVehicle } from '../services.ts'
import { vehicleListIds, withEmptyEntries } from './choices.ts'
import type { VehicleCase, VehiclePageValues } from './vehiclePage.ts'

export async function loadVehiclePage(services: Services, caseId: string): Promise<VehiclePageValues> {
  const { caseFactoryService, settingsService } = withVehicle(services)
  // The identifications keep the entity that made them, and the page must see what they do to it.
  const case2 = reactive(caseFactoryService.getCase(caseId)) as VehicleCase
  const [{ settingsDataMap }] = await Promise.all([settingsService.comboList(vehicleListIds.join(',')), case2.init()])
  return { case2, comboBoxes: withEmptyEntries(settingsDataMap) }
}
