/** The orders of a contract that the user follows one by one: sent, answered, fetched, taken into the calculation. */
import {
  actionModes,
  isVin,
  statuses,
  type ActionReply,
  type OrderItem,
  type OrderPartner,
  type OrdersReply,
  type ZavOrderData,
} from '../../../www/zod/mervalo/orderBridge2/orderFormula.ts'
import { cents, sum } from '../../calculation/money.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import type { OrderedPart, PartsOrder } from '../../contracts/contract.ts'
import { localDay, localTime } from '../../localTime.ts'
import { isRecord } from '../../records.ts'
import { contractOf, jsonIn, readOnlyReason, writableContractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { leftOnOrder, noteReading } from './leftOnOrder.ts'
import { orderFileOf, pricesIn } from './orderFile.ts'
import {
  allOrderableParts,
  changeOrder,
  draftOrder,
  introOf,
  missingQuantities,
  newOrderId,
  orderableParts,
  partnerOf,
  placeOrder,
  refusedIn,
  refuseRepeat,
  refuseUntold,
  takeAnswer,
  takenOver,
  takeOver,
  withoutOrdered,
} from './orders.ts'
import { partners, partnerWithId, type Partner } from './partners.ts'
import { partRowFor } from './partRow.ts'
import { problem } from './problems.ts'
import { workbookType } from './workbook.ts'

/** The page hands an item back with all its members, so it can carry its position's number. */
type Item = OrderItem & { lnr?: number }
/**
 * orderIn checks only that the id is a safe integer and that orderItems is a list of records. All
 * other members are as the page sent them, so they have to be checked where they are used, as send
 * does with partner and vin.
 */
type Sent = Omit<ZavOrderData, 'orderItems'> & { orderItems: Item[] }

/**
 * The mode is the step offered next. Answered and fetched orders have the same status and differ
 * only in the mode. A sent one has to pass checkStatus before the takeBack step accepts it.
 */
const stages: Record<PartsOrder['stage'], [status: number, key: string, mode: number]> = {
  sent: [statuses.NEW, 'new', actionModes.takeBack],
  answered: [statuses.COMPLETED, 'completed', actionModes.takeBack],
  fetched: [statuses.COMPLETED, 'completed', actionModes.calculate],
  applied: [statuses.TRANSFERRED, 'transferred', actionModes.unknown],
}

/** Only online do the vehicle's data leave without the user seeing them. */
const partnerRecordOf = ({ id, name, byFile }: Partner): OrderPartner => ({
  value: id,
  desc: name,
  useFile: byFile,
  consentRequired: !byFile,
})

/**
 * The rows keep the order of the items. getOrderData relies on that when it ticks them by index,
 * and so does the calculate step when it turns rows into places. A refused item stays in the list
 * unticked and adds 0 to the total, which is summed from amounts rounded line by line.
 */
function contentOf(call: WebCall, items: OrderedPart[]): Omit<Sent, 'id'> {
  const contract = contractOf(call)
  const [{ money }, rowOf] = [writerFor(contract, call.language), partRowFor(call)]
  return {
    isReadonly: readOnlyReason(call, contract) !== undefined,
    numberOfItems: items.length,
    totalSum: money(sum(items.map(({ price, quantity, isRefused }) => (isRefused ? 0 : cents(price * quantity))))),
    orderItems: items.map((item) => ({
      ...rowOf(item),
      lnr: item.lnr,
      dvn: item.dvn,
      status: item.isApplied ? 'APPLIED' : undefined,
      isSelected: !item.isRefused,
    })),
  }
}

function recordOf(call: WebCall, order: PartsOrder): ZavOrderData {
  const [status, key, mode] = stages[order.stage]
  const partner = partnerOf(order)
  const [entered, changed] = [order.created, order.changed].map((moment) => `${localDay(moment)} ${localTime(moment)}`)
  return {
    ...contentOf(call, order.items),
    origin: [refusedIn(call, order), ...leftOnOrder(call, [order])].filter(Boolean).join('. ') || undefined,
    id: order.id,
    orderNumber: order.number,
    status: { value: status, desc: `vehicleRepair.orderbridge.lbl.status.${key}` },
    // The others are listed so that nobody orders twice; nothing comes back to them here.
    mode: { value: order.way === 'list' ? mode : actionModes.unknown },
    partner: partnerRecordOf(partner),
    externalId: partner.byFile ? undefined : order.id.toString(36).toUpperCase(),
    vin: order.vin,
    entered,
    changed,
  }
}

const allLeft = (call: WebCall): string | undefined => leftOnOrder(call).join('. ') || undefined

/**
 * Serves the first send and its repetition alike, so after a lost answer the page gets the record
 * again, and the file if the partner works with files.
 */
function sentReply(call: WebCall, order: PartsOrder): ActionReply {
  const dataFile = partnerOf(order).byFile ? orderFileOf(order, call.language).toString('base64') : undefined
  // The page shows it with the list that follows.
  noteReading(call)
  return { zavOrderData: { ...recordOf(call, order), dataFile }, origin: allLeft(call) }
}

/**
 * Of the rows, only the choice is taken from the page. Each ticked one is looked up by lnr and
 * part number among the parts of the present calculation, so prices and quantities in the request
 * have no effect.
 */
function send(call: WebCall, sent: Sent): ActionReply {
  const { language } = call
  const contract = contractOf(call)
  const partner = partnerWithId(sent.partner?.value)
  // The contract's own VIN wins. Only when it has none does the one from the page count, and that
  // has to pass isVin below.
  const vin = contract.vin || String(sent.vin)
  const present = allOrderableParts(call)
  const items = sent.orderItems
    .filter(({ isSelected }) => isSelected)
    .map(({ lnr, partNumber }) => present.find((part) => part.lnr === lnr && part.partNumber === partNumber))
  if (!partner) return problem('noPartner', language)
  if (items.length === 0) return problem('noParts', language)
  // A single ticked row without its match in the calculation stops the whole order, so that
  // nothing goes out incomplete.
  if (!items.every((item) => item !== undefined)) return problem('partsChanged', language)
  if (!contract.vin && !isVin(vin)) return problem('noVin', language)
  const refusal = refuseUntold(call, items)
  if (refusal) return refusal
  // Keeps the id that getOrderData has drawn. By it executeAction finds the order when the same
  // send arrives again; with a new id each time, the parts would be ordered twice.
  const order = draftOrder(contract, { id: sent.id, way: 'list', partnerId: partner.id, items, vin })
  // A function, so that the workbook is written only for a partner who takes files.
  const file = () => ({ filename: `${order.number}.xlsx`, type: workbookType, bytes: orderFileOf(order, language) })
  placeOrder(call, order, partner.byFile ? [file()] : [])
  return sentReply(call, order)
}

/** What can be done with a stored order, by mode. Nothing comes back at the wrong stage. */
const steps: Record<number, ((call: WebCall, order: PartsOrder, sent: Sent) => ActionReply | undefined) | undefined> = {
  // Once more, since its answer was lost. What the user has changed meanwhile has not gone out.
  [actionModes.send](call, order, { partner, orderItems }) {
    const ticked = orderItems.filter(({ isSelected }) => isSelected)
    // Compared as text in the order of the rows: positions 3 and 7 give '3,7' on both sides.
    const [asked, placed] = [ticked, order.items].map((items) => items.map(({ lnr }) => lnr).join())
    // Once the order has left the stage 'sent', even an equal request goes to refuseRepeat.
    const isSame = order.stage === 'sent' && partner?.value === order.partnerId && asked === placed
    return isSame ? sentReply(call, order) : refuseRepeat(call, order)
  },

  // The partners answer as soon as they are asked.
  [actionModes.checkStatus](call, order) {
    // Only a sent order moves on. At a later stage the step just reports, so asking repeatedly
    // does no harm.
    const now = order.stage === 'sent' ? changeOrder(call, order, (stored) => (stored.stage = 'answered')) : order
    return { zavOrderData: recordOf(call, now) }
  },

  [actionModes.takeBack](call, order, { dataFile }) {
    // A repetition gets the stored record, and the file is not read again.
    if (order.stage === 'fetched') return { zavOrderData: recordOf(call, order) }
    if (order.stage !== 'answered') return undefined
    // pricesIn gives either the prices or, as a string, the problem. In the second case the order
    // stays answered, and the step can be tried again with another file.
    const prices = partnerOf(order).byFile ? pricesIn(Buffer.from(String(dataFile), 'base64'), order) : undefined
    if (typeof prices === 'string') return problem(prices, call.language)
    return { zavOrderData: recordOf(call, takeAnswer(call, order, prices)) }
  },

  [actionModes.calculate](call, order, { orderItems }) {
    if (order.stage === 'applied') return takenOver(call, order)
    if (order.stage !== 'fetched') return undefined
    // Places are row indices and not position numbers: of three rows with the first and last
    // ticked, [0, 2] remains. The page therefore has to return the rows in the order in which it
    // got them.
    const places = orderItems.flatMap(({ isSelected }, place) => (isSelected ? place : []))
    return takeOver(call, order, places)
  },
}

function orderIn(call: WebCall): Sent {
  const sent = jsonIn<Sent>(call, 'orderData')
  const isOrder = Number.isSafeInteger(sent?.id) && Array.isArray(sent!.orderItems) && sent!.orderItems.every(isRecord)
  if (!isOrder) throw refusal('unreadable', call.language)
  return sent!
}

/** The contract is that of the conversation, whatever `id` says. */
export const orderBridge: Component = {
  getData(call): OrdersReply {
    // Listing the orders counts as having read what is left on order, since the same answer
    // carries it in origin.
    noteReading(call)
    return {
      orders: contractOf(call).orders.map((order) => recordOf(call, order)),
      partners: partners.map(partnerRecordOf),
      origin: allLeft(call),
    }
  },

  // Prepares a draft and places no order. Parts of which nothing is missing are listed as well,
  // but unticked.
  getOrderData(call): ZavOrderData {
    const contract = contractOf(call)
    const parts = orderableParts(call)
    const missing = missingQuantities(call, parts)
    // The missing quantities belong to parts by index, so these rows have to correspond to parts
    // one by one. A row dropped here would shift the ticks of all that follow.
    const content = contentOf(call, withoutOrdered(call, parts))
    return {
      ...content,
      orderItems: content.orderItems.map((item, index) => ({
        ...item,
        isSelected: missing[index]! > 0,
      })),
      origin: introOf(call, parts),
      id: newOrderId(),
      mode: { value: actionModes.send },
      partner: null,
      vin: contract.vin,
    }
  },

  executeAction(call): ActionReply {
    const [contract, sent] = [writableContractOf(call), orderIn(call)]
    const mode = Number.parseInt(call.parameters.get('mode') ?? '', 10)
    const order = contract.orders.find(({ id }) => id === sent.id)
    // An unknown id can only be sent. A known one with the same mode goes on to steps, which
    // treats it as a repetition.
    if (!order && mode === actionModes.send) return send(call, sent)
    // Orders placed another way can be looked up here, but not moved on.
    if (order && order.way !== 'list' && mode === actionModes.checkStatus)
      return { zavOrderData: recordOf(call, order) }
    // An unknown id, an order of another way, a mode without a step (NaN for a missing one) and a
    // step at the wrong stage all end in the same problem.
    return (order?.way === 'list' && steps[mode]?.(call, order, sent)) || problem('otherStage', call.language)
  },
}
