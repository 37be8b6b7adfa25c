/*
 * Builds the services of the results from the common ones: two send through the common server, and
 * the valuation service is taken from the valuation's own set.
 */
import { areaServices } from '../shell/areaServices.ts'
import { withValuation } from '../valuation/services.ts'
import { createCaseResultsService } from './caseResultsService.ts'
import { createPrintConfService } from './print/printConfService.ts'

export const withResults = areaServices((common) => ({
  caseResultsService: createCaseResultsService(common.server),
  printConfService: createPrintConfService(common.server),
  valuationService: withValuation(common).valuationService,
}))

export type ResultsServices = ReturnType<typeof withResults>
