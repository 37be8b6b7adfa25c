import { areaServices } from '../shell/areaServices.ts'
import { createCaseEditService } from './caseEditService.ts'
import { CaseCommissionedVehiclesService } from './commissionedVehiclesService.ts'

export const withVehicle = areaServices(({ server, messageService }) => ({
  caseEditService: createCaseEditService(server),
  caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(server, messageService),
}))

export type VehicleServices = ReturnType<typeof withVehicle>
