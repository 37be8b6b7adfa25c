/*
 * Builds the markup of the search panel, which initialize puts into the panel's element. It holds
 * the input row, the result area with its notes and three empty tables, the further searches and
 * the close button. The ids tie it to the other modules: listeners, tables and key handling find
 * their elements by them, so an id has to be changed in all places together.
 */
import { markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { typeNames } from '../../dialog/partSearchDialog/requests.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'

/**
 * Adds "Table" to the id, because the surrounding div already bears the plain one:
 * zidAdSearchInGrp is the block, and zidAdSearchInGrpTable is what createTable looks up. The
 * tabindex lets the table itself take the focus, which its arrow keys need.
 */
const table = (id: string, label: string): Markup =>
  markup`<table id="${id}Table" tabindex="0" aria-label="${message(label)}"></table>`

const note = (id: string, text: string): Markup => markup`<p id="${id}" class="zidAdSearchNote">${message(text)}</p>`

/**
 * The id is also the key under which the presenter's clicks hold the action.
 */
const button = (id: string, label: string): Markup =>
  markup`<button type="button" id="${id}" class="zidAdActionBtn">${message(label)}</button>`

export function content(): Markup {
  // Taken off its object and called without it, so it must not depend on this.
  const { getSvgImage } = formattingHelper
  // Used twice, since the placeholder disappears while typing and the label still names the field.
  const placeholder = message('vehicleRepair.lbl.search.placeholder')
  // The line break between the field and its clear button lies inside the button's tag, so no
  // blank comes between the two. The buttons of the extended search get their ids from the keys of
  // typeNames, and these have to match the values of searchTypes, from which the click handlers
  // are made.
  return markup`
    <div id="zidAdSearchInputRow" role="search">
      <input id="zidAdSearchPanelText" class="zidAdSearchInput" type="text" autocomplete="off" autocapitalize="off"
        spellcheck="false" enterkeyhint="search" placeholder="${placeholder}" aria-label="${placeholder}"><button
        type="button" id="zidAdSearchPanelClear" class="zidAdSearchClearBtn" tabindex="-1"
        aria-label="${message('zozavarudu.lbl.toolbar.clearSearch')}"></button>
      ${getSvgImage('buttons', 'btnSearch', { id: 'zidAdSearchPanelBtn', title: 'vehicleRepair.lbl.search.execute', cssClass: 'btnFlat48' })}
      ${button('zidAdSearchPanelDialog', 'zozavarudu.lbl.toolbar.searchDialog')}
    </div>
    <div id="zidAdSearchResult" class="zidAdPartSearchResult">
      ${note('zidAdSearchNoConstGrps', 'zozavarudu.lbl.partSearch.noConstGrps')}
      <div id="zidAdSearchConstGrps">${table('zidAdSearchConstGrps', 'vehicleRepair.lbl.constructionGroup')}</div>
      ${note('zidAdSearchNoPartInGrp', 'zozavarudu.lbl.partSearch.noPartInGrp')}
      <div id="zidAdSearchInGrp">
        <h2>${message('zozavarudu.lbl.partSearch.partsInGrp')}</h2>
        ${table('zidAdSearchInGrp', 'zozavarudu.lbl.partSearch.partsInGrp')}
      </div>
      ${note('zidAdSearchNoPartAllGrps', 'zozavarudu.lbl.partSearch.noPartAllGrps')}
      <h2 id="zidAdSearchAllGrpsTitle"></h2>
      <div id="zidAdSearchAllGrps">${table('zidAdSearchAllGrps', 'zozavarudu.lbl.partSearch.allGrps')}</div>
      <div id="zidAdSearchWaiting" class="zidAdThrobber" role="status" aria-label="${message('common.lbl.pleaseWait')}"></div>
      <div id="zidAdSearchMore">
        ${button('zidAdSearchAllGrpsBtn', 'zozavarudu.lbl.partSearch.searchAllGrps')}
        <div id="zidAdSearchExt">
          <span>${message('zozavarudu.lbl.partSearch.extSearch')}${colon()} </span>
          ${Object.entries(typeNames).map(([type, label]) => button(`zidAdSearchExt${type}`, label))}
          ${getSvgImage('buttons', 'btnHelp', { id: 'zidAdSearchExtHelp', title: 'common.lbl.help', cssClass: 'btnFlat48' })}
        </div>
      </div>
    </div>
    <div id="zidAdSearchButtons" class="ui-dialog-buttonpane">
      <div class="ui-dialog-buttonset"><button type="button" id="btnSearchPanelClose" class="btn_cancel btn32px">${message('common.btn.abort')}</button></div>
    </div>`
}
