import { areaServices } from '../shell/areaServices.ts'
import { CaseCalculationSharedService } from './calculationSharedService.ts'

export const withCalculation = areaServices((common) => ({
  caseCalculationSharedService: new CaseCalculationSharedService(common),
}))
