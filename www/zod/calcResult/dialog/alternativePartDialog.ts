/** Lets the user put another part number and price in place of a position's spare part. The caller stores the choice. */
import { openDialog, type Dialog, type DialogOptions } from '../../global/dialog.ts'
import { loadInto } from '../../global/dialogLoading.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { postAction } from '../../global/postAction.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { repeatable } from '../../global/statusPanel.ts'
import { startTabs } from '../../global/tabs.ts'
import { colon, message } from '../../global/zavInstance.ts'
import type { HostDialogHelper } from '../util/dialogHelper.ts'
import './alternativePartDialog/dialog.css'
import {
  errorsOf,
  fillCurrent,
  inputOf,
  isDefaultPart,
  isSameNumber,
  readEntry,
  updateOKButton,
} from './alternativePartDialog/entry.ts'
import { drawForm, waitingPanel, type CurrentPart } from './alternativePartDialog/form.ts'
import { createPartTable, offerOf, offerOfHit } from './alternativePartDialog/partTables.ts'
import type { PartData, SearchHit } from './alternativePartDialog/records.ts'

/** Null and null ask for the position's own part again. The number of that comes with a price that the user has typed for it. */
type SubmitCallback = (partNo: string | null, price: number | null, isOwnNumber: boolean) => void

const componentName = 'vehicleRepair.alternativePartRemoteHelper'
/** High enough for three rows that fingers can hit. */
const sizes = [600, 620, 700, null] as const
const minSearchLength = 3

const findParts = repeatable((partNo: string) =>
  postAction<SearchHit[]>({ componentName, action: 'searchParts', partNo }),
)

let shown: Dialog | null = null

/** Return in a search field must not confirm the dialog, whichever helper listens for it. */
const keepReturn = (input: Element | null): void => input?.classList.add('calcResultHandleReturn', 'zidAdHandleReturn')

function serveSearch(dialog: Dialog, helper: HostDialogHelper, current: CurrentPart): void {
  const find = <Kind extends HTMLElement>(selector: string) => dialog.content.querySelector<Kind>(selector)!
  const [input, throbber, hits] = [inputOf('searchPartNo'), find('#executeSearchThrobber'), find('.altPartHits')]
  const show = createPartTable(find('#extSearchTable'), current.partNo, false)
  let searches = 0

  async function executeSearch(): Promise<void> {
    const partNo = input.value.trim()
    if (partNo.length < minSearchLength)
      return helper.showMessage(`vehicleRepair.lbl.addressSearchValidation|${minSearchLength}`, 'common.lbl.comment')
    const search = (searches += 1)
    throbber.hidden = false
    hits.hidden = true
    try {
      const found = await findParts(partNo)
      if (search !== searches || !dialog.isOpen) return
      show(found.map(offerOfHit))
      hits.hidden = false
    } finally {
      if (search === searches) throbber.hidden = true
    }
  }

  const start = (): void => void executeSearch().catch(reportFailure)
  find('#executeSearch').addEventListener('click', start)
  keepReturn(input)
  input.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter') return
    // The key would go on to the button of a message box.
    event.preventDefault()
    start()
  })
}

function showDefault(dialog: Dialog, helper: HostDialogHelper, data: PartData, current: CurrentPart): void {
  const { content } = dialog
  setMarkup(content, drawForm(data, current))
  startTabs(content.querySelector('#calcResultAltPartsTabs')!)
  for (const type of ['input', 'change', 'click', 'paste'])
    for (const id of ['partNo', 'price']) inputOf(id).addEventListener(type, updateOKButton)
  const show = createPartTable(content.querySelector('#forPartTable')!, current.partNo, true)
  const offer = show(data.partsData.map(offerOf))
  if (offer) fillCurrent(offer, current.price)
  keepReturn(content.querySelector('.dt-search input'))
  serveSearch(dialog, helper, current)
}

export const alternativePartDialog = {
  /** `price` is the text of the result, which may begin with a sign of the legend. */
  openDialog(
    helper: HostDialogHelper,
    dvn: number,
    partNo: CurrentPart['partNo'],
    price: CurrentPart['price'],
    submitCallback: SubmitCallback,
  ): void {
    alternativePartDialog.closeDialog()
    let partData: PartData | null = null
    let hasChosen = false

    function submit(dialog: Dialog): void {
      if (!partData || !dialog.isOpen) return
      const entry = readEntry()
      const errors = errorsOf(entry)
      if (errors.length > 0) return helper.showValidationErrors(errors)
      // The result may show a part that another calculation has put in. Who only looks at it doesn't take it over.
      if (!hasChosen) return dialog.close()
      if (isDefaultPart(entry, partData)) submitCallback(null, null, true)
      else submitCallback(entry.partNo, entry.price, isSameNumber(entry.partNo, partData.defaultPartNo))
      dialog.close()
    }

    const options: DialogOptions = {
      content: markup`<div id="alternativePartDialog">${waitingPanel()}</div>`,
      title: `${message('vehicleRepair.lbl.sparePartsSearchTitle')}, ${message('vehicleRepair.lbl.processNumber')}${colon()} ${dvn}`,
      class: 'zidadMobileDialog',
      buttons: [
        { id: 'btnPartSearchCancel', class: 'btn_cancel btn32px', click: (dialog) => dialog.close() },
        { id: 'btnPartSearchOK', class: 'btn_ok btn32px', click: submit },
      ],
      open: (content) => helper.adjustStyles(content),
    }
    helper.adjustDialogSize(options, ...sizes)
    const dialog = (shown = openDialog(options))
    helper.adjustDialogSizeOnWindowResize(dialog.content, null, ...sizes)
    loadInto<PartData>(dialog, { componentName, action: 'loadPartData', dvn }, (data) => {
      partData = data
      showDefault(dialog, helper, data, { partNo, price: price?.replace(/^\D+/, '') })
      for (const id of ['partNo', 'price']) inputOf(id).addEventListener('input', () => (hasChosen = true))
    })
  },

  closeDialog(): void {
    shown?.close()
    shown = null
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.alternativePartDialog': typeof alternativePartDialog
  }
}
