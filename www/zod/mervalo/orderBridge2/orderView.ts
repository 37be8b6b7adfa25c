/** One order with its parts, and the one thing that can be done with it next. */
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import type { GridColumn } from '../../global/widgets/gridTypes.ts'
import { takeVinInGroups } from '../../global/vinField.ts'
import { message } from '../../global/zavInstance.ts'
import { boxColumn, linkedDvn, partColumns, tickedIn } from '../orderBridge/partColumns.ts'
import { partnerChoice, selectedPartner, viewButton, type ViewButton } from './controls.ts'
import { actionModes, statuses, type OrderItem, type OrderPartner, type ZavOrderData } from './orderFormula.ts'

/** Each gets a copy of the order with what the user has entered, so that a failure leaves the order as it was. */
type OrderCommands = Record<'send' | 'fetch' | 'calculate', (entered: ZavOrderData) => unknown> & { cancel(): unknown }

/**
 * Every row gets the div, and the icon is put into it for the two item statuses tested here. These
 * are strings on the item, unlike the order's own status, which is an object with a number.
 */
function transferredMark({ status }: OrderItem): Markup {
  const name = message('vehicleRepair.orderbridge.lbl.status.transferred')
  const icon = markup`<span class="obTransferredIcon" role="img" aria-label="${name}"></span>`
  return markup`<div class="obTransferredIconDiv">${(status === 'TRANSFERRED' || status === 'APPLIED') && icon}</div>`
}

/**
 * The test is on the status object and not on its value: an order with NEW, whose value is 0, has
 * a status and so has no tick boxes any more. Choosing parts ends there, and `entered` goes by the
 * same test.
 */
function columnsOf({ status, isReadonly }: ZavOrderData): GridColumn<OrderItem>[] {
  const all = markup`<label><input type="checkbox" id="obPartsSelectAll" aria-label="${message('vehicleRepair.orderbridge.lbl.selectAll')}"></label>`
  // The box carries the item's place in the list as its value, because a part number need not be
  // unique. `isSelected && ''` gives the empty string for a selected item, and the falsy flag
  // itself otherwise.
  const box = ({ partNumber, description, isSelected }: OrderItem, index: number): Markup =>
    markup`<input type="checkbox" class="obPartsCheck" value="${index}" partId="${partNumber}" aria-label="${description}"${attribute('checked', isSelected && '')}>`
  return [
    ...(status ? [] : [boxColumn(box, all)]),
    {
      title: message('vehicleRepair.orderbridge.lbl.status.transferred'),
      className: 'dt-center',
      width: '96px',
      render: (_data, _purpose, item) => transferredMark(item),
    },
    ...partColumns<OrderItem>('dvn', linkedDvn, isReadonly),
  ]
}

/**
 * Needs the finished grid, as the boxes are gathered once and rows drawn later would not be
 * followed. An order with a status has no such column, and the function ends at once.
 */
function followSelectAll(table: HTMLTableElement): void {
  const all = table.querySelector<HTMLInputElement>('#obPartsSelectAll')
  if (!all) return
  const boxes = [...table.querySelectorAll<HTMLInputElement>('.obPartsCheck')]
  // The state at the start comes from the items. With no boxes at all `every` gives true.
  all.checked = boxes.every(({ checked }) => checked)
  // One listener on the table is enough, since change events bubble. Setting `checked` from script
  // fires no change event, so the loop does not call the listener again.
  table.addEventListener('change', ({ target }) => {
    if (target === all) for (const box of boxes) box.checked = all.checked
    else all.checked = false
  })
}

/** A button that waits says what for. */
const isWaiting = ({ mode, status }: ZavOrderData): boolean =>
  mode?.value === actionModes.takeBack && status?.value === statuses.NEW

/**
 * Leaves the table and the button row empty for `orderView` to fill. A VIN that the order already
 * has is locked, but `entered` can still read it, because a disabled input keeps its value.
 */
