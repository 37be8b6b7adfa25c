/** What somebody has written beside the salvage value: mostly who bids that, and how much. */
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { SalvageRecord } from '../../www/app/salvage/records.ts'
import { isSameOrRounded } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { forgetFigures } from './lookedUp.ts'

const member = 'price_salvage_text'

function bidderIn({ salvage }: CaseRecord): string | undefined {
  const { bids, bids_selected } = salvage as Partial<SalvageRecord>
  return bids?.find(({ id }) => id === bids_selected)?.bidder_name?.trim()
}

const valueIn = ({ result }: CaseRecord): number | undefined => numberIn(result.vehicle.price_salvage_gross)

/** In any notation, such as "1.310,-" or "1 310 €". */
function namesAmount(text: string, amount: number): boolean {
  const plain = text.replaceAll(/(?<=\d)[.,’'\s](?=\d{3}(?!\d))/g, '')
  return new RegExp(`(?<![\\d.,])${Math.trunc(amount)}(?!\\d)`).test(plain)
}

/** To be called after an edit of the results. */
export function noteSalvageComment(record: CaseRecord, before: CaseRecord): void {
  const text = record.result.vehicle[member]
  if (text === before.result.vehicle[member]) return
  forgetFigures(record, ['commented_bidder', 'commented_value'])
  if (typeof text !== 'string') return
  const [bidder, value] = [bidderIn(record), valueIn(record)]
  const named = {
    ...(bidder && text.includes(bidder) && { commented_bidder: bidder }),
    ...(value && namesAmount(text, value) && { commented_value: value }),
  }
  if (Object.keys(named).length > 0) record.looked_up = { ...record.looked_up, ...named }
}

/** It names a bidder who was chosen then, or the value of then. That can still be rounded. */
export function outdatedComment(record: CaseRecord): string[] {
  const { commented_bidder: bidder, commented_value } = record.looked_up ?? {}
  const value = numberIn(commented_value)
  const isOther =
    (bidder && !bidderIn(record)?.includes(String(bidder))) || (value && !isSameOrRounded(valueIn(record), value, 100))
  return isOther && record.result.vehicle[member] ? [member] : []
}
