/** What is paid in the end. A letter has no data field for it, so that its writer adds it up himself, or takes off what is not due. */
import { taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { preciseNet, taxedFrom } from '../../www/shared/taxFormula.ts'
import { cents, sum } from '../calculation/money.ts'
import { excessMembers, lossIn, numberIn, resultsIn } from '../results/amounts.ts'
import { deductionNames } from '../results/repairByHand.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { caseFields } from './caseFields.ts'
import type { KnownAmount } from './typedAmounts.ts'

const payable = {
  loss: { en: 'Replacement value less salvage value', de: 'Wiederbeschaffungswert abzüglich Restwert' },
  rest: { en: 'Claim amount after the excess', de: 'Schadenbetrag nach Selbstbeteiligung' },
  mobility: { en: 'Rent or loss of use', de: 'Mietwagen oder Nutzungsausfall' },
  total: { en: 'Claim amount with further costs', de: 'Schadenbetrag mit weiteren Kosten' },
  // Before the next, as the same amount is what a company has to pay itself: it goes by the first of its names.
  vat: { en: 'Tax on the repair', de: 'MwSt. der Reparatur' },
  off: { en: 'Excess and other deductions', de: 'Selbstbeteiligung und andere Abzüge' },
}
type Reader = (record: CaseRecord) => number | undefined

/** Nothing while one of them is missing. */
const added =
  (...readers: Reader[]): Reader =>
  (record) => {
    const values = readers.map((read) => read(record))
    return values.every(Boolean) ? sum(values as number[]) : undefined
  }
const member =
  (name: string): Reader =>
  ({ result }) =>
    numberIn(result.vehicle[name])
/** An owner who deducts input tax is paid the rent without it. Loss of use has none. */
const rentWithoutTax: Reader = (record) =>
  preciseNet(member('costs_rental_car')(record) ?? 0, taxRateOf(record, 'costs_repair') ?? 0)
const mobilityFor = (perDays: Reader[], days: string): Reader[] =>
  perDays.map((perDay) => (record) => cents((perDay(record) ?? 0) * (member(days)(record) ?? 0)))

const quoted =
  (field: string): Reader =>
  (record) =>
    numberIn(caseFields.get(`result/${field}`)!.read({ record, language: 'en' }))

const diminution = quoted('reduced_value')
const losses = (['gross', 'net', 'paidOut'] as const).map(
  (side): Reader =>
    (record) =>
      lossIn(record, side),
)
const claims = ['claim_gross', 'claim_net'].map(quoted)
/** Alone, and with what is paid beside it. */
function withMobility(perDays: Reader[], beside: Reader[][] = []) {
  const untilRepaired = mobilityFor(perDays, 'duration_repair')
  const untilReplaced = mobilityFor(perDays, 'duration_replacement')
  const further = [...beside, ...untilRepaired.flatMap((cost) => [[cost], [diminution, cost]])]
  return {
    mobility: [...untilRepaired, ...untilReplaced],
    total: [
      ...claims.flatMap((claim) => further.map((costs) => added(claim, ...costs))),
      ...[...claims, ...losses].flatMap((loss) => untilReplaced.map((cost) => added(loss, cost))),
    ],
  }
}
const [taxed, untaxed] = [
  withMobility([member('costs_rental_car'), member('costs_downtime')], [[diminution]]),
  withMobility([rentWithoutTax]),
]
const excesses = excessMembers.slice(0, 2).map(member)
const minus =
  (read: Reader): Reader =>
  (record) =>
    -(read(record) ?? 0)

/** Also of a lost vehicle, which changes no excess. */
const ofRepair =
  (name: string): Reader =>
  (record) =>
    numberIn(resultsIn(record, 'calculation')[name])

/** As papers tell them to whoever pays the tax. */
const deductionsWithTax = deductionNames.map((name): Reader => (record) => {
  const net = ofRepair(name)(record)
  return net && taxedFrom('net', net, taxRateOf(record, 'costs_repair') ?? 0).gross
})
const allDeductions: Reader = (record) => sum(deductionsWithTax.map((read) => read(record) ?? 0))

/** Who deducts input tax has to pay that, too. */
const unpaidBy = (claim: string): Reader => added(ofRepair('costs_repair_gross'), minus(ofRepair(claim)))
const [unpaid, unpaidWithTax] = [unpaidBy('claims_amount_gross'), unpaidBy('claims_amount_net')]

/** Letters that are stored know them by their place here, so that new ones come last. */
const readers: Record<keyof typeof payable, Reader[]> = {
  loss: losses,
  rest: [...claims, ...losses].flatMap((claim) => excesses.map((excess) => added(claim, minus(excess)))),
  mobility: [...taxed.mobility, ...untaxed.mobility],
  total: [...taxed.total, ...untaxed.total],
  off: [
    ...excesses,
    unpaid,
    ...deductionNames.map(ofRepair),
    // All that the owner has to pay himself.
    ...excesses.map((excess) => added(unpaid, excess)),
    ...excesses.map((excess) => added(unpaidWithTax, excess)),
    unpaidWithTax,
    ...deductionsWithTax,
    allDeductions,
  ],
  // The app leaves out names that end like those of a net amount or its tax.
  vat: [ofRepair('costs_repair_tax')],
}

export const payableAmounts = (Object.keys(payable) as (keyof typeof payable)[]).flatMap((name) =>
  readers[name].map((valueIn, index): [string, KnownAmount] => [
    `payable/${name}/${index}`,
    { ...payable[name], amount: `payable_${name}`, valueIn },
  ]),
)
