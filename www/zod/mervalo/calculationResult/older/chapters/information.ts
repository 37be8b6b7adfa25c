/*
 * Fills the information panel with the one message that matters most and decides whether the panel
 * is seen. If the result is out of date, rendering it also scrolls to the top and starts the
 * recalculation.
 */
import { markup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { fillChapter } from '../cells.ts'
import { setChapterShown, type ChapterFrame } from '../frame.ts'
import { resultData, resultPage } from '../page.ts'
import { isRecalculating } from '../recalculation.ts'

export const informationChapter: ChapterFrame = { panel: 'pnlInformation', title: 'vehicleRepair.lbl.information' }

const warning = (text: MarkupValue): Markup => markup`<span class="errorText">${text}</span>`

/**
 * The first match wins: a pending recalculation hides protocol warnings, those hide the comparison
 * message, and the text for an empty summary is left for when none of them is there.
 */
function content(): Markup {
  const { isRecalcRequired, information } = resultData()
  if (isRecalcRequired)
    return markup`${warning(message('vehicleRepair.lbl.calculationResult.info.calculationExecution'))}<span class="ZAVThrobber"></span>`
  const { protocolWarnings, optComparisionMessage } = information ?? {}
  if (protocolWarnings)
    return markup`${warning(protocolWarnings.message)}${protocolWarnings.details?.map(
      (detail) => markup`<div class="protocolWarningDetail errorText">${detail}</div>`,
    )}`
  if (optComparisionMessage) return markup`<span class="lblSpan">${optComparisionMessage}</span>`
  return warning(message('vehicleRepair.message.calculation.summaryEmpty'))
}

/** Starts the recalculation of a result that is out of date, and hands it the flag. */
export function renderInformationChapter(withDisplay: boolean): void {
  const { isRecalcRequired, information, summary } = resultData()
  fillChapter('pnlInformation', markup`<div id="pnlCalculationResultInformation" role="status">${content()}</div>`)
  // Above a result, the text that there is none would be wrong.
  const hasNews = isRecalcRequired || information?.protocolWarnings || information?.optComparisionMessage
  // The panel is filled even when it stays hidden; it is shown for news or when there is no
  // summary.
  setChapterShown('pnlInformation', Boolean(hasNews || !summary))
  if (!isRecalcRequired) return
  scrollTo({ top: 0 })
  // Rendering again while a recalculation runs must not start another one.
  if (!isRecalculating()) void resultPage().recalculateForce(null, withDisplay)
}
