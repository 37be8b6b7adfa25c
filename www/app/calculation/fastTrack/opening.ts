/*
 * Decides whether a calculation may use the sketch and opens it. The other capture tool is looked
 * up at each call, so a change on the page counts at once, and such a calculation gets an error
 * message instead of the dialog.
 */
import type { Services } from '../../services.ts'
import type { CalculationPage } from '../calculationPage.ts'
import { withCalculation } from '../services.ts'

/** The way from the page of a calculation to the sketch. */
export function fastTrackOpening(services: Services, page: CalculationPage) {
  const { fastTrackService, messageService, securityService, userPermissions } = withCalculation(services)

  // An empty or absent `capture_tool` counts as the fast track.
  const hasOtherTool = (): boolean => (page.calculation.capture_tool || 'FAST_TRACK') !== 'FAST_TRACK'
  return {
    isFastTrackAllowed: (): boolean =>
      userPermissions.hasPermission('fasttrack_calculation') &&
      securityService.userHasService('CALCULATION_METHOD.ZAV_FASTTRACK'),
    isFastTrackShown: (): boolean => userPermissions.hasModule('module_zav_fasttrack') && page.breadCrumbControls.zidad,
    hasOtherTool,
    openFastTrack: (): Promise<void> =>
      hasOtherTool()
        ? messageService.error('common.Error', 'case.edit.calculations.FastTrack.disabledMessage')
        : fastTrackService.openFastTrackModal(page.caseId, page.calculationId),
  }
}
