/*
 * Runs the search of the panel in up to three places: the names of the construction groups, the
 * parts of the group on screen, and all groups by request. The first two are answered at once from
 * loaded data. The third starts by itself if the group yields nothing, and its answer arrives
 * later. Results go into the tables and flags of `partSearch`, from which resize() derives what is
 * seen. A running number ties each answer to its request, so whatever makes a request outdated
 * must raise that number.
 */
import { loaded } from '../../../modules.ts'
import { leastLength, requestParts, tellFailure } from '../../dialog/partSearchDialog/requests.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { GroupKey } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { withTables } from './hitTable.ts'
import { findInGroup, foldText, wordFilter } from './matching.ts'
import { selectFirstHit } from './selection.ts'
import { find, partSearch, type PartSearch } from './types.ts'

const defaultSearch = -1

/** Only the answer to the latest request is shown. */
let ticket = 0

/**
 * The request itself runs on, but its number no longer matches and its handlers return at once.
 * They then leave the waiting flag alone, so it has to be cleared here.
 */
export function dropRequest(): void {
  ticket += 1
  partSearch.allGrpsSearching = false
}

/** The group whose drawing the user sees. */
export function shownGroup(): GroupKey | null {
  const group = loaded('zod.presenter.groupGraphics')?.currentGroup
  // Null also for a group from `firstHailGroup` on, and while another tab is selected.
  return layoutData.selectedTab === 'group' && group && group < configurationData.firstHailGroup ? group : null
}

export const searching = {
  executeSearch() {
    const { tables, searchText } = partSearch
    // Comes before the check of the length, so a text that is too short also leaves nothing
    // selected.
    partSearch.resetSelectionData()
    if (searchText.length < leastLength()) {
      dialogHelper.showMessage('vehicleRepair.lbl.addressSearchValidation', 'zozavarudu.lbl.error.title', [
        leastLength(),
      ])
      return
    }
    withTables(() => {
      // Typed on while the tables were on their way.
      if (partSearch.searchText !== searchText) return
      // An answer still on its way belongs to the text before this one.
      dropRequest()
      partSearch.executeConstGrpSearch()
      partSearch.executePartSearchInGrp()
      // Has to precede the request below, which reads `extSearch` and would otherwise repeat the
      // type chosen last.
      Object.assign(partSearch, { extSearch: null, allGrpsSearchExecuted: false, state: 'result' })
      // The table is empty too when no group is on screen, so the search then goes straight to all
      // groups.
      if (tables.inGroup.count === 0) partSearch.executePartSearchAllExt()
      partSearch.resize()
      // Only after resize(), since a block that is still hidden cannot be scrolled.
      find('zidAdSearchResult').scrollTop = 0
      selectFirstHit()
    })
  },

  // Both sides are folded, so "tuer" finds "Tür" and the other way round.
  executeConstGrpSearch() {
    const isHit = wordFilter(foldText(partSearch.searchText))
    partSearch.tables.constGroups.fill(
      (vehicleDependentData.constructionGroups ?? []).filter(({ name }) =>
        isHit(foldText(formattingHelper.getNameWithConstructionTime(name))),
      ),
    )
  },

  executePartSearchInGrp() {
    const group = shownGroup()
    // Kept for selectGroupEntry, as the user may have moved to another group by the time a hit is
    // chosen.
    partSearch.currentGroup = group
    partSearch.groupParts = group
      ? findInGroup(selectablePartsData.partsByGroup[group] ?? [], group, partSearch.searchText)
      : []
    partSearch.tables.inGroup.fill(partSearch.groupParts)
  },

  executePartSearchAllExt() {
    const { extSearch, searchText, tables } = partSearch
    // The parts that were listed give way, and the buttons must not act on one that is not seen.
    if (tables.constGroups.selectedPlace < 0) partSearch.resetSelectionData()
    // If request 7 is followed by request 8, the answer to 7 finds `ticket` at 8 and is dropped,
    // whichever comes first.
    const own = (ticket += 1)
    partSearch.allGrpsSearching = true
    requestParts(extSearch ?? defaultSearch, searchText, extSearch === null).then(
      (hits) => {
        if (own !== ticket) return
        partSearch.allGrpsSearching = false
        partSearch.updatePartSearchAllExtResult(hits)
      },
      (failure: unknown) => {
        // The failure of an outdated request is not reported either.
        if (own !== ticket) return
        // Earlier hits would pass for the answer, and leave no way to try again.
        Object.assign(partSearch, { allGrpsSearching: false, allGrpsSearchExecuted: false })
        if (browserData.mobileMode) partSearch.state = 'input'
        partSearch.resize()
        tellFailure(failure)
      },
    )
  },

  updatePartSearchAllExtResult(hits) {
    const { constGroups, allGroups } = partSearch.tables
    Object.assign(partSearch, { allGrpsSearchData: hits, allGrpsSearchExecuted: true })
    // Filled before resize(), which looks at the count to show either the hits or the note that
    // there are none.
    allGroups.fill(hits)
    partSearch.resize()
    // Where construction groups were found, the selection stays as it is.
    if (constGroups.count === 0) selectFirstHit()
  },
} satisfies Partial<PartSearch>
