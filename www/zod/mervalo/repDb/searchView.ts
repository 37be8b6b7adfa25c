/** Finds a garage, and shows its rates for an insurer and a repair class. */
import { createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import { message } from '../../global/zavInstance.ts'
import { postToPage } from '../costrates/base/page/setActions.ts'
import { drawRates, text } from './ratesTable.ts'
import { conditionsOf, ratesOf, type Garage, type Rates } from './repDbFormula.ts'

/**
 * What the list shows of a garage. Its insurers and rates are fetched by the id once the row is
 * selected.
 */
export interface GarageRow {
  id: number
  companyType: string
  companyName: string
  postcode: string
  city: string
}

/**
 * What the grid asks for; draw numbers its requests, starting at 1.
 */
interface Paging {
  draw: number
  start: number
  length: number
}

/** By the field of the request: the input, and its label. */
const filters = {
  garageType: ['repDbCompanyTypeText', 'companyType'],
  companyName: ['repDbCompanyNameText', 'companyName'],
  postCode: ['repDbPostCodeText', 'postCode'],
  city: ['repDbCityText', 'city'],
} as const

/**
 * Without options the select is disabled. If none equals the chosen value, the browser selects the
 * first.
 */
const drawSelect = (id: string, label: string, options: string[], chosen: string | undefined): Markup =>
  markup`<label>${text(label)}<select id="${id}"${options.length === 0 && markup` disabled`}>${options.map(
    (option) => markup`<option value="${option}"${option === chosen && markup` selected`}>${option}</option>`,
  )}</select></label>`

export interface SearchView {
  /** Nothing while no garage is chosen. */
  choice(): { garage: Garage; rates: Rates | null } | undefined
  destroy(): void
}

/**
 * choiceChanged is called on each redraw, the first time before openSearchView returns, so its
 * handler must not need the returned view.
 */
interface SearchEvents {
  choiceChanged(hasChoice: boolean): void
  firstSearchFailed(): void
}

/**
 * The filter form makes the grid draw, and the grid calls search for its rows. Selecting a row
 * leads through choose to show, which draws insurer, class and rates; changing a select leads back
 * to show.
 */
export function openSearchView(container: HTMLElement, events: SearchEvents): SearchView {
  const view = createElement(markup`<div class="repDbSearch webFields">
    <div id="repDbGaragesContainer">
      <form id="repDbSearchFilter">${Object.values(filters).map(
        ([id, label]) => markup`<label>${text(label)}<input type="text" id="${id}" autocomplete="off"></label>`,
      )}<button id="repDbSearchFilterBtn" class="webButton">${text('search')}</button></form>
      <table id="repDbGarages"></table>
    </div>
    <div class="repDbRates" tabindex="0"><div class="repDbSelectors"></div><table id="repDbGarageFactorsTable" class="repDbTable"></table></div></div>`)
  container.replaceChildren(view)
  const part = <Part extends HTMLElement = HTMLInputElement>(selector: string): Part =>
    view.querySelector<Part>(selector)!
  let garage: Garage | undefined
  /** The row whose garage is wanted; the answer for another comes too late. */
  let wanted: GarageRow | undefined

  // Redraws both selects and the rates, which also puts the choice of the dent rate back to the
  // first one.
  function show(found: Garage | undefined): void {
    garage = found
    const partners = garage?.insurancePartner?.map(({ name }) => name) ?? []
    // The classes are those of the chosen insurer, or of the first one when that name is not
    // found.
    const classes = garage ? conditionsOf(garage).map(({ repClass }) => String(repClass)) : []
    setMarkup(
      part('.repDbSelectors'),
      markup`${drawSelect('insuranceCb', 'insurancePartner', partners, garage?.selectedInsurance)}${drawSelect('classCb', 'repClass', classes, garage?.selectedClass)}`,
    )
    // A partner that lacks the class chosen before shows its first, and that is the choice.
    if (garage) Object.assign(garage, chosenInSelects())
    setMarkup(part('#repDbGarageFactorsTable'), drawRates([garage && ratesOf(garage)], true))
    events.choiceChanged(garage !== undefined)
  }
  // Must be read after the selects are drawn, since the browser settles which option applies.
  const chosenInSelects = () => ({
    selectedInsurance: part('#insuranceCb').value,
    selectedClass: part('#classCb').value,
  })

  async function choose(row: GarageRow | undefined): Promise<void> {
    wanted = row
    // Clears the former garage at once, so it cannot be taken over while the new one is still
    // loading.
    show(undefined)
    if (!row) return
    const found = await postToPage<Garage>('getRepDbGarage', { garageId: row.id })
    // If row A is selected and then row B, the answer for A finds B wanted and is dropped,
    // whichever arrives first.
    if (wanted === row) show(found)
  }

  // The last page that arrived. After a failed search the grid gets it again and keeps its rows
  // instead of waiting for an answer.
  let shownPage = { recordsTotal: 0, recordsFiltered: 0, data: [] as GarageRow[] }
  async function search({ draw, start, length }: Paging, done: (page: object) => void): Promise<void> {
    const texts = Object.entries(filters).map(([name, [id]]) => [name, part(`#${id}`).value])
    try {
      shownPage = await postToPage('searchRepDb', { ...Object.fromEntries(texts), draw, start, length })
    } catch (error) {
      reportFailure(error)
      // Only a failure of the very first search ends the view; later ones are just reported. A
      // view that was closed meanwhile stays silent.
      if (draw === 1 && view.isConnected) events.firstSearchFailed()
    }
    // The number of this request goes last, so that it overrides an older one in a page that is
    // shown again. The check is repeated because the handler of firstSearchFailed may have removed
    // the view.
    if (view.isConnected) done({ ...shownPage, draw })
  }

  const { api } = createGrid<GarageRow>(part<HTMLTableElement>('#repDbGarages'), {
    columns: [
      { data: 'companyType', title: text('companyType'), width: '25%' },
      { data: 'companyName', title: text('companyName'), width: '35%' },
      { data: 'postcode', title: text('postCode'), width: '15%', className: 'dt-left' },
      { data: 'city', title: text('city'), width: '25%' },
    ],
    emptyText: message('common.lbl.datatable.EmptyTable'),
    serverSide: true,
    processing: true,
    paging: true,
    pageLength: 20,
    ordering: false,
    select: { style: 'single' },
    ajax: (paging, done) => void search(paging as Paging, done),
  })
  const selected = (): GarageRow | undefined => api.rows({ selected: true }).data()[0] as GarageRow | undefined
  // Drawing counts as well, since a new page may leave no row selected, and the rates must then
  // go. Comparing with the wanted row avoids loading the same garage twice.
  api.on('select deselect draw', () => {
    if (selected() !== wanted) choose(selected()).catch(reportFailure)
  })
  part('#repDbSearchFilter').addEventListener('submit', (event) => {
    event.preventDefault()
    api.draw()
  })
  part('.repDbSelectors').addEventListener('change', ({ target }) => {
    // Works on a copy with the new insurer and class. If the insurer lacks that class, show
    // replaces it with the first one offered.
    show({ ...garage, ...chosenInSelects() })
    // The select that was used has just been drawn anew, so keyboard users would lose their place
    // without this.
    part(`#${(target as Element).id}`).focus()
  })
  show(undefined)

  return {
    choice() {
      const rates = garage && ratesOf(garage)
      // If rateDDRep is checked and stands at 45, rateDDChosen becomes 45. Without rates the radio
      // button is not looked up at all, which matters because none is checked then.
      const rateDDChosen = rates?.[part('[name="rateDD"]:checked').value]
      return garage && { garage, rates: rates ? { ...rates, rateDDChosen } : null }
    },
    destroy() {
      // Comes first, so that an answer still under way no longer matches and is not drawn into the
      // removed view.
      wanted = undefined
      api.destroy()
      view.remove()
    },
  }
}
