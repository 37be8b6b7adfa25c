/** What the list of orders and a single order both have. */
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import type { OrderPartner } from './orderFormula.ts'
import './views.css'

/** A given partner can't be changed; an only one is chosen from the start. */
export function partnerChoice(partners: readonly OrderPartner[], given?: OrderPartner | null): Markup {
  const chosen = given ?? (partners.length === 1 ? partners[0] : undefined)
  // The partner of an old order may have left the list.
  const offered = !given || partners.some(({ value }) => value === given.value) ? partners : [...partners, given]
  const options = offered.map(
    ({ value, desc }) =>
      markup`<option value="${value}"${attribute('selected', value === chosen?.value && '')}>${desc}</option>`,
  )
  return markup`<div id="obPartners"><label for="obPartnersSelect">${message('vehicleRepair.orderbridge.lbl.partner')}</label>
    <select id="obPartnersSelect"${attribute('disabled', given && '')}><option value="0">${message('vehicleRepair.orderbridge.lbl.partner.combo')}</option>${options}</select></div>`
}

export function selectedPartner(view: Element, partners: readonly OrderPartner[]): OrderPartner | undefined {
  const chosen = Number(view.querySelector<HTMLSelectElement>('#obPartnersSelect')!.value)
  return partners.find(({ value }) => value === chosen)
}

export interface ViewButton {
  id: string
  /** A message key. */
  label: string
  isMain?: boolean
  disabled?: boolean
  run(): unknown
}

/**
 * It takes no second click until its work is done: the page's cover doesn't stop the keyboard. Nor does it take the second half of
 * a double tap, which would find a button of the next view in the same place.
 */
export function viewButton({ id, label, isMain, disabled, run }: ViewButton): HTMLElement {
  const button = createElement(
    markup`<button type="button" id="${id}" class="obActionButton webButton${isMain && ' webButtonMain'}"${attribute('disabled', disabled && '')}>${message(label)}</button>`,
  )
  let isRunning = false
  button.addEventListener('click', ({ detail }) => {
    if (isRunning || detail > 1) return
    isRunning = true
    Promise.resolve(run())
      .catch(reportFailure)
      .finally(() => (isRunning = false))
  })
  return button
}
