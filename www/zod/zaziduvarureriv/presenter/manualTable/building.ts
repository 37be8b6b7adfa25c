/*
 * Builds the markup of the table inside a given element, attaches the listeners and decides when
 * the rows are drawn. After initialize the table body is still empty; the first resize fills it
 * through display, and later ones redraw only when isUpToDate denies that the rows are current.
 * The listeners sit on the container or on parts of the fresh markup, so they are attached after
 * setMarkup.
 */
import { action, defineActions } from '../../../global/actions.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { headerOf, type ColumnName } from './columns.ts'
import { createFilterBar, listenToFilters } from './filtering.ts'
import { initSortable } from './order.ts'
import { describeCode, getIdFromRow, offeredCodes } from './rowCells.ts'
import { showErrors } from './saving.ts'
import { listenToSelection } from './selection.ts'
import { isUpToDate } from './showing.ts'
import { manualTable, noEdits, type ManualTable } from './types.ts'

const explainCodes = (): string =>
  offeredCodes()
    .map((code) => `${code}${colon()} ${describeCode(code)}`)
    .join('\n')

/**
 * The click finds its handler by name, so this string has to match the key given to defineActions
 * at the end.
 */
const addInfoButton = (): Markup =>
  formattingHelper.getSvgImage('buttons', 'btnInfo', {
    id: 'minimalRcInfo',
    title: `*${explainCodes()}`,
    cssClass: 'btnFlat24',
    click: action('manualTable.explainCodes'),
  })

/**
 * The column with the checkbox has no field behind it, which is why headerOf does not accept
 * 'edit'.
 */
function createTitle(name: ColumnName): Markup | string {
  if (name === 'repairCode') return markup`<div class="minimalRcHead">${headerOf(name)}${addInfoButton()}</div>`
  if (name !== 'edit') return headerOf(name)
  return inputHelper.createCheckboxButton('minimal_selectAll', null, {
    inline: true,
    cssClass: 'zidAdDamageScopeButton',
  })
}

/**
 * Header cells follow the key order of getColumns and count from 1, so edit becomes col_1 and
 * workNumber col_11.
 */
const createTable = (): Markup =>
  markup`<div id="minimalTableContainer" class="minimalTable"><table id="minimalTable" class="dataTable"><thead><tr>${Object.entries(
    manualTable.getColumns(),
  ).map(
    ([name, { width }], index) =>
      markup`<th class="col_${index + 1}" style="width: ${width}%">${createTitle(name as ColumnName)}</th>`,
  )}</tr></thead><tbody></tbody></table></div>`

const createNoPositionsDiv = (): Markup =>
  markup`<p id="minimalNoValueTextDiv" class="minimalNoValue">${message(
    configurationData.readOnly ? 'vehicleRepair.lbl.positions.noneFound' : 'vehicleRepair.lbl.manualTable.empty',
  )}</p>`

/** Who has filled in the last row goes on with a new one. */
function handleTabEvent(event: KeyboardEvent): void {
  // Shift+Tab goes backwards and is left to the browser, as is Tab from anything but the work
  // number in the last row.
  const { key, shiftKey, target } = event
  if (key !== 'Tab' || shiftKey || configurationData.readOnly) return
  if (!(target as Element).matches('tr:last-child [id$="_workNumber"]')) return
  // From a new row that stays empty it goes on as usual.
  if (!manualTable.hasInputErrors() && !manualTable.isNewPositionPossible()) return
  // Otherwise the browser would also move the focus on, away from what showErrors or
  // createNewPosition has just brought up.
  event.preventDefault()
  if (manualTable.hasInputErrors()) showErrors()
  else manualTable.createNewPosition()
}

export const building = {
  initialize(element) {
    // The element has to be stored before listenToFilters runs, because the search field is looked
    // up through it. Unlike display, this also drops the positions and the chosen filters.
    Object.assign(manualTable, noEdits(), { element, displayed: false, positions: {}, selectedTypes: [] })
    setMarkup(element, markup`${createNoPositionsDiv()}${createFilterBar()}${createTable()}`)
    use('zod.view.mainLayout').addTooltipEvents(element)
    listenToFilters(element)
    listenToSelection(element)
    initSortable(element)
    // Change events bubble, so one listener on the container also serves rows that are drawn
    // later.
    element.addEventListener('change', ({ target }) => {
      if ((target as Element).matches('.minimalSelRepairCode')) manualTable.changedRc(getIdFromRow(target as Element))
    })
    element.addEventListener('keydown', handleTabEvent)
  },

  resize() {
    if (!manualTable.displayed) manualTable.display()
    // Positions also change while another tab is selected.
    else if (!isUpToDate()) manualTable.updatePositions()
  },

  display() {
    // Edits are dropped before the rows are drawn, while the chosen filter types stay.
    Object.assign(manualTable, noEdits(), { displayed: true })
    manualTable.updatePositions()
  },
} satisfies Partial<ManualTable>

defineActions({
  'manualTable.explainCodes': () =>
    use('zod.util.dialogHelper').showMessage(`*${explainCodes()}`, 'vehicleRepair.lbl.repairCode'),
})
