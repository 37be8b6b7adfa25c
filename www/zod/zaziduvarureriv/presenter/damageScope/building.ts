/*
 * Builds the panel of the tab and keeps it fitted. After initialize has set the element, the first
 * resize loads what the tables need, and display then writes the markup, creates the tables and
 * fills in the positions. From then on the displayed flag sends resize the short way, which only
 * shows changes and adjusts the sizes.
 */
import { markup, setMarkup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { findMessage, message } from '../../../global/zavInstance.ts'
import { load, use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { createSearchBar, listenToSearch, searchField } from './filtering.ts'
import { loadMissingParts } from './missingParts.ts'
import { noEdits, showChanges } from './showing.ts'
import { tables, resizeTables } from './tables.ts'
import { damageScope, type DamageScope, type TableId } from './types.ts'

/** Runs for clicks on elements whose id begins so, also on those that come later. */
function onClickOf(panel: HTMLElement, idStart: string, handle: (element: HTMLElement, event: Event) => void): void {
  panel.addEventListener('click', (event) => {
    // The search starts at the clicked element itself and goes upwards, so a click on a picture
    // inside a button finds the button. It may also leave the panel, hence the check with
    // contains.
    const element = (event.target as Element).closest<HTMLElement>(`[id^="${idStart}"]`)
    if (element && panel.contains(element)) handle(element, event)
  })
}

/**
 * Set while loading runs, so that further calls of resize do not start it twice. It is cleared
 * after a failure as well, which lets the next resize try again.
 */
let loading: Promise<void> | null = null

/** The tables bring a library, which is loaded with the first look at the tab. */
function open(): void {
  loading ??= Promise.all([load('zod.util.dataTableHelper'), loadMissingParts()])
    .then(() => {
      damageScope.display()
      damageScope.setFocus()
    })
    .catch(reportFailure)
    .finally(() => (loading = null))
}

export const building = {
  initialize(element) {
    // Expected once per element: a second call would add the listeners again, and each click would
    // toggle twice.
    Object.assign(damageScope, noEdits(), {
      element,
      displayed: false,
      positions: [],
      selectedTypes: [],
      allTables: {},
    })
    onClickOf(element, 'zidAdDS_sel_', (_, event) => damageScope.toggleSelection(event))
    onClickOf(element, 'show', (button, event) => {
      event.preventDefault()
      event.stopPropagation()
      damageScope.toggleFilterSelection(button)
    })
  },

  resize() {
    if (!damageScope.displayed) return open()
    showChanges()
    resizeTables()
  },

  setFocus() {
    // Under a finger the keyboard would cover half of the list.
    if (damageScope.displayed && !browserData.touch && !browserData.mobileMode) searchField().focus()
  },

  display() {
    const { element } = damageScope
    if (damageScope.displayed || !element) return
    damageScope.displayed = true
    // The markup has to be there first, as the steps below work on the elements it creates.
    setMarkup(
      element,
      markup`<div id="zidAdDSFilter"></div>${createSearchBar()}
        ${tables.map(({ id, title }) => damageScope.createTableHtml(id, title))}
        <p id="noValidPositions" class="zidAdSummaryMainTitle">${message('vehicleRepair.lbl.positions.noneFound')}</p>`,
    )
    use('zod.view.mainLayout').addTooltipEvents(element)
    listenToSearch()
    for (const { create } of tables) damageScope[create]()
    damageScope.updatePositions()
  },

  createTableHtml(baseName: TableId, titleKey) {
    // Not every title has such a text; without one the paragraph is left out.
    const info = findMessage(`${titleKey}.info`)
    return markup`<div id="${baseName}Header"><h2 class="zidAdExtSelMainTitle">${message(titleKey)}</h2>${
      info && markup`<p class="zidAdDamageScopeInfo">${info}</p>`
    }</div><div id="${baseName}TableContainer"><table id="${baseName}Table" class="dataTable stripe"></table></div>`
  },
} satisfies Partial<DamageScope>
