/*
 * Builds the services of the vehicle area from the common ones that it is handed. Case editing and
 * vehicle identification are each given to `route` as a pair, one working with the server and one
 * with the offline case. The routed editing service then goes into the identification needs, which
 * supply both the vehicle factory and the helper.
 */
import { CaseFactoryService } from '../entities/caseFactoryService.ts'
import { CaseEditServiceOffline } from '../offline/twins/caseEditServiceOffline.ts'
import { twinRouting } from '../offline/twins/routing.ts'
import { VehicleIdentificationServiceOffline } from '../offline/twins/smallTwins.ts'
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
  const route = twinRouting(common)
  const caseEditService = route(
    'CaseEditService',
    createCaseEditService(server),
    CaseEditServiceOffline(common.caseOffline, common.helperService),
  )
  // Comes after `caseEditService`, because it must receive the routed service. With the bare
  // server one, edits made by identification would bypass the offline twin.
  const identification = createIdentificationNeeds({ ...common, caseEditService })
  return {
    caseFactoryService: new CaseFactoryService<Vehicle>({
      caseService,
      audatexService,
      // Each vehicle gets the same `identification` object, whose helper is also handed out below.
      createVehicle: (caseInstance) => Vehicle.create(identification, caseInstance),
    }),
    caseCommonHelperService: createCaseCommonHelperService(messageService),
    caseEditService,
    vehicleBodyService: createVehicleBodyService(server, messageService),
    vehicleIdentificationHelperService: identification.helper,
    vehicleIdentificationService: route(
      'VehicleIdentificationService',
      createVehicleIdentificationService({ server, caseService, helper: identification.helper }),
      VehicleIdentificationServiceOffline(common.caseOffline),
    ),
    caseCommissionedVehiclesService: new CaseCommissionedVehiclesService(server, messageService),
  }
})

/**
 * Derived from the result above, so a service added there appears here without a second
 * declaration.
 */
export type VehicleServices = ReturnType<typeof withVehicle>
