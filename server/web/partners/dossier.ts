/** All parts of the calculation in one order, to which no answer comes back. */
import type { Dossier, DossierReceipt } from '../../../www/zod/calcResult/dialog/sparePartOrderDialog/records.ts'
import { contractOf, writableContractOf, type Action, type WebCall } from '../call.ts'
import { groupsByDvn } from '../startTarget.ts'
import {
  draftOrder,
  introOf,
  isSameOrder,
  orderableParts,
  partsToOrder,
  placeOrder,
  refuseRepeat,
  refuseUntold,
} from './orders.ts'
import { partnerAt, partners } from './partners.ts'
import { problem } from './problems.ts'
import { textIn } from '../../language.ts'

/**
 * Only reads. The error is judged by orderableParts, but the list comes from partsToOrder, so the
 * two need not agree. A part without a dvn is looked up among the drawn groups as 0.
 */
function read(call: WebCall): Dossier {
  const contract = contractOf(call)
  const [parts, drawn] = [orderableParts(call), groupsByDvn(contract)]
  return {
    error: parts.length > 0 ? '' : problem('noParts', call.language).error,
    revudadePartners: partners.map(({ name }) => ({ partnerName: name })),
    origin: introOf(call, parts),
    sparePartsData: partsToOrder(call).map(({ dvn, partNumber, name }) => ({
      cakpDvn: dvn,
      capmEt: partNumber,
      cakpBenn: textIn(call.language, name),
      isInCadv: drawn.has(dvn ?? 0),
    })),
  }
}

/**
 * Partner and items are checked first. Then the items are worked out anew for each earlier dossier
 * order, with that order passed in, and the latest match is answered as a repeat.
 */
function send(call: WebCall): DossierReceipt {
  const contract = writableContractOf(call)
  const [partner, items] = [partnerAt(call.parameters.get('partner')), partsToOrder(call)]
  if (!partner) return problem('noPartner', call.language)
  if (items.length === 0) return problem('noParts', call.language)
  // The request has no identity, and comes again when its answer was lost: from the user, or from the browser by itself.
  const earlier = contract.orders.findLast(
    (order) => order.way === 'dossier' && isSameOrder(order, partner.id, partsToOrder(call, order)),
  )
  if (earlier) return refuseRepeat(call, earlier)
  const refusal = refuseUntold(call, items)
  if (refusal) return refusal
  // The way 'dossier' is what the search above looks for. Under another way, a repeated request
  // would not be recognised and would place a second order.
  const order = draftOrder(contract, { way: 'dossier', partnerId: partner.id, items })
  placeOrder(call, order)
  return { error: '', responseStatus: 200, partnerName: partner.name, orderNumber: order.number }
}

/**
 * Any other mode, or none, just reads. Only send asks for a writable contract.
 */
export const sendOrder: Action = (call) => (call.parameters.get('mode') === 'send' ? send(call) : read(call))
