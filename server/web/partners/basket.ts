/** The parts basket: one order at a time, which is sent, fetched and taken into the calculation. */
import type { Basket, BasketPart, StageReply } from '../../../www/zod/mervalo/orderBridge/records.ts'
import { actionModes } from '../../../www/zod/mervalo/orderBridge2/orderFormula.ts'
import { sayIn } from '../../language.ts'
import type { Contract, OrderedPart, PartsOrder } from '../../contracts/contract.ts'
import { contractOf, readOnlyReason, writableContractOf, type Component, type WebCall } from '../call.ts'
import { leftOnOrder, noteReading } from './leftOnOrder.ts'
import {
  draftOrder,
  introOf,
  isSameOrder,
  orderableParts,
  partnerOf,
  partsToOrder,
  placeOrder,
  refuseRepeat,
  refuseUntold,
  takeAnswer,
  takenOver,
  takeOver,
} from './orders.ts'
import { partnerAt, partners } from './partners.ts'
import { partRowFor } from './partRow.ts'
import { problem } from './problems.ts'

const { send, takeBack, calculate } = actionModes

/**
 * The first basket order that is not yet applied counts as the open one. While it exists,
 * sendBasket drafts no further one.
 */
const openOrderOf = ({ orders }: Contract): PartsOrder | undefined =>
  orders.find(({ way, stage }) => way === 'basket' && stage !== 'applied')

/**
 * The step that comes next: send without an open order, calculate once the answer is fetched,
 * takeBack before that. An applied order is not open, so the mode returns to send and a new round
 * can begin.
 */
export function partLinkModeOf(contract: Contract): number {
  const order = openOrderOf(contract)
  if (!order) return send
  return order.stage === 'fetched' ? calculate : takeBack
}

function partsOf(call: WebCall, items: OrderedPart[]): BasketPart[] {
  const rowOf = partRowFor(call)
  return items.map((item) => ({ workPosition: item.dvn, ...rowOf(item) }))
}

/**
 * The prices are looked up by index, so partsOf has to keep the order of the items. The places
 * that the page sends back are compared with the same order.
 */
const answerOf = (call: WebCall, { items }: PartsOrder): BasketPart[] =>
  partsOf(call, items).map((part, index) => ({ ...part, onStock: true, pricePerUnit: items[index]!.price }))

/**
 * An open order is settled before anything new is drafted: the same partner and items get the old
 * token and the present mode, and everything else goes to refuseRepeat.
 */
function sendBasket(call: WebCall, open: PartsOrder | undefined): StageReply {
  const contract = contractOf(call)
  const [partner, items] = [partnerAt(call.parameters.get('partner')), partsToOrder(call, open)]
  if (!partner) return problem('noPartner', call.language)
  // The same order once more: its answer was lost.
  if (open && isSameOrder(open, partner.id, items))
    return { accessToken: String(open.id), mode: partLinkModeOf(contract) }
  if (open) return refuseRepeat(call, open)
  // Runs before the check for an empty list, so its refusal wins when both would apply.
  const refusal = refuseUntold(call, items)
  if (refusal) return refusal
  if (items.length === 0) return problem('noParts', call.language)
  const order = draftOrder(contract, { way: 'basket', partnerId: partner.id, items })
  placeOrder(call, order)
  return { accessToken: String(order.id), mode: takeBack }
}

/** Of an entry only the last field counts, its place: the prices are those that the partner has named. */
function placesIn({ parameters }: WebCall): number[] {
  // The filter drops the empty entries that split leaves for a missing parameter or a trailing
  // '##', so no choice gives an empty list.
  const entries = (parameters.get('linkParts') ?? '').split('##').filter(Boolean)
  // An entry 'a#b#c#d#e#f#2' gives place 2. One with fewer fields gives NaN, which equals no index
  // in takenOverBefore.
  return entries.map((entry) => Number.parseInt(entry.split('#')[6] ?? '', 10))
}

/** The same choice once more: its answer was lost, and the page still shows the old prices. */
function takenOverBefore({ orders }: Contract, places: readonly number[]): PartsOrder | undefined {
  const last = orders.findLast(({ way }) => way === 'basket')
  // With three items of which 0 and 2 have isApplied set, the places [0, 2] match, but [0] does
  // not. An item stored with false counts as set, too.
  const isSame = last?.items.every(({ isApplied }, place) => (isApplied !== undefined) === places.includes(place))
  return last?.stage === 'applied' && isSame ? last : undefined
}

export const basketActions: Component = {
  showOrderBridge(call): Basket {
    const contract = contractOf(call)
    const [order, parts, left] = [openOrderOf(contract), orderableParts(call), leftOnOrder(call)]
    if (!order && parts.length === 0 && left.length === 0) return problem('noParts', call.language)
    if (order) noteReading(call)
    const isReadonly = readOnlyReason(call, contract) !== undefined
    const active = sayIn(call.language)('Takes orders', 'Nimmt Bestellungen an')
    return {
      mode: partLinkModeOf(contract),
      partners: (order ? [partnerOf(order)] : partners).map(({ name, url }) => ({ shopName: name, url, active })),
      partsItems: partsOf(call, order ? (order.stage === 'fetched' ? parts : order.items) : partsToOrder(call)),
      linkPartsData: order?.stage === 'fetched' ? answerOf(call, order) : undefined,
      origin: order ? left.join('. ') || undefined : introOf(call, parts),
      accessToken: order && String(order.id),
      isReadonly,
      isReadOnly: isReadonly,
    }
  },

  // One step of the order for each call: send, takeBack, calculate. The steps before the last can
  // be repeated without a second order or a second answer.
  handleOrderBridgeAction(call): StageReply {
    const contract = writableContractOf(call)
    const { parameters, language } = call
    const order = openOrderOf(contract)
    // The newer page names no mode for the first two steps.
    const mode = Number(parameters.get('mode') ?? (parameters.has('partner') ? send : takeBack))
    if (mode === send) return sendBasket(call, order)
    if (mode === takeBack && order) {
      // A fetched order is not asked again. Its stored prices go out once more, so a repeated
      // takeBack gets the same answer.
      const fetched = order.stage === 'fetched' ? order : takeAnswer(call, order)
      return { mode: calculate, completedOrder: { partsItems: answerOf(call, fetched) } }
    }
    // Has to come before the test of the stage: an applied order is no longer open, so a repeated
    // calculate would otherwise end in otherStage.
    const before = mode === calculate && takenOverBefore(contract, placesIn(call))
    if (before) return takenOver(call, before)
    // Leaves only a fetched order for takeOver. The refusal carries the mode that fits the stored
    // order.
    if (mode !== calculate || order?.stage !== 'fetched')
      return { ...problem('otherStage', language), mode: partLinkModeOf(contract) }
    return takeOver(call, order, placesIn(call))
  },
}
