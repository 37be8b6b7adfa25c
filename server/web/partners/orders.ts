/** What becomes of an order, whichever dialog has placed it. */
import { randomInt } from 'node:crypto'
import { endTyped } from '../../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import { listedWorkOf, partOf } from '../../calculation/catalogue.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { lacksPrice } from '../../calculation/invalidProcesses.ts'
import { cents } from '../../calculation/money.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { isForOtherRims, isTyre, typedTyrePrice } from '../../calculation/tyres.ts'
import { escape } from '../../escape.ts'
import { colonIn, sayIn, textIn, withNote } from '../../language.ts'
import type { Contract, OrderedPart, PartsOrder } from '../../contracts/contract.ts'
import { contractsOfCase } from '../../contracts/startOfContract.ts'
import { fitOrdered } from '../../offlineService/followOrders.ts'
import { addToOutbox, type Sending } from '../../outbox.ts'
import { referenceModelOf } from '../../vehicleCatalogue/ofContract.ts'
import { changeOpenContract, contractOf, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { originOf, shownResultOf } from '../resultPage/shownResult.ts'
import { leftOnOrder, noteReading } from './leftOnOrder.ts'
import { isNeeded, isOtherChoice, isPassedOver, isSamePart, orderablePartsIn, quantityIn } from './neededParts.ts'
import { partnerWithId, type Partner } from './partners.ts'
import { orderedAlready, orderedMeanwhile, problem } from './problems.ts'

interface TakeOverReply {
  canCalculate?: true
  error?: string
  note?: string
}

/** Those of the result that the user looks at. */
export function orderableParts(call: WebCall): OrderedPart[] {
  const result = shownResultOf(call)
  return result ? orderablePartsIn(contractOf(call), result.costs) : []
}

/** How much of each part no order has yet. Two lines can need the same part. */
export function missingQuantities(
  call: WebCall,
  parts: readonly OrderedPart[],
  orders: readonly PartsOrder[] = ordersForVehicle(call),
): number[] {
  const contract = contractOf(call)
  const [standard = [], ...others] = resultsOf(contract).map(({ costs }) => orderablePartsIn(contract, costs))
  const isIn = (all: readonly OrderedPart[], item: OrderedPart): boolean => all.some((own) => isSamePart(own, item))
  // What was taken over stands in the standard result, unless the user has put another part in its place since.
  const takenOver = contract.orders.flatMap(({ items }) => items.filter(({ isApplied }) => isApplied))
  const isWanted = (item: OrderedPart): boolean =>
    isIn(standard, item) || (isIn(others.flat(), item) && !isIn(takenOver, item))
  // Who has ordered an alternative part needs no other one when the standard result is open again.
  const ordered = orders
    .flatMap(({ items }) => items)
    .map((item) => {
      const shown = isWanted(item) && !isIn(parts, item) && parts.find((part) => isOtherChoice(item, part))
      return shown ? { ...item, partNumber: shown.partNumber } : item
    })
  return parts.map((part, index) => {
    const left = Math.max(0, quantityIn(ordered, part) - quantityIn(parts.slice(0, index), part))
    return Math.max(0, cents(part.quantity - left))
  })
}

/** Also those of the other calculations for the vehicle. A copied calculation has the orders of the first. Without what no partner delivers. */
function ordersForVehicle(call: WebCall): PartsOrder[] {
  const { caseId, orders } = contractOf(call)
  const others = caseId ? contractsOfCase(call.store, { id: caseId }).flatMap((contract) => contract.orders) : []
  const all = [...new Map([...others, ...orders].map((order) => [order.id, order])).values()]
  return all.map((order) => ({ ...order, items: order.items.filter(({ isRefused }) => !isRefused) }))
}

/** Where more is needed by now than was ordered, only what is missing. What is on order stays as a whole, for a second order. */
export function withoutOrdered(call: WebCall, parts: readonly OrderedPart[]): OrderedPart[] {
  const missing = missingQuantities(call, parts)
  return parts.map((part, index) => ({ ...part, quantity: missing[index] || part.quantity }))
}

/** Whether the part was only ordered where the user took over the answer without it, as from a partner who cannot deliver it. */
function isLeftOut(part: OrderedPart, orders: readonly PartsOrder[]): boolean {
  const ordered = orders.flatMap(({ stage, items }) =>
    items
      .filter((item) => isSamePart(item, part))
      .map(({ isApplied }) => stage === 'applied' && isApplied === undefined),
  )
  return ordered.length > 0 && ordered.every(Boolean)
}

/**
 * For an order whose parts nobody chooses: what no other order has. Where nothing is missing, it is a second order of what was left out of
 * the first, or else of all.
 */
export function partsToOrder(call: WebCall, own?: PartsOrder): OrderedPart[] {
  const parts = orderableParts(call)
  const others = ordersForVehicle(call).filter(({ id }) => id !== own?.id)
  const missing = missingQuantities(call, parts, others)
  const wanted = parts.flatMap((part, index) => (missing[index] ? { ...part, quantity: missing[index] } : []))
  if (wanted.length > 0) return wanted
  const leftOut = parts.filter((part) => isLeftOut(part, others))
  return leftOut.length > 0 ? leftOut : parts
}

/** Parts of the result that nobody can order here, and tyres of which the size is unknown or does not fit, with the reason. */
function missingFrom(call: WebCall): string[] {
  const [contract, say] = [contractOf(call), sayIn(call.language)]
  const lines = shownResultOf(call)?.costs.lines ?? []
  const missing: [reason: string, lines: CostLine[]][] = [
    [
      say('Not in the order, since no price is known', 'Nicht in der Bestellung, da kein Preis bekannt ist'),
      lines.filter(({ position, partNumber }) => partNumber && lacksPrice(position, contract)),
    ],
    [
      say(
        'Not in the order, since no part number is known',
        'Nicht in der Bestellung, da keine Teilenummer bekannt ist',
      ),
      lines.filter((line) => {
        const { position, partNumber } = line
        return position.repairCode === 'E' && position.lnr && !partNumber && !listedWorkOf(position) && isNeeded(line)
      }),
    ],
    [
      say('In the order without their size', 'In der Bestellung ohne ihre Größe'),
      lines.filter((line) => {
        const { position, partNumber } = line
        return isTyre(position) && partNumber === partOf(position)?.partNumber && isNeeded(line)
      }),
    ],
    [
      say(
        'In the order, but of a size that does not fit the new rims',
        'In der Bestellung, aber in einer Größe, die nicht auf die neuen Felgen passt',
      ),
      lines.filter((line) => isTyre(line.position) && isNeeded(line) && isForOtherRims(line, lines, contract)),
    ],
  ]
  return missing.flatMap(([reason, own]) =>
    own.length > 0
      ? `${reason}${colonIn(call.language)}${own.map(({ name }) => textIn(call.language, name)).join(', ')}`
      : [],
  )
}

/** Parts that would be ordered a second time. */
function orderedBefore(call: WebCall, parts: readonly OrderedPart[]): string | undefined {
  if (parts.length === 0) return undefined
  const say = sayIn(call.language)
  const ordered = ordersForVehicle(call).flatMap(({ number, items }) => {
    const isInFull = (part: OrderedPart): boolean => quantityIn(items, part) >= quantityIn(parts, part)
    if (parts.every(isInFull) && !items.some((item) => isPassedOver(item, items)))
      return `${say('all parts', 'alle Teile')} (${number})`
    const names = items.flatMap((item) => {
      const name = textIn(
        call.language,
        isPassedOver(item, items) ? withNote(item.name, { en: 'not taken over', de: 'nicht übernommen' }) : item.name,
      )
      if (parts.some((part) => isSamePart(item, part))) return isInFull(item) ? name : `${item.quantity} × ${name}`
      return parts.some((part) => isOtherChoice(item, part)) ? `${name} ${item.partNumber}` : []
    })
    return names.length > 0 ? `${names.join(', ')} (${number})` : []
  })
  const warning = say('On order already', 'Bereits bestellt') + colonIn(call.language)
  return ordered.length > 0 ? warning + ordered.join('; ') : undefined
}

/** They don't fit the vehicle itself as a matter of course. */
function numbersOfReference(call: WebCall, parts: readonly OrderedPart[]): string | undefined {
  const model = parts.some(({ dvn }) => dvn) && referenceModelOf(contractOf(call), call.language)
  const text = sayIn(call.language)('Part numbers of the reference vehicle', 'Teilenummern des Referenzfahrzeugs')
  return model ? text + colonIn(call.language) + model : undefined
}

/** Of which result the parts are, and of which other vehicle, which would be ordered a second time, which are missing, and what is on order in vain. */
export function introOf(call: WebCall, parts: readonly OrderedPart[]): string | undefined {
  const toldOrders = ordersForVehicle(call).map(({ id }) => id)
  conversationsIn(call.store).update(call.conversation.cid, (stored) => Object.assign(stored, { toldOrders }))
  noteReading(call)
  const told = [
    originOf(call),
    numbersOfReference(call, parts),
    orderedBefore(call, parts),
    ...missingFrom(call),
    ...leftOnOrder(call),
  ]
  return told.filter(Boolean).join('. ') || undefined
}

/** Somebody may have ordered some of these parts, or others in their place, since the user began his own order. */
export function refuseUntold(call: WebCall, parts: readonly OrderedPart[]): ReturnType<typeof problem> | undefined {
  const order = ordersForVehicle(call).find(
    ({ id, items }) =>
      call.conversation.toldOrders?.includes(id) === false &&
      items.some((item) => parts.some((part) => isSamePart(item, part) || isOtherChoice(item, part))),
  )
  return order && orderedMeanwhile(order.number, partnerOf(order).name, call.language)
}

/** Those of any result: an order may have been begun beside another one. */
export function allOrderableParts(call: WebCall): OrderedPart[] {
  const contract = contractOf(call)
  return resultsOf(contract).flatMap(({ costs }) => withoutOrdered(call, orderablePartsIn(contract, costs)))
}

export const offerOf = (partner: Partner, { price }: OrderedPart): number => cents(price * partner.share)

export const partnerOf = (order: PartsOrder): Partner => partnerWithId(order.partnerId)!

/** An order has it before it is stored, so that one which is sent again after a lost answer is recognised. */
export const newOrderId = (): number => randomInt(1, 2 ** 40)

/** Whether this is what the order has asked for, in whichever sequence. */
export function isSameOrder(order: PartsOrder, partnerId: unknown, parts: readonly OrderedPart[]): boolean {
  const written = (items: readonly OrderedPart[]): string =>
    String(items.map(({ partNumber, quantity }) => `${quantity} ${partNumber}`).toSorted())
  return order.partnerId === partnerId && written(order.items) === written(parts)
}

export const refuseRepeat = ({ language }: WebCall, order: PartsOrder): ReturnType<typeof orderedAlready> =>
  orderedAlready(order.number, partnerOf(order).name, language)

export function draftOrder(
  contract: Contract,
  known: Pick<PartsOrder, 'way' | 'partnerId' | 'items'> & Partial<PartsOrder>,
): PartsOrder {
  const created = new Date().toISOString()
  const number = `${contract.id}-${contract.orders.length + 1}`
  return { id: newOrderId(), number, stage: 'sent', vin: contract.vin, created, changed: created, ...known }
}

export function placeOrder(call: WebCall, order: PartsOrder, attachments?: Sending['attachments']): void {
  const { language, store } = call
  const say = sayIn(language)
  const { clientId, name } = changeOpenContract(call, ({ orders }) => orders.push(order))
  const lines = order.items.map((item) => `${item.quantity} × ${item.partNumber} ${textIn(language, item.name)}`)
  addToOutbox(store, {
    clientId,
    channel: say('Parts order', 'Teilebestellung'),
    recipients: [partnerOf(order).name],
    subject: `${say('Order', 'Bestellung')} ${order.number} (${name})`,
    body: `<p>${escape(order.vin)}</p><ul>${lines.map((line) => `<li>${escape(line)}</li>`).join('')}</ul>`,
    attachments,
  })
}

/** Gives the order as it is stored afterwards. */
export function changeOrder(
  call: WebCall,
  { id }: PartsOrder,
  change: (order: PartsOrder, contract: Contract) => void,
): PartsOrder {
  const orderIn = ({ orders }: Contract): PartsOrder => orders.find((order) => order.id === id)!
  const changed = changeOpenContract(call, (contract) => {
    change(Object.assign(orderIn(contract), { changed: new Date().toISOString() }), contract)
  })
  return orderIn(changed)
}

/** From then on the items have the partner's prices: those given, else its usual ones. One without a price keeps that of the list. */
export const takeAnswer = (call: WebCall, order: PartsOrder, prices?: number[]): PartsOrder =>
  changeOrder(call, order, (stored) => {
    stored.stage = 'fetched'
    for (const [index, item] of stored.items.entries()) {
      const price = prices ? prices[index]! : offerOf(partnerOf(stored), item)
      Object.assign(item, price ? { price } : { isRefused: true })
    }
  })

/** What has to be ordered elsewhere. */
export function refusedIn({ language }: WebCall, { items }: PartsOrder): string | undefined {
  const refused = items.filter(({ isRefused }) => isRefused).map(({ name }) => textIn(language, name))
  const reason = sayIn(language)('Cannot be delivered, and is on no order', 'Nicht lieferbar und nicht bestellt')
  return refused.length > 0 ? `${reason}${colonIn(language)}${refused.join(', ')}` : undefined
}

/** What was taken over, also when it is asked for again since the first answer was lost. */
export function takenOver({ language }: WebCall, { items }: PartsOrder): TakeOverReply {
  const passedOver = items.flatMap(({ isApplied, name }) => (isApplied === false ? textIn(language, name) : []))
  if (passedOver.length === 0) return { canCalculate: true }
  const say = sayIn(language)
  const reason = say(
    'No longer in the calculation, and not taken over',
    'Nicht mehr in der Kalkulation, nicht übernommen',
  )
  return { canCalculate: true, note: `${reason}${colonIn(language)}${passedOver.join(', ')}` }
}

/**
 * Gives the positions the prices of the items at these places. A part that has left the calculation is passed over, and named; when
 * all of them have, nothing changes.
 */
export function takeOver(call: WebCall, order: PartsOrder, places: readonly number[]): TakeOverReply {
  const present = allOrderableParts(call)
  const numberOf = ({ dvn, partNumber, lnr }: OrderedPart): number | undefined => {
    const same = present.filter((part) => part.dvn === dvn && part.partNumber === partNumber)
    // A position that was removed and entered again has another number.
    return (same.find((part) => part.lnr === lnr) ?? same[0])?.lnr
  }
  const chosen = places.filter((place) => order.items[place] && !order.items[place].isRefused)
  if (places.length > 0 && !chosen.some((place) => numberOf(order.items[place]!)))
    return problem('partsChanged', call.language)
  const applied = changeOrder(call, order, (stored, contract) => {
    stored.stage = 'applied'
    for (const item of chosen.map((place) => stored.items[place]!)) {
      const position = contract.positions.find(({ lnr }) => lnr && lnr === numberOf(item))
      item.isApplied = Boolean(position)
      if (!position) continue
      item.formerAxlePrice = typedTyrePrice(position, contract)
      fitOrdered(position, item)
      // A price typed into the Italian table would go on counting in its place.
      endTyped(position, ['price'], contract)
    }
  })
  return takenOver(call, applied)
}
