/*
 * Builds the part search in the right group of the main toolbar: a box that displays the search
 * text, and a button for the search dialog. The box passes focus and clicks on to the part search
 * module, and showSearchText sets the text together with the state of the box's two buttons. The
 * right group must exist before addSearch runs.
 */
import { createElement, markup, trustedMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { withModule } from '../../../modules.ts'
import { svgData } from '../../model/svgData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { isLargeLook, toolbarHelper } from '../../util/toolbarHelper.ts'
import type { PartSearch } from '../partSearch/types.ts'
import { viewToolbar } from './types.ts'

/**
 * Returns a listener; the module is asked for only when the event arrives, not while the toolbar
 * is being built.
 */
const withSearch = (go: (partSearch: PartSearch) => void) => (): void => withModule('zod.presenter.partSearch', go)

/** The box opens the search panel, and the button beside it the dialog that searches by one kind of thing. */
export function addSearch(): void {
  addSearchBox()
  addSearchButton()
}

export function showSearchText(text: string): void {
  const box = document.querySelector('.zidAdMainSearch')
  // The text can be reported while no box is in the page; then there is nothing to update.
  if (!box) return
  box.querySelector('input')!.value = text
  box.querySelector('button')!.disabled = text === ''
  box.querySelector<HTMLElement>('#zidAdMainSearchTextClearBtn')!.style.visibility = text ? 'visible' : 'hidden'
}

function addSearchButton(): void {
  const button = toolbarHelper.addComponentMethodButton(
    viewToolbar.rightElements!,
    { id: 'zidAdExtSearch', image: 'btnSearchExt', label: 'vehicleRepair.lbl.search.ext' },
    'zod.controller.mainEventController',
    'showPartSearchDialog',
  )
  toolbarHelper.showCaption(button, message('zozavarudu.lbl.toolbar.searchDialog'))
}

/** Shows what was searched for. The user types in the panel that opens; when it closes, it writes its text back here. */
function addSearchBox(): void {
  // The icons are SVG text and have to go in as markup, not as escaped characters. The buttons in
  // svgData must be loaded before this runs, since nothing here checks for them.
  const icon = trustedMarkup(svgData.buttons!.btnSearch!)
  const box =
    createElement(markup`<label class="zidAdMainSearch${isLargeLook() && ' zidAdMainSearch48'}" data-caption="${message('zozavarudu.lbl.toolbar.search')}">
    ${icon}
    <input id="zidAdMainSearchInput" class="zidAdTitleSearchText" type="text" autocomplete="off" aria-label="${message('zozavarudu.lbl.toolbar.search')}" placeholder="${formattingHelper.formatMessage('vehicleRepair.lbl.search.placeholder')}">
    <span id="zidAdMainSearchTextClearBtn" class="zidAdSearchClearBtn" role="button" aria-label="${message('zozavarudu.lbl.toolbar.clearSearch')}" style="visibility: hidden">${trustedMarkup(svgData.buttons!.btnCross!)}</span>
    <button id="zidAdMainSearchBtn" class="zidAdTitleSearchBtn" type="button" aria-label="${message('zozavarudu.lbl.toolbar.search')}" disabled>${icon}</button>
  </label>`)
  const input = box.querySelector('input')!
  const clear = box.querySelector<HTMLElement>('#zidAdMainSearchTextClearBtn')!

  // Focus covers the keyboard, and click covers an input that already has the focus. A mouse click
  // on an unfocused input fires both, so open() then runs twice.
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
    // showSearchText changes only the box, so the text held by the search module is emptied
    // separately.
    showSearchText('')
    withModule('zod.presenter.partSearch', (partSearch) => (partSearch.searchText = ''))
  })
  viewToolbar.rightElements!.append(box)
}
