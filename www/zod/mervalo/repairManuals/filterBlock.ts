/*
 * Builds the radio buttons and the search field above the tree, and later shows or hides single
 * filters to suit the search. The block is created once by `createFilterBlock`; the other two
 * functions find their buttons in it by the filter's value, so the values in the markup must
 * remain those of `ManualFilter`.
 */
import { createElement, markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { vehicleDependentData } from '../../zaziduvarureriv/model/vehicleDependentData.ts'
import type { ManualFilter, ManualSearch } from './records.ts'

const filters: [value: ManualFilter, id: string, label: string][] = [
  ['all', 'rmFilterAll', 'vehicleRepair.lbl.repairManuals.filter.noFilter'],
  ['allVin', 'rmFilterAllVin', 'vehicleRepair.lbl.repairManuals.filter.allVin'],
  ['constructionGroup', 'rmFilterConstruction', 'vehicleRepair.lbl.repairManuals.filter.constructionGroup'],
  ['dvns', 'rmFilteDvns', 'vehicleRepair.lbl.repairManuals.filter.part'],
]

/** This maker gives its manuals for one vehicle only. */
const makerWithoutVariants = 570

export function createFilterBlock(): HTMLElement {
  // The maker is read when the block is built. For 570 three filters remain, without `all`.
  const offered = filters.filter(
    ([value]) => value !== 'all' || vehicleDependentData.manufacturer !== makerWithoutVariants,
  )
  const search = message('vehicleRepair.lbl.repairManuals.quickSearch')
  return createElement(markup`
    <div id="repairManualsFilter" class="webFields">
      <div role="radiogroup" aria-label="${message('vehicleRepair.lbl.repairManuals')}">${offered.map(
        ([value, id, label]) =>
          markup`<div><input type="radio" name="rmFilterSelector" id="${id}" value="${value}"><label for="${id}">${message(label)}</label></div>`,
      )}</div>
      <div class="rm-quickSearch"><input type="search" id="rmFreeTextFilter" placeholder="${search}" aria-label="${search}" autocomplete="off"></div>
      <hr>
      <p id="rmSearchMessage" role="status" hidden>${message('vehicleRepair.lbl.repairManuals.filter.noResults')}</p>
    </div>`)
}

/**
 * The filter must be in the block: `all` is not there when the block was built for maker 570.
 */
export const filterButton = (block: Element, filter: ManualFilter): HTMLInputElement =>
  block.querySelector(`[name="rmFilterSelector"][value="${filter}"]`)!

/** Offers the filters for which the search names something. */
export function updateFilters(block: Element, search: ManualSearch, selectedGroup: number | null): void {
  const offer = (filter: ManualFilter, isOffered: boolean): void => {
    const button = filterButton(block, filter)
    // Hiding the parent takes the label away along with the button.
    button.disabled = !isOffered
    button.parentElement!.hidden = !isOffered
  }
  // The type is tested, not the truth of the value, so the group id 0 counts as given.
  offer('constructionGroup', typeof search.constructionGroupId === 'number' && selectedGroup !== null)
  // An empty list counts as given too; null and undefined do not.
  offer('dvns', Boolean(search.dvns))
}
