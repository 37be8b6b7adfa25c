/** All orders of the calculation, of which one can be chosen. */
import { createElement, markup } from '../../global/markup.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { message } from '../../global/zavInstance.ts'
import { boxColumn, tickedIn } from '../orderBridge/partColumns.ts'
import { partnerChoice, selectedPartner, viewButton } from './controls.ts'
import type { OrderBook } from './orderBook.ts'
import type { ZavOrderData } from './orderFormula.ts'
import { showMessage, textOf } from './questions.ts'

/**
 * What a command returns is awaited by its button, which takes no further click until then.
 */
interface ListCommands {
  create(): unknown
  open(order: ZavOrderData): unknown
  checkStatus(order: ZavOrderData): unknown
}

/**
 * The data member and the message name are separate, as they can differ: externalId has the title
 * of accessToken.
 */
const column = (data: string, name: string, more?: GridColumn<ZavOrderData>): GridColumn<ZavOrderData> => ({
  data,
  title: message(`vehicleRepair.orderbridge.lbl.${name}`),
  ...more,
})

/**
 * The value of a box is the place of its row among the rows shown, not the order's id; the id
 * stands in orderId, by which an order is found again after a redraw.
 */
const columns = (): GridColumn<ZavOrderData>[] => [
  boxColumn(
    ({ id, orderNumber }, index) =>
      markup`<input type="checkbox" value="${index}" orderId="${id}" aria-label="${orderNumber}">`,
  ),
  column('orderNumber', 'orderNumber', { width: '100px', className: 'dt-left' }),
  column('status', 'status', {
    className: 'dt-center',
    render: (_data, _purpose, { status }) => textOf(status?.desc ?? ''),
  }),
  column('partner', 'partner', { render: (_data, _purpose, { partner }) => partner?.desc ?? '' }),
  column('entered', 'entered'),
  column('changed', 'changed'),
  column('externalId', 'accessToken', { className: 'dt-left' }),
  column('numberOfItems', 'itemNumber', { className: 'dt-right' }),
  column('totalSum', 'totalSum', { className: 'dt-right' }),
]

/**
 * The view keeps the array of orders it was given. The order book replaces its array on a change,
 * so a changed order shows only in a newly made view.
 */
export function listView(
  { orders, partners, origin }: Pick<OrderBook, 'orders' | 'partners' | 'origin'>,
  commands: ListCommands,
  chosen?: ZavOrderData,
): HTMLElement {
  const view = createElement(markup`<div id="onOrderListDiv" class="obView orderTables webFields">
    <div class="obFields">${partnerChoice(partners)}</div>
    ${origin && markup`<p>${origin}</p>`}
    <div id="obOrderListTableDiv" class="obTable"><table id="obOrderListTable"></table></div>
    <div id="obOrderListButtons" class="obButtons"></div>
  </div>`)
  const table = view.querySelector('table')!
  const emptyText = message('vehicleRepair.orderbridge.lbl.noOrders')
  // The boxes count within these rows, so the table must be filled again whenever they change.
  let shown = orders
  // Decides only the label of the status button, and outlasts the tick: it is that of the partner
  // last filtered by or of the order last clicked.
  let useFile = chosen?.partner?.useFile
  const fill = () => createGrid(table, { rows: shown, columns: columns(), ordering: false, emptyText })
  // Without a tick the place is -1, which gives undefined.
  const chosenOrder = (): ZavOrderData | undefined => shown[tickedIn(table)[0] ?? -1]

  // The buttons hold the order that was ticked when they were made, so they have to be made anew
  // after each change of tick or filter.
  function showButtons(): void {
    const order = chosenOrder()
    const buttons = [
      { id: 'obNewBtn', label: 'vehicleRepair.button.new', run: commands.create },
      {
        id: 'obOpenBtn',
        label: 'vehicleRepair.button.open',
        isMain: true,
        run: () => (order ? commands.open(order) : showMessage('vehicleRepair.orderbridge.lbl.error.selectOrder')),
      },
      {
        id: 'obStatusBtn',
        label: `vehicleRepair.orderbridge.button.${useFile ? 'changeStatus' : 'checkStatus'}`,
        disabled: !order,
        // The button is disabled without an order, so there is one whenever this runs.
        run: () => commands.checkStatus(order!),
      },
    ]
    view.querySelector('.obButtons')!.replaceChildren(...buttons.map(viewButton))
  }

  view.querySelector('select')!.addEventListener('change', () => {
    const partner = selectedPartner(view, partners)
    // The entry for no partner has the value 0, finds none and brings all orders back. The label
    // then stays as it was.
    shown = partner ? orders.filter((order) => order.partner?.value === partner.value) : orders
    if (partner) useFile = partner.useFile
    fill()
    showButtons()
  })
  view.querySelector('.obTable')!.addEventListener('change', ({ target }) => {
    // Unticks the others and leaves the clicked box as the user set it, so a second click on it
    // leaves no order chosen.
    for (const box of table.querySelectorAll('input')) box.checked &&= box === target
    useFile = shown[Number((target as HTMLInputElement).value)]!.partner?.useFile
    showButtons()
  })
  fill()
  // The rows must be there before one can be ticked, and the tick before the buttons are made. The
  // search goes by id because a status check puts a new object in the order's place.
  table.querySelector(`[orderId="${chosen?.id}"]`)?.toggleAttribute('checked', true)
  showButtons()
  return view
}
