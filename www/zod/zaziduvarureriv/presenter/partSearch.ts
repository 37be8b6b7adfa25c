/*
 * Puts together the shared partSearch object that runs the search panel, out of its own opening
 * part and the searching, selection, keys and jumps modules, which work on that same object.
 * initialize has to come first: it writes the markup, then sets field and tables, which open and
 * the listeners rely on. Typing goes through takeText, which puts the state back to 'input', while
 * the buttons start a search or close the panel. open picks between kept hits, a new search and
 * plain input by the state and the mode it is given.
 */
import '../css/partSearch.css'
import '../css/searchPanel.css'
import '../css/tables.css'
import { setMarkup } from '../../global/markup.ts'
import { use } from '../../modules.ts'
import { searchTypes } from '../dialog/partSearchDialog/requests.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { contextMenuHelper } from '../util/contextMenuHelper.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { inputHelper } from '../util/inputHelper.ts'
import { tableOptions } from './partSearch/columns.ts'
import { content } from './partSearch/content.ts'
import { HitTable, withTables } from './partSearch/hitTable.ts'
import { jumps } from './partSearch/jumps.ts'
import { bindKeys, keys } from './partSearch/keys.ts'
import { resize } from './partSearch/layout.ts'
import { dropRequest, searching, shownGroup } from './partSearch/searching.ts'
import { hitButtons, noSelection, offerButtons, selectFirstHit, selection } from './partSearch/selection.ts'
import { find, isOpen, partSearch, type PartSearch, type State, type TableName } from './partSearch/types.ts'
import { showSearchText } from './viewToolbar/searchBox.ts'

const layout = () => use('zod.view.mainLayout')

/**
 * A function, so that each initialize gets fresh arrays and no hits survive from an earlier one.
 */
const startState = (): State => ({
  ...noSelection,
  searchText: '',
  state: 'input',
  currentGroup: null,
  groupParts: [],
  allGrpsSearching: false,
  allGrpsSearchExecuted: false,
  allGrpsSearchData: [],
  extSearch: null,
})

/**
 * Needs the markup in place, because it looks the element up at once. The library's table is not
 * made here but at the first prepare or fill.
 */
const createTable = <Row>(name: TableName, id: string, select: (row: Row) => void): HitTable<Row> =>
  new HitTable(find(id), tableOptions[name], {
    select,
    deselect: () => offerButtons({}),
    doubleclick: (event) => partSearch.doubleclick(event),
  })

/** The hits belong to the text that was there before. */
function takeText(text: string): void {
  dropRequest()
  // The text is kept trimmed, as the listener in bindEvents compares it. Going from "brake" to
  // "brake " therefore keeps the hits.
  Object.assign(partSearch, { searchText: text.trim(), state: 'input' })
  partSearch.resize()
}

function searchAllGroups(extSearch: number | null): void {
  // Set before the call, which takes no argument. The button for all groups passes the present
  // value back, so it repeats the kind of search chosen last, or null for none.
  partSearch.extSearch = extSearch
  partSearch.executePartSearchAllExt()
  partSearch.resize()
}

/**
 * Keyed by element id. bindEvents looks up each of them, so an id here needs its element in
 * content().
 */
const clicks: Record<string, () => void> = {
  zidAdSearchPanelBtn: () => partSearch.executeSearch(),
  zidAdSearchPanelClear() {
    // Setting the value by script fires no input event, so takeText is called by hand.
    partSearch.field.value = ''
    takeText('')
    partSearch.field.focus()
  },
  zidAdSearchAllGrpsBtn: () => searchAllGroups(partSearch.extSearch),
  ...Object.fromEntries(
    Object.values(searchTypes).map((type) => [`zidAdSearchExt${type}`, () => searchAllGroups(type)]),
  ),
  zidAdSearchExtHelp: () =>
    dialogHelper.showMessage('zozavarudu.lbl.partSearch.extSearch.info', 'zozavarudu.lbl.partSearch.extSearch'),
  zidAdSearchPanelDialog() {
    partSearch.close()
    use('zod.controller.mainEventController').showPartSearchDialog()
  },
  btnSearchPanelClose: () => partSearch.close(),
}

function bindEvents(): void {
  const { field, tables } = partSearch
  for (const [id, click] of Object.entries(clicks)) find(id).addEventListener('click', click)
  // The helper lists several event types in one string. When two of them report the same change,
  // the second finds the text already stored and does nothing.
  for (const type of inputHelper.anyInputModification.split(' '))
    field.addEventListener(type, () => field.value.trim() !== partSearch.searchText && takeText(field.value))
  // The first tap means another part, and the next one a place in the text.
  let hadFocus = false
  // At pointerdown the browser has not yet moved the focus, so this still tells whether the field
  // had it before the tap. By the time of the click it would always seem so.
  field.addEventListener('pointerdown', () => (hadFocus = document.activeElement === field))
  field.addEventListener('click', () => hadFocus || field.select())
  const result = find('zidAdSearchResult')
  result.addEventListener('scroll', () => {
    // Looks one height of the area ahead. With its bottom at 700 and a height of 600 the limit is
    // 1300, so a table ending at 1200 goes from 20 rows to 41, if it has that many hits.
    const { bottom, height } = result.getBoundingClientRect()
    for (const table of Object.values(tables)) table.drawDownTo(bottom + height)
  })
  bindKeys()
}

