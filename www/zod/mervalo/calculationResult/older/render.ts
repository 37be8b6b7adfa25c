/*
 * Draws the result page from the data that the page holds, and can run again whenever these
 * change. `render` picks the chapters the data call for, places their frames in one go and then
 * lets each chapter fill its own. While a double request awaits confirmation, it stops after the
 * comparison, the header chapters and the dialog, so that no result chapter is drawn. The chapters
 * register their grids while drawing, which is why the ids of the previous drawing are dropped
 * first.
 */
import { setChapterOpen } from '../../../global/chapters.ts'
import { markMenuBar } from '../../../global/pageFrame.ts'
import { showInArticle } from '../../../global/templates.ts'
import { zavEurocodeWidget } from '../../../global/zavEurocodeWidget.ts'
import { doubleRequestChapter, headerChapters, resultChapters, type ResultChapter } from './chapters.ts'
import { informationChapter, renderInformationChapter } from './chapters/information.ts'
import { mainTemplate, placeRecalcButton, setChapterShown } from './frame.ts'
import { grids } from './grids.ts'
import { awaitsConfirmation, resultData, resultPage } from './page.ts'
import { restoreFooterButtons, showDoubleRequestDialog } from './pageLife.ts'
import type { Closable } from './records.ts'
import { forgetGrids } from './resultGrid.ts'
import { askBeforeLosingTicks, updateRecalcButton } from './ticks.ts'

const leastNameWidth = 120

/**
 * A gate names a member of the page data. An empty record still counts as present; a chapter
 * marked `always` needs none.
 */
const present = (chapters: ResultChapter[]): ResultChapter[] =>
  chapters.filter(({ gate, always }) => always || resultData()[gate])

function drawChapter({ panel, gate, closedBy = gate, draw }: ResultChapter): void {
  const data = resultData()
  if (gate === 'lacquering') resultPage().lacquerMethod = data.lacquering?.lacquerMethod
  draw()
  // The state comes from the gate's own record unless the chapter names another one in `closedBy`.
  if (closedBy && (data[closedBy] as Closable | undefined)?.isChapterClosed)
    setChapterOpen(document.getElementById(panel), false)
}

function listenTo(form: HTMLElement): void {
  // Enter in a field would load the page anew.
  form.addEventListener('submit', (event) => event.preventDefault())
  // One listener on the form also serves boxes in rows that `setRow` puts in later.
  form.addEventListener('change', ({ target }) => {
    const field = target as HTMLInputElement
    if (field.type === 'checkbox') updateRecalcButton()
    else if (field.matches('[data-blanket]')) void resultPage().updateBlanketCalculationValues(field)
  })
}

function showECode(): void {
  const { zavEurocodeValue, tooltips } = resultData()
  const place = document.getElementById('footerCenter')
  if (place) zavEurocodeWidget.init(place, zavEurocodeValue, tooltips)
}

/** Draws the whole page from its data, at the start and whenever the server has sent new ones. */
export function render(): void {
  const { isDoubleRequest, information, isRecalcRequired } = resultData()
  const asksFirst = awaitsConfirmation(resultData())
  const [header, result] = [present(headerChapters), asksFirst ? [] : present(resultChapters)]
  const comparison = asksFirst ? [doubleRequestChapter] : []
  const hasInformation = !asksFirst && (!isDoubleRequest || information)
  // Below the confirmation of a double request lay another page.
  const top = document.querySelector('.dR_modal') ? 0 : scrollY

  // `register` passes over ids it already knows, so a table that has gained a column of boxes
  // would otherwise be missing from `tableToCheck`.
  forgetGrids()
  showInArticle(mainTemplate([...(hasInformation ? [informationChapter] : comparison), ...header, ...result]))
  listenTo(document.getElementById('calculationResultForm')!)
  markMenuBar()
  restoreFooterButtons()
  placeRecalcButton()
  // Also taken out when the confirmation is asked for; otherwise `showECode` puts in a new one
  // after the results.
  document.querySelector('#footerCenter > .pnlZavECode')?.remove()

  if (asksFirst) doubleRequestChapter.draw()
  else if (hasInformation) renderInformationChapter(!isDoubleRequest)
  header.forEach(drawChapter)
  if (asksFirst) return showDoubleRequestDialog()
  result.forEach(drawChapter)

  // Follows the drawing of the results, since only then are the ids of their grids in
  // `drawnGrids`.
  grids.adjustCakpBennFieldWidth(grids, leastNameWidth)
  // The same listener counts once.
  addEventListener('resize', grids.resizeGrids)
  addEventListener('beforeunload', askBeforeLosingTicks)
  if (zavInstance.productVariant === 'brisklane')
    for (const panel of ['pnlProtocol', 'pnlContract']) setChapterShown(panel, false)
  showECode()
  // While the chapters were empty the page was too short to keep its place.
  if (!isRecalcRequired) scrollTo({ top })
}
