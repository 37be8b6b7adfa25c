import { CaseFactoryService } from '../entities/caseFactoryService.ts'
import { areaServices } from '../shell/areaServices.ts'
import { createVehicleBodyService } from './bodies/vehicleBodyService.ts'
import { createCaseCommonHelperService } from './caseCommonHelperService.ts'
import { createCaseEditService } from './caseEditService.ts'
import { CaseCommissionedVehiclesService } from './commissionedVehiclesService.ts'
import { createIdentificationNeeds } from './identification/needs.ts'
import { Vehicle } from './identification/vehicle.ts'
import { createVehicleIdentificationService } from './reference/manualSelection/vehicleIdentificationService.ts'

export const withVehicle = areaServices((common) => {
  const { server, messageService, caseService, audatexService } = common
  const caseEditService = createCaseEditService(server)
  const identification = createIdentificationNeeds({ ...common, caseEditService })
  return {
    caseFactoryService: new CaseFactoryService<Vehicle>({
      caseService,
      audatexService,
      createVehicle: (caseInstance) => Vehicle.create(identification, caseInstance),
    }),
    caseCommonHelperService: createCaseCommonHelperService(messageService),
    caseEditService,
    vehicleBodyService: createVehicleBodyService(server, messageService),
    vehicleIdentificationHelperService: identification.helper,
    vehicleIdentificationService: createVehicleIdentificationService({
      server,
      caseService,
      helper: identification.helper,
    }),
    caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(server, messageService),
  }
})

export type VehicleServices = ReturnType<typeof withVehicle>
