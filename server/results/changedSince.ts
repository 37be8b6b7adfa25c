/**
 * Beside each entry the case keeps the few figures that it goes by, as they were then. Once one of these is another, a remark says so, until the
 * figure returns or somebody enters the amount anew.
 */
import type { Since } from '../../www/app/calculation/doubts.ts'
import { memberOf, partOf, twinFields } from '../../www/app/results/resultsFormula.ts'
import { memberNamesOf } from '../../www/app/results/taxationFormula.ts'
import { reportsIn, totalOf } from '../conditionReport/report.ts'
import { vehicleName } from '../documents/caseFacts.ts'
import type { CaseRecord, Figure } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { dayIn } from '../valuation/entries.ts'
import { kilometresOf } from '../valuation/valuate.ts'
import {
  agreedOf,
  amountOn,
  contractOfClaim,
  isByHand,
  isClaimTold,
  isRepairDearer,
  isTotalLoss,
  numberIn,
  repairOfThisDamage,
} from './amounts.ts'
import { isBlock, isEntered } from './entries.ts'
import { claimedIn, excessIn, shareNames } from './repairByHand.ts'
import { rentalClassOf, workingDaysIn } from './vehicleFigures.ts'

/** Undefined while nobody knows it. */
type FigureIn = (store: Store, record: CaseRecord, entry: string) => Figure | undefined

/** The member that stands for an entry: of net, tax and gross the last. */
const memberFor = (entry: string): string => (isBlock(entry) ? memberOf(entry, 'gross') : entry)
/** Under which name an entry is told. Of a choice only its text is. */
const toldAs = (entry: string): string => memberFor(entry).replace(/_code$/, '')

const figures = {
  /** What the calculation has in its place. */
  calculation: (_store, { result }, entry) => numberIn(result.calculation[`${memberFor(entry)}_zav`]),
  reported(store, { id }) {
    const report = reportsIn(store).get(id)
    return (report && totalOf(report, 'repair_cost_total')) ?? undefined
  },
  loss: (store, record) => claimedIn(store, record)?.gross,
  untaxedLoss: (store, record) => claimedIn(store, record)?.net,
  /** Some covers pay that of a lost vehicle. */
  priceWhenNew: (_store, record) => (isTotalLoss(record) ? amountOn(record, 'price_original', 'gross') : undefined),
  agreed(store, record) {
    const contract = contractOfClaim(store, record)
    return contract && (agreedOf(contract) ?? 0)
  },
  excess: excessIn,
  repairCost: (_store, record) => repairOfThisDamage(record, 'gross'),
  model: (_store, record) => (record.vehicle_data.vehicle_zav_e_code ? vehicleName(record) || undefined : undefined),
  registration: (_store, { vehicle_data }) => dayIn(vehicle_data.vehicle_first_registration)?.format('MM/YYYY'),
  mileage: (_store, record) => Math.round(kilometresOf(record)) || undefined,
  /** 0 while nobody bids more than was entered. */
  higherBid(_store, { result, salvage }) {
    const bids = (salvage.bids as { amount?: unknown }[] | undefined) ?? []
    const highest = Math.max(0, ...bids.map(({ amount }) => Number(amount) || 0))
    return highest > (numberIn(result.vehicle.price_salvage_gross) ?? 0) ? highest : 0
  },
  workingDays: workingDaysIn,
  isDearer: (_store, record) => isRepairDearer(record),
  rentalClass: (_store, record) => rentalClassOf(record),
} satisfies Record<string, FigureIn>
type FigureName = keyof typeof figures

const ofVehicle: FigureName[] = ['model', 'registration', 'mileage']

/** By what each entry goes. An ordinary case shows no remark, so think twice before you add a figure. */
export const goesBy: Partial<Record<string, FigureName[]>> = {
  ...Object.fromEntries(twinFields.map((name) => [name, ['calculation']])),
  costs_repair: ['calculation', 'reported'],
  claims_amount: ['loss', 'untaxedLoss', 'priceWhenNew', 'agreed', 'excess'],
  reduced_market_value: ['repairCost'],
  replacement_value: ofVehicle,
  actual_cash_value: ofVehicle,
  purchase_price: ofVehicle,
  selling_price: ofVehicle,
  price_market: ofVehicle,
  price_original: ['model'],
  price_salvage: ['model', 'mileage', 'higherBid'],
  duration_repair: ['workingDays'],
  costs_rental_car: ['rentalClass'],
  total_loss_code: ['isDearer'],
}

function figuresOf(store: Store, record: CaseRecord, entry: string): Record<string, Figure> {
  const known = (goesBy[entry] ?? []).flatMap((name) => {
    const figure = (figures[name] as FigureIn)(store, record, entry)
    return figure === undefined ? [] : [[name, figure] as const]
  })
  return Object.fromEntries(known)
}

export function noteEntry(store: Store, record: CaseRecord, entry: string): void {
  record.entered = { ...record.entered, [entry]: figuresOf(store, record, entry) }
}

/** A figure that nobody knew when something was entered counts from when it is known. */
export function noteKnownSince(store: Store, record: CaseRecord): void {
  const entries = Object.entries(record.entered ?? {})
  if (entries.length > 0)
    record.entered = Object.fromEntries(
      entries.map(([entry, then]) => [entry, { ...figuresOf(store, record, entry), ...then }]),
    )
}

/** For less than a hundredth nobody enters it anew. */
function isOther(then: Figure, now: Figure): boolean {
  if (typeof then !== 'number' || typeof now !== 'number') return now !== then
  return now !== then && Math.abs(now - then) * 100 >= Math.abs(then)
}

/** Amounts by hand say nothing while those of the calculation count, nor does an emptied one. */
function counts(record: CaseRecord, entry: string): boolean {
  const name = memberFor(entry)
  const part = isBlock(entry) ? partOf(entry) : name in record.result.vehicle ? 'vehicle' : 'calculation'
  const isTwin = twinFields.includes(name)
  if ((record.result[part][name] ?? null) === null || (isTwin && !isByHand(record))) return false
  return part !== 'calculation' || isClaimTold(record, name)
}

/** The results that go by an entry: repair cost and claim are worked out from what is before them, until somebody enters them, too. */
export function amountsBy(record: CaseRecord, entry: string): string[] {
  const names = isBlock(entry) ? memberNamesOf(entry) : [toldAs(entry)]
  if (shareNames.includes(entry) && !isEntered(record, 'costs_repair'))
    return [...names, ...amountsBy(record, 'costs_repair')]
  const isBeforeClaim = entry !== 'claims_amount' && twinFields.includes(names[0]!)
  return isBeforeClaim && !isEntered(record, 'claims_amount') ? [...names, ...memberNamesOf('claims_amount')] : names
}

/** What has changed since something was entered: of each entry the first figure that has. */
export const changedSince = (store: Store, record: CaseRecord): Since[] =>
  Object.entries(record.entered ?? {}).flatMap(([entry, then = {}]) => {
    if (!counts(record, entry)) return []
    for (const [figure, before] of Object.entries(then)) {
      const now = (figures[figure as FigureName] as FigureIn | undefined)?.(store, record, entry)
      if (now !== undefined && isOther(before, now)) return [{ amount: toldAs(entry), figure, before, now }]
    }
    return []
  })
