/**
 * Beside each entry the case keeps the few figures that it goes by, as they were then. Once one of these is another, a remark says so, until the
 * figure returns or somebody enters the amount anew.
 */
import type { Since } from '../../www/app/calculation/doubts.ts'
import { memberOf, partOf, twinFields, type ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { memberNamesOf, sidesIn } from '../../www/app/results/taxationFormula.ts'
import { flawsOf } from '../../www/app/salvage/bidFlawsFormula.ts'
import type { BidRecord } from '../../www/app/salvage/records.ts'
import { earlierDamageIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { cents } from '../calculation/money.ts'
import { reportsIn, totalOf, withLossesRenewed } from '../conditionReport/report.ts'
import { vehicleName } from '../vehicleCatalogue/vehicleName.ts'
import type { CaseRecord, Figure } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { dayIn } from '../valuation/entries.ts'
import { countsInValuation, isOfValuation, valuesBy } from '../valuation/ownEntries.ts'
import { kilometresOf } from '../valuation/valuate.ts'
import {
  agreedOf,
  amountOn,
  contractOfClaim,
  countsAsEntered,
  isByHand,
  isClaimTold,
  isRepairDearer,
  isTotalLoss,
  numberIn,
  repairOfThisDamage,
} from './amounts.ts'
import { bidBehindValue, bidsIn } from './bids.ts'
import { isBlock, isEntered } from './entries.ts'
import { claimedIn, excessIn, excessOffClaim, shareNames } from './repairByHand.ts'
import { rentalClassOf, workingDaysIn } from './vehicleFigures.ts'

/** Undefined while nobody knows it. */
type FigureIn = (store: Store, record: CaseRecord, entry: string) => Figure | undefined

/** The member that stands for an entry: of net, tax and gross the last. */
const memberFor = (entry: string): string => (isBlock(entry) ? memberOf(entry, 'gross') : entry)
/** Under which name an entry is told. Of a choice only its text is. */
const toldAs = (entry: string): string => memberFor(entry).replace(/_code$/, '')

/** A total of the condition report, as it would be with its losses renewed. */
const reported =
  (amount: Amount): FigureIn =>
  (store, { id }) => {
    const report = reportsIn(store).get(id)
    return (report && totalOf({ ...report, positions: withLossesRenewed(report) }, amount)) ?? undefined
  }

const holds = (bid: BidRecord): boolean => flawsOf(bid).length === 0

const figures = {
  /** What the calculation has in its place. */
  calculation: (_store, { result }, entry) => numberIn(result.calculation[`${memberFor(entry)}_zav`]),
  reported: reported('repair_cost_total'),
  reportedLoss: reported('value_red_there_of_above_average'),
  reportedPrice: reported('dealer_proc_price_considered'),
  loss: (store, record) => claimedIn(store, record)?.gross,
  untaxedLoss: (store, record) => claimedIn(store, record)?.net,
  /** Some covers pay that of a lost vehicle. */
  priceWhenNew: (_store, record) => (isTotalLoss(record) ? amountOn(record, 'price_original', 'gross') : undefined),
  agreed(store, record) {
    const contract = contractOfClaim(store, record)
    return contract && (agreedOf(contract) ?? 0)
  },
  /** Of a damage that nobody knows yet there is none. */
  excess: (store, record) => claimedIn(store, record) && excessIn(store, record),
  repairCost: (_store, record) => repairOfThisDamage(record, 'gross'),
  model: (_store, record) => (record.vehicle_data.vehicle_zav_e_code ? vehicleName(record) || undefined : undefined),
  registration: (_store, { vehicle_data }) => dayIn(vehicle_data.vehicle_first_registration)?.format('MM/YYYY'),
  mileage: (_store, record) => Math.round(kilometresOf(record)) || undefined,
  /** By which a vehicle is valued unless somebody has chosen another one. */
  condition: (_store, { vehicle_data }) => String(vehicle_data.vehicle_state_zav_code || '2'),
  earlierDamage: (_store, { vehicle_data }) => earlierDamageIn(vehicle_data).join(),
  /** Of the one whose amount it is. */
  bidHolds(_store, record) {
    const bid = bidBehindValue(record)
    return bid && holds(bid)
  },
  /** False while there is none. */
  bestBid(_store, record) {
    const amounts = bidsIn(record).flatMap((bid) => (holds(bid) ? Number(bid.amount) : []))
    return amounts.length > 0 && Math.max(...amounts)
  },
  workingDays: workingDaysIn,
  /** While nobody knows it, of all decisions only that for a repair says something of it. */
  isDearer: (_store, record) =>
    isRepairDearer(record) ?? (record.result.vehicle.total_loss_code === 'NONE' ? false : undefined),
  rentalClass: (_store, record) => rentalClassOf(record),
} satisfies Record<string, FigureIn>
type FigureName = keyof typeof figures

const ofLoss = [...memberNamesOf('replacement_value'), ...memberNamesOf('price_salvage')]

const ofVehicle: FigureName[] = ['model', 'registration', 'mileage']
const ofValue: FigureName[] = [...ofVehicle, 'earlierDamage']

/** By what each entry goes. An ordinary case shows no remark, so think twice before you add a figure. */
export const goesBy: Partial<Record<string, FigureName[]>> = {
  ...Object.fromEntries(twinFields.map((name) => [name, ['calculation']])),
  costs_repair: ['calculation', 'reported', 'reportedLoss'],
  claims_amount: ['loss', 'untaxedLoss', 'priceWhenNew', 'agreed', 'excess', 'reportedLoss', 'reportedPrice'],
  reduced_market_value: ['repairCost', 'reportedLoss'],
  replacement_value: ofValue,
  actual_cash_value: ofValue,
  purchase_price: ofValue,
  selling_price: ofValue,
  price_market: ofValue,
  price_original: ['model'],
  price_salvage: ['model', 'mileage', 'bidHolds', 'bestBid'],
  duration_repair: ['workingDays'],
  costs_rental_car: ['rentalClass'],
  total_loss_code: ['isDearer'],
  // From then on it is also that of the repair.
  tax_percentage: [],
  // Entered in the valuation.
  sales_price_other: [...ofValue, 'condition'],
  base_price: [...ofValue, 'condition'],
  margin_assessor: [...ofVehicle, 'condition'],
  initial_registration_correction: ofVehicle,
  mileage_correction: ofVehicle,
  owner_correction: ofVehicle,
  condition_correction: ['condition', 'earlierDamage'],
  accident_damage_code: ['earlierDamage'],
  decrease_in_value: ['earlierDamage', 'repairCost', 'reportedLoss'],
  repair_costs: ['repairCost', 'reportedPrice'],
}

const withAndWithoutTax = ({ result }: CaseRecord, block: ResultBlock): number[] => {
  const { net, gross } = sidesIn(result, block)
  return [net ?? 0, gross ?? 0]
}

/** An entry can be one of these figures itself. As long as it is, nothing has changed for it. */
const asEntered: Partial<Record<string, (record: CaseRecord) => Figure[]>> = {
  // Some agree on what is paid, and others on the damage, from which the excess is still taken.
  agreed: (record) =>
    withAndWithoutTax(record, 'claims_amount').flatMap((claim) => [claim, cents(claim + excessOffClaim(record))]),
  bestBid: (record) => withAndWithoutTax(record, 'price_salvage'),
  workingDays: ({ result }) => [Number(result.vehicle.duration_repair)],
  isDearer: (record) => [isTotalLoss(record)],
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

/** A value that is found while nobody has said whether earlier damage lowers it is one without a deduction, as if he had said so. */
export function noteValued(store: Store, record: CaseRecord): void {
  if (!record.valuation.accident_damage_code) noteEntry(store, record, 'accident_damage_code')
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
export function isOther(then: Figure, now: Figure): boolean {
  if (typeof then !== 'number' || typeof now !== 'number') return now !== then
  return now !== then && Math.abs(now - then) * 100 >= Math.abs(then)
}

/** Amounts by hand say nothing while those of the calculation count, nor does an emptied one. */
function counts(record: CaseRecord, entry: string): boolean {
  if (isOfValuation(entry)) return countsInValuation(record, entry)
  const name = memberFor(entry)
  const part = isBlock(entry) ? partOf(entry) : name in record.result.vehicle ? 'vehicle' : 'calculation'
  const isTwin = twinFields.includes(name)
  if ((record.result[part][name] ?? null) === null || (isTwin && !isByHand(record))) return false
  return part !== 'calculation' || isClaimTold(record, name)
}

/** A claim is worked out from what is before it, until somebody enters it, too: the repair, or what is lost with the vehicle. */
export function withClaim(record: CaseRecord, amounts: string[]): string[] {
  const before = isTotalLoss(record) ? ofLoss : twinFields
  const isOfClaim = !countsAsEntered(record, 'claims_amount') && amounts.some((name) => before.includes(name))
  return isOfClaim ? [...new Set([...amounts, ...memberNamesOf('claims_amount')])] : amounts
}

/** The results that go by an entry. */
export function amountsBy(record: CaseRecord, entry: string): string[] {
  if (isOfValuation(entry)) return withClaim(record, valuesBy(record, entry))
  const names = isBlock(entry) ? memberNamesOf(entry) : [toldAs(entry)]
  if (!shareNames.includes(entry)) return withClaim(record, names)
  // Nothing goes by the shares of a repair cost that was entered as a whole.
  return isEntered(record, 'costs_repair') ? names : withClaim(record, [...names, ...memberNamesOf('costs_repair')])
}

/** What has changed since something was entered: of each entry the first figure that has. */
export const changedSince = (store: Store, record: CaseRecord): Since[] =>
  Object.entries(record.entered ?? {}).flatMap(([entry, then = {}]) => {
    if (!counts(record, entry)) return []
    for (const [figure, before] of Object.entries(then)) {
      const now = (figures[figure as FigureName] as FigureIn | undefined)?.(store, record, entry)
      if (now !== undefined && isOther(before, now) && !asEntered[figure]?.(record).includes(now))
        return [{ amount: memberFor(entry), figure, before, now }]
    }
    return []
  })
