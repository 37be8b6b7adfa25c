/** What somebody has written beside a value: mostly who bids that, or where it was found, and how much it is. */
import { memberOf, partOf } from '../../www/app/results/resultsFormula.ts'
import { numberIn } from '../../www/app/results/taxationFormula.ts'
import type { SalvageRecord } from '../../www/app/salvage/records.ts'
import { isSameOrRounded } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { forgetFigures } from './lookedUp.ts'

/** By the value that a comment is about, under which name the amount that it names is kept. */
const commented = { price_salvage: 'commented_value', replacement_value: 'commented_replacement' } as const
type Commented = keyof typeof commented
const blocks = Object.keys(commented) as Commented[]

const textIn = ({ result }: CaseRecord, block: Commented): unknown => result[partOf(block)][`${block}_text`]

function bidderIn({ salvage }: CaseRecord): string | undefined {
  const { bids, bids_selected } = salvage as Partial<SalvageRecord>
  return bids?.find(({ id }) => id === bids_selected)?.bidder_name?.trim()
}

/** With tax and without: people name either. */
const valuesIn = ({ result }: CaseRecord, block: Commented): (number | undefined)[] =>
  (['gross', 'net'] as const).map((side) => numberIn(result[partOf(block)][memberOf(block, side)]))

/** With "1310" for "1.310" or "1 310". */
export const withoutGroups = (text: string): string => text.replaceAll(/(?<=\d)[.,’'\s](?=\d{3}(?!\d))/g, '')

/** In any notation, such as "1.310,-" or "1 310 €". */
const namesAmount = (text: string, amount: number): boolean =>
  new RegExp(`(?<![\\d.,])${Math.trunc(amount)}(?!\\d)`).test(withoutGroups(text))

/** To be called after an edit of the results. */
export function noteComments(record: CaseRecord, before: CaseRecord): void {
  for (const block of blocks) {
    const text = textIn(record, block)
    if (text === textIn(before, block)) continue
    const isOfSalvage = block === 'price_salvage'
    forgetFigures(record, [commented[block], ...(isOfSalvage ? ['commented_bidder'] : [])])
    if (typeof text !== 'string') continue
    const bidder = isOfSalvage ? bidderIn(record) : undefined
    const value = valuesIn(record, block).find((amount) => amount && namesAmount(text, amount))
    const named = {
      ...(bidder && text.includes(bidder) && { commented_bidder: bidder }),
      ...(value && { [commented[block]]: value }),
    }
    if (Object.keys(named).length > 0) record.looked_up = { ...record.looked_up, ...named }
  }
}

/** They name a bidder who was chosen then, or the value of then. That can still be rounded. */
export function outdatedComments(record: CaseRecord): string[] {
  const figures = record.looked_up ?? {}
  const bidder = figures.commented_bidder
  const isOfOtherBidder = Boolean(bidder) && !bidderIn(record)?.includes(String(bidder))
  return blocks.flatMap((block) => {
    const named = numberIn(figures[commented[block]])
    const isOther = named && !valuesIn(record, block).some((value) => isSameOrRounded(value, named, 100))
    return (isOther || (block === 'price_salvage' && isOfOtherBidder)) && textIn(record, block) ? [`${block}_text`] : []
  })
}
