import { areaServices } from '../shell/areaServices.ts'
import { CaseCommissionedVehiclesService } from './commissionedVehiclesService.ts'

export const withVehicle = areaServices(({ server, messageService }) => ({
  caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(server, messageService),
}))

export type VehicleServices = ReturnType<typeof withVehicle>
