/*
 * Builds the markup of the dialog and nothing more: first a panel for the wait, then a table that
 * sets the catalogue's part, the current one and the new one under each other, with two tabs of
 * offers below. No listener is attached here. The other modules find fields, buttons and tables by
 * the ids given here, after the markup has been put into the page, so an id can change only
 * together with them.
 */
import { markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { createTabs } from '../../../global/tabs.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { classOf } from '../../util/inputHelper/commonFields.ts'
import type { PartData } from './records.ts'

export interface CurrentPart {
  partNo: string | null | undefined
  /** As the result shows it. */
  price: string | null | undefined
}

export const waitingPanel = (): Markup =>
  markup`<div class="altPartWaiting" role="status"><div class="altPartThrobber"></div>${message('common.lbl.pleaseWait')}</div>`

const input = (id: string, kind: string, label: string, more?: Markup): Markup =>
  markup`<input type="text" id="${id}" class="${classOf('DialogInput')} ${classOf(kind)}" aria-label="${label}" autocomplete="off"${more}>`

/**
 * `label` is the key of a message, while the two cells take values or finished markup, as the last
 * row does with its fields.
 */
const row = (label: string, partNo: MarkupValue, price: MarkupValue): Markup =>
  markup`<tr><th scope="row">${message(label)}</th><td>${partNo}</td><td>${price}</td></tr>`

export function drawForm({ defaultPartNo, defaultPrice }: PartData, current: CurrentPart): Markup {
  const [number, price] = [message('vehicleRepair.lbl.sparePartNumber'), message('vehicleRepair.lbl.sparePartsPrice')]
  // Throbber and hits are both hidden until a search starts. They stand side by side, not one in
  // the other, since the search shows one while it hides the other.
  const tabs = createTabs('calcResultAltPartsTabs', [
    {
      id: 'altPartTab-part',
      label: message('vehicleRepair.lbl.altPart.forPart'),
      content: markup`<p>${message('vehicleRepair.lbl.altPart.forPart.info')}</p><table id="forPartTable"></table>`,
    },
    {
      id: 'altPartTab-ext',
      label: message('vehicleRepair.lbl.altPart.extSearch'),
      content: markup`<p>${message('vehicleRepair.lbl.altPart.extSearch.info')}</p>
        <div class="altPartSearch">
          <label for="searchPartNo">${number}${colon()} </label>
          ${input('searchPartNo', 'ExtSelText', number, markup` enterkeyhint="search"`)}
          <button type="button" id="executeSearch" class="${classOf('ExtSelBtn')}">${message('vehicleRepair.lbl.search.execute')}</button>
        </div>
        <div id="executeSearchThrobber" class="altPartThrobber" hidden></div>
        <div class="altPartHits" hidden><table id="extSearchTable"></table></div>`,
    },
  ])
  // A missing value shows as "-". An empty current number does too, but an empty current price
  // stays empty, since `??` only replaces null and undefined. The fields of the new part are drawn
  // empty and filled afterwards, if the current part is among the offers.
  return markup`<table class="altPartChoice">
      <tr><td></td><th scope="col">${number}</th><th scope="col">${price}</th></tr>
      ${row('vehicleRepair.lbl.altPart.default', defaultPartNo ?? '-', inputHelper.formatCurrency(defaultPrice) || '-')}
      ${row('vehicleRepair.lbl.altPart.current', current.partNo || '-', current.price ?? '-')}
      ${row('vehicleRepair.lbl.altPart.new', input('partNo', 'ExtSelText', number), input('price', 'ExtSelCurrency', price))}
    </table>${tabs}`
}
