/** A trial of the drawings alone: a list of groups, and switches that colour a part. It stores nothing. */
import './svgPanel/svgPanel.css'
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { pageData } from '../../global/pageFrame.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestFailure } from '../../global/requests.ts'
import { noticeRemover } from '../../global/statusPanel.ts'
import { chapterBody, main, showInArticle } from '../../global/templates.ts'
import { askUnlessRefused } from '../../global/tools/askAction.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { message } from '../../global/zavInstance.ts'
import { splitLabels } from '../../standIn/plainLabels.ts'
import { readDrawing } from '../util/svgHelper/cleanDrawing.ts'
import { touchHandling } from '../util/touchHandling.ts'
import { fitInto, prepareDrawing } from './svgPanel/drawing.ts'
import { GroupTable } from './svgPanel/groupTable.ts'
import type { TrialGroup, TrialStart } from './svgPanel/records.ts'
import { resultColors } from './svgPanel/switchStates.ts'

const componentName = 'zaziduvarureriv.ZODRemoteHelper'

const byId = <E extends HTMLElement>(id: string): E => document.getElementById(id) as E

const legend = [
  [resultColors.green, 'mervalo.lbl.trial.left'],
  [resultColors.red, 'mervalo.lbl.trial.right'],
  [resultColors.blue, 'mervalo.lbl.trial.whole'],
] as const

const content = (): Markup => markup`<div id="divToolTip" hidden></div>
  <div class="trialBar webFields">
    <span>${message('mervalo.lbl.trial.storesNothing')}</span>
    ${legend.map(([color, key]) => markup`<span class="trialLegend" style="--color: ${color}">${message(key)}</span>`)}
    <label><input type="checkbox" id="trialGestures" checked>${message('mervalo.lbl.trial.gestures')}</label>
  </div>
  <table class="trialSvgPanel" role="presentation"><tr>
    <td id="svgimage">
      <table id="svgImageTable" role="presentation"><tr><td><div id="zidAdMainSvg"></div></td></tr></table>
    </td>
    <td id="retrievedata">
      <b>${message('mervalo.lbl.trial.groups')}</b>
      <div class="trialGroups"><table id="constructiontable" role="presentation"></table></div>
      <div id="displayToolTip"></div>
    </td>
  </tr></table>`

const showNote = (key: string): void => setMarkup(byId('zidAdMainSvg'), markup`<p>${message(key)}</p>`)

/**
 * atob gives one character per byte, so the bytes are gathered and read as UTF-8: the characters
 * 195 and 188 become one ü. An empty text stays empty.
 */
const fromBase64 = (text: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(text), (character) => character.codePointAt(0)!))

/**
 * Shows the response text first, and the status text once that dialog is closed. It returns
 * nothing, so after a failure showImage goes on without an answer and ends at the note.
 */
function tellFailure({ responseText, statusText }: RequestFailure): void {
  const show = (text: string, closed?: () => void) =>
    zavInstance.createDlg(null, `error ${text}`, () => ({
      title: message('vehicleRepair.message.errorTitle'),
      buttons: { ok: { cssClass: 'btn_ok', click: (dialog) => dialog.close() } },
      closed,
    }))
  show(responseText, () => show(statusText))
}

async function onloadfn(): Promise<void> {
  const start = await askUnlessRefused<TrialStart>({ componentName, action: 'getAllDataForStart' })
  if (!start) return
  const { countryZavCode, vehicleTypeKey, manufacturerKey, mainTypeKey, languageCode } = start
  const groups = start.constructionGroups.slice(1)
  const gestures = byId<HTMLInputElement>('trialGestures')
  // Number of the newest request. An answer is drawn only while its own number is still this one.
  let latest = 0
  // Does nothing until a drawing is missing. From then on it holds the remover taken at that
  // moment, which the next drawing that succeeds calls.
  let removeFailure = (): void => {}

  async function showImage({ constructionGroupKey }: TrialGroup): Promise<void> {
    const request = ++latest
    const keys = { countryZavCode, vehicleTypeKey, manufacturerKey, mainTypeKey, constructionGroupKey }
    const answer = await zavInstance
      .ajaxCall<{ graphicArray?: string }>({ componentName, action: 'readGraphic', ...keys })
      .catch(tellFailure)
    // When groups are clicked quickly, say for requests 2 and 3, the answer to 2 may come last and
    // would replace the drawing of 3. A failure of 2 is still told, as that happens before this
    // check.
    if (request !== latest) return
    touchHandling.destroy()
    // A failed request and an answer without a drawing both become an empty text here, and so lead
    // to the note.
    const drawing = readDrawing(fromBase64(answer?.graphicArray ?? ''))
    if (!drawing) {
      removeFailure = noticeRemover()
      return showNote('mervalo.lbl.trial.noDrawing')
    }
    removeFailure()
    fitInto(byId('zidAdMainSvg'), drawing)
    splitLabels(drawing)
    // The callback reads the table that is assigned further down, so showImage may not run before
    // that.
    prepareDrawing(drawing, languageCode, (isMarked) => table.markSelected(isMarked))
    touchHandling.init()
    // The checkbox outlives the drawings, so its state has to be applied again after each init.
    if (!gestures.checked) touchHandling.disable()
  }

  const table = new GroupTable(byId('constructiontable'), groups, (group) => {
    // On a phone the drawing stands above the list.
    byId('svgimage').scrollIntoView({ block: 'nearest' })
    // Nothing waits for this call, so a rejection is caught here. That of the first drawing,
    // awaited below, goes to whoever awaits render.
    showImage(group).catch(reportFailure)
  })
  gestures.addEventListener('change', () => (gestures.checked ? touchHandling.enable() : touchHandling.disable()))
  if (groups[0]) await showImage(groups[0])
  else showNote('mervalo.lbl.trial.noGroups')
}

/**
 * The order of the steps is fixed: the frame brings the chapter, the chapter takes the content,
 * and onloadfn looks up elements of that content.
 */
export const pageClass = ZavClass.extend({
  async render(): Promise<void> {
    showInArticle(main(pageData()))
    byId('pnlGraphicalPartSelection').querySelector('.chapterToggle')!.toggleAttribute('disabled', true)
    setMarkup(chapterBody('pnlGraphicalPartSelection')!, content())
    await onloadfn()
  },
})
