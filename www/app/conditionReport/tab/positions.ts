/** The ways to the check positions. */
import { hasKeptDamage } from '../../calculation/keptDamage.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { findingOperations } from '../editor/findings.ts'
import type { EditorTab } from '../editor/parameters.ts'
import { repairOperations } from '../editor/repair.ts'
import { noteUnsavedPositions } from '../editor/unsavedEntries.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { sendLateEntries } from './lateEntries.ts'
import { readRates, readReport } from './reading.ts'
import { definitionsOf, firstDefinitionSlide, marksIn, positionsOf, takeTotals, type ReportPage } from './reportPage.ts'
import type { TabContext } from './tabContext.ts'

/**
 * One open position is enough; an empty list gives false.
 */
export const hasRequiredCheckPositions = (positions: CheckPosition[]): boolean =>
  positions.some((position) => position.isOpen())

/**
 * Counts definitions, not slides, and gives -1 if no definition has an open position.
 */
export const getIndexOfFirstProcessDefWithRequiredCheckPosition = (page: ReportPage): number =>
  definitionsOf(page).findIndex(({ data }) => hasRequiredCheckPositions(data.items))

/**
 * The operations share the two variables for editing and sending, so they must come from one call
 * per page. The currency is fixed at that call, while the green comment is looked up each time,
 * because a rebuild replaces the assessment it comes from.
 */
