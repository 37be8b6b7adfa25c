/** What is offered for a vehicle, and what its condition report comes to. A letter has no data fields for these, so that its writer types them. */
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { memberOf, partOf } from '../../www/app/results/resultsFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { reportsIn } from '../conditionReport/report.ts'
import { schemes, type PositionKey } from '../conditionReport/schemes.ts'
import type { WrittenLanguage } from '../language.ts'
import { amountOn, numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { standardRate } from '../valuation/entries.ts'
import { reportedTotals } from '../valuation/repairCosts.ts'
import type { KnownAmount } from './typedAmounts.ts'

type Names = Record<WrittenLanguage, string>

const values = {
  purchase_price: { en: 'Dealer’s purchase price', de: 'Händlereinkaufswert' },
  selling_price: { en: 'Dealer’s selling price', de: 'Händlerverkaufswert' },
  actual_cash_value: { en: 'Actual cash value', de: 'Zeitwert' },
  // Their data fields are with tax, which no owner is paid who deducts it.
  replacement_value: { en: 'Replacement value', de: 'Wiederbeschaffungswert' },
  price_salvage: { en: 'Salvage value', de: 'Restwert' },
} satisfies Record<string, Names>

const reported: Record<Amount, Names> = {
  repair_cost_total: { en: 'Repair costs in the condition report', de: 'Reparaturkosten im Zustandsbericht' },
  value_red_there_of_above_average: {
    en: 'Loss of value in the condition report',
    de: 'Minderwert im Zustandsbericht',
  },
  dealer_proc_price_considered: { en: 'Considered in the purchase price', de: 'Im Einkaufspreis berücksichtigt' },
}

function knownValues(block: keyof typeof values): [path: string, known: KnownAmount][] {
  const amount = memberOf(block, 'gross')
  return (['gross', 'net'] as const).map((side) => {
    const path = `${partOf(block)}/${memberOf(block, side)}`
    return [path, { ...values[block], amount, valueIn: (record) => amountOn(record, block, side) }]
  })
}

/** The report has them without tax. Whoever writes to a private person adds it. */
function knownTotals(amount: Amount): [path: string, known: KnownAmount][] {
  const valueIn = (record: CaseRecord) => numberIn(reportedTotals(record)[amount] ?? record.valuation[amount])
  function withTax(record: CaseRecord): number | undefined {
    const net = valueIn(record)
    return net === undefined ? undefined : taxedFrom('net', net, standardRate(record)).gross
  }
  return [
    [`condition_report/${amount}`, { ...reported[amount], amount, valueIn }],
    [`condition_report/${amount}/gross`, { ...reported[amount], amount, valueIn: withTax }],
  ]
}

export const offeredAmounts = [
  ...(Object.keys(reported) as Amount[]).flatMap(knownTotals),
  ...(Object.keys(values) as (keyof typeof values)[]).flatMap(knownValues),
]

const defects = new Set(schemes.flatMap(({ groups }) => groups.flatMap(({ positions }) => positions)))

const knownOf = (defect: PositionKey): [path: string, known: KnownAmount][] =>
  (Object.keys(reported) as Amount[]).map((amount) => [
    `condition_report/${defect}/${amount}`,
    {
      ...reported[amount],
      amount,
      valueIn: ({ id }, store) =>
        reportsIn(store)
          .get(id)
          ?.positions.find(({ key }) => key === defect)?.[amount] ?? undefined,
    },
  ])

/** What the condition report has for each defect. The only one is also the total, which its writer means once there are more. */
export const amountsOfDefects = new Map([...defects].flatMap(knownOf))
