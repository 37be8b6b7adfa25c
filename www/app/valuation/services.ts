/*
 * Adds the valuation and requirements services to the common ones, building both from the same
 * common services, and derives the combined type.
 */
import { areaServices } from '../shell/areaServices.ts'
import { createRequirementsService } from './requirements/requirementsService.ts'
import { createValuationService } from './valuationService.ts'

export const withValuation = areaServices((common) => ({
  valuationService: createValuationService(common),
  requirementsService: createRequirementsService(common),
}))

export type ValuationServices = ReturnType<typeof withValuation>
