/** The cards of the three garages and of the place of inspection, and beside them the rates that would result. */
import { createElement, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { colon } from '../../global/zavInstance.ts'
import { drawRates, text } from './ratesTable.ts'
import {
  addressFields,
  garageTypes,
  resultingRates,
  type Address,
  type Garage,
  type GarageType,
  type Rates,
  type RepDbReply,
} from './repDbFormula.ts'

/**
 * Missing and empty fields show a dash, so an absent address gives a full list of dashes and the
 * cards keep their rows.
 */
const drawAddress = (address: Address | null | undefined): Markup =>
  markup`<dl>${addressFields.map((field) => markup`<dt>${text(field)}${colon()}</dt><dd>${address?.[field] || '-'}</dd>`)}</dl>`

export interface MainView {
  element: HTMLElement
  /** Gives the garage to the card that is selected. */
  take(garage: Garage, rates: Rates | null): void
}

/** Works on the record of `reply`. */
export function createMainView(reply: RepDbReply, openSearch: () => void): MainView {
  // The caller's own object, changed in place. The caller sends it to the server later, so a copy
  // here would lose the user's choices.
  const record = reply.repDbData
  // The card the user works on. It is independent of record.selected, which tells whose garage is
  // the place of inspection.
  let type: GarageType | undefined
  // Takes precedence over the garage's address until the user changes the place of inspection or
  // its garage.
  let inspectionAddress = reply.currentInspectionAddress

  const button = (id: string, name: string): Markup =>
    markup`<button type="button" class="webButton" id="${id}">${text(name)}</button>`
  const element = createElement(markup`<div id="repDbContainer">
    <div class="repDbRates" tabindex="0"><table id="repDbRatesTable" class="repDbTable"></table></div>
    <div id="repDbAddress">
      <div id="garageinspectionPlace" class="repDbAddressCard inspectionPlace"></div>
      ${garageTypes.map((own) => markup`<div id="garage${own}" class="repDbAddressCard selectable" role="button" tabindex="0"></div>`)}
    </div>
    <div id="repDbActionButtons">
      ${button('repDbSearchBtn', 'searchBtn')}${button('repDbSetInspectionBtn', 'inspectionPlaceBtn')}${button('repDbDeleteBtn', 'removeBtn')}
      <span class="repDbHint">${text('chooseCard')}</span>
    </div></div>`)
  // Searches within the element and not the document, since the first drawing happens before the
  // caller has attached it.
  const part = <Part extends HTMLElement = HTMLButtonElement>(id: string): Part =>
    element.querySelector<Part>(`#${id}`)!

  function showCards(): void {
    const place = inspectionAddress ?? (record.selected && record.garages[record.selected])
    setMarkup(part('garageinspectionPlace'), markup`<h3>${text('inspectionPlace')}</h3>${drawAddress(place)}`)
    for (const own of garageTypes) {
      // The mark needs a garage on the card: once that is removed, record.selected still names the
      // type, but nothing is marked.
      const mark =
        record.selected === own &&
        record.garages[own] &&
        markup`<span id="repDbInspectionPlaceIcon" title="${text('inspectionPlace')}">${text('inspectionPlace')}</span>`
      setMarkup(part(`garage${own}`), markup`<h3>${text(own)}${mark}</h3>${drawAddress(record.garages[own])}`)
    }
  }

  function showSelection(): void {
    const resulting = resultingRates(record, reply)
    // With a card selected, its own rates stand beside the resulting ones, if there are any.
    // Without one, the only column is the result, and it stays empty when that is undefined.
    const columns = type ? [record.rates[type], ...(resulting ? [resulting] : [])] : [resulting]
    setMarkup(part('repDbRatesTable'), drawRates(columns))
    for (const own of garageTypes) part(`garage${own}`).ariaPressed = String(own === type)
    part('repDbSearchBtn').disabled = !type
    // Both buttons act on the garage of the selected card, so a card alone is not enough.
    // Searching needs only the card that will receive the garage.
    for (const id of ['repDbSetInspectionBtn', 'repDbDeleteBtn']) part(id).disabled = !type || !record.garages[type]
    element.querySelector<HTMLElement>('.repDbHint')!.hidden = Boolean(type)
  }

  // Serves both taking and removing, where garage and rates are null. Without a selected card
  // there is no place for them, and nothing happens.
  function setGarage(garage: Garage | null, rates: Rates | null): void {
    if (!type) return
    record.garages[type] = garage
    record.rates[type] = rates
    // The address from the server belonged to the former garage. Dropping it makes the inspection
    // card follow the new one, or show dashes after a removal.
    if (record.selected === type) inspectionAddress = undefined
    showCards()
    showSelection()
  }

  for (const own of garageTypes) {
    const card = part(`garage${own}`)
    const choose = (): void => {
      type = own
      showSelection()
    }
    card.addEventListener('click', choose)
    // A div with the role of a button gets no key handling from the browser, so Enter and the
    // space bar are wired here.
    card.addEventListener('keydown', ({ key }) => (key === ' ' || key === 'Enter') && choose())
    // A double click is preceded by click events, so the card is already selected when the search
    // opens.
    card.addEventListener('dblclick', openSearch)
  }
  part('repDbSearchBtn').addEventListener('click', openSearch)
  part('repDbDeleteBtn').addEventListener('click', () => setGarage(null, null))
  part('repDbSetInspectionBtn').addEventListener('click', () => {
    record.selected = type
    inspectionAddress = undefined
    // Redrawing the cards is enough, because the resulting rates do not depend on the place of
    // inspection.
    showCards()
  })

  showCards()
  showSelection()
  return { element, take: setGarage }
}
