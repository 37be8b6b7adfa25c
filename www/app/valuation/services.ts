import { areaServices } from '../shell/areaServices.ts'
import { createValuationService } from './valuationService.ts'

export const withValuation = areaServices(({ server }) => ({ valuationService: createValuationService(server) }))
