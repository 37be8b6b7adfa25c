import { createElement, markup, trustedMarkup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { message } from '../../../global/zavInstance.ts'
import { svgData } from '../../model/svgData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { isLargeLook, toolbarHelper } from '../../util/toolbarHelper.ts'
import { isSearchAvailable, loadPartSearch, type PartSearch } from '../../util/partSearch.ts'
import { viewToolbar } from './types.ts'

const withSearch = (go: (partSearch: PartSearch) => void) => (): void => {
  loadPartSearch()
    .then((partSearch) => partSearch && go(partSearch))
    .catch(reportFailure)
}

/** The panel has a box of its own here; without it a button opens the search as a dialog. */
export function addSearch(): void {
  if (isSearchAvailable()) addSearchBox()
  else addSearchButton()
}

function addSearchButton(): void {
  const button = toolbarHelper.addComponentMethodButton(
    viewToolbar.rightElements!,
    'zidAdExtSearch',
    'btnSearchExt',
    'vehicleRepair.lbl.search.ext',
    false,
    'zod.controller.mainEventController',
    'showPartSearchDialog',
  )
  toolbarHelper.showCaption(button, message('zozavarudu.lbl.toolbar.search'))
}

/** Shows what was searched for. The user types in the panel that opens; when it closes, it writes its text back here. */
function addSearchBox(): void {
  const icon = trustedMarkup(svgData.buttons!.btnSearch!)
  const box =
    createElement(markup`<label class="zidAdMainSearch${isLargeLook() && ' zidAdMainSearch48'}" data-caption="${message('zozavarudu.lbl.toolbar.search')}">
    ${icon}
    <input id="zidAdMainSearchInput" class="zidAdTitleSearchText" type="text" autocomplete="off" placeholder="${formattingHelper.formatMessage('vehicleRepair.lbl.search.placeholder')}">
    <span id="zidAdMainSearchTextClearBtn" class="zidAdSearchClearBtn" role="button" aria-label="${message('zozavarudu.lbl.toolbar.clearSearch')}" style="visibility: hidden">${trustedMarkup(svgData.buttons!.btnCross!)}</span>
    <button id="zidAdMainSearchBtn" class="zidAdTitleSearchBtn" type="button" aria-label="${message('zozavarudu.lbl.toolbar.search')}" disabled>${icon}</button>
  </label>`)
  const input = box.querySelector('input')!
  const clear = box.querySelector<HTMLElement>('#zidAdMainSearchTextClearBtn')!

  for (const type of ['focus', 'click'])
    input.addEventListener(
      type,
      withSearch((partSearch) => partSearch.open()),
    )
  box.querySelector('button')!.addEventListener(
    'click',
    withSearch((partSearch) => partSearch.open('search')),
  )
  clear.addEventListener('click', (event) => {
    // Else the label would hand the click to the input, which opens the search.
    event.preventDefault()
    input.value = ''
    withSearch((partSearch) => {
      const field = document.querySelector<HTMLInputElement>('#zidAdSearchText')
      if (field) field.value = ''
      partSearch.searchText = ''
      clear.style.visibility = 'hidden'
    })()
  })
  viewToolbar.rightElements!.append(box)
}
