/*
 * Assembles the services of the condition report from the common ones and those of the
 * neighbouring areas. The media services come first, because the assessment service and the
 * position uploads are built on them. Two marks are kept beside the services as plain mutable
 * fields, through which the editor, the photo page and the tab pass on what happened.
 */
import { withCalculation } from '../calculation/services.ts'
import { withDistribution } from '../distribution/services.ts'
import { withMedia } from '../media/services.ts'
import { withMediaTab } from '../media/tab/services.ts'
import { areaServices } from '../shell/areaServices.ts'
import { withValuation } from '../valuation/services.ts'
import { withVehicle } from '../vehicle/services.ts'
import type { OpenedCheckPosition } from './editor/parameters.ts'
import { createPositionUploads } from './editor/positionUploads.ts'
import { createStateAssessmentService } from './stateAssessmentService.ts'

interface ConditionReportMarks {
  /** What the editor leaves for the tab when it goes to the photo page. */
  lastOpenedCheckPosition: OpenedCheckPosition | null
  /** The id of a position of which a photo was copied there, until the user has been told. */
  positionWithSalvageCopy: string | null
}

export const withConditionReport = areaServices((common) => {
  const media = withMedia(common)
  const { mediaHelper, photoEditing, salvageCopies } = media
  // The position uploads below get this same instance. It tracks running changes in a map of its
  // own, so reads would not wait for uploads made through another one.
  const stateAssessmentService = createStateAssessmentService(common, mediaHelper)
  const { valuationService, requirementsService } = withValuation(common)
  const { caseFactoryService, vehicleBodyService } = withVehicle(common)
  // The marks need their cast: from the nulls alone, their types would not admit the later values.
  return {
    stateAssessmentService,
    positionUploads: createPositionUploads(media, stateAssessmentService, withMediaTab(common)),
    conditionReportMarks: { lastOpenedCheckPosition: null, positionWithSalvageCopy: null } as ConditionReportMarks,
    caseCalculationSharedService: withCalculation(common).caseCalculationSharedService,
    documentsService: withDistribution(common).documentsService,
    caseFactoryService,
    mediaHelper,
    photoEditing,
    salvageCopies,
    requirementsService,
    valuationService,
    vehicleBodyService,
  }
})

/**
 * Derived from the returned object, so a service added there is at once available to the
 * controllers that pick their needs from this type.
 */
export type ConditionReportServices = ReturnType<typeof withConditionReport>
