import { CaseFactoryService } from '../entities/caseFactoryService.ts'
import { areaServices } from '../shell/areaServices.ts'
import { createCaseEditService } from './caseEditService.ts'
import { CaseCommissionedVehiclesService } from './commissionedVehiclesService.ts'

export const withVehicle = areaServices(({ server, messageService, caseService, audatexService }) => ({
  // The facade of the vehicle is not joined yet; its type reaches the pages from here.
  caseFactoryService: new CaseFactoryService({ caseService, audatexService, createVehicle: (): unknown => undefined }),
  caseEditService: createCaseEditService(server),
  caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(server, messageService),
}))

export type VehicleServices = ReturnType<typeof withVehicle>
