/**
 * What is on order in vain: parts that have left the calculation since, such as after the car was dismantled, and all that was ordered for a
 * VIN that proved to be wrong. Nobody else tells the partner.
 */
import { cents } from '../../calculation/money.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { filled, sayIn, textIn } from '../../language.ts'
import type { OrderedPart, PartsOrder } from '../../contracts/contract.ts'
import { caseOfContract } from '../../contracts/toCase.ts'
import { selectedContract } from '../../results/amounts.ts'
import { contractOf, type WebCall } from '../call.ts'
import { isOtherChoice, isPassedOver, isSamePart, orderablePartsIn, quantityIn } from './neededParts.ts'

/** What the partner delivers of an order, as far as anybody knows. */
const expectedOf = ({ items }: Pick<PartsOrder, 'items'>): OrderedPart[] =>
  items.filter((item) => !item.isRefused && !isPassedOver(item, items))

/** Each order with the names of its parts that no result of the calculation has any more, and how many it has too many of the others. */
function partsLeft(call: WebCall, orders: readonly PartsOrder[]): string[] {
  const contract = contractOf(call)
  const record = caseOfContract(call.store, contract)
  const counting = record && selectedContract(call.store, record)
  // Whoever only compares with another repair sends nothing back.
  const repairs = counting && counting.id !== contract.id ? [contract, counting] : [contract]
  const needed = repairs.flatMap((repair) => resultsOf(repair).map(({ costs }) => orderablePartsIn(repair, costs)))
  const present = needed.flat()
  const ordered = contract.orders.flatMap(expectedOf)
  const isOnOrder = (part: OrderedPart): boolean => ordered.some((item) => isSamePart(item, part))
  return orders.flatMap(({ number, items }) => {
    const expected = expectedOf({ items })
    const names = expected.flatMap((item, index) => {
      const name = textIn(call.language, item.name)
      if (present.some((part) => isSamePart(part, item))) {
        const surplus = cents(quantityIn(expected, item) - Math.max(...needed.map((parts) => quantityIn(parts, item))))
        const isNamed = expected.slice(0, index).some((other) => isSamePart(other, item))
        return surplus > 0 && !isNamed ? `${surplus} × ${name}` : []
      }
      // Whoever has chosen another part for the same place may not have ordered that yet, and keep this one after all.
      const others = present.filter((part) => isOtherChoice(part, item))
      return others.length > 0 && !others.some(isOnOrder) ? [] : name
    })
    return names.length > 0 ? `${names.join(', ')} (${number})` : []
  })
}

export function leftOnOrder(call: WebCall, orders = contractOf(call).orders): string[] {
  if (orders.length === 0) return []
  const [{ vin }, say] = [contractOf(call), sayIn(call.language)]
  const ofOtherVin = orders.filter((order) => vin && order.vin && order.vin !== vin).map(({ number }) => number)
  const found: [text: string, what: string[]][] = [
    [
      say(
        'Ordered, but no longer in the calculation, so cancel or return it: {0}',
        'Bestellt, aber nicht mehr in der Kalkulation, also abbestellen oder zurückgeben: {0}',
      ),
      partsLeft(call, orders),
    ],
    [
      say(
        'Ordered with another VIN, so ask the partner whether the parts fit: {0}',
        'Mit einer anderen FIN bestellt, also beim Partner nachfragen, ob die Teile passen: {0}',
      ),
      ofOtherVin,
    ],
  ]
  return found.flatMap(([text, what]) => (what.length > 0 ? filled(text, what.join('; ')) : []))
}

const readIn = ({ store }: WebCall) => store.collection<{ left: string }>('readOrders')

/** Whoever has read it in another language knows it, too. */
const keyOf = (call: WebCall): string => leftOnOrder({ ...call, language: 'en' }).join()

/** To be called when a page shows the orders. */
export const noteReading = (call: WebCall): unknown => readIn(call).set(contractOf(call).id, { left: keyOf(call) })

/** For the result page, until somebody has looked at the orders. Once nothing is left, the same is news again. */
export function unreadOnOrder(call: WebCall): string[] {
  const [read, { id }, left] = [readIn(call), contractOf(call), leftOnOrder(call)]
  const known = read.get(id)
  if (left.length === 0 && known) read.delete(id)
  return known?.left === keyOf(call) ? [] : left
}
