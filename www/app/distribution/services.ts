/*
 * Puts the distribution services together from the common ones of the app. The order counts: the
 * case documents service is built on the documents service, and the job factory gets the case
 * documents service along with all that is common.
 */
import { areaServices } from '../shell/areaServices.ts'
import { createCaseDocumentsService } from './caseDocumentsService.ts'
import { createDocumentsService } from './documentsService.ts'
import { CaseFilesPickerService } from './filesPicker/caseFilesPickerService.ts'
import { CaseDistributionJobFactory } from './job/jobFactory.ts'

export const withDistribution = areaServices((common) => {
  const documentsService = createDocumentsService(common.server, common.i18nService)
  const caseDocumentsService = createCaseDocumentsService(common, documentsService)
  return {
    caseDocumentsService,
    documentsService,
    caseFilesPickerService: new CaseFilesPickerService(common.messageService),
    caseDistributionJobFactory: new CaseDistributionJobFactory({ ...common, caseDocumentsService }),
  }
})

export type DistributionServices = ReturnType<typeof withDistribution>
