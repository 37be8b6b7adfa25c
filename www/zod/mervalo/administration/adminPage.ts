/** For each insurance, whether the data of its claims are sent to the GDV by default. */
import { markup, noMarkup, type Markup } from '../../global/markup.ts'
import { markMenuBar, pageData } from '../../global/pageFrame.ts'
import { postAction } from '../../global/postAction.ts'
import { attrs, main, showInArticle } from '../../global/templates.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { message } from '../../global/zavInstance.ts'
import { savedInput } from '../unsavedInput.ts'
import type { InsuranceRow } from './records.ts'
import { noteSaved, savingPage, watchForm } from './savingPage.ts'

/**
 * Both saving and the comparison with the saved state work on these rows, not on the boxes in the
 * table, so a tick counts only once it has been written into its row.
 */
const data = () => pageData<{ insuranceData: InsuranceRow[] }>()
const tooltipOf = (isTicked: boolean): string => message(`sendToGDVSettings.tt.${isTicked ? 'deselect' : 'select'}`)

/**
 * Draws the box from the row's kzGdv and ignores the cell's own value. On a read-only page it
 * returns noMarkup, so there is no box to change, and doSave returns early there as well.
 */
function checkboxFormatter(_cell: unknown, _purpose: string, { lnr, vuNr, name, kzGdv }: InsuranceRow): Markup {
  if (data().isReadonly) return noMarkup
  // The label refers to the box by its id, so both must use the same vuNr.
  const box = { id: vuNr, name: vuNr, value: lnr, checked: kzGdv, title: tooltipOf(kzGdv) }
  return markup`<input type="checkbox"${attrs(box)} aria-label="${name}"><label for="${vuNr}"></label>`
}

const columns = (): GridColumn<InsuranceRow>[] => [
  { data: 'lnr', visible: false, searchable: false },
  { data: 'vuNr', title: message('vehicleRepair.lbl.insurance.vuNr'), width: '75px', className: 'dt-left' },
  { data: 'name', title: message('vehicleRepair.lbl.insurance.description'), width: '300px' },
  { data: 'isoLkz', title: message('vehicleRepair.lbl.insurance.isolkz'), width: '75px' },
  { data: 'kzGdv', visible: false, searchable: false },
  {
    data: 'kzGdvStr',
    title: message('sendToGDVSettings.lbl.sendToGDVSettings'),
    width: '100px',
    className: 'dt-center sendToGdvDefault',
    orderable: false,
    searchable: false,
    render: checkboxFormatter,
  },
]

/** From the rows' data, so that those count too which the search hides. */
const formAsText = (): string =>
  JSON.stringify(data().insuranceData.flatMap(({ lnr, kzGdv }) => (kzGdv ? String(lnr) : [])))

/**
 * savingPage brings the submit step, which calls this class's doSave when there is unsaved input
 * and goes on only once that has resolved.
 */
export const AdminDataClass = ZavClass.extend({
  ...savingPage,
  checkboxFormatter,
  formAsText,

  render(): void {
    const content = markup`<table id="insuranceGrid"></table>`
    const panel = { id: 'pnlDefaultGDVSettings', title: 'sendToGDVSettings.lbl.title', content }
    const body = main({ title: data().title, chapters: [{ ...data().chapters[0], ...panel }] })
    showInArticle(markup`<form id="adminForm" name="adminForm" method="post" class="webFields">${body}</form>`)
    markMenuBar()
    // Enter in the search box would load the page anew.
    document.getElementById('adminForm')!.addEventListener('submit', (event) => event.preventDefault())
    // The grid can only be made once showInArticle has put the table into the page. watchForm
    // comes last, when the rows are drawn.
    const table = document.querySelector<HTMLTableElement>('#insuranceGrid')!
    const grid = createGrid(table, { columns: columns(), rows: data().insuranceData, searching: true, maxHeight: 650 })
    table.addEventListener('change', ({ target }) => {
      const box = target as HTMLInputElement
      // The row is found by the position of its box and takes over the new state. Without this,
      // formAsText would still give the old ticks.
      grid.rows()[grid.indexOf(box)]!.kzGdv = box.checked
      box.title = tooltipOf(box.checked)
    })
    watchForm()
  },

  async doSave(): Promise<void> {
    if (data().isReadonly) return
    // Taken before the request. A box ticked while the request runs is not in this text, and so is
    // not noted as saved below.
    const ticked = formAsText()
    // The saved text has the form that formAsText gives, a list of the ticked lnr as strings. With
    // ["3","5"] saved and now 3 ticked, 5 unticked and 7 unticked, the untouched ones are 3 and 7,
    // while 5 is left out as a change of this user.
    const before = new Set(JSON.parse(savedInput()) as string[])
    // Somebody else may have changed them meanwhile.
    const untouched = data().insuranceData.flatMap(({ lnr, kzGdv }) =>
      before.has(String(lnr)) === kzGdv ? String(lnr) : [],
    )
    await postAction({
      componentName: 'vehicleRepair.adminPage',
      action: 'setSendToGDVState',
      data: ticked,
      untouched: JSON.stringify(untouched),
    })
    // Not reached when the request rejects, so the changes then still count as unsaved.
    noteSaved(ticked)
    zavInstance.showInfo('vehicleRepair.lbl.saveGDVSettingsSuccess')
  },
})

export const pageClass = AdminDataClass