function frameOf(order: ZavOrderData, partners: readonly OrderPartner[]): Markup {
  const { partner, vin, externalId } = order
  const token = markup`<div id="obTokenDiv"><span id="obAccessTokenTitle">${message('vehicleRepair.orderbridge.lbl.accessToken')} :</span> ${externalId}</div>`
  return markup`<div id="obOrderDiv" class="obView orderTables webFields">
    <div class="obFields">
      ${partnerChoice(partners, partner)}
      <div id="obVinDiv"><label for="obVinInput">${message('common.lbl.vin')}</label>
        <input type="text" id="obVinInput" maxlength="17" autocomplete="off" autocapitalize="characters" spellcheck="false" value="${vin}"${attribute('disabled', Boolean(vin) && '')}></div>
      ${externalId && token}
    </div>
    ${order.origin && markup`<p>${order.origin}</p>`}
    <div class="obTable"><table id="obPartsTable"></table></div>
    ${isWaiting(order) && markup`<p class="obHint">${message('vehicleRepair.orderbridge.lbl.waiting')}</p>`}
    <div id="obOrderButtons" class="obButtons"></div>
  </div>`
}

/**
 * Looks everything up inside `view` and not in the document, so the view can be built completely
 * before the caller puts it on the page.
 */
export function orderView(
  order: ZavOrderData,
  partners: readonly OrderPartner[],
  commands: OrderCommands,
): HTMLElement {
  const view = createElement(frameOf(order, partners))
  const table = view.querySelector('table')!
  const { orderItems = [] } = order
  const partner = (): OrderPartner | null => selectedPartner(view, partners) ?? order.partner ?? null

  // Runs when a button is pressed, so it takes the fields as they are at that moment. The order
  // itself is not written to.
  function entered(): ZavOrderData {
    // By their places: two items can have the same part number.
    const ticked = new Set(tickedIn(table))
    // With three items and the boxes at places 0 and 2 ticked, the item at place 1 gets
    // `isSelected: false`. Once there is a status there are no boxes to read, so the items are
    // passed on as they are; otherwise all of them would lose their mark.
    return {
      ...order,
      partner: partner(),
      vin: view.querySelector<HTMLInputElement>('#obVinInput')!.value,
      orderItems: order.status
        ? orderItems
        : orderItems.map((item, index) => ({ ...item, isSelected: ticked.has(index) })),
    }
  }

  // Runs at the start and again when the partner changes, as a partner with `useFile` turns
  // sending into export and fetching into import. The old buttons are replaced, not added to.
  function showButtons(): void {
    const useFile = partner()?.useFile
    const byMode: Record<number, ViewButton | undefined> = {
      [actionModes.send]: {
        id: 'obSendBtn',
        label: useFile ? 'vehicleRepair.orderbridge.button.export' : 'vehicleRepair.button.send',
        run: () => commands.send(entered()),
      },
      [actionModes.takeBack]: {
        id: 'obFetchBtn',
        label: useFile ? 'vehicleRepair.orderbridge.button.import' : 'vehicleRepair.lbl.button.fetch',
        disabled: isWaiting(order),
        run: () => commands.fetch(entered()),
      },
      [actionModes.calculate]: {
        id: 'obCalculateBtn',
        label: 'vehicleRepair.lbl.calculation',
        run: () => commands.calculate(entered()),
      },
    }
    // A missing mode becomes 9999, which has no entry, and then Cancel stands alone; the same goes
    // for `delete` and `checkStatus`. It has to be `??`, because `send` is 0 and `||` would take
    // it for missing.
    const main = byMode[order.mode?.value ?? actionModes.unknown]
    const cancel = { id: 'obCancelBtn', label: 'vehicleRepair.button.cancel', run: commands.cancel }
    const buttons = main ? [{ ...main, isMain: true }, cancel] : [cancel]
    view.querySelector('.obButtons')!.replaceChildren(...buttons.map(viewButton))
  }

  // The order of these calls counts: the grid draws the boxes that `followSelectAll` then looks
  // for. Sorting is off, so the rows stay in the order of `orderItems`.
  createGrid(table, { rows: orderItems, columns: columnsOf(order), ordering: false })
  followSelectAll(table)
  // Relies on `partnerChoice` giving a select in every case, even with one partner or none;
  // without it this line throws.
  view.querySelector('select')!.addEventListener('change', showButtons)
  takeVinInGroups(view.querySelector<HTMLInputElement>('#obVinInput')!)
  showButtons()
  return view
}