function showResult(): void {
  // Kept hits are shown again if the group is still the same, or if all groups have been searched.
  // Otherwise the search runs anew.
  const hasGroupChanged = shownGroup() !== partSearch.currentGroup
  if (partSearch.state !== 'result' || (hasGroupChanged && !partSearch.allGrpsSearchExecuted)) {
    partSearch.state = 'input'
    partSearch.executeSearch()
    return
  }
  find('zidAdSearchResult').scrollTop = 0
  selectFirstHit()
}

/** While the user types, in steps between which the keys get their turn. The part selection opens without this work. */
function prepareSearch(): void {
  withTables(() => {
    // One timeout for each table lets key events in between. The panel may have been closed by
    // then, hence the second look at isOpen.
    for (const table of Object.values(partSearch.tables)) setTimeout(() => isOpen() && table.prepare())
  })
  if (!browserData.mobileMode) return
  // The search tries again, and tells the user.
  use('zod.controller.mobileController').retrieveSelectableParts().catch(console.warn)
}

function offerKeyboard(): void {
  const row = find('zidAdSearchInputRow')
  inputHelper.addInputHelpers(row)
  for (const button of row.querySelectorAll('.zidAdBtnVirtualKeyboard'))
    button.classList.add('zidAdBtnVirtualKeyboardForSearch')
  // Hits would lie under it.
  if (partSearch.state === 'input') partSearch.field.click()
}

const opening = {
  initialize(element) {
    dropRequest()
    setMarkup(element, content())
    element.classList.add('zidAdWithHitButtons')
    Object.assign(partSearch, startState(), { element })
    partSearch.field = find('zidAdSearchPanelText')
    // Made after the markup and before bindEvents, which takes the field and the tables from
    // partSearch.
    partSearch.tables = {
      constGroups: createTable('constGroups', 'zidAdSearchConstGrpsTable', selection.selectConstGroupEntry),
      inGroup: createTable('inGroup', 'zidAdSearchInGrpTable', selection.selectGroupEntry),
      allGroups: createTable('allGroups', 'zidAdSearchAllGrpsTable', selection.selectAllGrpsEntry),
    }
    for (const { id, image, title, click } of Object.values(hitButtons))
      dialogHelper.addButton(element, id, image, title, click)
    offerButtons({})
    bindEvents()
    dialogHelper.adjustButtonStyles(element)
    element.hidden = true
  },

  open(mode) {
    const { field, searchText } = partSearch
    // The toolbar has cleared the text.
    if (field.value.trim() !== searchText) {
      // The kept text wins over the one in the field. takeText also resets the state, so opening
      // without a mode then leads to input, and the modes 'search' and 'result' search again.
      field.value = searchText
      takeText(searchText)
    }
    layout().showPanel(partSearch.element)
    const wanted = mode ?? partSearch.state
    if (wanted === 'search' || wanted === 'result') showResult()
    else partSearch.state = 'input'
    // Comes after the state is settled, because offerKeyboard clicks the field just in the state
    // 'input'.
    if (configurationData.useCalculatorsOnInputFields) offerKeyboard()
    partSearch.resize()
    field.focus({ preventScroll: true })
    field.select()
    prepareSearch()
  },

  close() {
    // Callers may close without asking first whether the panel is open.
    if (!isOpen()) return
    // Read before the panel is hidden, since a hidden element cannot keep the focus. If the focus
    // was elsewhere, it stays there.
    const hadFocus = partSearch.element.contains(document.activeElement)
    contextMenuHelper.removeMenu()
    layout().hidePopupWindow()
    layout().hideTooltip()
    layout().hidePanel(partSearch.element)
    showSearchText(partSearch.searchText)
    // The dialog of a hit gives the focus back to where it is now. The field itself would open the panel again.
    const neighbours = document.querySelectorAll<HTMLElement>('#zidAdMainSearchBtn:enabled, #zidAdExtSearch')
    if (hadFocus) [...neighbours].find((button) => button.checkVisibility())?.focus()
  },

  resize,
} satisfies Partial<PartSearch>

// Fills the object from types.ts instead of making a new one, so modules that import it from there
// see the same state. The type check leaves out the three members that initialize sets.
Object.assign(partSearch, {
  ...startState(),
  ...opening,
  ...searching,
  ...selection,
  ...keys,
  ...jumps,
} satisfies Omit<PartSearch, 'element' | 'field' | 'tables'>)

/** Finds groups, parts of the shown group and parts of all groups by one text. */
export { partSearch }

/**
 * Gives the module name its type and does nothing at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.partSearch': PartSearch
  }
}
