/** The orders of a calculation as the server last gave them, and the requests that change them. */
import { shownResult } from '../../calcResult/util/shownResult.ts'
import { askAction, askUnlessRefused } from '../../global/tools/askAction.ts'
import {
  actionModes,
  isVin,
  type ActionReply,
  type OrderPartner,
  type OrdersReply,
  type ZavOrderData,
} from './orderFormula.ts'

const componentName = 'vehicleRepair.orderBridge'

/** The key of what keeps an order from being sent. Only what the user could change is checked. */
export function obstacleToSending(
  received: ZavOrderData,
  { partner, orderItems, vin = '' }: ZavOrderData,
): string | null {
  if (!partner) return 'vehicleRepair.orderbridge.lbl.error.selectPartner'
  if (!received.status && !orderItems?.some(({ isSelected }) => isSelected))
    return 'vehicleRepair.orderbridge.lbl.error.selectPart'
  return received.vin || isVin(vin) ? null : 'vehicleRepair.orderbridge.lbl.error.invalidVin'
}

/** A request that gives nothing has failed, and the user has been told. */
export class OrderBook {
  orders: ZavOrderData[] = []
  partners: OrderPartner[] = []
  origin: string | undefined
  /** An action was not confirmed: the server may hold an order that is missing here. */
  isInDoubt = false

  constructor(public id: string) {}

  async getData(): Promise<boolean> {
    const reply = await askUnlessRefused<OrdersReply>({ componentName, action: 'getData', id: this.id })
    if (!reply) return false
    this.orders = Array.isArray(reply.orders) ? reply.orders : []
    this.partners = reply.partners ?? []
    this.origin = reply.origin
    this.isInDoubt = false
    return true
  }

  /** A new order, which joins the others when it has been sent. */
  getOrderData(): Promise<ZavOrderData | null> {
    return askUnlessRefused({
      componentName,
      action: 'getOrderData',
      id: this.id,
      mode: actionModes.send,
      ...shownResult(),
    })
  }

  async runAction(mode: number, order: ZavOrderData): Promise<ActionReply | null> {
    const request = { componentName, action: 'executeAction', id: this.id, mode, orderData: JSON.stringify(order) }
    const reply = await askAction<ActionReply>(request, 'POST')
    if (reply?.zavOrderData) {
      this.updateOrderData(reply.zavOrderData)
      if (mode === actionModes.send) this.origin = reply.origin
    } else this.isInDoubt = true
    return reply
  }

  updateOrderData(order: ZavOrderData): void {
    const place = this.orders.findIndex(({ id }) => id === order.id)
    this.orders = place < 0 ? [...this.orders, order] : this.orders.with(place, order)
  }
}
