/** The selected hit, and the buttons that it offers. */
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { find, isOpen, partSearch, type PartSearch, type Selection, type TableName } from './types.ts'

/**
 * `partSearch` starts as an empty object, so each handler looks its method up at the click and not
 * when this table is built.
 */
export const hitButtons = {
  show: {
    id: 'btnSearchPanelShow',
    image: 'btnZidadGroup',
    title: 'vehicleRepair.lbl.search.show',
    click: () => partSearch.showPartGroup(),
  },
  addManual: {
    id: 'btnSearchPanelAddManual',
    image: 'btnZidadAddProcessNo',
    title: 'zozavarudu.lbl.addManualRepairProcess',
    click: () => partSearch.openManualInput(),
  },
  add: {
    id: 'btnSearchPanelAdd',
    image: 'btnZidadAddManual',
    title: 'vehicleRepair.lbl.search.add',
    click: () => partSearch.openExtendedSelection(),
  },
}

/** Whether each is enabled; those that are not named are hidden. */
type Offer = Partial<Record<keyof typeof hitButtons, boolean>>

/**
 * `{ show: false, add: true }` leaves the first button visible but disabled, enables `add` and
 * hides `addManual`. The title is set anew on each call, so the wording for a construction group
 * does not stay behind for a part.
 */
export function offerButtons(offer: Offer, showTitle = hitButtons.show.title): void {
  for (const [name, { id }] of Object.entries(hitButtons)) {
    const isEnabled = offer[name as keyof Offer]
    Object.assign(find(id), { hidden: isEnabled === undefined, disabled: !isEnabled })
  }
  const show = find(hitButtons.show.id)
  show.dataset.title = show.ariaLabel = message(showTitle)
}

export const noSelection: Selection = { selDvn: null, selGroup: null, selGroups: null, selDesc: null, selPartNos: null }

/**
 * At most one table keeps its selection: all but `from` are deselected, and with null all of them.
 * Spreading `noSelection` first clears the fields that the new hit does not set, so nothing of the
 * previous one reaches the buttons.
 */
function takeSelection(from: TableName | null, selected: Partial<Selection>): void {
  for (const [name, table] of Object.entries(partSearch.tables)) if (name !== from) table.deselect()
  Object.assign(partSearch, noSelection, selected)
}

/** The table of parts that is seen below the groups. */
export function shownParts() {
  const { tables, allGrpsSearching, allGrpsSearchExecuted } = partSearch
  // While the request runs neither table of parts is on show, so there is nothing to select.
  if (allGrpsSearching) return null
  return allGrpsSearchExecuted ? tables.allGroups : tables.inGroup
}

/**
 * Construction groups go before parts, and an empty table is passed over. The panel may close
 * before the microtask runs, hence the second look at isOpen().
 */
export function selectFirstHit(): void {
  const table = [partSearch.tables.constGroups, shownParts()].find((candidate) => candidate?.count)
  if (!table) return
  table.select(0)
  // Later than the focus that opening gives to the text field.
  queueMicrotask(() => isOpen() && table.element.focus({ preventScroll: true }))
}

export const selection = {
  selectConstGroupEntry({ key }) {
    takeSelection('constGroups', { selGroup: key })
    offerButtons({ show: true }, 'zozavarudu.lbl.jumpToConversationGroup')
  },

  selectGroupEntry({ dvnLeft, dvnRight, desc }) {
    // The left number wins if both sides have one; a part with its left side hidden gives the
    // right one. The group is the one that was searched, not the one now on screen.
    takeSelection('inGroup', { selDvn: dvnLeft || dvnRight, selGroup: partSearch.currentGroup, selDesc: desc })
    offerButtons({ show: true, add: true })
  },

  selectAllGrpsEntry({ dvnLeft, dvnRight, group, groups, desc, partNos }) {
    const selDvn = dvnLeft || dvnRight
    takeSelection('allGroups', {
      selDvn,
      selGroup: group,
      selGroups: groups,
      selDesc: desc,
      selPartNos: partNos,
    })
    // Group 0 cannot be shown, and a hit without a number cannot be added. In these cases, and for
    // manual input in read-only mode, the button stays visible but disabled.
    offerButtons({ show: group !== 0, add: Boolean(selDvn), addManual: !configurationData.readOnly })
  },

  resetSelectionData() {
    // Clears all tables and fields; the empty offer then hides all the buttons.
    takeSelection(null, {})
    offerButtons({})
  },
} satisfies Partial<PartSearch>
