/*
 * Puts together the tab of the condition report: one page object and one context are shared by the
 * operations for scheme, edits, positions and documents, and their methods are returned as a
 * single object. init reads the report into the page and then, once the lock is settled and the
 * case may be edited, catches up on work left over. Totals are read again when the user moves on
 * to certain slides, and open work is caught up when the connection returns. When the surrounding
 * scope is disposed, the page is marked as left, which keeps late answers from opening or starting
 * anything.
 */
import { onScopeDispose, watch } from 'vue'
import { openEdits } from '../../fields/pageEdits.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { noteUnsavedPositions } from '../editor/unsavedEntries.ts'
import type { ConditionReportServices } from '../services.ts'
import { documentOperations } from './documents.ts'
import { editOperations } from './edits.ts'
import { rescuePhotos } from './leftovers.ts'
import { positionOperations } from './positions.ts'
import { readPage, type ReportPageValues } from './reading.ts'
import { createReportPage, definitionsOf, firstDefinitionSlide, positionsOf } from './reportPage.ts'
import { schemeOperations } from './scheme.ts'
import type { TabContext } from './tabContext.ts'

/**
 * Supplied by the caller, because saving fields and taking the lock happen outside this tab.
 */
interface Surroundings extends Pick<TabContext, 'areEntriesSaved'> {
  /** Resolves when the lock is taken, or it is known why not. */
  entered: Promise<void>
}

/**
 * For work that nobody asked for: a failure is logged and does not disturb the user with a
 * message.
 */
const inBackground = (error: unknown): void => console.warn('The totals of the report could not be read', error)

/** All that the page of the condition report does. `init` fills it. */
export function useReportTab(
  services: ConditionReportServices,
  values: ReportPageValues,
  { areEntriesSaved, entered }: Surroundings,
) {
  const { caseCalculationsService, caseService, messageService, navigation, state } = services
  const { caseData } = values
  const page = createReportPage(caseData)
  const edits = openEdits()
  onScopeDispose(() => (page.isLeft = true))

  // Gives true when everything typed has reached the server, and otherwise tells the user why not.
  // Callers that work on stored amounts stop on false, as they would calculate with old ones.
  async function afterSaves(): Promise<boolean> {
    const areSaved = await waitFor(state, areEntriesSaved)
    if (!areSaved) void messageService.error('assessment.unsaved.Title', 'assessment.unsaved.Text')
    await waitFor(state, positions.sendClosedEntries)
    // Looked up after the closed entries were sent, since that may have settled some of them.
    const unsaved = positionsOf(page).filter(({ data }) => page.unsavedPositions.includes(data.id))
    // The general message was already shown if the fields were not saved, so the list of positions
    // is not added to it.
    if (!areSaved || unsaved.length === 0) return areSaved
    const lines = unsaved.map((position) => ({ text: position.getProperty<string>('title') ?? '' }))
    void messageService.errorWithLines('assessment.unsaved.Title', 'assessment.unsaved.positions', lines)
    return false
  }
  const context = { services, page, areEntriesSaved, afterSaves }
  // afterSaves uses this constant although it stands above; that works because it is not called
  // before the setup has finished.
  const positions = positionOperations(context)
  // A light or a text that was changed on the way here may have left the documents behind, and other rates the repair costs.
  const isPast = (slideIndex: number): boolean => page.slider.slideIndex >= slideIndex
  // Watches two thresholds, the first definition slide and the slide after the last definition.
  // With a first slide of 2 and three definitions these are 2 and 5. Crossing one forwards reads
  // the totals, a jump over both reads them once, and going back reads nothing.
  watch(
    () => [isPast(firstDefinitionSlide), isPast(firstDefinitionSlide + definitionsOf(page).length)],
    (now, before) =>
      now.some((isThere, index) => isThere && !before[index]) && positions.getStateAssessmentData().catch(inBackground),
  )

  // Checked after the lock is settled, as the user may have left or turned the page in the
  // meantime.
  page.mayLeadOn = async () => {
    await entered
    const isIdle = !page.isLeft && !state.loading && page.slider.slideIndex === 0
    return isIdle && caseService.getCanIEditTheCase()
  }

  /** For a later try it would be too old. */
  let { conditionReport } = values
  async function init(): Promise<void> {
    // The later key replaces the one from values, so a second call passes undefined and not the
    // outdated record.
    const known = { ...values, conditionReport }
    conditionReport = undefined
    page.loading = 'running'
    try {
      await readPage(services, page, known)
      page.loading = 'done'
      noteUnsavedPositions(services, page)
      if (!page.isLeft) positions.reopenEditor()
    } catch (failure) {
      console.warn('The condition report could not be read', failure)
      page.loading = 'failed'
      return
    }
    // From here on things are written, which needs the lock and a user who is still on the page.
    await entered
    if (page.isLeft || !caseService.getCanIEditTheCase()) return
    await catchUp()
    await rescuePhotos(services, page).catch(services.reportFailure)
  }

  async function catchUp(): Promise<void> {
    // Failures are caught before the work is handed on, so neither the follower nor init sees a
    // rejection.
    const work = positions.catchUp().catch(inBackground)
    edits.follow(work)
    await work
  }
  // Needs a report that was read successfully; a page that failed to load is retried through init
  // instead.
  watch(
    () => state.online,
    (isOnline) => isOnline && page.loading === 'done' && caseService.getCanIEditTheCase() && catchUp(),
  )

  const containsZAZVehicleOrCalculation = (): boolean =>
    caseService.isZAZSelected(caseData) || caseCalculationsService.isZAZCalculation(page.calculation ?? undefined)
  // Copied once during setup, so later changes to these three flags do not reach the tab.
  const { vehicle_locked_phantom, vehicle_locked_uvt, vehicle_locked } = caseData.vehicle_data

  return {
    page,
    init,
    ...schemeOperations(context),
    ...editOperations(context),
    ...positions,
    ...documentOperations(context),
    isVehicleAvailable: Boolean(vehicle_locked),
    containsZAZVehicleOrCalculation,
    // ZAZ rules the options out, whatever the flags say; otherwise any one of the three is enough.
    isCalculationOptionsTabAvailable: (): boolean =>
      !containsZAZVehicleOrCalculation() &&
      Boolean(caseData.restriction_available_repair || vehicle_locked_phantom || vehicle_locked_uvt),
    editCase: () => navigation.go('inner.case-edit-vehicle-data', { caseId: caseData.id }),
  }
}

export type ReportTab = ReturnType<typeof useReportTab>
