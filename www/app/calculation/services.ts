/*
 * Adds the services of the calculation area to the common ones, building both from the same
 * `common` object.
 */
import { areaServices } from '../shell/areaServices.ts'
import { CaseCalculationSharedService } from './calculationSharedService.ts'
import { createFastTrackService } from './fastTrack/fastTrackService.ts'

export const withCalculation = areaServices((common) => ({
  caseCalculationSharedService: new CaseCalculationSharedService(common),
  fastTrackService: createFastTrackService(common),
}))