export function positionOperations({ services, page, areEntriesSaved }: TabContext) {
  const { conditionReportMarks: marks, currencyLabelService, messageService, reportFailure, state } = services
  const currency = currencyLabelService.getCaseCurrencyValue({ currency: page.caseData.currency })
  const commentGreen = () => page.caseStateAssessment.getPropertyTranslations('item_comment_state_green')

  /** The totals are the server's. An answer that comes after a reset is dropped. */
  async function readTotals(): Promise<void> {
    // Both are taken before the request. A rebuild puts another assessment in place, so comparing
    // the object tells whether the answer still belongs to this page; the marks show which
    // positions were edited meanwhile.
    const [report, marksBefore] = [page.caseStateAssessment, marksIn(page)]
    const record = page.isLeft ? null : await readReport(services, page)
    if (record && page.caseStateAssessment === report) takeTotals(page, record, marksBefore)
  }

  /** In the editor the fields send their entries themselves. */
  let isEditing = false
  let sending: Promise<boolean> | undefined
  // Gives true only if there were entries to send. An open editor, a page that was left and a
  // failure all give false, so callers need not catch anything.
  async function sendClosedEntries(): Promise<boolean> {
    if (isEditing || page.isLeft) return false
    // A call during a running round joins it instead of sending the same entries twice. The
    // promise is cleared when it settles, so the next call starts afresh.
    sending ??= sendLateEntries(services, page).finally(() => (sending = undefined))
    const wereSent = await sending.catch((failure: unknown) => {
      console.warn('An entry of a closed position is not saved', failure)
      return false
    })
    // Asked again because the editor may have opened, or the page been left, while the entries
    // were on their way.
    if (!isEditing && !page.isLeft) noteUnsavedPositions(services, page)
    return wereSent
  }

  // Positions are handled one after the other, and each is searched for unsent work before it is
  // asked whether its calculation is outdated. The result says that marked positions were found,
  // not that one was calculated.
  async function sendClosedDamage(): Promise<boolean> {
    const marked = isEditing ? [] : positionsOf(page).filter(({ data }) => hasKeptDamage(services, data.id))
    for (const position of marked) {
      const findings = findingOperations(services, position, false, commentGreen())
      const repair = repairOperations(services, position, page.caseData, findings)
      await repair.findUnsentWork()
      if (repair.isOutdated()) await repair.doCalculation()
    }
    noteUnsavedPositions(services, page)
    return marked.length > 0
  }

  // The order matters: pending saves come first, then entries of closed editors, and the totals
  // last, so that they include both. A failed read rejects, while a failed late entry does not
  // stop it.
  async function getStateAssessmentData(): Promise<void> {
    await areEntriesSaved()
    await sendClosedEntries()
    await readTotals()
  }

  async function openDynamicDialog(
    positionIndex: number,
    position: CheckPosition,
    positions: CheckPosition[],
    processDefinitionId: string | number,
    activeTab?: EditorTab,
  ): Promise<void> {
    // Set before the editor opens, so that entries and damage are not sent from here while its
    // fields do that themselves.
    isEditing = true
    const closed = messageService.checkPositionEditor({
      positionIndex,
      position: position.data,
      positions,
      caseData: page.caseData,
      calculationData: page.calculation,
      processDefinitionId,
      checkPositionId: position.data.id,
      relative_vehicle_value: page.masterData.relative_vehicle_value,
      processDefinitions: page.caseStateAssessment.data.process_definitions,
      commentGreen: commentGreen(),
      scope: page,
      activeTab,
      slideIndex: page.slider.slideIndex,
      events: { ok: 'totals:ok' },
      // What was entered is stored already; nothing could be cancelled.
      cancelButtonTranslationKey: 'common.Close',
    })
    // The flag has to fall before the read below, or the entries that the editor left behind would
    // be skipped. It also falls when the dialog rejects.
    await closed.finally(() => (isEditing = false))
    // The page says by itself that there is no connection; who goes on to the documents has the totals read again.
    await getStateAssessmentData()
      .then(() => readRates(services, page))
      .catch((failure: unknown) => isAnswerLost(failure) || reportFailure(failure))
    // Needed even after the calls above: if the pending saves reject, the entries of closed
    // editors are never reached and nothing has noted the positions yet.
    noteUnsavedPositions(services, page)
  }

  return {
    currency,
    commentGreen,
    getStateAssessmentData,
    sendClosedEntries,
    openDynamicDialog,

    /** After a break the page is built anew. What was typed and marked before then counts, too. */
    async catchUp(): Promise<void> {
      // Without unsaved positions no request is made.
      if (page.unsavedPositions.length === 0) return
      // The elements are awaited in turn, so typed amounts are on the server before damage is
      // calculated. Either one being true is enough for new totals.
      const wereSent = [await sendClosedEntries(), await sendClosedDamage()]
      if (wereSent.includes(true)) await readTotals()
    },

    /** Back from the photo page, the user goes on where he was. */
    reopenEditor(): void {
      // The place is cleared before it is checked, so it serves once, even if its position no
      // longer exists.
      const place = marks.lastOpenedCheckPosition
      marks.lastOpenedCheckPosition = null
      // Ids may be numbers or strings, so 12 and '12' have to match.
      const definition = definitionsOf(page).find(({ data }) => String(data.id) === String(place?.processDefinitionId))
      const position = place && definition?.data.items[place.positionIndex]
      if (!place || !definition || !position) return
      page.slider.pagerClicked(place.slideIndex)
      void openDynamicDialog(place.positionIndex, position, definition.data.items, definition.data.id, 'tab2')
    },

    switchToSlideWithRequiredCheckPosition(): void {
      // Three slides stand before the definitions, so index 2 leads to slide 5. With -1 the user
      // stays on the current slide.
      const index = getIndexOfFirstProcessDefWithRequiredCheckPosition(page)
      if (index >= 0) page.slider.pagerClicked(firstDefinitionSlide + index)
    },

    async openSummary(): Promise<void> {
      // Pending saves come first, so that the summary shows what was just entered. It uses the
      // fresh record and leaves the page as it is.
      const read = () => areEntriesSaved().then(() => readReport(services, page))
      const record = await waitFor(state, read).catch(reportFailure)
      if (!record) return
      const { process_definitions: items = [], locale_default_key: language } = record
      await messageService.conditionSummary({ items, language, currency })
    },
  }
}
